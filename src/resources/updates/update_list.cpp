#include "resources/updates/update_list.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/files/gzip.h"
#include "engine/files/inner_path.h"
#include "engine/log.h"
#include "engine/texts/lower_case.h"

namespace client {

UpdateList::UpdateList(std::string_view text) {
  size_t lines = std::min<size_t>(std::count(text.begin(), text.end(), '\n') + 1, 100'000);  // may all be empty
  files_.reserve(lines);
  places_.reserve(lines);
  for (size_t end, start = 0; start < text.size(); start = end + 1) {
    end = std::min(text.find('\n', start), text.size());
    std::string_view line = text.substr(start, end - start);
    if (line.starts_with('/')) line.remove_prefix(1);
    if (line.empty()) continue;
    AutoUpdateVo file(line);
    if (file.file.starts_with('/') || !canName(file.file)) {
      logError("An update list names a file outside the resources: {}", line);
    } else if (file.isForeground || file.loadLvl >= 1) {
      set(std::move(file));
    }
  }
}

UpdateList UpdateList::unpacked(std::string_view zipped) {
  const std::string text = gunzip(zipped, longest);
  if (std::count(text.begin(), text.end(), '\n') > ptrdiff_t(mostFiles))
    throw std::runtime_error("it has too many lines");
  return UpdateList(text);
}

bool UpdateList::canName(std::string_view file) {
  if (!isInnerPath(file) || file.find(',') != file.npos) return false;
  file.remove_prefix(file.find_first_not_of("/\\"));
  // Where the client writes down what it has, with the temporary files beside them.
  const std::string first = lowerCase(std::string(file.substr(0, file.find_first_of("/\\"))));
  return first != "." && !first.starts_with("update.txt") && !first.starts_with("version.txt");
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
