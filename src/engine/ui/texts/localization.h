#pragma once
#include <map>
#include <string>

#include "engine/objects/object.h"
#include "engine/objects/services.h"

namespace engine {

// The texts of the screens by key, in the player's language.
struct Localization : OneOfAKind {
  std::map<std::string, std::string> texts;

  // A key without a text is shown itself.
  const std::string& Get(const std::string& key) const {
    auto found = texts.find(key);
    return found == texts.end() ? key : found->second;
  }
};

void describe(Class<Localization> c);

}  // namespace engine
