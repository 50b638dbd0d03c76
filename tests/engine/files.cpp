#include "engine/files/files.h"

#include <gtest/gtest.h>

#include "temporary_folder.h"

namespace fs = std::filesystem;
using namespace engine;

namespace {

TEST(Files, AreReplacedWholeOrNotAtAll) {
  TemporaryFolder folder;
  fs::path file = folder / "deep/settings.txt";
  writeFile(file, std::string_view("a\0b", 3));
  EXPECT_EQ(readFile(file), std::string("a\0b", 3));

  fs::create_symlink("/dev/full", file.string() + ".new");
  EXPECT_THROW(writeFile(file, "longer than before"), fs::filesystem_error);
  EXPECT_EQ(readFile(file).size(), 3);
  writeFile(file, "");
  EXPECT_EQ(readFile(file), "");
  EXPECT_EQ(std::distance(fs::directory_iterator(file.parent_path()), {}), 1);

  EXPECT_THROW(readFile(folder / "missing"), fs::filesystem_error);
  EXPECT_THROW(readFile(folder.path()), fs::filesystem_error);
}

TEST(Files, MoveAlsoToAnotherFileSystem) {
  TemporaryFolder folder;
  for (const std::string& start : {folder / "here", std::string("/dev/shm/client moves a file")}) {
    writeFile(start, "new");
    writeFile(folder / "there", "old");
    moveFile(start, folder / "there");
    EXPECT_EQ(readFile(folder / "there"), "new");
    EXPECT_FALSE(fs::exists(start));
  }
}

}  // namespace
