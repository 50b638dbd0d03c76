/*
 * Takes the client from its first preparations to its start, with a picture on the screen if one
 * is found. After onCreate has set up the screen and the phone host's bridge, prepare may wait for
 * the version and then looks for a picture. ShowLogo puts it up and schedules StartUp; without a
 * picture prepare calls StartUp directly.
 */
#include "app/boot/sdk_logo.h"

#include "app/phone/sdk_interface.h"
#include "core/application/game_manager.h"
#include "core/application/monoo.h"
#include "core/environment/platform_utility.h"
#include "core/environment/runtime_environment.h"
#include "core/hub/app_facade.h"
#include "engine/log.h"
#include "engine/packages/assets.h"
#include "engine/scenes/scenes.h"
#include "engine/ui/widgets/texture_picture.h"
#include "paths/map_config.h"
#include "resources/resource_manager.h"
#include "resources/updates/version_util.h"

namespace client {
namespace {
constexpr const char* logoFile = "loading/sdk_logo";
}

void SDKLogo::onCreate() {
  the<MapConfig>().updateScreen();
  guarded("The phone host", [] { SDKInterface::Create(); });
  Monoo::Instance();
  node().name = "SDKLogo";
}

Routine SDKLogo::prepare() {
  if (Node* eye = the<Scenes>().find("Camera")) curCamera_ = eye->get<Camera>();
  if (the<RuntimeEnvironment>().checkVersion) co_await the<VersionUtil>().LoadVersion();
  GameManager::Instance();

  if (auto* logo = dynamic_cast<Texture*>(the<Assets>().builtIn().load(logoFile))) {
    if (curCamera_) curCamera_->clears = CameraClears::color;
    ShowLogo(logo, 3);
    co_return;
  }
  // On an iPhone this background outlasts the start, as StartUp doesn't destroy the node there.
  // Elsewhere the null leads straight to StartUp.
  Asset* background = PlatformUtility::IsIPhone()
                          ? ResourceManager::Instance().LoadSync("Loading/ui_load_bg_1", ResourceType::Texture)
                          : nullptr;
  if (auto* texture = dynamic_cast<Texture*>(background)) {
    ShowLogo(texture, 0.01f);
  } else {
    StartUp();
  }
}

void SDKLogo::ShowLogo(Texture* tex, float showTime) {
  logInfo("ShowLogo");
  callLater(Callback<void()>::to<&SDKLogo::StartUp>(this), showTime);
  const float width = float(the<Application>().screenWidth), height = float(the<Application>().screenHeight);
  // The scaled picture covers at least 960 by 640 units. A 1920x1080 screen has the ratio 1.78, so
  // 640 / 1080 makes it about 1138 by 640; a 1024x768 screen has 1.33, so 960 / 1024 makes it 960
  // by 720.
  node().setScale(glm::vec3(width / height >= 1.5f ? 640 / height : 960 / width));
  auto& picture = node().add<TexturePicture>();
  picture.setTexture(tex);
  picture.setSize(int(width), int(height));
}

void SDKLogo::StartUp() {
  // Takes back the clearing by colour that prepare set for the logo.
  if (curCamera_) curCamera_->clears = CameraClears::depth;
  if (!PlatformUtility::IsIPhone()) node().destroy();
  // Scripts that fail may be those that an update mends.
  guarded("The start", [] { AppFacade::Instance().StartUp(); });
  the<VersionUtil>().CheckVersion();
}

}  // namespace client
