#include "core/texts/lan_util.h"

#include "engine/objects/services.h"
#include "engine/texts/filled.h"
#include "engine/ui/texts/localization.h"

namespace client {

std::string LanUtil::getValue(const std::string& key) { return engine::the<engine::Localization>().Get(key); }

std::string LanUtil::formateStr(std::initializer_list<std::string_view> arr) {
  std::string text(arr.size() ? *arr.begin() : "");
  for (size_t i = 1; i < arr.size(); ++i) text = filled(text, {arr.begin()[i]}, i);
  return text;
}

std::string LanUtil::StringProfile(std::initializer_list<std::string_view> arr) {
  std::string text;
  for (std::string_view part : arr) text += part;
  return text;
}

}  // namespace client
