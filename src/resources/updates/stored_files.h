#pragma once
#include <algorithm>
#include <set>
#include <string>
#include <vector>

#include "engine/objects/callback.h"
#include "resources/updates/update_list.h"

namespace client {

class HTTPDownloader;

// What the client has of the game's resources: the version of each file, and whether its newest copy was installed or
// downloaded. It is written down now and then, each time in one step and after the files: an update that ends at any
// moment goes on from there at the next start.
class StoredFiles {
 public:
  StoredFiles();  // reads what earlier updates have written down
  void addInstalled(const UpdateList& installed);

  // What a server has that is newer, in its order. Files that failed before this are no longer held against the update.
  std::vector<AutoUpdateVo> beginUpdate(const UpdateList& server);
  // Downloads a file. With `pastCaches` no cache on the way can answer.
  void fetch(const AutoUpdateVo& file, HTTPDownloader& downloader, bool pastCaches, Callback<void(bool success)> done);
  void forget(const std::string& file);  // for a damaged file: the next update fetches it again
  // To be called when a package can't be opened from this file. If the file is the downloaded copy, it is forgotten.
  static void failedToOpen(const std::string& package, const std::string& file);
  bool lists(const std::string& file) const { return localVerInfo_.find(file); }

  void save() const;
  // After how many of its files an update saves.
  static size_t saveInterval(size_t files) { return std::clamp<size_t>(files / 5, 1, 20); }
  void finishUpdate() const;  // also writes down the server's version, unless a file is missing

 private:
  void add(AutoUpdateVo file);
  void tellReaders() const;
  void writeList() const;

  UpdateList localVerInfo_;
  std::set<std::string> missing_;  // files that have failed or are damaged, and have not come since
};

}  // namespace client
