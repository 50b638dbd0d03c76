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
// The model may arrive in any of these states. An effect that has lost its node, or whose model can't be loaded, is
// destroyed instead of being used again. Subclasses, the kinds of effects, only place and time themselves.
class BaseEffect : public Shared {
 public:
  explicit BaseEffect(std::string eId);    // reads its row of the table "effect"
  static int lifetimeIn(const Json& row);  // ticks

  // Ends any earlier play of this effect. Casts and actions last `add_time` seconds longer.
  void play(ThingPlayer* self, float scale = 1, EffectTarget target = {}, float add_time = 0);
  void disposeObject();  // ends the play; does nothing when it has ended already

  Node* avatar() const { return avatar_.get(); }
  bool isShown() const { return state_ == State::shown; }

  const std::string eId;
  int recovery = 0;  // its lifetime in ticks

 protected:
  // ---- the steps of a play

  virtual void begin() {}                            // the play begins, perhaps before the model is there
  virtual bool place(Node& node) = 0;                // the model is there; returns whether to switch it on
  virtual void leave() {}                            // undoes `begin` and `place`, without calling anybody
  virtual void tellOwner(ThingPlayer& /*owner*/) {}  // the play has ended; the effect may be in use again by now

  virtual void destroy();  // ends the effect for good, without telling anybody

  // ---- for the kinds

  void endAfter(int ticks);  // in `begin` for its lifetime, which doesn't wait for the model
  int lifetimeWithAddedTime() const;
  glm::quat ownersHeading() const;
  glm::quat heading() const;  // the owner's when the effect's row has a "direction", else a fixed one
  static glm::quat fixedHeading();
  static void putInScene(Node& node, glm::vec3 position);
  void putOnGround(Node& node, glm::vec2 point);
  static void hangOn(Node& node, Node* parent);       // at the parent's origin, unturned and unscaled
  Node* hangPointOf(const ThingPlayer& thing) const;  // `hangPath` in its model, or its root without such a node
  static void park(Node& node);

  std::string effectName_;  // the name of its model
  int hang_ = 0;            // how the effect is placed: each kind has its own codes
  std::string hangPath_;

  Ref<ThingPlayer> owner_;
  EffectTarget target_;
  float scale_ = 1;

 private:
  friend class EffectManager;
  enum class State { parked, taken, waitingToPlay, shown, destroyed };

  void loadBody();
  void loadAgain();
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
  bool isOnGround_ = false;
  float addTime_ = 0;
};

}  // namespace client
