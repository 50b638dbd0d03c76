/*
 * Fills a holy soldier's record from another such record or from the "holy_soldier" part of an
 * item's script table, and registers the class for scripts.
 */
#include "records/items/holy_soldier_vo.h"

#include <stdexcept>

#include "engine/classes/class.h"

namespace client {

void HolySoldierVO::SetData(const Value& source) {
  if (auto* other = source.get<HolySoldierVO>()) {
    *this = *other;
    return;
  }
  const Value values = source["holy_soldier"];
  // Thrown before any field is written, so after a wrong source the record still holds its old
  // values.
  if (values.isNone()) throw std::invalid_argument(source.inWords() + " is neither an item nor a holy soldier");
  // An entry that gives no int becomes 0 instead of keeping the old value, so nothing of an
  // earlier item remains when a record is filled again.
  auto number = [&](const char* name) { return values[name].to<int>().value_or(0); };
  refine_level = number("refine_level");
  holy_id = number("holy_soldier_id");
  attack_low = number("holy_soldier_attack_lower");
  attack_up = number("holy_soldier_attack_upper");
  crit = number("holy_soldier_crit");
  toughness = number("holy_soldier_toughness");
  health = number("holy_soldier_health");
}

void describe(Class<HolySoldierVO> c) {
  c.constructor<>()
      .method<&HolySoldierVO::SetData>("SetData")
      .field<&HolySoldierVO::refine_level>("refine_level")
      .field<&HolySoldierVO::holy_id>("holy_id")
      .field<&HolySoldierVO::attack_low>("attack_low")
      .field<&HolySoldierVO::attack_up>("attack_up")
      .field<&HolySoldierVO::crit>("crit")
      .field<&HolySoldierVO::toughness>("toughness")
      .field<&HolySoldierVO::health>("health");
}

}  // namespace client
