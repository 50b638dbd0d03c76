/*
 * Looks members of GlobalVar up by name in its class info, then reads, writes and calls them with
 * a null object, as they belong to the class.
 */
#include "core/global_var.h"

#include <gtest/gtest.h>

#include "core/timers/cool_down_manager.h"
#include "engine/classes/class.h"

using namespace client;

TEST(GlobalVar, IsReadAndWrittenByTheScripts) {
  Services services;
  auto get = [](const char* name) {
    auto* member = classInfo<GlobalVar>().find(name);
    return member->get ? member->get(nullptr) : member->constant;
  };
  EXPECT_EQ(get("FIGHT_VALUE"), 49.97999954223633);
  EXPECT_EQ(get("SCALE_2DTo3D_MODEL"), 0.010000000707805157);
  EXPECT_EQ(get("fps"), 60);

  CoolDownManager cools;
  the<GlobalVar>().coolManager = &cools;
  EXPECT_EQ(get("coolManager").get<CoolDownManager>(), &cools);
  // This is 2^53 + 1, which no double can hold, so it only arrives intact as a 64-bit integer.
  Value target = int64_t(9007199254740993);
  classInfo<GlobalVar>().find("selectedId")->set(nullptr, target);
  EXPECT_EQ(the<GlobalVar>().selectedId, 9007199254740993);
  classInfo<GlobalVar>().find("setBasicSkill")->call(nullptr, nullptr, 0);  // nothing without a fight
}
