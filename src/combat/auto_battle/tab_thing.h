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
  float dis = 0;  // from the own player, when the list was made
  std::shared_ptr<AnData> data;
};

// What the player could select next, the<TabThing>(): monsters first, those whose id in the tables begins with "505"
// after the others, then the other kinds, then players, and last whoever attacks the own role; each by distance.
class TabThing {
 public:
  static constexpr int DELAY = 1500;  // milliseconds for which the picks use the same list
  static constexpr int anyKind = -1;

  void sort();                                          // makes the list anew
  int64_t nextThingId(int type);                        // the first of an AnKind; 0 for none
  ThingPlayer* nextThing(int type, bool isNeedReturn);  // likewise, of those that the player would want to attack

  std::vector<SortVO> data;

 private:
  void sortWhenDue();

  std::optional<double> _lastSort;
};

}  // namespace client
