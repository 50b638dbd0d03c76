#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

namespace client {

class AnData;
class ThingPlayer;

// A possible target.
struct SortVO {
  int64_t id = 0;
  float dis = 0;  // its distance from the own player when the list was made
  std::shared_ptr<AnData> data;
};

// What the player could select next, the<TabThing>(): monsters first, those whose id in the tables begins with "505"
// after the others, then the other kinds, then players, and last whoever attacks the own role; each group by distance.
class TabThing {
 public:
  static constexpr int DELAY = 1500;  // for how many milliseconds a list is used
  static constexpr int anyKind = -1;

  void sort();                                          // makes the list anew
  int64_t nextThingId(int type);                        // the first target of this AnKind; 0 when there is none
  ThingPlayer* nextThing(int type, bool isNeedReturn);  // the first such that is no friend; null without `isNeedReturn`

  std::vector<SortVO> data;

 private:
  void sortWhenDue();

  std::optional<double> _lastSort;
};

}  // namespace client
