#include "actors/things/scene_effect.h"

#include "actors/model/utils.h"
#include "engine/scenes/node.h"
#include "records/role/setting_data.h"
#include "records/things/thing_data.h"

namespace client {

bool SceneEffect::IsShield() { return the<SettingData>().isShieldSceneEffect; }

void SceneEffect::standOnGround() {
  if (data() && data()->ph == ThingData::noHeight) Utils::SetGroundPostion(model());
}

void SceneEffect::OnLoad(TemplateAsset&) {
  isLoading_ = false;
  if (!data()) return;
  const ThingData& effect = *data();
  const glm::quat ownTurn = model()->rotation();
  model()->setAngles(effect.rotation);
  model()->setRotation(ownTurn * model()->rotation());
  model()->setPosition(effect.ph == ThingData::noHeight ? Utils::GetGround({effect.px, 0, effect.py})
                                                        : glm::vec3(effect.px, effect.ph, effect.py));
  model()->setScale(effect.scale);
}

}  // namespace client
