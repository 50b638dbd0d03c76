#include "actors/own/role_player.h"

#include "actors/living/beauty.h"
#include "actors/living/pet.h"
#include "actors/model/utils.h"
#include "actors/own/special_npcs.h"
#include "combat/fights/fight_control.h"
#include "core/global_var.h"
#include "core/hub/app_facade.h"
#include "core/timers/timer_jobs.h"
#include "engine/classes/class.h"
#include "records/role/auto_route_vo.h"
#include "records/things/player_data.h"
#include "records/things/role_data.h"
#include "records/things/script_hooks.h"
#include "world/camera/camera_control.h"
#include "world/scenes/base_vo.h"

namespace client {
namespace {

struct OwnPlayerStatics {
  std::shared_ptr<RolePlayer> instance;
  bool isExit = false;
  bool isOutJump = false;  // these two are the scripts' own
  int timeCount = 0;
};

}  // namespace

// ---- its life

RolePlayer& RolePlayer::getInstance() {
  auto& instance = the<OwnPlayerStatics>().instance;
  if (!instance) instance = make<RolePlayer>();
  return *instance;
}

void RolePlayer::endInstance() {
  if (const auto player = the<OwnPlayerStatics>().instance) player->dispose();
  the<GlobalVar>().player = nullptr;
}

void RolePlayer::init() {
  UserPlayer::init();
  the<GlobalVar>().player = this;
  the<PlayerData>().shadowId = 0;
  the<SpecialNpcs>().read();
  fight_ = std::make_shared<FightControl>(*this);
  fight_->create();
}

void RolePlayer::tearDown() {
  ++order_;
  isMove_ = false;
  stopWalking();
  movingTarget_ = {};  // a route's script function may hold the player
  stopJob(Tick::to<&RolePlayer::RushToFight>(this));
  stopJob(Tick::to<&RolePlayer::showIfHidden>(this));
  UserPlayer::tearDown();
  auto& instance = the<OwnPlayerStatics>().instance;
  if (instance.get() == this) instance = nullptr;
}

bool& RolePlayer::isExit() { return the<OwnPlayerStatics>().isExit; }

RoleData* RolePlayer::roleData() const { return dynamic_cast<RoleData*>(data().get()); }
MyPet* RolePlayer::myPet() const { return dynamic_cast<MyPet*>(pet.get()); }
MyBeauty* RolePlayer::myBeauty() const { return dynamic_cast<MyBeauty*>(beauty.get()); }

// ---- how it is shown

void RolePlayer::OnLoad(TemplateAsset& asset) {
  UserPlayer::OnLoad(asset);
  CameraControl* camera = avatar() && !isUIModel ? CameraControl::Instance() : nullptr;
  if (camera) camera->SetFollowTarget(avatar());
}

void RolePlayer::refreshModel() {
  UserPlayer::refreshModel();
  AppFacade::Instance().SendNotification("GAME_UpdateRoleModel");
}

void RolePlayer::UpdateMount() {
  if (!the<GlobalVar>().isDramaing) UserPlayer::UpdateMount();
  if (usData()) UnloadEffect(usData()->runFxPath());
}

void RolePlayer::ResetShaderChangeHide(Node& model) {
  if (!isUIModel) Utils::ResetShaderChangeHide(&model);
}

void RolePlayer::checkVisibile() { startJob(200, 1, Tick::to<&RolePlayer::showIfHidden>(this)); }

void RolePlayer::showIfHidden() {
  if (!avatar() || avatar()->active()) return;
  hideRoot(RootHiddenBy::exit, false);
  changeFightState(true);
}

bool RolePlayer::IsShieldAppearance(const std::string& type) {
  return !isUIModel && PlayerModel::IsShieldAppearance(type);
}

bool RolePlayer::IsShieldFollower(AnimalPlayer& follower) { return PlayerModel::IsShieldFollower(this, &follower); }

Color RolePlayer::titleColor() const {
  return data()->gender == 1 ? Color::ofBytes(0, 216, 255) : Color::ofBytes(253, 118, 232);
}

// ---- for the scripts

namespace {

RolePlayer::Target orderTarget(const Value& value) {
  if (value.isNone()) return {};
  if (auto* thing = value.get<ThingPlayer>()) return Ref<ThingPlayer>(thing);
  if (auto route = value.share<AutoRouteVO>()) return route;
  if (auto place = value.share<BaseVo>()) return place;
  return value.as<glm::vec2>();
}

template <class Holder, class Field, Field Holder::*field>
void describeStatic(Class<RolePlayer> c, const char* name) {
  c.classProperty<[] { return the<Holder>().*field; }, [](Field value) { the<Holder>().*field = value; }>(name);
}

template <int64_t SpecialNpcs::*id>
constexpr auto describeNpc = describeStatic<SpecialNpcs, int64_t, id>;

}  // namespace

void describe(Class<RolePlayer> c) {
  using Self = RolePlayer;
  c.base<UserPlayer>()
      .classMethod<&Self::getInstance>("getInstance")
      .method<[](Self& self, const Value& target, int action) { self.moveToObject(orderTarget(target), action); }>(
          "moveToObject")
      .method<&Self::moveToOldObject>("moveToOldObject")
      .method<[](Self& self, ThingPlayer* target) {
        if (target) self.clickThing(*target);
      }>("clickThing")
      .method<&Self::cancelAutoPath>("cancelAutoPath")
      .method<&Self::onReachTarget>("onReachTarget")
      .method<&Self::onTargetMoved>("onTargetMoved")
      .method<&Self::onTargetDead>("onTargetDead")
      .method<&Self::onTargetGone>("onTargetGone")
      .method<&Self::CanMove>("CanMove")
      .method<[](Self& self, glm::vec2 point) { self.ChangeDirection(point); },
              [](Self& self, float angle) { self.ChangeDirection(angle); }>("ChangeDirection")
      .method<&Self::checkJump>("checkJump")
      .method<&Self::checkVisibile>("checkVisibile")
      .field<&Self::moveType>("moveType")
      .field<&Self::targetPoint>("targetPoint")
      .field<&Self::targetPointAttackDis>("targetPointAttackDis")
      .property<[](const Self&) { return the<PlayerData>().shadowId; },
                [](Self&, int64_t id) { the<PlayerData>().shadowId = id; }>("shadowId")
      .property<&Self::fight>("fight")
      .property<&Self::myPet>("myPet")
      .property<&Self::myBeauty>("myBeauty")
      .property<&Self::roleData>("roleData");

  for (auto [name, type] : std::initializer_list<std::pair<const char*, int>>{
           {"NONE", Self::NONE},
           {"FIGHT", Self::FIGHT},
           {"FIGHTING", Self::FIGHTING},
           {"PRODUCE", Self::PRODUCE},
           {"FOLLOW", Self::FOLLOW},
           {"VIEW", Self::VIEW},
           {"SCENE", Self::SCENE},
           {"NPC_TALK", Self::NPC_TALK},
           {"HOOK", Self::HOOK},
           {"JUPM", Self::JUPM},
           {"ACTIVITY_THING", Self::ACTIVITY_THING},
           {"RUSH", Self::RUSH},
           {"PRODUCE_HOOK", Self::PRODUCE_HOOK},
           {"READ_BAR", Self::READ_BAR},
           {"QUICK_FUBEN", Self::QUICK_FUBEN},
           {"FLOW_FUBEN", Self::FLOW_FUBEN},
       }) {
    c.constant(name, type);
  }

  describeStatic<OwnPlayerStatics, bool, &OwnPlayerStatics::isExit>(c, "isExit");
  describeStatic<OwnPlayerStatics, bool, &OwnPlayerStatics::isOutJump>(c, "isOutJump");
  describeStatic<OwnPlayerStatics, int, &OwnPlayerStatics::timeCount>(c, "timeCount");
  describeNpc<&SpecialNpcs::FactionExpressNPC_ID>(c, "FactionExpressNPC_ID");
  describeNpc<&SpecialNpcs::FactionGetNPC_ID>(c, "FactionGetNPC_ID");
  describeNpc<&SpecialNpcs::DeliveryReceiveNpcId>(c, "DeliveryReceiveNpcId");
  describeNpc<&SpecialNpcs::DailyGetNPC_ID>(c, "DailyGetNPC_ID");
  describeNpc<&SpecialNpcs::LoopTaskNpcId>(c, "LoopTaskNpcId");
  describeNpc<&SpecialNpcs::TrialTaskNpcId>(c, "TrialTaskNpcId");
  describeNpc<&SpecialNpcs::WarehouseNpcId>(c, "WarehouseNpcId");
  describeNpc<&SpecialNpcs::MarryNpcId>(c, "MarryNpcId");
}

}  // namespace client
