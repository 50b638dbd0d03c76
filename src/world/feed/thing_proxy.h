#pragma once
#include <cstdint>
#include <map>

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
  // Another player, who begins to collect as soon as it stands still, if that is soon.
  struct Collector : Object {
    void waitFor(UserPlayer& player);
    void DelaySetCollection();
    Ref<UserPlayer> collectPlayer;
  };
  void onUpdateCollectState(const Proto80400320& notice);

  std::map<int64_t, Collector> collectors_;  // by role id
};

}  // namespace client
