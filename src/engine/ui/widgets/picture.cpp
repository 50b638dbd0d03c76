#include "engine/ui/widgets/picture.h"

#include "engine/classes/class.h"
#include "engine/values/value_forms.h"

namespace engine {

void describe(Class<Picture> c) {
  c.base<Widget>()
      .field<&Picture::type>("type")
      .field<&Picture::flip>("flip")
      .field<&Picture::fillDirection>("fillDirection")
      .field<&Picture::fillAmount>("fillAmount")
      .field<&Picture::fillInverted>("fillInverted")
      .field<&Picture::centerFilled>("centerFilled")
      .enumeration<Picture::Type>("Type")
      .enumeration<Picture::Flip>("Flip")
      .enumeration<Picture::Fill>("Fill");
}

}  // namespace engine
