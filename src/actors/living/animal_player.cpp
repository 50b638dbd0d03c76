#include "actors/living/animal_player.h"

#include "actors/player/user_player.h"
#include "core/timers/timer_jobs.h"
#include "engine/classes/class.h"
#include "engine/scenes/node.h"
#include "engine/ui/texts/label.h"
#include "engine/ui/widgets/sprite.h"
#include "messages/core/scene.h"
#include "records/fights/attack_vo.h"
#include "records/things/an_data.h"
#include "records/things/monster_type.h"
#include "records/things/script_hooks.h"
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
  if (living->kind == AnKind::MONSTER && living->isLifeless()) isDead = true;
}

void AnimalPlayer::initBody() {
  initShadow();
  if (isDead || (anData() && anData()->hp < 1)) PlayDeadEffect();
}

void AnimalPlayer::initShadow() {
  const AnData* living = anData();
  if (shadow_ || !avatar() || isUIModel || (living && living->monsterType == MonsterType::collectable)) return;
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
  if (data()->isShowHp || (living && living->kind == AnKind::MONSTER && living->monsterType == MonsterType::elite))
    initHpBar();
}

void AnimalPlayer::shieldMonsterName(bool isVisible) {
  if (GetTitle()) GetTitle()->node().setActive(isVisible);
}

// ---- the view

void AnimalPlayer::SetActive(bool isActive) {
  if (isActive == isActive_) return;
  isActive_ = isActive;
  if (!isDead) showOrHide();  // a corpse stays as it is until its revival
}

void AnimalPlayer::showOrHide() {
  if (model()) return ThingPlayer::SetActive(isActive_);
  if (isActive_) {
    refreshModel();
  } else if (!GetTitle()) {
    ShowNameAndShadow();
  }
}

// A leader's death ends that, though it stays the owner.
bool AnimalPlayer::isLed() const { return owner && owner->leads(*this); }

void AnimalPlayer::UpdateInView() {
  if (!isLed()) ThingPlayer::UpdateInView();
}

bool AnimalPlayer::IsShield() { return data() && data()->kind == AnKind::MONSTER && AnimalModel::IsShield(this); }

// ---- its end

void AnimalPlayer::Unload() {
  const auto self = share(this);
  if (model()) endUnseenAction();  // without a body, an action that a script has set waits for one
  if (model() && !std::exchange(tellingOfUnload_, true)) {  // the scripts may answer with another unload
    onDestroyFun_(this);
    tellingOfUnload_ = false;
  }
  ThingPlayer::Unload();
}

void AnimalPlayer::tearDown() {
  setSelected(false);
  attack_.end(PresentAttack::End::unseen);  // before the cast effect ends: that begins the attack's rush
  attack_.dropQueued(PresentAttack::End::unseen);
  ThingPlayer::tearDown();
  if (owner) owner->RemoveFollower(*this);
  hitFlash_.end();
  stopJob(Tick::to<&AnimalPlayer::PlayDeadEffect>(this));
  stopJob(Tick::to<&AnimalPlayer::PlayDeadSmoke>(this));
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
      .property<[](const Self& self) { return self.targetTilePoint; },
                [](Self& self, glm::vec2 point) { Self::setPoint(self.targetTilePoint, point); }>("targetTilePoint");

  c.method<[](Self& self, AttackVO& vo) { self.attack(share(&vo)); }>("attack")
      .method<[](Self& self, AttackVO& vo) { self.attacked(share(&vo)); }>("attacked")
      .method<[](Self& self, AttackVO& vo) { self.doAttacked(share(&vo)); }>("doAttacked")
      .method<&Self::AttackPlayerShowTitle>("AttackPlayerShowTitle")
      .method<&Self::playFightSound>("playFightSound")
      .method<&Self::OnFinishPlayAttackEffect>("OnFinishPlayAttackEffect")
      .method<&Self::OnAttack>("OnAttack")
      .method<&Self::OnIntoAnimation>("OnIntoAnimation")
      .method<&Self::OnExitAnimation>("OnExitAnimation")
      .method<&Self::OnSpecialEventCall>("OnSpecialEventCall")
      .classMethod<&Self::SetSkillIsAttacking>("SetSkillIsAttacking")
      .method<&Self::CanBeAttacked>("CanBeAttacked")
      .method<&Self::IsAttacking>("IsAttacking")
      .field<&Self::nextAttackVO>("nextAttackVO");

  c.method<[](Self& self, std::shared_ptr<ProtoFightInfo> info) {
     if (info) self.fightUpdate(*info);
   }>("fightUpdate")
      .method<&Self::lastFight>("lastFight")
      .method<&Self::HaveDead>("HaveDead")
      .field<&Self::isDead>("isDead")
      .method<&Self::Rush>("Rush")
      .method<&Self::PlayRushing>("PlayRushing")
      .method<&Self::OnCompleteRushing>("OnCompleteRushing")
      .method<&Self::CheckSkillForwardMove>("CheckSkillForwardMove");
}

}  // namespace client
