#include "world/scenes/base_vo.h"

#include "engine/classes/class.h"

namespace client {

std::shared_ptr<BaseVo> BaseVo::at(int sceneId, glm::vec2 point) {
  auto vo = std::make_shared<BaseVo>();
  vo->sceneId = sceneId;
  vo->posX = point.x;
  vo->posY = point.y;
  return vo;
}

void describe(Class<BaseVo> c) {
  c.constructor<>()
      .field<&BaseVo::posX>("posX")
      .field<&BaseVo::posY>("posY")
      .field<&BaseVo::toPosX>("toPosX")
      .field<&BaseVo::toPosY>("toPosY")
      .field<&BaseVo::sceneId>("sceneId")
      .field<&BaseVo::type>("type")
      .field<&BaseVo::isExit>("isExit")
      .field<&BaseVo::index>("index")
      .field<&BaseVo::name>("name")
      .field<&BaseVo::id>("id");
}

}  // namespace client
