#include "world/registry/thing_map.h"

#include <stdexcept>

#include "actors/things/thing_player.h"
#include "records/things/thing_data.h"

namespace client {

void ThingMap::add(ThingPlayer& thing) {
  if (!thing.data()) throw std::invalid_argument("a scene object without a record can't be registered");
  changeId(thing, thing.data()->roleId);
}

void ThingMap::changeId(ThingPlayer& thing, int64_t id) {
  const auto kept = share(&thing);
  ThingPlayer* old = find(id);
  if (old == &thing) return;
  if (old) old->dispose();
  ThingPlayer* intruder = find(id);  // the scripts have heard of that, and may have added one
  put(thing, id);
  if (intruder && intruder != old && intruder != &thing) intruder->dispose();
}

void ThingMap::put(ThingPlayer& thing, int64_t id) {
  const auto [found, isFree] = places_.try_emplace(id, entries_.size());
  size_t& place = found->second;
  if (thing.registeredId_ == id) return;
  if (!isFree) letGo(entries_[place]);
  if (thing.registeredId_) {
    place = places_.extract(*thing.registeredId_).mapped();
    entries_[place].id = id;
  } else if (isFree) {
    entries_.push_back({id, share(&thing)});
  } else {
    entries_[place].thing = share(&thing);
  }
  thing.setRegisteredId(id);
}

void ThingMap::remove(ThingPlayer& thing) {
  if (!thing.registeredId_) return;
  letGo(entries_[places_.extract(*thing.registeredId_).mapped()]);
  closeGaps();
}

void ThingMap::clear() {
  places_.clear();
  for (Entry& entry : entries_) {
    if (entry.thing) letGo(entry);
  }
  closeGaps();
}

void ThingMap::letGo(Entry& entry) { std::exchange(entry.thing, nullptr)->setRegisteredId(std::nullopt); }

void ThingMap::closeGaps() {
  if (walks_ > 0 || entries_.size() <= 2 * places_.size()) return;
  std::erase_if(entries_, [](const Entry& entry) { return !entry.thing; });
  for (size_t i = 0; i < entries_.size(); ++i) places_[entries_[i].id] = i;
}

}  // namespace client
