#pragma once
#include <cstdint>
#include <glm/gtc/quaternion.hpp>
#include <glm/vec2.hpp>
#include <optional>
#include <set>

#include "actors/model/model_widget.h"
#include "engine/values/color.h"

namespace engine {
class BoxCollider;
class Label;
class Sprite;
}  // namespace engine

namespace client {

class ActionEffect;
class BaseEffect;
class PlayerBuff;
class PlayerBuffData;
class ThingData;

// Anything that stands in the scene by a record. Its root is named by its id and carries the model, the title and the
// collider; all that is made when it first comes into view. A point is (x, z) on the ground.
//
// `dispose` takes all that away again, but is not the end: an NPC comes back. An object is gone (see `Shared`) while it
// is both disposed and out of the registry.
class ThingPlayer : public ModelWidget {
 public:
  // The only way to make a scene object, as its first calls are virtual.
  template <std::derived_from<ThingPlayer> T, class... Arguments>
  static std::shared_ptr<T> make(Arguments... arguments) {
    auto thing = std::make_shared<T>(std::move(arguments)...);
    static_cast<ThingPlayer&>(*thing).init();
    return thing;
  }
  explicit ThingPlayer(Callback<void()> loadCallback = {});
  void dispose();  // subclasses override `tearDown`

  // ---- its record and its model

  const std::shared_ptr<ThingData>& data() const { return data_; }
  virtual void setData(std::shared_ptr<ThingData> data);   // stores the record, and shows what it says
  virtual void InitData(std::shared_ptr<ThingData> data);  // only stores the record
  virtual void refreshModel();  // loads the record's model if it is another; "UpdateModel()" for the scripts
  virtual void LoadModel();
  void Unload() override;
  // From `LoadModel` until `OnLoad`, or until the load fails or is dropped.
  bool isLoading() const { return isLoading_; }
  virtual void initBody() {}                         // the last step of a load
  Node* avatar() const { return modelRoot_.get(); }  // the root

  Ref<Node> parent;             // of the root
  bool isInitComplete = false;  // whether a model has come, with title and collider

  // ---- where it is

  virtual void setTitlePoint(float px, float py, bool isStopMove);  // puts it there at once; no title is involved
  glm::vec2 currentPoint() const { return _currentPoint; }
  glm::vec2 getCurrPos() const;                 // the root's: it may still be on its way to `currentPoint`
  float direction() const { return currDir_; }  // degrees
  virtual void setDirection(float direction);   // does nothing without a model

  virtual void standOnGround();  // of a 3D scene that has come after the object

  glm::vec2 _currentPoint{0};
  static void setPoint(glm::vec2& member, glm::vec2 point);  // for the scripts, whose points may not be finite

  // ---- its job: `frameScript` at every tick

  void play();
  void stop();
  virtual void frameScript() {}

  // ---- the view (thing_view.cpp)

  virtual void UpdateInView();
  virtual bool IsShield() { return false; }  // whether the player's settings hide the object
  void removeFromStage();
  void seeForItself();  // nobody leads its view any more: its own test shows it again
  virtual void SetWatchingStatue();

  // Why the root is hidden, with model, name plate and shadow. It shows while there is no reason.
  enum class RootHiddenBy { exit, cruise, statue, smoke };
  void hideRoot(RootHiddenBy reason, bool isHidden);  // also a root that is made later
  bool isRootHiddenBy(RootHiddenBy reason) const { return rootHiddenBy_.contains(reason); }

  bool inView = false;

  // ---- title, life bar and countdown (thing_title.cpp). The title is the name over the object's head.

  static Label& addNameLabel(Node& parent);  // an empty label, in the style of all names in the scene
  virtual void initTitle();
  Label* GetTitle() const { return titleText_.get(); }
  virtual void updateDisplayName(const std::string& value);
  virtual void resetTitleColor();
  void changeTitleColor(Color color, bool ShowOtherColor);
  void HideTitle();
  void ShowTitleTimer();  // shows the title for five seconds
  virtual void TitleRotationChange(const glm::quat& rotation);
  void updateLife(double value, double maxValue);
  void refreshTime();  // sets the countdown of a monster that leaves at its `deadTime`

  // ---- taps and fights

  void OnClick() { onClickFun_(this); }
  bool selected() const { return _selected; }
  void setSelected(bool selected);  // asks the scripts, who set `_selected`
  BoxCollider* boxCollider() const { return boxCollider_.get(); }
  void addFightText(int type, int64_t num, int64_t attackId);
  void endEndlessEffects(std::optional<int> skillId = {});  // of one skill, or all

  bool _selected = false;
  Ref<BaseEffect> attackEffect;
  Ref<PlayerBuff> playerBuff;
  std::vector<std::shared_ptr<PlayerBuffData>> buffDataList;  // its buffs; their effects are shown when the model comes
  std::vector<Ref<PlayerBuff>> shownBuffs;        // these effects enter and leave the list by themselves …
  std::vector<Ref<ActionEffect>> endlessEffects;  // … and so do these, which have no lifetime

 protected:
  virtual void init();           // after construction: takes the hooks and starts the job
  virtual void tearDown();       // what `dispose` does
  virtual void takeHooks();      // sets the callbacks to the scripts' functions for its class
  virtual void forgetScripts();  // the object is gone: lets go of the tables and functions that it was given

  void OnLoad(TemplateAsset& asset) override;
  void OnError() override;
  void beforeLateLoad() override { isLoading_ = true; }
  virtual bool IsCreateRootObject() const { return true; }
  virtual void CreateRoot();
  virtual void initBoxCollider();
  void addBoxCollider(glm::vec3 center, glm::vec3 size);  // on the root
  void placeRoot(glm::vec2 point);                        // on the ground
  static void turn(Node& model, float direction);

  void endAttackEffect();

  virtual void onEnterView();
  virtual void EnterViewActionState();

  virtual Node* titleRoot() const { return avatar(); }
  virtual Color titleColor() const;  // white for no gradient
  void SetTitlePos(Node& title) const;
  void initHpBar();

  bool isLoading_ = false;
  float currDir_ = 0;
  Callback<void(ThingPlayer*)> onClickFun_;

 private:
  friend class ThingMap;
  void setRegisteredId(std::optional<int64_t> id);
  void noteWhetherGone();
  void hideByCulling();
  void initBuff();
  void showLeftTime();
  void onLeftTimeFrame();
  void clearLefetimeLabel();

  std::shared_ptr<ThingData> data_;
  Ref<Node> modelRoot_;
  Ref<BoxCollider> boxCollider_;
  Ref<Label> titleText_, leftTimeLabel_;
  Ref<Sprite> hpBar_;
  int64_t leftTime_ = 0;
  bool hiddenByCulling_ = false;
  std::set<RootHiddenBy> rootHiddenBy_;

  enum class Life { present, disposing, disposed } life_ = Life::present;
  std::optional<int64_t> registeredId_;
  bool wasRegistered_ = false;
};

void describe(Class<ThingPlayer> c);

}  // namespace client
