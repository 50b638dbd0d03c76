#include "core/texts/lan_util.h"

#include <fmt/format.h>

#include "engine/objects/services.h"
#include "engine/ui/texts/localization.h"

namespace client {

std::string LanUtil::getValue(const std::string& key) { return engine::the<engine::Localization>().Get(key); }

std::string LanUtil::formateStr(std::initializer_list<std::string_view> arr) {
  std::string text(arr.size() ? *arr.begin() : "");
  for (size_t i = 1; i < arr.size(); ++i) {
    std::string mark = fmt::format("{{{}}}", i);
    std::string_view value = arr.begin()[i];
    for (size_t at = 0; (at = text.find(mark, at)) != text.npos; at += value.size())
      text.replace(at, mark.size(), value);
  }
  return text;
}

std::string LanUtil::StringProfile(std::initializer_list<std::string_view> arr) {
  std::string text;
  for (std::string_view part : arr) text += part;
  return text;
}

}  // namespace client
