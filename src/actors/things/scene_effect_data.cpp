#include "actors/things/scene_effect_data.h"

#include "actors/model/utils.h"
#include "core/environment/resource_common.h"
#include "core/global_var.h"
#include "records/things/an_category.h"
#include "ui/data_utils.h"
#include "world/game_world.h"

namespace client {

void SceneEffectData::updateInView() {
  const GameWorld* world = the<GlobalVar>().gameWorld.get();
  if ((world && world->isInView2(pos, radius)) == inView) return;
  inView = !inView;
  inView ? onEnterView() : Unload();
}

void SceneEffectData::standOnGround() {
  if (hasHeight) return;
  pos = Utils::GetGround(pos);
  if (model()) model()->setWorldPosition(pos);
}

void SceneEffectData::onEnterView() {
  if (model()) return SetActive(true);
  UpdateModel(ResourceCommon::Join({AnCategory::SCENE_EFFECT, srcCid}), &DataUtils::getThingGo());
}

void SceneEffectData::OnLoad(TemplateAsset&) {
  model()->setAngles(rotation == glm::vec3(0) ? glm::vec3(0, 0, 180) : rotation);
  model()->setScale(scale);
  model()->setWorldPosition(pos);
}

}  // namespace client
