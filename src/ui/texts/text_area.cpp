#include "ui/texts/text_area.h"

#include "engine/classes/class.h"

namespace client {

void describe(Class<TextArea> c) { c.base<TextInput>(); }

}  // namespace client
