#pragma once
#include <deque>
#include <glm/gtc/quaternion.hpp>
#include <glm/vec2.hpp>
#include <optional>
#include <string>

#include "engine/objects/shared.h"
#include "resources/asset_handle.h"

namespace engine {
class Json;
class Node;
class TemplateAsset;
}  // namespace engine

namespace client {

class ThingPlayer;

// What an effect is played at: one of these, or nothing.
struct EffectTarget {
  Ref<ThingPlayer> thing = {};
  std::optional<glm::vec2> point = {};  // (x, z)
  Ref<Node> node = {};
};

// A pooled effect, with its own copy of a model. It comes from the EffectManager, and goes back there when it ends:
//
//   parked ──create──▶ taken ──play──▶ waitingToPlay ──the model is there──▶ shown
//      ▲─────────────────┴───────────────────┴────────disposeObject────────────┘
//
// Its model loads meanwhile, in any state. One that has lost its node, or never gets one, is destroyed instead of being
// used again. The kinds only place and time themselves.
class BaseEffect : public Shared {
 public:
  explicit BaseEffect(std::string eId);    // reads its row of the table "effect"
  static int lifetimeIn(const Json& row);  // ticks

  // In place of any earlier play. `add_time`: seconds more for casts and actions.
  void play(ThingPlayer* self, float scale = 1, EffectTarget target = {}, float add_time = 0);
  void disposeObject();  // nothing when it has ended already

  Node* avatar() const { return avatar_.get(); }
  bool isShown() const { return state_ == State::shown; }

  const std::string eId;
  int recovery = 0;  // its lifetime in ticks

 protected:
  // ---- the steps of a play

  virtual void begin() {}              // it has been asked for
  virtual bool place(Node& node) = 0;  // its model is there; true to switch it on. It may end itself instead.
  virtual void leave() {}              // undoes both, without calling anybody
  virtual void tellOwner(ThingPlayer& /*owner*/) {}  // it has ended, and may be in other hands by now

  virtual void loadBody();
  virtual void destroy();  // for good, and without telling anybody

  // ---- for the kinds

  void endAfter(int ticks);
  int lifetimeWithAddedTime() const;
  glm::quat ownersHeading() const;
  glm::quat heading() const;  // the owner's when its row says so, else a fixed one
  static glm::quat fixedHeading();
  static void putInScene(Node& node, glm::vec3 position);
  static void putOnGround(Node& node, glm::vec2 point);
  static void hangOn(Node& node, Node* parent);  // at its origin, unturned and unscaled
  static void park(Node& node);

  std::string effectName_;  // of its model
  int hang_ = 0;            // how it is placed: each kind has its own codes
  std::string hangPath_;

  Ref<ThingPlayer> owner_;
  EffectTarget target_;
  float scale_ = 1;

 private:
  friend class EffectManager;
  enum class State { parked, taken, waitingToPlay, shown, destroyed };

  bool isShell() const { return !avatar_ && !model_.waiting(); }
  void LoadComplete(TemplateAsset& asset);
  void loadFailed();
  void show();
  void stop();

  State state_ = State::taken;
  std::deque<BaseEffect*>* pool_ = nullptr;
  AssetHandle<TemplateAsset> model_;  // only while it loads
  Ref<Node> avatar_;
  bool hasDirection_ = false;
  float addTime_ = 0;
};

}  // namespace client
