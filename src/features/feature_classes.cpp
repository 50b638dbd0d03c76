/*
 * Registers SwornConfirmPanel; another class needs its own add here.
 */
#include "features/feature_classes.h"

#include "engine/classes/classes.h"
#include "features/sworn/sworn_confirm_panel.h"

namespace client {

void addFeatureClasses() { the<Classes>().add<SwornConfirmPanel>(); }

}  // namespace client
