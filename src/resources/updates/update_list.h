#pragma once
#include <string_view>
#include <vector>

#include "engine/texts/string_map.h"
#include "resources/updates/auto_update_vo.h"

namespace client {

// The files of an update list in the order of their lines, found by path.
class UpdateList {
 public:
  UpdateList() = default;
  explicit UpdateList(std::string_view text);
  static UpdateList unpacked(std::string_view zipped);  // throws when it is damaged, or longer than any list

  static constexpr size_t longest = 16 << 20, mostFiles = 200'000;  // in bytes; on a server

  // Whether a list can hold this path, and its file would lie among the resources.
  static bool canName(std::string_view file);

  const AutoUpdateVo* find(std::string_view file) const;  // null when missing
  void set(AutoUpdateVo file);                            // in place of an earlier one of the same path

  auto begin() const { return files_.begin(); }
  auto end() const { return files_.end(); }

 private:
  std::vector<AutoUpdateVo> files_;
  StringMap<size_t> places_;
};

}  // namespace client
