/*
 * Starts the client and hands over to `SDKLogo` when all that it waits for has come. `onCreate`
 * sets folders, interface and servers and notes in `awaited_` which answers are needed; the
 * channel file, the phone host and the list of resource paths then answer in any order. Each
 * answer ends in `arrived`, and the last one completes the resource address, starts the logo and
 * destroys this node. An answer must be noted as awaited before its request starts, or its arrival
 * counts for nothing.
 */
#include "app/boot/init_behaviour_script.h"

#include <algorithm>
#include <cctype>
#include <stdexcept>

#include "app/boot/sdk_logo.h"
#include "app/boot/server_groups.h"
#include "core/environment/platform_utility.h"
#include "core/environment/resource_common.h"
#include "core/environment/runtime_environment.h"
#include "engine/device/phone_host.h"
#include "engine/log.h"
#include "engine/packages/assets.h"
#include "engine/scenes/scenes.h"
#include "engine/scenes/template_asset.h"
#include "engine/texts/lower_case.h"
#include "engine/texts/number_text.h"
#include "engine/texts/split.h"
#include "engine/texts/trimmed.h"
#include "engine/ui/texts/label.h"
#include "engine/ui/widgets/texture_picture.h"
#include "engine/urls/url.h"
#include "engine/urls/url_request.h"
#include "resources/resource_manager.h"

namespace client {
namespace {

constexpr const char* interfaceRoot = "MainUIRoot";
constexpr const char* interfacePlace = "MainUIRoot/Anchor/mainUI";

bool isPhone() { return PlatformUtility::IsAndroid() || PlatformUtility::IsIPhone(); }

std::string resourceRoot(const std::string& server) {
  return webAddress(server) + "/" + the<ResourceCommon>().RES_DIR_NAME;
}

// A host, perhaps with a scheme before it and a port behind it.
bool isServer(std::string_view text) {
  // The longest name that DNS allows.
  constexpr size_t longestHost = 253;
  if (text.starts_with("http://") || text.starts_with("https://")) text.remove_prefix(text.find("//") + 2);
  const size_t colon = text.find(':');
  // The port must fit 16 bits, so "host:70000" is refused.
  if (colon != text.npos && !numberIn<uint16_t>(text.substr(colon + 1))) return false;
  const std::string_view host = text.substr(0, colon);
  // A slash doesn't fit, so a server with a path behind it is refused. The parameter is unsigned
  // because `isalnum` is undefined for negative characters.
  auto fits = [](unsigned char c) { return std::isalnum(c) || c == '.' || c == '-'; };
  return !host.empty() && host.size() <= longestHost && std::all_of(host.begin(), host.end(), fits);
}

}  // namespace

void InitBehaviourScript::onCreate() {
  auto& application = the<Application>();
  application.runInBackground = true;
  application.screenSleeps = false;
  auto& resources = the<ResourceCommon>();
  resources.AB_FILE_SUFFIX = ".ab";
  resources.mDataPath = application.dataFolder;
  resources.mPersistentDataPath = application.writableFolder;
  createUiRoot();
  the<RuntimeEnvironment>().isDebug = false;
  // Comes before the phone host can call `SetServerUrlType`, whose servers replace the ones chosen
  // here.
  chooseServers();

  using Receiver = PhoneHost::Receiver;
  auto& host = the<PhoneHost>();
  // The phone host addresses its messages by node and method name, so renaming this node or these
  // strings cuts it off.
  host.receive(node().name, "ReceiveChannelID", Receiver::to<&InitBehaviourScript::ReceiveChannelID>(this));
  host.receive(node().name, "SetServerUrlType", Receiver::to<&InitBehaviourScript::SetServerUrlType>(this));

  auto& environment = the<RuntimeEnvironment>();
  if (environment.checkVersion) awaited_.insert(Awaited::resourcePaths);
  // A negative market means that none is known.
  if (environment.checkVersion && environment.market < 0) awaited_.insert(Awaited::market);
  // Elsewhere than on a phone no channel file is read, so a market that is missing now has nobody
  // left to supply it.
  if (!isPhone()) return reportMissingMarket();
  // Noted before the routine runs, as the file may be there at once.
  awaited_.insert(Awaited::channelFile);
  run(GetChanelInfo());
}

void InitBehaviourScript::createUiRoot() {
  // Before the interface, so that the world's camera is the first of all. A game may also bring it with its scenes.
  if (auto* rig = dynamic_cast<TemplateAsset*>(the<Assets>().builtIn().load("camRoot"))) {
    rig->nodes.make().surviveSceneLoads();
  }
  auto* root = dynamic_cast<TemplateAsset*>(the<Assets>().builtIn().load(interfaceRoot));
  if (!root) return logError("初始化根界面失败！");
  Node& made = root->nodes.make();
  // `onStart` finds the interface by this name.
  made.name = interfaceRoot;
  made.surviveSceneLoads();
}

void InitBehaviourScript::chooseServers() {
  auto& environment = the<RuntimeEnvironment>();
  auto& groups = the<ServerGroups>();
  std::string& center = environment.centerServerUrl;
  std::string& resources = environment.resServerUrl;
  if (center.empty()) center = groups.hosts[size_t(groups.centerServerType)].center;
  // From here on `resServerUrl` is the address of a folder and no longer a bare server, whether it
  // came from the settings or from the groups.
  resources = resourceRoot(resources.empty() ? groups.hosts[size_t(groups.resServerType)].resources : resources);
}

void InitBehaviourScript::onStart() {
  Node* place = the<Scenes>().find(interfacePlace);
  // Without an interface the logo still gets a node, at the top of the scene, because the
  // hand-over needs one.
  sdkLogoObj_ = place ? &place->addChild() : &the<Scenes>().make();
  // A missing or broken loading screen must not keep the client from starting.
  if (isPhone()) guarded("The loading screen", [this] { ShowLoadingBg(); });
  if (the<RuntimeEnvironment>().checkVersion) run(fetchResourcePaths());
  // Has to be last: if nothing else is awaited, this call already uses `sdkLogoObj_` and destroys
  // this node.
  arrived(Awaited::firstFrame);
}

void InitBehaviourScript::ShowLoadingBg() {
  auto& resources = ResourceManager::Instance();
  auto* window = dynamic_cast<TemplateAsset*>(resources.LoadSync("loadingwindow", ResourceType::UI));
  if (!window) return;
  // Made beside the empty node before that one is destroyed, as its parent is read from it. From
  // then on the window carries the logo.
  Node& made = window->nodes.make(sdkLogoObj_->parent());
  sdkLogoObj_->destroy();
  sdkLogoObj_ = &made;

  if (Node* background = made.child("Texture")) {
    auto* picture = background->get<TexturePicture>();
    auto* texture = dynamic_cast<Texture*>(resources.LoadSync("Loading/ui_load_bg_1", ResourceType::Texture));
    if (picture) picture->setTexture(texture);
  }
  const std::string slider = std::string(Node::defaultName) + "/LoadSlider/";
  Node* state = made.child(slider + "bottomLabel");
  if (auto* label = state ? state->get<Label>() : nullptr) label->setText("正在初始化資源(不消耗流量)...");
  if (Node* tips = made.child(slider + "loadingTipsLbl")) tips->setActive(false);
}

// ---- the channel

Routine InitBehaviourScript::GetChanelInfo() {
  UrlRequest installed(the<ResourceCommon>().GetInlayFilePath("sdkConfig.txt"));
  co_await until([&] { return installed.done(); });
  const std::string text = installed.text();
  // The file built into the package stands in if the installed one can't be read. If there is
  // neither, a null pointer says so.
  channelFileCame(installed.failed() ? the<Assets>().builtIn().bytes("loading/sdkConfig") : &text);
}

void InitBehaviourScript::channelFileCame(const std::string* text) {
  bool hostWillTell = false;
  if (text) {
    // A malformed file throws, and the code below must still run, or the client would wait for the
    // channel file forever.
    guarded("The channel file", [&] { hostWillTell = readChannel(*text); });
  } else {
    logInfo("未读取到sdkConfig配置文件");
  }
  // If the phone host was asked, its answer decides, and `ReceiveChannelID` reports a missing
  // market instead.
  if (!hostWillTell) reportMissingMarket();
  arrived(Awaited::channelFile);
}

// Gives whether the phone host has been asked for the rest.
bool InitBehaviourScript::readChannel(const std::string& text) {
  logInfo("{}", trimmed(text));
  // "true abc 12 7" gives a full package, the SDK name "abc", channel "12" and market 7. Fields
  // missing at the end leave their settings as they were.
  std::vector<std::string> fields = split(trimmed(text), ' ');
  std::string packageAll = lowerCase(fields[0]);
  // Checked before anything is stored, so a file of another kind changes no setting.
  if (packageAll != "true" && packageAll != "false") throw std::invalid_argument("it begins with " + fields[0]);
  auto& environment = the<RuntimeEnvironment>();
  environment.isPackageAll = packageAll == "true";
  if (fields.size() > 1) environment.sdkName = lowerCase(fields[1]);
  if (environment.sdkName == "tolvan") {  // stands for many channels
    if (!PlatformUtility::IsAndroid()) {
      logInfo("There is no phone host to call \"GetChannelID\" of");
      return false;
    }
    // The channel and market come later through `ReceiveChannelID`; the remaining fields of the
    // file aren't read.
    the<PhoneHost>().call("GetChannelID");
    return true;
  }
  if (fields.size() > 2) environment.channel = fields[2];
  // Text that is no number counts like a missing field: the market stays and isn't announced.
  if (auto market = fields.size() > 3 ? numberIn<int32_t>(fields[3]) : std::nullopt) {
    environment.market = *market;
    marketCame();
  }
  return false;
}

void InitBehaviourScript::ReceiveChannelID(const std::string& channelInfo) {
  auto& environment = the<RuntimeEnvironment>();
  std::vector<std::string> fields = split(channelInfo, ' ');
  environment.channel = fields[0];
  // A second field that is no number keeps the market known so far.
  if (fields.size() > 1) environment.market = numberIn<int32_t>(fields[1]).value_or(environment.market);
  logInfo("channelInfo: {},{}", environment.channel, environment.market);
  marketCame();
  reportMissingMarket();
}

// As long as the resource paths keep us waiting anyway, a better answer may follow one that names no market.
void InitBehaviourScript::marketCame() {
  // Market 0 is a valid one. A negative one ends the wait only when the resource paths aren't
  // awaited, so that the start isn't held up by the market alone.
  if (the<RuntimeEnvironment>().market >= 0 || !awaited_.contains(Awaited::resourcePaths)) arrived(Awaited::market);
}

void InitBehaviourScript::reportMissingMarket() const {
  // Silent when the market is known or was never needed, so callers don't have to check.
  if (!awaited_.contains(Awaited::market)) return;
  logError(
      "Nobody tells the client its market, and without that it can't find its resources: \"market\" is missing in "
      "the settings");
}

// ---- the servers

void InitBehaviourScript::SetServerUrlType(const std::string& serverUrl) {
  logInfo("SetServerUrlType============{}", serverUrl);
  std::vector<std::string> servers = split(serverUrl, ',');
  // All entries are tested before one is used, so a bad second server leaves the first unused too.
  // "hostA,hostB:8080" sets both; "hostA" alone keeps the resource server.
  if (!std::all_of(servers.begin(), servers.end(), isServer)) return logError("These are no servers: {}", serverUrl);
  auto& environment = the<RuntimeEnvironment>();
  environment.centerServerUrl = servers[0];
  if (servers.size() > 1) environment.resServerUrl = resourceRoot(servers[1]);
}

// Without it the client would look for its resources in a wrong place: it asks until there is an answer.
Routine InitBehaviourScript::fetchResourcePaths() {
  // In seconds: the second request follows 3 after the first failure, each further one 10 after
  // the last.
  constexpr double firstWait = 3, laterWaits = 10;
  for (double wait = firstWait;; wait = laterWaits) {
    // The address is read anew in each round, so a server that the phone host names meanwhile is
    // used for the next request.
    UrlRequest request(the<RuntimeEnvironment>().resServerUrl + "/res_path.txt", UrlRequest::longestList);
    logInfo("获取渠道包游戏资源路径: {}", request.url());
    co_await until([&] { return request.done(); });
    if (!request.failed() && resourcePathsCame(request.text())) co_return;
    // Somebody else may have answered, such as the login page of a hotel.
    logError("获取渠道包游戏资源路径失败：{}", request.failed() ? request.error() : "the answer has no paths");
    co_await realSeconds(wait);
  }
}

// A line for each channel whose resources lie in a folder of their own: its market, what the folder's name has at its
// end, and perhaps the only version of the client that this is for.
bool InitBehaviourScript::resourcePathsCame(const std::string& text) {
  for (const std::string& line : split(text, '\n')) {
    std::vector<std::string> fields = split(trimmed(line), ',');
    // "7,abc" and "7,abc,1.2" are paths. Empty lines and the text of a web page are passed over,
    // as they don't begin with a number and a comma.
    bool isPath = (fields.size() == 2 || fields.size() == 3) && numberIn<int>(fields[0]);
    if (isPath) resPathData_.push_back(std::move(fields));
  }
  // Makes the caller ask again, with the resource paths still awaited.
  if (resPathData_.empty()) return false;
  logInfo("market:{}", the<RuntimeEnvironment>().market);
  arrived(Awaited::resourcePaths);
  return true;
}

// ---- the hand-over

void InitBehaviourScript::arrived(Awaited event) {
  // An event that isn't awaited, or comes a second time, ends here even if the set is empty, so
  // the hand-over can't happen twice.
  if (awaited_.erase(event) == 0 || !awaited_.empty()) return;
  // The address must be complete before the logo starts, since what follows loads from it.
  GetChannelResUrl();
  ShowSDKLogo();
}

void InitBehaviourScript::GetChannelResUrl() {
  auto& environment = the<RuntimeEnvironment>();
  const std::string market = std::to_string(environment.market), &version = the<Application>().version;
  for (const std::vector<std::string>& path : resPathData_) {
    // The market is compared as text, so "07" doesn't match 7. A "0" in the second field means no
    // folder of its own, and a third field limits the line to that exact version.
    bool isOurs = path[0] == market && path[1] != "0" && (path.size() == 2 || path[2] == version);
    // With market 7 the line "7,abc" turns a folder "res" into "res_abc".
    if (isOurs) environment.resServerUrl += "_" + path[1];
  }
  logInfo("渠道资源地址:{}", environment.resServerUrl);
}

void InitBehaviourScript::ShowSDKLogo() {
  // The logo sits on a node of its own, so it outlives the one destroyed next.
  sdkLogoObj_->add<SDKLogo>();
  node().destroy();
}

}  // namespace client
