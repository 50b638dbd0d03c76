#pragma once
#include "engine/scenes/component.h"
#include "engine/space/camera.h"

namespace engine {
class Texture;
}

namespace client {

// Shows the logo while the client gets ready, then starts it up.
class SDKLogo : public Component {
 public:
  void onCreate() override;
  void onStart() override { run(prepare()); }

 private:
  Routine prepare();
  void ShowLogo(Texture* tex, float showTime);
  void StartUp();

  Ref<Camera> curCamera_;
};

}  // namespace client
