#include "resources/updates/update_list.h"

#include <algorithm>
#include <utility>

#include "engine/files/inner_path.h"
#include "engine/log.h"

namespace client {

UpdateList::UpdateList(std::string_view text) {
  size_t lines = size_t(std::count(text.begin(), text.end(), '\n')) + 1;
  files_.reserve(lines);
  places_.reserve(lines);
  for (size_t end, start = 0; start < text.size(); start = end + 1) {
    end = std::min(text.find('\n', start), text.size());
    std::string_view line = text.substr(start, end - start);
    if (line.starts_with('/')) line.remove_prefix(1);
    if (line.empty()) continue;
    AutoUpdateVo file(line);
    if (file.file.starts_with('/') || !isInnerPath(file.file)) {
      logError("An update list names a file outside the resources: {}", line);
    } else if (file.isForeground || file.loadLvl >= 1) {
      set(std::move(file));
    }
  }
}

const AutoUpdateVo* UpdateList::find(std::string_view file) const {
  auto place = places_.find(file);
  return place == places_.end() ? nullptr : &files_[place->second];
}

void UpdateList::set(AutoUpdateVo file) {
  auto [place, isNew] = places_.try_emplace(file.file, files_.size());
  if (isNew) {
    files_.push_back(std::move(file));
  } else {
    files_[place->second] = std::move(file);
  }
}

}  // namespace client
