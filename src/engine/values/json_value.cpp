#include "engine/values/json_value.h"

namespace engine {

Value Conversion<Json>::to(const Json& json) {
  switch (json.kind()) {
    case Json::Kind::null:
      return {};
    case Json::Kind::flag:
      return json.flag();
    case Json::Kind::integer:
      if (std::in_range<int32_t>(json.integer())) return int32_t(json.integer());
      return json.integer();
    case Json::Kind::real:
      return json.real();
    case Json::Kind::text:
      return json.text();
    case Json::Kind::list: {
      Value::List list;
      for (auto& item : json.items()) list.push_back(to(item));
      return list;
    }
    case Json::Kind::map: {
      Table table;
      for (auto& [key, value] : json.entries()) table[key.text()] = to(value);
      return table;
    }
  }
  return {};
}

}  // namespace engine
