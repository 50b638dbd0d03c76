#include "core/texts/filter_text.h"

#include "core/scripts/lua_loader.h"
#include "engine/classes/class.h"

namespace client {
namespace {
bool isKnown(int type) { return type == FilterText::ROLE || type == FilterText::CHAT; }
}  // namespace

FilterText::FilterText() {
  for (const char* list : {"role", "subRole"}) words_.CreateRegExpStr(the<LuaLoader>().ReadFile(list));
}

std::optional<std::string> FilterText::GetFilterStr(const std::optional<std::string>& str, int type) const {
  if (!str || !isKnown(type)) return {};
  return words_.GetFilterStr(*str);
}

bool FilterText::IsInvalid(const std::string& str, bool isShieldSpace, int type) const {
  if (!isKnown(type)) return false;
  return (isShieldSpace && str.find(' ') != str.npos) || words_.Validate(str);
}

void describe(Class<FilterText> c) {
  c.constructor<>()
      .classMethod<[] { return &the<FilterText>(); }>("GetInstance")
      .method<&FilterText::GetFilterStr>("GetFilterStr")
      .method<&FilterText::IsInvalid>("IsInvalid")
      .constant("ROLE", FilterText::ROLE)
      .constant("CHAT", FilterText::CHAT);
}

}  // namespace client
