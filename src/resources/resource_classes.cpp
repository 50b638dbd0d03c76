#include "resources/resource_classes.h"

#include "engine/classes/classes.h"
#include "resources/loading/down_load_image.h"
#include "resources/resource_manager.h"
#include "resources/updates/update_resource_background.h"

namespace client {

void addResourceClasses() {
  auto& classes = the<Classes>();
  classes.add<ResourceManager, DownLoadImage, UpdateResourceBackground>();
}

}  // namespace client
