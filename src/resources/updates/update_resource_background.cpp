#include "resources/updates/update_resource_background.h"

#include <algorithm>
#include <utility>

#include "core/environment/resource_common.h"
#include "core/hub/app_facade.h"
#include "engine/classes/class.h"
#include "engine/log.h"
#include "resources/downloads/loom.h"
#include "resources/resource_manager.h"
#include "resources/updates/stored_files.h"

namespace client {
namespace {

// Also what those need in turn.
std::vector<std::string> allNeedsOf(const std::string& package) {
  std::vector<std::string> all{package};
  std::set<std::string> known{package};
  for (size_t i = 0; i < all.size(); ++i) {
    for (const std::string& need : ResourceManager::Instance().resourceManager.needsOf(all[i])) {
      if (all.size() < ResourceManagerAB::mostNeeds && known.insert(need).second) all.push_back(need);
    }
  }
  all.erase(all.begin());
  return all;
}

}  // namespace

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
  if (success) {
    currentLoadSize_ += file.size;
    arrived_.insert(file.file);
    for (Wish& wish : wishes_) wish.awaited.erase(file.file);
    answerWishes();
  } else {  // they may ask again
    std::erase_if(wishes_, [&](const Wish& wish) { return wish.awaited.contains(file.file); });
  }
  if (!isOver() && downloadIndex_ % StoredFiles::saveInterval(bgUpdateFiles.size()) == 0) the<StoredFiles>().save();
  BeginUpdate();
}

// An update without a list has only fetched single files that somebody asked for, so the other files may be old.
void UpdateResourceBackground::FinishUpdate() {
  logInfo("后台资源下载结束");
  bool isWholeUpdate = !bgUpdateFiles.empty();
  ++ended_;
  downloadIndex_ = 0;
  bgUpdateFiles.clear();
  isWholeUpdate ? the<StoredFiles>().finishUpdate() : the<StoredFiles>().save();
  for (const auto& ask : std::exchange(disappointed_, {})) guarded("Asking again for a missing file", [&] { ask(); });
}

void UpdateResourceBackground::askAgainAfterwards(const Callback<void()>& ask) {
  std::erase_if(disappointed_, [&](const Callback<void()>& each) { return !each || each == ask; });
  disappointed_.push_back(ask);
}

void UpdateResourceBackground::beforeEnd() {
  if (IsUpdatingBg()) the<StoredFiles>().save();
}

// ---- scenes

void UpdateResourceBackground::pauseToUpdate() {
  arrived_.clear();
  answered_.clear();
  if (!bgUpdateFiles.empty()) isPause_ = true;
}

void UpdateResourceBackground::continueToUpdate() {
  logInfo("isPause: {}", isPause_ ? "True" : "False");
  if (!std::exchange(isPause_, false)) return;
  BeginUpdate();
  AppFacade::Instance().SendNotification("RupdateState");
}

void UpdateResourceBackground::AddPriorityUpdateRes(const std::string& file, Arrival callback) {
  if (!UpdateList::canName(file)) return logError("Not a resource file: {}", file);
  auto isSame = [&](const Wish& wish) { return wish.file == file && wish.callback == callback; };
  if (std::ranges::any_of(wishes_, isSame) || std::ranges::any_of(answered_, isSame)) return;

  Wish wish{file, std::move(callback), {}};
  for (const std::string& need : allNeedsOf(file)) {
    if (hurry(need, downloadIndex_)) wish.awaited.insert(need);
  }
  if (!arrived_.contains(file)) {
    if (!hurry(file, 0)) priorityList_.push_back(std::make_shared<AutoUpdateVo>(file));
    wish.awaited.insert(file);
  }
  const bool isThere = wish.awaited.empty();
  wishes_.push_back(std::move(wish));
  if (isThere) return the<Loom>().QueueOnMainThread([this] { answerWishes(); });
  BeginUpdate();
}

// Moves a file that stands in the list from this place on before the others. Gives whether it is on its way now.
bool UpdateResourceBackground::hurry(const std::string& file, size_t from) {
  auto isIt = [&](const File& each) { return each && each->file == file; };
  if (file == running_ || std::ranges::any_of(priorityList_, isIt)) return true;
  auto listed = std::find_if(bgUpdateFiles.begin() + std::min(from, bgUpdateFiles.size()), bgUpdateFiles.end(), isIt);
  if (listed == bgUpdateFiles.end()) return false;
  priorityList_.push_back(std::exchange(*listed, nullptr));
  return true;
}

void UpdateResourceBackground::answerWishes() {
  auto rest = std::stable_partition(wishes_.begin(), wishes_.end(), [](auto& wish) { return wish.awaited.empty(); });
  const std::vector<Wish> due(wishes_.begin(), rest);
  wishes_.erase(wishes_.begin(), rest);
  answered_.insert(answered_.end(), due.begin(), due.end());
  for (const Wish& wish : due) guarded("Who waited for a file", [&] { wish.callback(wish.file); });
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
