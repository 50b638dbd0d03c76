#include "resources/updates/update_resource_background.h"

#include <algorithm>
#include <utility>

#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "engine/classes/class.h"
#include "engine/files/inner_path.h"
#include "engine/log.h"
#include "resources/downloads/loom.h"
#include "resources/updates/stored_files.h"

namespace client {

void UpdateResourceBackground::UpdateBgRes(std::vector<AutoUpdateVo> files) {
  bgUpdateFiles.clear();
  bgDownloadSize = 0;
  for (AutoUpdateVo& file : files) {
    bgDownloadSize += file.size;
    bgUpdateFiles.push_back(std::make_shared<AutoUpdateVo>(std::move(file)));
  }
  BeginUpdate();
}

void UpdateResourceBackground::BeginUpdate() {
  if (downloader_.isDownloading()) return;
  if (isOver()) return FinishUpdate();
  if (isPause_) return;
  File file = takeNext();
  running_ = file->file;
  the<StoredFiles>().fetch(*file, downloader_, false, [this, file](bool success) { fileEnded(*file, success); });
}

bool UpdateResourceBackground::isOver() const {
  return priorityList_.empty() && std::all_of(bgUpdateFiles.begin() + std::min(downloadIndex_, bgUpdateFiles.size()),
                                              bgUpdateFiles.end(), [](const File& file) { return !file; });
}

UpdateResourceBackground::File UpdateResourceBackground::takeNext() {
  if (!priorityList_.empty()) {
    File file = priorityList_.front();
    priorityList_.pop_front();
    return file;
  }
  while (!bgUpdateFiles[downloadIndex_]) ++downloadIndex_;
  return bgUpdateFiles[downloadIndex_++];
}

void UpdateResourceBackground::fileEnded(const AutoUpdateVo& file, bool success) {
  running_.clear();
  auto asked = priorityCallbacks_.extract(file.file);
  if (success) {
    currentLoadSize_ += file.size;
    arrived_[file.file] = !asked.empty();
    if (asked) guarded("Who waited for a file", [&] { asked.mapped()(file.file); });
  }
  if (!isOver() && downloadIndex_ % StoredFiles::saveInterval(bgUpdateFiles.size()) == 0) the<StoredFiles>().save();
  BeginUpdate();
}

// Without a list there was only what somebody wanted: that says nothing about the server's other files.
void UpdateResourceBackground::FinishUpdate() {
  logInfo("后台资源下载结束");
  bool isWholeUpdate = !bgUpdateFiles.empty();
  downloadIndex_ = 0;
  bgUpdateFiles.clear();
  isWholeUpdate ? the<StoredFiles>().finishUpdate() : the<StoredFiles>().save();
  reloadPlayerModel();
}

void UpdateResourceBackground::beforeEnd() {
  if (IsUpdatingBg()) the<StoredFiles>().save();
}

// ---- scenes

void UpdateResourceBackground::pauseToUpdate() {
  arrived_.clear();
  if (!bgUpdateFiles.empty()) isPause_ = true;
}

void UpdateResourceBackground::continueToUpdate() {
  logInfo("isPause: {}", isPause_ ? "True" : "False");
  if (!std::exchange(isPause_, false)) return;
  BeginUpdate();
  AppFacade::Instance().SendNotification(NotiConst::R_UPDATE_STATE);
}

void UpdateResourceBackground::AddPriorityUpdateRes(const std::string& file,
                                                    Callback<void(const std::string& file)> callback) {
  if (!isInnerPath(file)) return logError("Not a resource file: {}", file);
  if (auto arrived = arrived_.find(file); arrived != arrived_.end()) {
    if (std::exchange(arrived->second, true)) return;
    return the<Loom>().QueueOnMainThread([=] { callback(file); });
  }
  if (!priorityCallbacks_.emplace(file, std::move(callback)).second || file == running_) return;
  auto listed = std::find_if(bgUpdateFiles.begin(), bgUpdateFiles.end(),
                             [&](const File& each) { return each && each->file == file; });
  priorityList_.push_back(listed == bgUpdateFiles.end() ? std::make_shared<AutoUpdateVo>(file)
                                                        : std::exchange(*listed, nullptr));
  BeginUpdate();
}

float UpdateResourceBackground::currentProgress() const {
  return bgDownloadSize < 1 ? 100 : float(double(currentLoadSize_) * 100 / double(bgDownloadSize));
}

void describe(Class<UpdateResourceBackground> c) {
  using Update = UpdateResourceBackground;
  c.constructor<>()
      .method<&Update::BeginUpdate>("BeginUpdate")
      .method<&Update::pauseToUpdate>("pauseToUpdate")
      .method<&Update::continueToUpdate>("continueToUpdate")
      .method<&Update::AddPriorityUpdateRes>("AddPriorityUpdateRes")
      .method<&Update::IsUpdatingBgOver>("IsUpdatingBgOver")
      .method<&Update::IsUpdatingBg>("IsUpdatingBg")
      .property<[](Update& self) { return self.bgUpdateFiles.empty() ? Value() : Value(self.bgUpdateFiles); },
                [](Update& self, std::vector<Update::File> files) { self.bgUpdateFiles = std::move(files); }>(
          "bgUpdateFiles")
      .field<&Update::bgDownloadSize>("bgDownloadSize")
      .property<&Update::currentSize>("currentSize")
      .property<&Update::totalSize>("totalSize")
      .property<&Update::currentProgress>("currentProgress");
}

}  // namespace client
