// The client's files are safe from its scripts because every path is checked in one place. This test keeps it the only
// way to the disk.

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/files/files.h"
#include "engine/texts/split.h"
#include "sample_folder.h"

namespace {

constexpr const char* theWay = "engine/device/client_files";

// What stands below it, and what no script, table or server tells a path.
const std::vector<std::string> free{theWay, "engine/files/", "messages/generator/", "packing/", "program/", "pack.cpp"};

const std::string waysPast =
    "engine/files/files.h <fstream> <fcntl.h> <sys/stat.h> <dirent.h> std::filesystem fopen( unlink( std::rename( "
    "zip_open( zip_source_file_create( sf_open( gzopen( png_image_begin_read_from_file( png_image_write_to_file( "
    "luaL_loadfile luaL_dofile curl_mime_filedata(";

TEST(Rooms, ReachTheDiskOneWayOnly) {
  const auto sources = sampleFolder.parent_path() / "src";
  for (auto& entry : std::filesystem::recursive_directory_iterator(sources)) {
    const std::string file = entry.path().lexically_relative(sources);
    if (!entry.is_regular_file() || std::ranges::any_of(free, [&](auto& start) { return file.starts_with(start); })) {
      continue;
    }
    std::string text = engine::readFile(entry.path());
    for (std::string harmless : {"std::filesystem::path", "std::filesystem::filesystem_error"}) {
      for (size_t at; (at = text.find(harmless)) != text.npos;) text.erase(at, harmless.size());
    }
    for (auto& way : engine::split(waysPast, ' '))
      EXPECT_EQ(text.find(way), text.npos) << file << " has " << way << " past " << theWay;
  }
}

}  // namespace
