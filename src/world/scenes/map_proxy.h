#pragma once
#include "core/hub/proxy.h"

namespace client {

class MapProxy : public Proxy {
 public:
  static constexpr auto NAME = "MapProxy";
  MapProxy() : Proxy(NAME) {}

  void sceneChanged();  // tells the scene server that the client stands in the scene
};

// Answers "GAME_EnterMap".
struct SceneEnterCommand {
  void Execute(const Notification&);
};

}  // namespace client
