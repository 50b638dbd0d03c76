#pragma once
#include <utility>

#include "engine/values/live_table.h"

namespace engine {

// A text or list that scripts read as nil until somebody sets it. For client code it is a plain T, empty at first.
template <class T>
class NilUntilSet : public T {
 public:
  NilUntilSet() = default;
  template <class Source>
  requires(std::assignable_from<T&, Source> && !std::same_as<std::decay_t<Source>, NilUntilSet>) NilUntilSet& operator=(
      Source&& source) {
    T::operator=(std::forward<Source>(source));
    isSet_ = true;
    return *this;
  }
  bool isSet() const { return isSet_; }

 private:
  bool isSet_ = false;
};

// The same for a text that is worked out: a property of `Owner` that is nil where this method gives an empty one.
template <class Owner, auto method>
Value nilIfEmpty(Owner& owner) {
  std::string text = (owner.*method)();
  return text.empty() ? Value() : Value(std::move(text));
}

template <class T>
struct Conversion<NilUntilSet<T>> {
  static constexpr auto name = Conversion<T>::name;
  static std::optional<NilUntilSet<T>> from(const Value& value) {
    NilUntilSet<T> result;
    if (value.isNone()) return result;
    auto converted = value.to<T>();
    if (!converted) return {};
    result = std::move(*converted);
    return result;
  }
  static Value to(const NilUntilSet<T>& content) {
    return content.isSet() ? Value(static_cast<const T&>(content)) : Value();
  }
};

template <class T>
requires CanBeLive<T>
struct Live<NilUntilSet<T>> {
  static Value of(const Finder<NilUntilSet<T>>& find) { return find()->isSet() ? Live<T>::of(find) : Value(); }
};

}  // namespace engine
