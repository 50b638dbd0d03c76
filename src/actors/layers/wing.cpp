#include "actors/layers/wing.h"

#include "core/tables/cells.h"
#include "core/tables/config_manager.h"
#include "engine/classes/class.h"
#include "engine/scenes/node.h"
#include "records/things/an_category.h"

namespace client {

void Wing::UpdateWing(int wingId, Node* parent, const std::string& hangPointField) {
  wingId_ = wingId;
  wingLvl_ = -1;
  UpdateModel(AnCategory::GetWingModelPath(wingId), parent, hangPointField);
}

void Wing::showLevel(int wingLvl) {
  if (wingLvl <= wingLvl_ || !model()) return;
  const Json byLevel = entryIn(the<ConfigManager>().table("wing"), wingId_)["effectAndPoint"];
  std::map<int, Json> gained;
  for (const auto& [key, additions] : byLevel.entries()) {
    if (const int level = intIn(key); level > wingLvl_ && level <= wingLvl) gained[level] = additions;
  }
  wingLvl_ = wingLvl;

  std::map<std::string, HangPoints> effects;
  for (const auto& [level, additions] : gained) {
    for (const Json& each : additions.items()) {
      if (each.isList()) {
        effects.try_emplace("wing/" + each[0].toText(), HangPoints{each[1].toText()});
      } else if (Node* part = model()->child(each.toText()); part && part != model()) {
        part->setActive(true);
      }
    }
  }
  UpdateEffect(effects, {});
}

void describe(Class<Wing> c) {
  c.base<ModelWidget>()
      .constructor<Callback<void()>>()
      .method<&Wing::UpdateWing>("UpdateWing")
      .method<&Wing::showLevel>("UpdateEffect");
}

}  // namespace client
