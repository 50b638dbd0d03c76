#include "program/settings.h"

#include <gtest/gtest.h>

#include <fstream>

#include "app/phone/upload_form.h"
#include "engine/device/application.h"
#include "engine/objects/services.h"

TEST(Settings, FillTheDeviceOrSayInOneSentenceWhatIsWrong) {
  engine::Services services;
  auto file = std::filesystem::path(testing::TempDir()) / "settings.txt";
  auto load = [&](const char* text) -> std::string {
    std::ofstream(file) << text;
    try {
      client::Settings::read(file).apply();
    } catch (const std::exception& failure) {
      return failure.what();
    }
    return "";
  };
  EXPECT_EQ(load("# a phone\r\n\r\n platform = ios # or android\r\nmemory=512"), "");
  EXPECT_EQ(engine::the<engine::Application>().platform, engine::Platform::ios);
  EXPECT_EQ(engine::the<engine::Application>().systemMemory, 512);
  EXPECT_EQ(load("signing salt = a#b # secret"), "");
  EXPECT_EQ(engine::the<client::SigningSalt>().text, "a#b");
  EXPECT_EQ(load("\nplatfrom = ios"), file.string() + ":2: \"platfrom = ios\" is no setting");
  EXPECT_EQ(load("memory"), file.string() + ":1: \"memory\" is no setting");
  EXPECT_EQ(load("memory = much"), "The setting \"memory\" can't be \"much\"");
  EXPECT_EQ(load("network = 5G"), "The setting \"network\" can't be \"5G\"");
}
