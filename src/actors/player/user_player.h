#pragma once
#include "actors/living/animal_player.h"
#include "actors/player/petrification.h"

namespace client {

class Beauty;
class Mount;
class Pet;
class UsData;
class UserWeapon;
class Wing;

// A player, with what it wears, what it rides, and those who follow it.
//
//   root ─┬─ "widget" ── name plate
//         └─ body ── weapon, wing, …       or, while it rides:  mount ── saddle ── body
class UserPlayer : public AnimalPlayer {
 public:
  using AnimalPlayer::AnimalPlayer;

  // ---- its record, its body and the view

  UsData* usData() const;  // null for a record of another class
  void setData(std::shared_ptr<ThingData> data) override;
  void refreshModel() override;  // when the body is the same, refreshes all layers and the mount
  void Unload() override;
  void setDirection(float direction) override;
  void SetActive(bool isActive) override;
  void UpdateInView() override;
  bool IsShield() override;

  Ref<Node> widgetRoot;

  // ---- actions (user_actions.cpp)

  void SetAction(int actionType, int actionTypeIdx = plain, bool force = false, float speed = 1) override;
  void changeFightState(bool isForce) override;
  void stopMove() override;
  void SetStone(bool isStone);

  bool isStone = false;

  // ---- jumps (user_jumps.cpp)

  void PlayJump(int64_t jumpId, int step, glm::vec2 end, bool showAction);  // steps go from 1 to 4
  virtual void StopJump();                                                  // the player has landed
  void endMotion() override;
  void endUnseenAction() override;

  int jumpStep() const { return motion_.jumpStep; }  // of the last jump

  // ---- skills and death (user_fighting.cpp)

  void attack(std::shared_ptr<AttackVO> vo) override;
  void PlayAttackEffect(const std::shared_ptr<AttackVO>& vo) override;
  void OnExitAnimation() override;
  void cancelSkill(int skillId, int flag);           // flag 1 also ends the cast effect
  void doOtherAttack(std::shared_ptr<AttackVO> vo);  // a skill of its wing or talisman
  void PlaySkillInUI(const AttackVO& vo);
  void PlayRushing(glm::vec2 pos, int action, float delay) override;
  void OnCompleteRushing() override;
  void fightUpdate(const ProtoFightInfo& info) override;
  void dead() override;
  bool CanAttack() const { return !attack_.isSpin; }
  bool CanBeAttacked() override;
  int GetCurrentPointValue() const;  // the walk flag of its cell

  // ---- layers by name (user_appearance.cpp)

  void AddAppearance(const std::string& type, ModelWidget& widget);  // unloads another layer of that name
  // Without a parent the layer hangs beside the name plate. Null when the layer is shielded.
  ModelWidget* AddAppearance(const std::string& type, const std::string& path, const std::string& hangPointField,
                             Node* parent, ResourceType resType);
  ModelWidget* GetAppearance(const std::string& type) const;
  void RemoveAppearance(const std::string& type);
  void UnloadAppearance();
  void ShowAppearance(bool isShow);
  void HideAppearance(const std::vector<std::string>& types, bool isHide);
  virtual bool IsShieldAppearance(const std::string& type);  // whether the layer is hidden; never in a window

  std::map<std::string, std::shared_ptr<ModelWidget>> appearanceDic;

  // ---- the layers that its record names (user_layers.cpp). Without a body they wait for it.

  void UpdateWeapon();
  void UpdateWeaponEffect();
  void UpdateWeaponHang();    // in the hand while it fights on foot, else on its back
  void ChangeWeaponToHang();  // into the hand
  void ChangeWeaponToBack();
  void UpdateWing();
  void UpdateWingEffect();
  void UpdatePiFeng();
  void UpdateXianQi();
  // Without `isLoad` no trail is loaded or removed: an existing one only follows the player's stance.
  void UpdateSpoor(bool isLoad);

  // Each widget is made at first use, and stays when its layer is removed.
  std::shared_ptr<UserWeapon> weapon;
  std::shared_ptr<Wing> wing;
  std::shared_ptr<ModelWidget> piFeng;    // the cloak
  std::shared_ptr<ModelWidget> xianqi;    // the artefact that floats beside it
  std::shared_ptr<ModelWidget> talisman;  // only the scripts set it

  // ---- riding (user_riding.cpp)

  virtual void UpdateMount();  // loads the mount anew each time
  void JumpDownMount(bool isClearMountData);
  void UpdateMountEffect();
  void RefreshMountState(const std::optional<std::string>& lastMountId);
  bool isRideOnMount() const;  // also while the mount loads
  float speedFactor() const override;

  std::shared_ptr<Mount> mount;
  Ref<ModelWidget> ride;  // what carries and turns the body
  float titleHigh = 0;    // by how much riding lifts the name plate

  // ---- the name plate (user_plate.cpp)

  void initTitle() override;
  void updateDisplayName(const std::string& name) override;
  void TitleRotationChange(const glm::quat&) override;
  using ThingPlayer::changeTitleColor;
  void changeTitleColor();  // to the colour that follows from scene, camp, guild and record
  void resetTitleColor() override;
  void changeLabel();  // shows the picture of its honorary title
  void deleteLabel();
  void shieldRoleTitle(bool isVisible);
  void updateSkillIcon();

  // ---- followers (user_followers.cpp)

  void AddFollower(AnimalPlayer& follower);
  void RemoveFollower(AnimalPlayer& follower);
  void ShowFollower(bool isShow);
  bool leads(const AnimalPlayer& follower) const;
  virtual bool IsShieldFollower(AnimalPlayer& follower);
  void CallOutPet(Pet& newPet);
  void CallOutBeauty(Beauty& newBeauty);
  void callBackPet();
  void callBackBeauty();

  std::map<int64_t, Ref<AnimalPlayer>> followers;  // by id
  Ref<Pet> pet;
  Ref<Beauty> beauty;

 protected:
  void takeHooks() override;
  void tearDown() override;
  void forgetScripts() override;
  void OnLoad(TemplateAsset& asset) override;  // afterwards there may be no model
  void CreateRoot() override;
  void ShowNameAndShadow() override;
  void initBoxCollider() override;
  Node* titleRoot() const override { return widgetRoot.get(); }
  void onEnterView() override;
  void EnterViewActionState() override {}
  void startMove() override;
  void onMove() override;
  virtual void ResetShaderChangeHide(Node&) {}  // gets the body, the wing and the mount when they have come

  bool walksOnDuring(const AttackVO& vo) const override;
  void remountSoon();  // after a jump, when its record has a mount

 private:
  friend void describe(Class<UserPlayer> c);

  bool isOwn() const;
  bool isCollecting() const;
  bool isFast() const;
  int passActionOn(int actionType, int actionTypeIdx);

  void playJumpEffects(int step, bool hasSeveralTargets);
  void endJump();
  void dropAttack();
  bool showsRush() const;
  void CheckXuanZhuanTime();

  void showLayer(const std::string& type, bool isShow);
  void updateLayers();
  void LoadPiFengComplete();
  void LoadXianqiComplete();

  void setMount(std::shared_ptr<Mount> another);
  void LoadMountComplete();
  void unloadMount();
  void seatBody(Node& seat, glm::vec3 angles);
  void liftPlate();

  void updateCampBadge();
  void updateFactionLabel();
  bool showsTitleImage() const;

  void callOutFromRecord();
  void dismiss(AnimalPlayer& follower);
  template <class Follower>
  void callOut(Follower& newcomer, Ref<Follower>& place, int64_t& idInRecord);
  template <class Visit>
  void eachFollower(Visit visit);
  void showFollower(AnimalPlayer& follower, bool isShow);
  void NotifyFollowersMove();
  void NotifyFollowersDead();
  void releaseFollowers();

  struct Plate {
    Ref<Label> factionName;    // above the name
    Ref<Label> factionLabel;   // the same in the guilds' escort
    Ref<Sprite> LabelImage;    // the title
    Ref<Sprite> factionImage;  // the camp badge
    Ref<Sprite> skillMark;
    bool titleTakenOff = false;
  } plate_;
  bool lacksTrail_ = false;  // it was shielded: none is made before that ends
  Petrification petrification_{*this};
};

void describe(Class<UserPlayer> c);

}  // namespace client
