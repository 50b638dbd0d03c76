#pragma once
#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

namespace client {

class ThingPlayer;

// The registry's store: scene objects by id, in the order in which they came. It may be changed while it is walked.
// An object that has left lives at least until the end of the frame: a pointer from `find` holds across a call out.
class ThingMap {
 public:
  ThingPlayer* find(int64_t id) const {
    auto found = places_.find(id);
    return found == places_.end() ? nullptr : entries_[found->second].thing.get();
  }
  size_t size() const { return places_.size(); }

  // Calls `visit(id, thing)` in order. Objects that come meanwhile are left out, and so are those that have left.
  template <class Visit>
  void each(Visit&& visit) const {
    const Walk walk(walks_);
    for (size_t i = 0, count = entries_.size(); i < count; ++i) {
      if (ThingPlayer* thing = entries_[i].thing.get()) visit(int64_t(entries_[i].id), *thing);
    }
  }

  // Both dispose another object that has the id.
  void add(ThingPlayer& thing);                   // under the id of its record
  void changeId(ThingPlayer& thing, int64_t id);  // the object keeps its place in the order
  void remove(ThingPlayer& thing);                // only this very object, not another with its id
  void clear();

 private:
  struct Entry {
    int64_t id;
    std::shared_ptr<ThingPlayer> thing;  // null: a gap, which may close when nobody walks the map
  };
  struct Walk {
    explicit Walk(int& count) : count(++count) {}
    ~Walk() { --count; }
    int& count;
  };
  void put(ThingPlayer& thing, int64_t id);
  void letGo(Entry& entry);
  void closeGaps();

  std::vector<Entry> entries_;
  std::unordered_map<int64_t, size_t> places_;
  mutable int walks_ = 0;
};

}  // namespace client
