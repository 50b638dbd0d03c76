#include "engine/device/client_files.h"

#include <gtest/gtest.h>

#include "engine/device/application.h"
#include "engine/files/files.h"
#include "temporary_folder.h"

namespace fs = std::filesystem;
using namespace engine;

namespace {

bool works(const std::function<void()>& work) {
  try {
    work();
    return true;
  } catch (const fs::filesystem_error&) {
    return false;
  }
}

TEST(ClientFiles, LieWhereTheirPathReallyLeads) {
  Services services;
  TemporaryFolder folder;
  const auto present = {"ours/a", "ours/b", "temporary/a", "installed/a", "album.png", "ours.new", "secret/a"};
  for (const char* file : present) writeFile(folder / file, file);
  fs::create_symlink(folder / "secret", folder / "ours/link");
  fs::create_symlink(folder / "ours", folder / "alias");
  auto& application = the<Application>();
  application.writableFolder = folder / "alias";
  application.temporaryFolder = fs::relative(folder / "temporary");
  application.packageStore = folder / "installed";
  application.albumPicture = folder / "album.png";
  const ClientFiles files;

  struct {
    std::string path;
    bool readable, writable;
  } cases[]{
      {"ours/a", true, true},
      {"alias/a", true, true},
      {"ours/new/../a", true, true},
      {"ours/new/folder/a", false, true},
      {"temporary/a", true, true},
      {"installed/a", true, false},
      {"album.png", true, false},
      {"ours", false, false},
      {"ours/../secret/a", false, false},
      {"ours/missing/../../secret/a", false, false},
      {"ours/link/a", false, false},
      {"ours/link/new/a", false, false},
      {"ours.new", false, false},
      {std::string("secret/a\0/../../ours/a", 22), false, false},
  };
  for (auto& [path, readable, writable] : cases) {
    const std::string file = folder / path;
    for (const char* each : present) writeFile(folder / each, each);
    EXPECT_EQ(works([&] { files.read(file); }), readable) << path;
    EXPECT_EQ(works([&] { std::fclose(files.open(file, "ab")); }), writable) << path;
    EXPECT_EQ(works([&] { files.write(file, path); }), writable) << path;
    EXPECT_EQ(works([&] { files.move(file, folder / "ours/moved"); }), writable) << path;
    EXPECT_EQ(works([&] { files.move(folder / "ours/b", file); }), writable) << path;
    EXPECT_EQ(works([&] { files.remove(file); }), writable) << path;
    EXPECT_EQ(works([&] { files.makeFolder(fs::path(file).parent_path() / "new"); }), writable) << path;
  }
  EXPECT_TRUE(works([&] { files.makeFolder(folder / "ours"); })) << "it is there";
}

}  // namespace
