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
      client::applySettings(file);
    } catch (const std::exception& failure) {
      return failure.what();
    }
    return "";
  };
  EXPECT_EQ(load("\xEF\xBB\xBF# a phone\r\n\r\n platform = ios # or android\r\nmemory=512"), "");
  EXPECT_EQ(engine::the<engine::Application>().platform, engine::Platform::ios);
  EXPECT_EQ(engine::the<engine::Application>().systemMemory, 512);
  EXPECT_EQ(load("signing salt = a#b # secret"), "");
  EXPECT_EQ(engine::the<client::SigningSalt>().text, "a#b");
  for (auto [text, complaint] :
       {std::pair("\nlogin anwser = secret", R"(:2: "login anwser" is no setting; docs/your-game.md lists them)"),
        {"memory", R"(:1: "memory" needs = and a value)"},
        {"memory = much", R"(:1: "memory" can't be "much", only a whole number)"},
        {"check versions = true", R"(:1: "check versions" can't be "true", only one of no, yes)"}}) {
    EXPECT_EQ(load(text), file.string() + complaint);
  }
}
