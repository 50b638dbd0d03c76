#include "app/updates/dll_update.h"

#include <stdexcept>
#include <utility>

#include "core/environment/resource_common.h"
#include "engine/device/application.h"
#include "engine/device/client_files.h"
#include "engine/log.h"
#include "engine/texts/number_text.h"
#include "engine/urls/url_request.h"
#include "resources/updates/keep_only_version.h"
#include "resources/updates/version_manager.h"

namespace client {
namespace {

void quit() { the<Application>().quit(); }

std::optional<VersionInfo> versionsIn(const UrlRequest& answer) {
  return answer.failed() ? std::nullopt : VersionManager::GetVersionInfo(answer.text());
}

// Somebody else may have answered, such as the login page of a hotel. The next attempt must not go on from that.
void dropWebPage(const std::string& file) {
  const ClientFiles files;
  if (!files.read(file).starts_with('<')) return;
  files.remove(file);
  throw std::runtime_error("a web page came in its place");
}

}  // namespace

void DLLUpdate::onStart() {
  const std::string data = the<ResourceCommon>().persistentDataPath();
  tempDllUrl_ = ResourceCommon::Join({the<Application>().temporaryFolder, DllABName});
  localDllUrl_ = ResourceCommon::Join({data, DllABName});
  versionFile_ = ResourceCommon::Join({data, "codeVersion.txt"});
  loadingWin_ = std::make_unique<LoadingWindow>(resManager_);
  loadingWin_->SetProgress("正在检查程序更新...", 1);
  run(readInstalledVersion());
}

// ---- which versions there are

Routine DLLUpdate::readInstalledVersion() {
  UrlRequest file(the<ResourceCommon>().GetInlayFilePath("version"));
  co_await until([&] { return file.done(); });
  auto& installed = the<VersionManager>().inlayVersions;
  installed = versionsIn(file);
  if (installed) {
    run(askServer());
  } else {
    logError("{}", file.url());
    ShowTips("内置版本信息获取失败!", "退出游戏", Callback<void()>::to<&quit>());
  }
}

Routine DLLUpdate::askServer() {
  auto& server = the<VersionManager>().serverVersions;
  for (int attempts = 4; attempts > 0; --attempts) {
    UrlRequest file(ResourceCommon::GetServerFilePath("version_android.txt", false), UrlRequest::longestList);
    co_await until([&] { return file.done(); });
    server = versionsIn(file);
    if (server) co_return CheckLocalVersion();
  }
  ShowTips("服务器版本信息获取失败，请检查网络后再试!", "重试", {this, [this] { run(askServer()); }});
}

void DLLUpdate::CheckLocalVersion() {
  auto& versions = the<VersionManager>();
  int64_t installed = versions.inlayVersions->code, server = versions.serverVersions->code, downloaded = 0;
  const ClientFiles files;
  if (files.exists(versionFile_) && files.exists(localDllUrl_)) {
    downloaded = numberIn<int64_t>(files.read(versionFile_)).value_or(0);
  }
  if (installed < server && downloaded < server) return DownServerDLL();
  CheckDLLUpdateDone(downloaded < installed);
}

// ---- the download

void DLLUpdate::DownServerDLL() {
  logInfo("{}", the<Application>().temporaryFolder);
  int64_t version = the<VersionManager>().serverVersions->code;
  if (!guarded(tempDllUrl_, [&] { keepOnlyVersion(tempDllUrl_, version); })) return OnLoadDLL(false);
  httpDownloader_.DownLoad(ResourceCommon::GetServerFilePath(DllABName, false), tempDllUrl_,
                           HttpDownloader::Completion::to<&DLLUpdate::OnLoadDLL>(this));
}

void DLLUpdate::onFrame() {
  if (!httpDownloader_.isDownloading()) return;
  auto size = HttpDownloader::ConvertDownSize(double(httpDownloader_.curSize()), double(httpDownloader_.totalSize()));
  loadingWin_->SetProgress("正在更新程序..." + size, httpDownloader_.progress());
}

void DLLUpdate::OnLoadDLL(bool success) {
  bool stored = success && guarded("The package of code", [&] {
                  dropWebPage(tempDllUrl_);
                  ClientFiles().move(tempDllUrl_, localDllUrl_);
                  ClientFiles().write(versionFile_, std::to_string(the<VersionManager>().serverVersions->code));
                });
  if (stored) return CheckDLLUpdateDone(false);
  ShowTips("您的网络不给力，请检查网络后继续更新游戏", "重试", Callback<void()>::to<&DLLUpdate::DownServerDLL>(this),
           "退出", Callback<void()>::to<&quit>());
}

// ---- the end

void DLLUpdate::CheckDLLUpdateDone(bool loadInlay) {
  auto finished = std::move(finishUpdateCallback);
  destroy();
  finished(loadInlay);
}

void DLLUpdate::onDestroy() {
  httpDownloader_.Unload();
  loadingWin_ = nullptr;
  tipsWin_ = nullptr;
  resManager_.Destroy();
}

void DLLUpdate::ShowTips(const std::string& tipsContent, const std::string& btnText1, Callback<void()> onClickBtn1,
                         const std::string& btnText2, Callback<void()> onClickBtn2) {
  if (!tipsWin_) tipsWin_ = std::make_unique<TipsWindow>(resManager_);
  tipsWin_->Show(tipsContent, btnText1, std::move(onClickBtn1), btnText2, std::move(onClickBtn2));
}

}  // namespace client
