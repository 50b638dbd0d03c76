/*
 * Supplies what live tables have in common and wraps a Table so that scripts work on it without a
 * copy. The defaults build on each other: length() probes get(), keys() counts up to length(), and
 * toList() and toTable() collect from these, so overriding one changes the others. Scripts count
 * from 1, which indexOf() turns into an index from 0 and changeOfList() into the kind of write.
 */
#include "engine/values/live_table.h"

#include <fmt/format.h>

#include <cmath>

namespace engine {
namespace {

class LiveEntries final : public LiveTable {
 public:
  LiveEntries(std::shared_ptr<Table> table, bool writable) : table_(std::move(table)), writable_(writable) {}

  bool isList() const override { return false; }
  const void* place() const override { return table_.get(); }
  Value::List keys() const override {
    Value::List keys;
    for (auto& entry : *table_) keys.push_back(entry.key);
    return keys;
  }
  Value get(const Value& key) const override {
    auto text = key.toText();
    const Value* found = text ? table_->find(*text) : nullptr;
    return found ? live(*found) : Value();
  }
  void set(const Value& key, const Value& value) override {
    if (!writable_) throw std::invalid_argument(key.inWords() + " is in a table of constants");
    // None removes the key, so the table doesn't collect entries that read as missing.
    if (value.isNone()) return void(table_->erase(key.as<std::string>()));
    (*table_)[key.as<std::string>()] = value;
  }

 private:
  const std::shared_ptr<Table> table_;
  const bool writable_;
};

}  // namespace

// Stops at the first gap and calls get() once for each place, so a long table makes this slow
// unless it is overridden.
size_t LiveTable::length() const {
  size_t count = 0;
  while (!get(count + 1).isNone()) ++count;
  return count;
}

Value::List LiveTable::keys() const {
  Value::List keys(length());
  for (size_t i = 0; i < keys.size(); ++i) keys[i] = int(i + 1);
  return keys;
}

Value::List LiveTable::toList() const {
  Value::List list(length());
  for (size_t i = 0; i < list.size(); ++i) list[i] = get(i + 1);
  return list;
}

// A list gets the keys "1", "2" and so on, one for each entry, so its table is as large as the
// list.
Table LiveTable::toTable() const {
  Table table;
  for (auto& key : keys()) table[key.as<std::string>()] = get(key);
  return table;
}

// 2 and 2.0 mean index 1, while 0, 2.5 and the text "2" mean none. NaN fails the range test, which
// also keeps the cast within bounds.
std::optional<size_t> LiveTable::indexOf(const Value& key, size_t size) {
  auto number = key.get<std::string>() ? std::nullopt : key.toNumber();
  if (!number || !(*number >= 1 && *number <= double(size)) || std::trunc(*number) != *number) return {};
  return size_t(*number) - 1;
}

// With 3 entries, a value at key 4 appends and one at key 5 throws; none at key 3 removes the last
// entry, and at key 4 or 5 does nothing.
LiveTable::Change LiveTable::changeOfList(const Value& key, const Value& value, size_t size, bool mayHaveGaps) {
  auto index = indexOf(key, size + 1);
  if (value.isNone()) {
    if (!index || *index == size) return Change::nothing;
    if (*index + 1 == size) return Change::removeLast;
    if (!mayHaveGaps) throw std::invalid_argument("this list can't have a gap: use table.remove");
  }
  if (!index) throw std::invalid_argument(fmt::format("a list of {} has no place {}", size, key.inWords()));
  return *index == size ? Change::append : Change::replace;
}

Value live(const Value& value) {
  // The finder holds a share of the list, which therefore lives as long as the live table does.
  if (auto list = value.share<Value::List>()) return Live<Value::List>::of([list] { return list.get(); });
  if (auto table = value.share<Table>()) return std::make_shared<LiveEntries>(std::move(table), true);
  return value;
}

Value readOnly(Table constants) {
  return std::make_shared<LiveEntries>(std::make_shared<Table>(std::move(constants)), false);
}

}  // namespace engine
