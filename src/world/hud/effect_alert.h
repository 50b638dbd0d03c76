#pragma once
#include <glm/vec3.hpp>
#include <string>

#include "engine/objects/callback.h"
#include "engine/objects/shared.h"

namespace engine {
class Node;
}

namespace client {

class LoadParam;

// An effect over the whole screen, for ten seconds. Alerts in the queue start about a second after one another.
class EffectAlert : public Shared {
 public:
  static EffectAlert* show(std::string id);  // through the queue; null when it has to wait there
  static void endAll();                      // ends all alerts, and empties the queue

  void create(std::string id);  // without waiting in the queue, which moves on all the same

  // To be set before the effect's package arrives.
  int y = 120;
  glm::vec3 scale{1};

 private:
  static EffectAlert* play();
  void loadBodyComplete(const std::shared_ptr<LoadParam>& param);
  Callback<void(const std::shared_ptr<LoadParam>&)> whenLoaded();
  void giveUp();
  void next();
  void destroy();

  std::string name_, url_;
  Ref<Node> effect_;
};

}  // namespace client
