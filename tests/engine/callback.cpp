#include "engine/objects/callback.h"

#include <gtest/gtest.h>

#include <memory>
#include <optional>
#include <vector>

using engine::Callback;
using engine::Object;
using engine::Ref;

namespace {

struct Hero : Object {
  int walk(int steps) { return walked += steps; }
  int walked = 0;
};
int twice(int value) { return 2 * value; }
using Walk = Callback<int(int)>;

TEST(Callback, IsFoundAgainByFunctionAndTarget) {
  Hero hero, other;
  EXPECT_EQ(Walk::to<&Hero::walk>(&hero), Walk::to<&Hero::walk>(&hero));
  EXPECT_NE(Walk::to<&Hero::walk>(&hero), Walk::to<&Hero::walk>(&other));
  EXPECT_EQ(Walk::to<&twice>(), Walk::to<&twice>());
  EXPECT_EQ(Walk::to<&twice>()(4), 8);
  Walk closure = [](int value) { return value; }, copy = closure;
  EXPECT_EQ(copy, closure);
  EXPECT_NE(closure, Walk([](int value) { return value; }));
}

TEST(Callback, OfAnEndedObjectIsSkippedAndNeverThatOfItsSuccessor) {
  std::optional<Hero> place(std::in_place);  // the second hero lies where the first one lay
  Walk first = Walk::to<&Hero::walk>(&*place);
  Ref<Hero> ref = &*place;
  EXPECT_EQ(first(3), 3);
  place->end();
  EXPECT_EQ(first(3), 0);
  EXPECT_FALSE(ref);
  place.emplace();
  EXPECT_FALSE(first.alive());
  EXPECT_NE(first, Walk::to<&Hero::walk>(&*place));
  EXPECT_EQ(place->walked, 0);
}

}  // namespace
