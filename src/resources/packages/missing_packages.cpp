#include "resources/packages/missing_packages.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <string_view>

#include "engine/log.h"

namespace client {
namespace {

constexpr std::string_view askedInEveryGame[] = {
    "ui/prefab/loadingwindow",
    "ui/font/heiti_font",
    "ui/atlases/common",
    "ui/atlases/mainview",
    "ui/atlases/number",
    "ui/atlases/iconantlas1",
    "ui/atlases/iconantlas2",
    "artresources/shader/shader",
    "artresources/textures/loading/ui_load_bg_1",
    "artresources/textures/win/ui_common_tex_bg_01",
    "artresources/prefabs/fx/scenefx/dianjichutexiao",
    "artresources/prefabs/fx/scenefx/chuansongzhen",
    "artresources/prefabs/fx/scenefx/jump",
    "artresources/prefabs/fx/scenefx/shuishangpiao",
    "artresources/prefabs/fx/fight/deadsmoke",
    "artresources/prefabs/fx/fight/gethit01",
    "artresources/prefabs/fx/fight/gethit02",
    "artresources/prefabs/fx/leaguekill",
};

}  // namespace

void MissingPackages::add(const std::string& path) {
  if (std::ranges::count(askedInEveryGame, std::string_view(path).substr(0, path.rfind('.')))) {
    unused_.insert(path);
  } else {
    logError("AssetNode::OnAssetBundleLoaded 资源加载失败 => {}", path);
  }
}

void MissingPackages::beforeEnd() {
  if (!unused_.empty()) logInfo("The game has none of the packages {}", fmt::join(unused_, ", "));
}

}  // namespace client
