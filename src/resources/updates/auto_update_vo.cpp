#include "resources/updates/auto_update_vo.h"

#include <fmt/format.h>

#include "engine/log.h"
#include "engine/texts/number_text.h"
#include "engine/texts/split.h"

namespace client {
// What stands before a damaged field holds.
AutoUpdateVo::AutoUpdateVo(std::string_view line) {
  std::vector<std::string> fields = split(line, ',');
  auto read = [&](size_t field, int32_t& number) {
    auto given = field < fields.size() ? numberIn<int32_t>(fields[field]) : std::nullopt;
    if (given) number = *given;
    return given.has_value();
  };
  file = std::move(fields[0]);
  if (fields.size() == 1) return;
  bool whole = read(1, version) && read(2, size);
  if (whole && fields.size() >= 5) {
    isForeground = fields[3] == "2";
    whole = read(4, loadLvl);
  }
  if (!whole) logError("解析此行出错:{}", line);
}

std::string AutoUpdateVo::ToString() const { return fmt::format("{},{},{}", file, version, size); }

}  // namespace client
