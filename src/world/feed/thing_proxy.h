#pragma once
#include "core/hub/proxy.h"

namespace client {

class UserPlayer;
struct Proto80400320;

// Turns what the scene server pushes into changes of the scene's objects. Most handlers need no state, and stand in the
// files that pushes.h lists.
class ThingProxy : public Proxy {
 public:
  static constexpr auto NAME = "ThingProxy";
  ThingProxy();

 private:
  void onUpdateCollectState(const Proto80400320& notice);
  void DelaySetCollection();

  Ref<UserPlayer> collectPlayer_;  // another player, who begins to collect as soon as it stands still
};

}  // namespace client
