#pragma once
#include <map>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>

#include "engine/classes/class.h"

namespace engine {

// The classes that this client knows by name: whoever wants to use one in a template or script adds it first.
class Classes {
 public:
  template <class... Ts>
  void add() {
    (add(classInfo<Ts>()), ...);
  }
  void add(const ClassInfo& info);
  // Gives a class of a lower room members that only a higher one knows: `extend<GlobalVar, &describePlayer>()`.
  template <class T, void (*describeMore)(Class<T>)>
  void extend() {
    [[maybe_unused]] static const bool once = (describeMore(Class<T>(classInfo<T>())), true);
  }

  const ClassInfo* find(std::string_view name) const;
  // The class of an object, or the nearest described one that it derives from.
  const ClassInfo* of(const Object& object);

 private:
  std::map<std::string, const ClassInfo*, std::less<>> byName_;
  std::unordered_map<std::type_index, const ClassInfo*> byType_;  // what `of` found out
};

}  // namespace engine
