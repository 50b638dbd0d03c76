#include <gtest/gtest.h>

#include "core/environment/runtime_environment.h"
#include "engine/files/gzip.h"
#include "engine/log.h"
#include "resources/updates/update_list.h"
#include "resources/updates/version_manager.h"

using namespace client;

namespace {

TEST(VersionFile, IsReadToTheFirstDamagedLine) {
  struct Case {
    const char* text;
    std::vector<int64_t> versions;  // none: it is no version file
    bool logged;
  };
  for (const Case& given : std::vector<Case>{{"res=120\r\npkg=7\r\n", {120, 7, 0}, false},
                                             {"120", {120, 0, 0}, false},
                                             {"a=1\n\nb=2", {1, 0, 0}, false},
                                             {"a=1\nb=x\nc=3", {1, 0, 0}, true},
                                             {"<html lang=\"en\">\n5\n", {}, true},
                                             {"", {}, false}}) {
    Services services;
    auto info = VersionManager::GetVersionInfo(given.text);
    EXPECT_EQ(info ? std::vector({info->resources, info->package, info->code}) : std::vector<int64_t>(), given.versions)
        << given.text;
    EXPECT_EQ(the<Log>().has("数据解析失败:"), given.logged) << given.text;
  }
}

TEST(VersionManager, KnowsWhatIsOld) {
  struct Case {
    const char* what;
    std::optional<VersionInfo> installed;
    int64_t downloaded;
    VersionInfo server;
    bool newPackage, newResources;
  };
  for (bool checks : {true, false}) {
    for (const Case& given : std::vector<Case>{{"all is as on the server", VersionInfo{5, 1}, 0, {5, 1}, false, false},
                                               {"old downloads", VersionInfo{5, 1}, 6, {7, 1}, false, true},
                                               {"a newer installation", VersionInfo{8, 1}, 6, {7, 1}, false, false},
                                               {"an old package", VersionInfo{5, 1}, 0, {7, 2}, true, true},
                                               {"new downloads alone", std::nullopt, 7, {7, 2}, false, false},
                                               {"old downloads alone", std::nullopt, 6, {7, 2}, false, true}}) {
      SCOPED_TRACE(std::string(given.what) + (checks ? "" : ", but versions are not checked"));
      Services services;
      the<RuntimeEnvironment>().checkVersion = checks;
      VersionManager versions{given.installed, given.server, given.downloaded};
      EXPECT_EQ(versions.IsNeedUpdatePackage(), checks && given.newPackage);
      EXPECT_EQ(versions.IsNeedUpdateRes(), checks && given.newResources);
    }
  }
}

TEST(UpdateList, TakesFromEachLineWhatIsGood) {
  struct Case {
    const char* line;
    const char* file;  // none: the line is passed over
    int version, size;
    bool foreground;
    int level;
    bool logged;
  };
  for (const Case& given : std::vector<Case>{{"/ui/a.ab,3,100", "ui/a.ab", 3, 100, false, 1, false},
                                             {"ui/a.ab,3,100\r", "ui/a.ab", 3, 100, false, 1, false},
                                             {"ui/b.ab,4,200,2,0", "ui/b.ab", 4, 200, true, 0, false},
                                             {"ui/c.ab,4,200,1,0", nullptr, 0, 0, false, 0, false},
                                             {"ui/c.ab,4,200,1,7", "ui/c.ab", 4, 200, false, 7, false},
                                             {"ui/d.ab,4,200,2", "ui/d.ab", 4, 200, false, 1, false},
                                             {"ui/e.ab,5", "ui/e.ab", 5, 0, false, 1, true},
                                             {"ui/f.ab", "ui/f.ab", 0, 0, false, 1, false},
                                             {"ui/g.ab,x,5,2,3", "ui/g.ab", 0, 0, false, 1, true},
                                             {"ui/h.ab,1,99999999999", "ui/h.ab", 1, 0, false, 1, true},
                                             {"../i.ab,1,5", nullptr, 0, 0, false, 0, true},
                                             {"//i.ab,1,5", nullptr, 0, 0, false, 0, true},
                                             {",1,5", nullptr, 0, 0, false, 0, true}}) {
    Services services;
    UpdateList list(given.line);
    EXPECT_EQ(!the<Log>().lines().empty(), given.logged) << given.line;
    ASSERT_EQ(list.begin() != list.end(), given.file != nullptr) << given.line;
    if (!given.file) continue;
    const AutoUpdateVo* file = list.find(given.file);
    ASSERT_TRUE(file) << given.line;
    EXPECT_EQ(std::tuple(file->version, file->size, file->isForeground, file->loadLvl),
              std::tuple(given.version, given.size, given.foreground, given.level))
        << given.line;
  }
}

TEST(UpdateList, HasItsLimits) {
  for (const std::string& list :
       {std::string(UpdateList::mostFiles + 1, '\n'), std::string(UpdateList::longest + 1, 'a')}) {
    EXPECT_THROW(UpdateList::unpacked(gzip(list)), std::exception);
  }
}

TEST(UpdateList, KeepsItsOrderAndTheLastLineOfAFile) {
  Services services;
  UpdateList list("b,1,1\na,1,1\n\nb,2,1\nc,1,1");
  std::string lines;
  for (const AutoUpdateVo& file : list) lines += file.ToString() + " ";
  EXPECT_EQ(lines, "b,2,1 a,1,1 c,1,1 ");
}

}  // namespace
