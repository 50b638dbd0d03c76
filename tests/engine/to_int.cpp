#include "engine/to_int.h"

#include <gtest/gtest.h>

#include <cmath>

using engine::toInt;

TEST(ToInt, CutsTowardZeroAndStaysInRange) {
  EXPECT_EQ(toInt(2.9f), 2);
  EXPECT_EQ(toInt(-2.9f), -2);
  EXPECT_EQ(toInt(3e9f), INT32_MAX);
  EXPECT_EQ(toInt(-INFINITY), INT32_MIN);
  EXPECT_EQ(toInt(NAN), 0);
  EXPECT_EQ(toInt<int64_t>(9.3e18), INT64_MAX);
  EXPECT_EQ(toInt<int64_t>(3e9), 3'000'000'000);
  EXPECT_EQ(toInt<uint8_t>(-1), 0);
}
