#include "audio/audio_classes.h"

#include "engine/classes/classes.h"

namespace client {

void addAudioClasses() {}

}  // namespace client
