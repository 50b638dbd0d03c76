#pragma once
#include <cstddef>
#include <vector>

namespace client {

// A queue that gives out the first entry by a comparison that need be no strict order (a before b, b level with c, c
// level with a). What comes out first then depends on the steps taken here, and paths depend on that: no other heap can
// take its place. `Compare` is negative when its first argument comes before its second.
template <class Entry, int (*Compare)(const Entry&, const Entry&)>
class Heap {
 public:
  size_t count() const { return entries_.size() - 1; }
  void Clear() { entries_.resize(1); }

  void Put(const Entry& entry) {
    size_t slot = entries_.size();
    entries_.push_back(entry);
    for (; slot > 1 && Compare(entry, entries_[slot / 2]) < 0; slot /= 2) entries_[slot] = entries_[slot / 2];
    entries_[slot] = entry;
  }

  Entry Pop() {  // not when empty
    const Entry first = entries_[1], last = entries_.back();
    entries_.pop_back();
    size_t slot = 1;
    for (size_t child = 2; child < entries_.size(); child = slot * 2) {
      if (child + 1 < entries_.size() && Compare(entries_[child], entries_[child + 1]) > 0) ++child;
      if (Compare(last, entries_[child]) <= 0) break;
      entries_[slot] = entries_[child];
      slot = child;
    }
    if (count() > 0) entries_[slot] = last;
    return first;
  }

 private:
  std::vector<Entry> entries_{Entry()};  // entry 0 is unused; the children of entry n are 2n and 2n + 1
};

}  // namespace client
