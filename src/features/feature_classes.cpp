#include "features/feature_classes.h"

#include "engine/classes/classes.h"

namespace client {

void addFeatureClasses() {}

}  // namespace client
