/*
 * Times building the record of an item from the script table against looking up a list of keys in
 * the same row. A table of 10,000 items is written as JSON, half of it equipment, and installed as
 * a script text before it is read. Both sides then go through the same ids in the same shuffled
 * order.
 */
#include <fmt/format.h>

#include <vector>

#include "bench/bench.h"
#include "records/items/more_util.h"
#include "records/items/tool_util.h"
#include "tests/script_texts.h"

using namespace client;

namespace {

constexpr int itemCount = 10'000, firstItemId = 100'000'000;

// Every other one is equipment.
std::string tableOfItems() {
  std::string table;
  for (int i = 0; i < itemCount; ++i) {
    table += fmt::format(
        R"({}"{}":{{"style":{},"name":"屠龙宝刀{}","des":"一把锋利的宝刀，传说中能够斩断一切。","color":{},"auction":1,"use_lvl":30,)"
        R"("money_type":1,"sys_price":250,"type":4,"cannotDestroy":0,{}}})",
        i ? "," : "{", firstItemId + i, 1 + i % 2, i, i % 7,
        i % 2 ? R"("unUse":0,"batchUse":1,"overlap":99,"attribute":[1,2])"
              : R"("part":11,"career":1,"equip_step":3,"srcCid":"weapon_10002","attack":120,"health":900,"crit":8)");
  }
  return table + "}";
}

// Some of these, such as goldPrice, are in no row, so failed look-ups are timed as well.
const std::vector<std::string_view> keysOfAll{"style",      "name", "color",       "auction",      "goldPrice",
                                              "use_lvl",    "des",  "outputDes",   "money_type",   "sys_price",
                                              "windowName", "type", "referenceId", "cannotDestroy"};
const std::vector<std::string_view> keysOfKind[] = {
    {"srcCid",      "effects",     "vipType",        "attack",      "defence",    "hit",
     "dodge",       "crit",        "toughness",      "part",        "equip_step", "career",
     "attack_min",  "attack_max",  "defence_min",    "defence_max", "health",     "crit_addit",
     "crit_derate", "crit_damage", "armor_piercing", "fashion"},
    {"unUse", "model", "use_des", "attribute", "overlap", "moneyOpenType", "moneyOpenVal", "batchUse"}};

void measureItems() {
  Services services;
  setScriptTexts({{"item", tableOfItems()}});
  const Json table = ToolUtil::table();
  std::vector<MoreUtil::Id> ids;
  // 7919 shares no factor with 10,000, so each id comes once, in mixed order: 100000000,
  // 100007919, 100005838.
  for (int i = 0; i < itemCount; ++i) ids.push_back(std::to_string(firstItemId + i * 7919 % itemCount));

  const double ours = nanoseconds(itemCount, [&] {
    for (auto& id : ids) keep(MoreUtil::PackVo(id));
  });
  const double bare = nanoseconds(itemCount, [&] {
    for (auto& id : ids) {
      const Json& row = table[*id];
      for (auto key : keysOfAll) keep(row[key]);
      // The last digit tells the kind, as the first id is even; the code of a digit character is
      // odd just when the digit is, so 0 picks the keys of equipment.
      for (auto key : keysOfKind[id->back() % 2]) keep(row[key]);
    }
  });
  compare("the record of an item", ours, "its bare look-ups", bare);
}

const Bench records{"records", measureItems};

}  // namespace
