#pragma once
#include <functional>
#include <stdexcept>

#include "engine/values/value.h"

namespace engine {

// A list or map of client code that scripts use like a table of their own. Nothing is copied: each side sees at once
// what the other changes. Once the owner of the list or map has ended, it is empty and can't be written.
class LiveTable : public ScriptTable {
 public:
  virtual bool isList() const = 0;
  virtual size_t length() const;          // as `#` tells it: how many keys there are from 1 on
  virtual Value::List keys() const;       // as they are now; those of a list, unless overridden
  virtual const void* place() const = 0;  // identifies the list or map that is shown; null when there is none

  Value::List toList() const final;
  Table toTable() const final;

 protected:
  // The index from 0 that a key of the scripts means, when it is below `size`.
  static std::optional<size_t> indexOf(const Value& key, size_t size);
  // What writing a key means to a list: the place behind its end appends, and none takes the last entry away.
  enum class Change { nothing, replace, append, removeLast };
  static Change changeOfList(const Value& key, const Value& value, size_t size, bool mayHaveGaps);

  template <class C>
  static C& existing(C* container) {
    if (!container) throw std::invalid_argument("the owner of this table has ended");
    return *container;
  }
};

// Finds where a value lies just now; null when its owner has ended. Asked at each use, as lists move their entries.
template <class T>
using Finder = std::function<T*()>;

// For the types that scripts change in place: `static Value of(Finder<T>)` gives the live table.
template <class T>
struct Live {};
template <class T>
concept CanBeLive = requires(Finder<T> find) {
  Live<T>::of(find);
};

// The value with its lists and tables shared instead of copied, at any depth; anything else stays as it is.
Value live(const Value& value);
Value readOnly(Table constants);

template <>
struct Live<Value> {
  static Value of(const Finder<Value>& find) { return live(*find()); }
};

template <ListLike C>
class LiveList final : public LiveTable {
  using Entry = typename C::value_type;

 public:
  explicit LiveList(Finder<C> find) : find_(std::move(find)) {}

  bool isList() const override { return true; }
  const void* place() const override { return find_(); }
  size_t length() const override {
    const C* list = find_();
    return list ? list->size() : 0;
  }

  Value get(const Value& key) const override {
    auto index = indexOf(key, length());
    if (!index) return {};
    if constexpr (CanBeLive<Entry>) {
      auto inner = std::make_shared<Inner>(*index);
      std::erase_if(inners_, [](auto& each) { return each.expired(); });
      inners_.push_back(inner);
      return Live<Entry>::of([self = share(this), inner] { return self->entryOf(*inner); });
    } else {
      return std::as_const(*find_())[*index];
    }
  }

  void set(const Value& key, const Value& value) override {
    std::optional<Entry> entry;
    if (!value.isNone() || mayHaveGaps) entry = value.as<Entry>();  // first: converting may run scripts
    C& list = existing(find_());
    Change change = changeOfList(key, value, list.size(), mayHaveGaps);
    if (change == Change::nothing) return;
    if (change == Change::append) return list.push_back(std::move(*entry));
    size_t index = *indexOf(key, list.size());
    letGo(index, list);
    if (change == Change::removeLast) return list.pop_back();
    list[index] = std::move(*entry);
  }

 private:
  // Objects that have ended read as nil, and `table.remove` moves them like any other entry.
  static constexpr bool mayHaveGaps = std::same_as<Entry, Value> || requires(Entry entry) { entry.identity(); };

  // A list or map inside this list, as a script holds it. When its place is overwritten (`table.sort` does that), the
  // script keeps what it had.
  struct Inner {
    explicit Inner(size_t index) : index(index) {}
    size_t index;
    std::optional<Entry> own;
  };
  Entry* entryOf(Inner& inner) const {
    if (inner.own) return &*inner.own;
    return inner.index < length() ? &(*find_())[inner.index] : nullptr;
  }
  void letGo(size_t index, const C& list) {
    for (auto& each : inners_) {
      if (auto inner = each.lock(); inner && inner->index == index && !inner->own) inner->own = list[index];
    }
  }

  Finder<C> find_;
  mutable std::vector<std::weak_ptr<Inner>> inners_;
};

template <MapLike C>
class LiveMap final : public LiveTable {
  using Key = typename C::key_type;
  using Entry = typename C::mapped_type;

 public:
  explicit LiveMap(Finder<C> find) : find_(std::move(find)) {}

  bool isList() const override { return false; }
  const void* place() const override { return find_(); }
  Value::List keys() const override {
    Value::List keys;
    if (const C* map = find_()) {
      for (auto& entry : *map) keys.push_back(entry.first);
    }
    return keys;
  }

  Value get(const Value& key) const override {
    auto wanted = key.isNone() ? std::nullopt : key.to<Key>();
    Entry* entry = wanted ? entryOf(*wanted) : nullptr;
    if (!entry) return {};
    if constexpr (CanBeLive<Entry>) {
      return Live<Entry>::of([self = share(this), key = *wanted] { return self->entryOf(key); });
    } else {
      return *entry;
    }
  }

  void set(const Value& key, const Value& value) override {
    Key wanted = key.as<Key>();
    if (value.isNone()) return void(existing(find_()).erase(wanted));
    Entry entry = value.as<Entry>();
    existing(find_()).insert_or_assign(std::move(wanted), std::move(entry));
  }

 private:
  Entry* entryOf(const Key& key) const {
    C* map = find_();
    if (!map) return nullptr;
    auto found = map->find(key);
    return found == map->end() ? nullptr : &found->second;
  }

  Finder<C> find_;
};

template <ListLike C>
struct Live<C> {
  static Value of(Finder<C> find) { return std::make_shared<LiveList<C>>(std::move(find)); }
};
template <MapLike C>
struct Live<C> {
  static Value of(Finder<C> find) { return std::make_shared<LiveMap<C>>(std::move(find)); }
};

}  // namespace engine
