#include "actors/living/animal_player.h"

#include "actors/data/an_data.h"
#include "actors/data/script_hooks.h"
#include "actors/player/user_player.h"
#include "engine/classes/class.h"
#include "engine/scenes/node.h"
#include "engine/ui/texts/label.h"
#include "engine/ui/widgets/sprite.h"
#include "ui/skin/my_ui_settings.h"

namespace client {

void AnimalPlayer::takeHooks() {
  onClickFun_ = AnimalModel::OnClick;
  onLoadFun = AnimalModel::OnLoad;
  onDestroyFun_ = AnimalModel::OnDestroy;
}

// ---- its record and its body

AnData* AnimalPlayer::anData() const { return dynamic_cast<AnData*>(data().get()); }

void AnimalPlayer::setData(std::shared_ptr<ThingData> data) {
  ThingPlayer::setData(std::move(data));
  const AnData* living = anData();
  if (!living) return;
  updateLife(living->hp, living->maxHp);
  updateSpeed(living->spd);
  updateDisplayName(living->nickname());
}

void AnimalPlayer::initBody() {
  initShadow();
  // LATER(AttackVO): PlayDeadEffect() when isDead, or when anData()->hp < 1
}

void AnimalPlayer::initShadow() {
  constexpr int collectable = 4;
  const AnData* living = anData();
  if (shadow_ || !avatar() || isUIModel || (living && living->monsterType == collectable)) return;
  Node& node = avatar()->addChild("shadowName");
  node.setScale(glm::vec3(0.01f));
  node.setAngles({90, 0, 0});
  shadow_ = &node.add<Sprite>();
  shadow_->setAtlas(the<MyUISettings>().atlas2.get());
  shadow_->setSpriteName("shadow");
  shadow_->setSize(70, 70);
}

void AnimalPlayer::ShowNameAndShadow() {
  if (!data()) return;
  CreateRoot();
  initTitle();
  updateDisplayName(data()->nickname());
  initShadow();
  const AnData* living = anData();
  if (data()->isShowHp || (living && living->kind == AnKind::MONSTER && living->monsterType == 2)) initHpBar();
}

void AnimalPlayer::shieldMonsterName(bool isVisible) {
  if (GetTitle()) GetTitle()->node().setActive(isVisible);
}

// ---- the view

void AnimalPlayer::SetActive(bool isActive) {
  if (isActive == isActive_ || isDead) return;
  ThingPlayer::SetActive(isActive);
  if (model()) return;
  if (isActive) {
    refreshModel();
  } else if (!GetTitle()) {
    ShowNameAndShadow();
  }
}

void AnimalPlayer::UpdateInView() {
  if (!owner) ThingPlayer::UpdateInView();
}

bool AnimalPlayer::IsShield() { return data() && data()->kind == AnKind::MONSTER && AnimalModel::IsShield(this); }

// ---- its end

void AnimalPlayer::Unload() {
  const auto self = share(this);
  if (model() && !std::exchange(tellingOfUnload_, true)) {  // the scripts may answer with another unload
    onDestroyFun_(this);
    tellingOfUnload_ = false;
  }
  ThingPlayer::Unload();
}

void AnimalPlayer::tearDown() {
  setSelected(false);
  ThingPlayer::tearDown();
  if (owner) owner->RemoveFollower(*this);
  // LATER(EffectManager): hideDeadBuff(data()->roleId) when it has a record
  // LATER(AttackVO): end the hit flash and its job
}

void AnimalPlayer::forgetScripts() {
  extTable = {};
  ThingPlayer::forgetScripts();
}

void describe(Class<AnimalPlayer> c) {
  using Self = AnimalPlayer;
  c.base<ThingPlayer>()
      .maker<&ThingPlayer::make<Self, Callback<void()>>>()
      .property<&Self::anData>("anData")
      .method<&Self::shieldMonsterName>("shieldMonsterName")
      .method<&Self::changeFightState>("changeFightState")
      .field<&Self::owner>("owner")
      .field<&Self::extTable>("extTable");

  c.method<&Self::walking>("walking")
      .method<&Self::stopMove>("stopMove")
      .method<&Self::stopWalking>("stopWalking")
      .method<&Self::changePath>("changePath")
      .method<[](Self& self, float x, float y) {
        self.setPosition({x, y});
      }>("setPosition")
      .method<&Self::WalkOrStand>("WalkOrStand")
      .method<&Self::isMove>("isMove")
      .method<&Self::hasNext>("hasNext")
      .method<&Self::updateSpeed>("updateSpeed")
      .property<&Self::nextPoint>("nextPoint")
      .property<&Self::walkEnding>("walkEnding")
      .property<&Self::speed>("speed")
      .property<&Self::isJumping, &Self::setJumping>("isJumping")
      .field<&Self::nextPointAry>("nextPointAry")
      .field<&Self::walkingPath>("walkingPath")
      .field<&Self::targetTilePoint>("targetTilePoint");

  // LATER(AttackVO): the members for fights
  c.method<&Self::CanBeAttacked>("CanBeAttacked")
      .method<&Self::IsAttacking>("IsAttacking")
      .field<&Self::isDead>("isDead");
}

}  // namespace client
