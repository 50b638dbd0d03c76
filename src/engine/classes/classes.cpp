#include "engine/classes/classes.h"

namespace engine {

void Classes::add(const ClassInfo& info) { byName_[info.name] = &info; }

const ClassInfo* Classes::find(std::string_view name) const {
  auto found = byName_.find(name);
  return found == byName_.end() ? nullptr : found->second;
}

const ClassInfo* Classes::of(const Object& object) {
  auto [place, isNew] = byType_.try_emplace(typeid(object));
  if (!isNew) return place->second;
  for (auto source : ClassInfo::all()) {
    const ClassInfo* info = &source();
    if (info->isClassOf && info->isClassOf(object) && (!place->second || info->isA(*place->second))) {
      place->second = info;
    }
  }
  return place->second;
}

}  // namespace engine
