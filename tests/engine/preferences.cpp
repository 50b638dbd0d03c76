/*
 * Checks that preferences are written to a file and read back by the next set of services, and
 * that a damaged file gives defaults and a log line.
 */
#include "engine/device/preferences.h"

#include <gtest/gtest.h>

#include "engine/device/application.h"
#include "engine/files/files.h"
#include "engine/log.h"
#include "tests/stepping.h"
#include "tests/temporary_folder.h"

using namespace engine;

TEST(Preferences, OutliveTheProcess) {
  TemporaryFolder folder;
  auto start = [&] {
    the<Application>().writableFolder = folder.path();
    return &the<Preferences>();
  };
  {
    Stepped stepped;
    auto* preferences = start();
    preferences->set("volume", 0.5);
    // This is 2^53 + 1, which a double cannot hold, so integers must stay integers on the way.
    preferences->set("role", int64_t(9007199254740993));
    preferences->set("old", "x");
    // Null removes the key.
    preferences->set("old", nullptr);
    EXPECT_THROW(preferences->set("volume", Value::List()), std::invalid_argument);
    passFrames();
    EXPECT_EQ(readFile(folder / "preferences.json"), R"({"volume":0.5,"role":9007199254740993})");
    preferences->clear();
    // No frame passes after this, so the end of the services has to write it.
    preferences->set("name", "Rex");
  }
  {
    Stepped stepped;
    EXPECT_EQ(start()->get("name", ""), "Rex");
    EXPECT_FALSE(the<Preferences>().has("volume"));
  }
  writeFile(folder / "preferences.json", "{broken");
  Stepped stepped;
  EXPECT_EQ(start()->get("name", "none"), "none");
  EXPECT_TRUE(the<Log>().has("The preferences: "));
}
