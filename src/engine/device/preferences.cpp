#include "engine/device/preferences.h"

#include <stdexcept>
#include <utility>

#include "engine/classes/class.h"
#include "engine/device/application.h"
#include "engine/device/client_files.h"
#include "engine/frame/arrivals.h"
#include "engine/log.h"
#include "engine/values/json_value.h"

namespace engine {
namespace {

Json toJson(const Value& value) {
  switch (value.kind()) {
    case Value::Kind::flag:
      return *value.get<bool>();
    case Value::Kind::int32:
    case Value::Kind::int64:
      return *value.toInteger();
    case Value::Kind::number:
      return *value.get<double>();
    case Value::Kind::text:
      return *value.get<std::string>();
    default:
      throw std::invalid_argument(value.inWords() + " can't be kept");
  }
}

}  // namespace

Preferences::Preferences() {
  the<Arrivals>().add(Callback<void()>::to<&Preferences::save>(this));
  if (!ClientFiles().exists(file())) return;
  guarded("The preferences", [&] { values_ = Value(Json::parse(ClientFiles().read(file()))).as<Table>(); });
}

std::string Preferences::file() const { return the<Application>().writableFolder + "/preferences.json"; }

Value Preferences::get(const std::string& name, const Value& otherwise) const {
  auto* found = values_.find(name);
  return found ? *found : otherwise;
}

void Preferences::set(const std::string& name, const Value& value) {
  if (value.isNone()) {
    values_.erase(name);
  } else {
    toJson(value);
    values_[name] = value;
  }
  changed_ = true;
}

void Preferences::clear() {
  values_ = {};
  changed_ = true;
}

void Preferences::save() {
  if (!std::exchange(changed_, false)) return;
  Json map = Json::map();
  for (auto& [name, value] : values_) map.set(name, toJson(value));
  guarded("The preferences", [&] { ClientFiles().write(file(), map.toJson()); });
}

void describe(Class<Preferences> c) {
  c.classMethod<[](const std::string& name) { return the<Preferences>().has(name); }>("has")
      .classMethod<[](const std::string& name, const Value& otherwise) {
        return the<Preferences>().get(name, otherwise);
      }>("get")
      .classMethod<[](const std::string& name, const Value& value) { the<Preferences>().set(name, value); }>("set")
      .classMethod<[] { the<Preferences>().clear(); }>("clear");
}

}  // namespace engine
