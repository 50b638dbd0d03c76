/*
 * Keeps entries in the order in which their keys were added, and finds them by a plain search
 * while there are at most 8, by hash beyond that. `slots_` holds positions in `entries_` plus 1,
 * and 0 marks a free slot; while it is empty, find() searches the entries.
 */
#include <bit>

#include "engine/texts/text_hash.h"
#include "engine/values/value.h"

namespace engine {
namespace {
constexpr size_t fewEntries = 8;  // a short list is searched faster than a hash is made
}

Table::Table(std::initializer_list<Entry> entries) {
  for (auto& entry : entries) (*this)[entry.key] = entry.value;
}

const Value* Table::find(std::string_view key) const {
  if (!slots_.empty()) {
    uint32_t place = slots_[slotOf(key)];
    return place ? &entries_[place - 1].value : nullptr;
  }
  for (auto& entry : entries_) {
    if (entry.key == key) return &entry.value;
  }
  return nullptr;
}

Value& Table::operator[](std::string_view key) {
  if (Value* found = find(key)) return *found;
  entries_.push_back({std::string(key), {}});
  if (entries_.size() > fewEntries) {
    // At least half of the slots stay free, so the search in slotOf() always meets an end. The 9th
    // entry makes 64 slots (36 rounded up to a power of two), the 33rd makes 256.
    if (entries_.size() * 2 > slots_.size()) {
      fillSlots();
    } else {
      slots_[slotOf(key)] = uint32_t(entries_.size());
    }
  }
  return entries_.back().value;
}

bool Table::erase(std::string_view key) {
  if (std::erase_if(entries_, [&](auto& entry) { return entry.key == key; }) == 0) return false;
  // The entries behind the erased one have moved up, so the positions in the slots no longer fit.
  fillSlots();
  return true;
}

// The slot of this key, or the free one where it belongs.
size_t Table::slotOf(std::string_view key) const {
  size_t mask = slots_.size() - 1;
  size_t slot = TextHash()(key) & mask;
  while (slots_[slot] && entries_[slots_[slot] - 1].key != key) slot = (slot + 1) & mask;
  return slot;
}

void Table::fillSlots() {
  slots_.clear();
  if (entries_.size() <= fewEntries) return;
  slots_.resize(std::bit_ceil(entries_.size() * 4));
  for (size_t i = 0; i < entries_.size(); ++i) slots_[slotOf(entries_[i].key)] = uint32_t(i + 1);
}

}  // namespace engine
