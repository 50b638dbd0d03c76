#include "program/settings.h"

#include <gtest/gtest.h>

#include <map>
#include <regex>
#include <sstream>

#include "app/phone/upload_form.h"
#include "core/environment/runtime_environment.h"
#include "engine/device/application.h"
#include "engine/files/files.h"
#include "engine/objects/services.h"
#include "sample_folder.h"
#include "tests/temporary_folder.h"

namespace {

class Settings : public testing::Test {
 protected:
  std::string load(const std::string& text) {
    engine::writeFile(file, text);
    try {
      client::applySettings(file);
    } catch (const std::exception& failure) {
      return failure.what();
    }
    return "";
  }

  TemporaryFolder folder;
  const std::filesystem::path file = folder / "settings.txt";
  engine::Services services;
};

TEST_F(Settings, TakeEachNameOfTheManual) {
  const std::map<std::string, std::string> values{
      {"platform", "editor"},
      {"version", "2.1"},
      {"identifier", "client"},
      {"check versions", "yes"},
      {"center server", "https://center.test:443"},
      {"resource server", "127.0.0.1:8080"},
      {"center server group", "外网正式"},
      {"resource server group", "kwb繁体正式服"},
      {"servers of 内网", "center.test, cdn.test"},
      {"sdk", "tolvan"},
      {"channel", "3d"},
      {"market", "7"},
      {"login answer", "&account=anna&token=T"},
      {"payment answer", "paid"},
      {"signing salt", "secret"},
      {"network", "carrier"},
      {"device id", "A1"},
      {"device model", "phone"},
      {"hardware address", "00:00:5E:00:53:01"},
      {"microphone", "voice.wav"},
      {"memory", "512"},
      {"screen width", "2400"},
      {"screen height", "1080"},
      {"orientation", "portrait upside down"},
  };
  const std::string manual = engine::readFile(sampleFolder / "../docs/your-game.md");
  const std::string section = manual.substr(manual.find("\n## Settings\n"));
  std::istringstream lines(section.substr(0, section.find("\n### ")));
  size_t names = 0;
  for (std::string line; std::getline(lines, line);) {
    if (!line.starts_with("| `")) continue;
    const std::string column = line.substr(0, line.find(" | "));
    const std::regex quoted("`([^`]+)`");
    for (std::sregex_iterator name(column.begin(), column.end(), quoted), end; name != end; ++name, ++names) {
      EXPECT_EQ(load((*name)[1].str() + " = " + values.at((*name)[1])), "");
    }
  }
  EXPECT_EQ(names, values.size());
  EXPECT_EQ(engine::the<client::RuntimeEnvironment>().resServerUrl, "127.0.0.1:8080");
}

TEST_F(Settings, FillTheDeviceOrSayInOneSentenceWhatIsWrong) {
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

}  // namespace
