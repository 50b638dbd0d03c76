#pragma once
#include <cstdint>
#include <deque>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/objects/callback.h"
#include "engine/objects/services.h"
#include "resources/downloads/http_downloader.h"
#include "resources/updates/auto_update_vo.h"

namespace engine {
template <class T>
class Class;
}

namespace client {

// Fetches the files that are not needed before the login, one after the other while the player is in the game. It rests
// while a scene loads. A scene that lacks its package gets it before the others.
class UpdateResourceBackground : public OneOfAKind {
 public:
  using File = std::shared_ptr<AutoUpdateVo>;

  void UpdateBgRes(std::vector<AutoUpdateVo> files);
  void BeginUpdate();    // goes on with the next file, if there is nothing against it
  void pauseToUpdate();  // a scene begins to load; a running download goes on to its end
  void continueToUpdate();

  // Tells the callback when the file is there, with the packages that it needs. The same callback hears of it once
  // until the next scene begins to load: who asks again can't open the file, and would only get the same again.
  using Arrival = Callback<void(const std::string& file)>;
  void AddPriorityUpdateRes(const std::string& file, Arrival callback);

  bool IsUpdatingBgOver() const { return downloadIndex_ == 0; }
  bool IsUpdatingBg() const { return downloadIndex_ > 0 && !isPause_; }
  int64_t currentSize() const { return currentLoadSize_ / 1024; }  // these two in KB
  int64_t totalSize() const { return bgDownloadSize / 1024; }
  float currentProgress() const;  // percent

  // In the order of the update; null where a file was fetched earlier because somebody wanted it.
  std::vector<File> bgUpdateFiles;
  int64_t bgDownloadSize = 0;  // in bytes

  // For whoever has asked for a file in vain: it may still be on its way. Called once, when the update has ended.
  void askAgainAfterwards(const Callback<void()>& ask);
  int ended() const { return ended_; }  // how many updates have

  void beforeEnd();

 private:
  bool isOver() const;  // nothing is left to fetch
  File takeNext();
  void fileEnded(const AutoUpdateVo& file, bool success);
  void FinishUpdate();
  bool hurry(const std::string& file, size_t from);
  void answerWishes();

  HTTPDownloader downloader_;
  std::string running_;       // the file that is on its way
  size_t downloadIndex_ = 0;  // of the next file in the list
  int64_t currentLoadSize_ = 0;
  bool isPause_ = false;
  int ended_ = 0;

  struct Wish {
    std::string file;
    Arrival callback;
    std::set<std::string> awaited;
  };
  std::deque<File> priorityList_;
  std::vector<Wish> wishes_;
  std::vector<Callback<void()>> disappointed_;  // who will ask again
  // Since the last scene began to load: what was wished for and has been answered, and the files that have arrived.
  std::vector<Wish> answered_;
  std::set<std::string> arrived_;
};

void describe(Class<UpdateResourceBackground> c);

}  // namespace client
