#include "net/proto/proto_class.h"

#include <algorithm>
#include <charconv>

namespace client {

const ProtoField* ProtoClass::find(std::string_view field) const {
  auto found = std::ranges::find(fields, field, &ProtoField::name);
  return found == fields.end() ? nullptr : &*found;
}

int32_t ProtoClass::id() const {
  std::string_view digits = name.starts_with("Proto") ? name.substr(5) : "";
  int32_t id = 0;
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), id);
  return error == std::errc() && end == digits.data() + digits.size() ? id : 0;
}

}  // namespace client
