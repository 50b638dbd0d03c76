#include "actors/layers/user_weapon.h"

#include "actors/model/model_effect.h"
#include "actors/model/utils.h"
#include "core/tables/cells.h"
#include "engine/classes/class.h"
#include "engine/log.h"
#include "engine/scenes/template_asset.h"
#include "engine/values/json_value.h"
#include "records/items/equip_vo.h"

namespace client {
namespace {

constexpr int careerWithPair = 3;

// From the item's row or from a script, which may have set anything.
Json effectRow(const EquipVO& equip) { return equip.efffects.to<Json>().value_or(Json()); }

}  // namespace

// ---- where it hangs

void UserWeapon::OnLoad(TemplateAsset& asset) {
  if (career == careerWithPair) model2 = makeCopy(asset);
  if (!model()) return;
  if (!isUIModel) {
    Utils::ResetShaderChangeHide(model());
    Utils::ResetShaderChangeHide(model2.get());
  }
  hang();
}

void UserWeapon::UpdateHangPoint(bool isHand) {
  inHand_ = isHand;
  if (model() && parentNode()) hang();
}

// The table has a path for each career, and then one for the second of a pair.
std::string UserWeapon::hangPath(int64_t index) const {
  return Utils::GetHangPointPath(fmt::format("{}.{}", inHand_ ? "weapon_hand_path" : "weapon_back_path", index));
}

void UserWeapon::hang() {
  if (InitModel(*model(), hangPath(int64_t(career) - 1)) && career == careerWithPair) hangPair();
}

void UserWeapon::hangPair() {
  if (inHand_) model()->setAngles({-30, 0, 0});
  if (!model2) return;
  const std::string path = hangPath(3);
  if (path.empty() || !parentNode()->child(path)) {
    logError("{} has no place \"{}\" for its second weapon", parentNode()->name, path);
    return model2->destroy();
  }
  InitModel(*model2, path);
  if (!inHand_) model2->setPosition({-0.2f, 0.29f, 0});
  model2->setAngles(inHand_ ? glm::vec3(-30, 180, 180) : glm::vec3(0, 170, 114));
}

void UserWeapon::SetActive(bool isActive) {
  ModelWidget::SetActive(isActive);
  if (model2) model2->setActive(isActive);
}

void UserWeapon::Unload() {
  equip_ = nullptr;
  if (model2) model2->destroy();
  ModelWidget::Unload();
}

// ---- its effect

void UserWeapon::showEffectOf(std::shared_ptr<EquipVO> equip) {
  const Json row = equip ? effectRow(*equip) : Json();
  if (row.entries().empty() || equip->luckValue < intIn(row["open"][0])) return UnloadEffects();
  const auto previous = std::exchange(equip_, equip);
  const int previousLuck = std::exchange(shownLuck_, equip->luckValue);
  if (previous && previous->id == equip->id && !effects().empty()) {
    if (shownLuck_ == previousLuck) return;
    for (const auto& [name, effect] : std::map(effects())) InitWeaponEffect(effect.get());
    return;
  }

  UnloadEffects();
  if (!model()) return;
  const std::string path = row["path"].toText();
  const auto loaded = ModelEffect::Listener::to<&UserWeapon::InitWeaponEffect>(this);
  PlayEffect(path)->loadCallbackWithParam = loaded;
  if (model2) PlayEffect(path, "effect2", model2.get(), {})->loadCallbackWithParam = loaded;
}

// Each child of the effect has its threshold of luck.
void UserWeapon::InitWeaponEffect(ModelEffect* effect) {
  if (!equip_ || !effect || !effect->model()) return;
  const Json thresholds = effectRow(*equip_)["open"];
  const auto parts = effect->model()->childrenNow();
  for (size_t i = 0; i < parts.size() && i < thresholds.items().size(); ++i) {
    if (parts[i]) parts[i]->setActive(shownLuck_ >= intIn(thresholds[i]));
  }
}

void describe(Class<UserWeapon> c) {
  c.base<ModelWidget>()
      .constructor<Callback<void()>>()
      .method<&UserWeapon::UpdateHangPoint, &UserWeapon::hangAnew>("UpdateHangPoint")
      .method<&UserWeapon::showEffectOf>("UpdateEffect")
      .field<&UserWeapon::career>("career")
      .field<&UserWeapon::model2>("model2");
}

}  // namespace client
