/*
 * Gives scripts access to Json trees, either as copies made by a Conversion or through a live
 * table that works on the shared lists and maps themselves. A write through a live table converts
 * the new value, checks it for a cycle, counts the change and only then touches the tree. What it
 * displaces goes into `replaced`, so that references taken earlier stay good until `dropReplaced`
 * empties that store. Each conversion and each write has a Walk of its own, which stops it with an
 * exception when a tree is too large.
 */
#include "engine/values/json_value.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

// Goes up once a write has passed the cycle check, even if it then changes nothing: a reader may
// work something out once too often, but misses no write of the scripts.
int64_t changes = 0;

struct {
  std::vector<Json> parts;
  std::vector<std::shared_ptr<void>> rooms;
} replaced;

// The copy is one more holder, so a list or map that is taken out of its tree does not fall to 0
// holders while a caller still reads it.
void dropLater(const Json& part) {
  if (part.identity() || !part.text().empty()) replaced.parts.push_back(part);
}

// Scripts can nest live tables at will, and put one into many places: a tree may be deeper than our stack, and a few
// tables stand for any number of values. These walks end at the limits that hold for a text.
class Walk {
 public:
  void enter() {
    if (++depth_ > Json::deepest) throw std::invalid_argument("too many lists and maps within each other");
  }
  void leave() { --depth_; }
  void count() {
    if (++values_ > Json::mostValues) throw std::invalid_argument("too many values");
  }

 private:
  int depth_ = 0;
  size_t values_ = 0;
};

// A part that is shared counts again at each place where it occurs, so a few lists that hold one
// another many times over reach the limit instead of keeping the search busy.
bool contains(const Json& tree, const void* part, Walk& walk) {
  if (!tree.identity()) return false;
  if (tree.identity() == part) return true;
  walk.enter();
  walk.count();
  const bool found =
      std::ranges::any_of(tree.items(), [&](auto& item) { return contains(item, part, walk); }) ||
      std::ranges::any_of(tree.entries(), [&](auto& entry) { return contains(entry.value, part, walk); });
  walk.leave();
  return found;
}

class LiveJson final : public LiveTable {
 public:
  explicit LiveJson(Json json) : json(std::move(json)) {}

  bool isList() const override { return json.isList(); }
  const void* place() const override { return json.identity(); }
  // A map has a length too: with the keys "1", "2" and "4" it is 2, because get() looks for 3 as
  // the text "3" and finds nothing.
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
    Walk walk;
    // This comes before any change, so a refused value leaves the tree as it was. A list within
    // itself would never fall to 0 holders.
    if (contains(entry, place(), walk)) throw std::invalid_argument("this table can't hold itself");
    ++changes;
    // Has to come before the old part is looked up, as the parts may move here. Their old storage
    // is kept for references that still point into it.
    if (auto room = json.makeRoom()) replaced.rooms.push_back(std::move(room));
    if (!isList()) return setEntry(key.as<std::string>(), std::move(entry));
    if (auto index = indexOf(key, length())) dropLater(json[*index]);
    // Gaps are allowed, so none in the middle is stored as null: in a list of 3, none at key 2
    // leaves the length at 3, none at key 3 makes it 2.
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

 private:
  void setEntry(const std::string& key, Json value) {
    if (!value.isNull()) {
      dropLater(json[key]);
      return json.set(key, std::move(value));
    }
    // Erasing displaces the stored key as well as the value, so the whole entry is searched for,
    // and both are kept.
    const auto present = std::ranges::find(json.entries(), key, [](auto& entry) { return entry.key.text(); });
    if (present == json.entries().end()) return;
    dropLater(present->key);
    dropLater(present->value);
    json.erase(key);
  }
};

// Gives nothing as soon as one part has no JSON form, such as a function or an infinite number, so
// half a tree never comes out.
std::optional<Json> jsonOf(const Value& value, Walk& walk, int depth = 0) {
  constexpr int deepest = 100;  // a table of the scripts may hold itself
  walk.count();
  if (value.isNone()) return Json();
  if (auto* flag = value.get<bool>()) return *flag;
  if (auto* number = value.get<double>()) return std::isfinite(*number) ? std::optional<Json>(*number) : std::nullopt;
  if (auto* text = value.get<std::string>()) return *text;
  if (auto whole = value.toInteger()) return *whole;
  if (auto* shared = value.get<LiveJson>()) return shared->json;
  // Numbers, texts and flags have returned by now, so only what may hold further values fails at
  // this depth.
  if (depth == deepest) return {};

  auto table = value.toTable();
  auto list = value.toList();
  // A script table can be read both ways. It is a list if the places from 1 on are all it has: {5,
  // 6} gives 2 and 2, but {5, 6, x = 7} gives a list of 2 and a table of 3, and so becomes a map.
  // An empty one becomes a map too.
  if (list && (!table || (!list->empty() && list->size() == table->size()))) {
    Json items = Json::list();
    for (auto& each : *list) {
      auto item = jsonOf(each, walk, depth + 1);
      if (!item) return {};
      items.add(std::move(*item));
    }
    return items;
  }
  if (!table) return {};
  Json entries = Json::map();
  for (auto& [key, each] : *table) {
    auto entry = jsonOf(each, walk, depth + 1);
    if (!entry) return {};
    entries.set(key, std::move(*entry));
  }
  return entries;
}

Value valueOf(const Json& json, Walk& walk) {
  walk.count();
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
      walk.enter();
      Value::List list;
      for (auto& item : json.items()) list.push_back(valueOf(item, walk));
      walk.leave();
      return list;
    }
    case Json::Kind::map: {
      walk.enter();
      Table table;
      for (auto& [key, value] : json.entries()) table[key.text()] = valueOf(value, walk);
      walk.leave();
      return table;
    }
  }
  return {};
}

}  // namespace

Value live(const Json& json) { return json.identity() ? Value(std::make_shared<LiveJson>(json)) : Value(json); }

int64_t changesOfLive() { return changes; }
void dropReplaced() { replaced = {}; }

std::optional<Json> Conversion<Json>::from(const Value& value) {
  Walk walk;
  return jsonOf(value, walk);
}

Value Conversion<Json>::to(const Json& json) {
  Walk walk;
  return valueOf(json, walk);
}

}  // namespace engine
