#pragma once
#include "actors/things/thing_player.h"
#include "world/registry/thing_util.h"

// The record of a registered scene object; null when there is none of this class.
template <class Data>
Data* recordOf(int64_t id) {
  const client::ThingPlayer* thing = engine::the<client::ThingUtil>().getThingById(id);
  return thing ? dynamic_cast<Data*>(thing->data().get()) : nullptr;
}
