#include "engine/values/json_value.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

int64_t changes = 0;

bool contains(const Json& tree, const void* part) {
  return tree.identity() == part ||
         std::ranges::any_of(tree.items(), [&](auto& item) { return contains(item, part); }) ||
         std::ranges::any_of(tree.entries(), [&](auto& entry) { return contains(entry.value, part); });
}

class LiveJson final : public LiveTable {
 public:
  explicit LiveJson(Json json) : json(std::move(json)) {}

  bool isList() const override { return json.isList(); }
  const void* place() const override { return json.identity(); }
  size_t length() const override { return isList() ? json.items().size() : LiveTable::length(); }
  Value::List keys() const override {
    if (isList()) return LiveTable::keys();
    Value::List keys;
    for (auto& entry : json.entries()) keys.push_back(entry.key.text());
    return keys;
  }

  Value get(const Value& key) const override {
    if (isList()) {
      auto index = indexOf(key, length());
      return index ? live(json[*index]) : Value();
    }
    if (auto* text = key.get<std::string>()) return live(json[*text]);
    auto text = key.toText();
    return text ? live(json[*text]) : Value();
  }

  void set(const Value& key, const Value& value) override {
    Json entry = value.as<Json>();
    if (contains(entry, place())) throw std::invalid_argument("this table can't hold itself");
    ++changes;
    if (!isList()) {
      return entry.isNull() ? json.erase(key.as<std::string>()) : json.set(key.as<std::string>(), std::move(entry));
    }
    switch (changeOfList(key, value, length(), true)) {
      case Change::nothing:
        return;
      case Change::replace:
        return json.replace(*indexOf(key, length()), std::move(entry));
      case Change::append:
        return json.add(std::move(entry));
      case Change::removeLast:
        return json.removeLast();
    }
  }

  Json json;
};

std::optional<Json> jsonOf(const Value& value, int depth) {
  constexpr int deepest = 100;  // a table of the scripts may hold itself
  if (value.isNone()) return Json();
  if (auto* flag = value.get<bool>()) return *flag;
  if (auto* number = value.get<double>()) return std::isfinite(*number) ? std::optional<Json>(*number) : std::nullopt;
  if (auto* text = value.get<std::string>()) return *text;
  if (auto whole = value.toInteger()) return *whole;
  if (auto* shared = value.get<LiveJson>()) return shared->json;
  if (depth == deepest) return {};

  auto table = value.toTable();
  auto list = value.toList();
  if (list && (!table || (!list->empty() && list->size() == table->size()))) {
    Json items = Json::list();
    for (auto& each : *list) {
      auto item = jsonOf(each, depth + 1);
      if (!item) return {};
      items.add(std::move(*item));
    }
    return items;
  }
  if (!table) return {};
  Json entries = Json::map();
  for (auto& [key, each] : *table) {
    auto entry = jsonOf(each, depth + 1);
    if (!entry) return {};
    entries.set(key, std::move(*entry));
  }
  return entries;
}

}  // namespace

Value live(const Json& json) { return json.identity() ? Value(std::make_shared<LiveJson>(json)) : Value(json); }

int64_t changesOfLive() { return changes; }

std::optional<Json> Conversion<Json>::from(const Value& value) { return jsonOf(value, 0); }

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
