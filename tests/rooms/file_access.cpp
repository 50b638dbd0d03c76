// The client's files are safe from its scripts because every path is checked in one place. This test keeps it the only
// way to the disk.

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/files/files.h"
#include "sample_folder.h"

namespace {

constexpr const char* module = "engine/device/client_files";

// They don't run on a path that scripts, tables or servers had a say in.
const std::vector<std::string> unbound{module,     "engine/files/", "messages/generator/",
                                       "packing/", "program/",      "pack.cpp"};

const std::vector<std::string> waysPast{"\"engine/files/files.h\"",
                                        "<fstream>",
                                        "<fcntl.h>",
                                        "<dirent.h>",
                                        "<sys/stat.h>",
                                        "std::filesystem",  // what is left of it without the names of paths
                                        "fopen(",
                                        "std::rename(",
                                        "unlink(",
                                        "zip_open(",
                                        "zip_source_file_create(",
                                        "sf_open(",
                                        "gzopen(",
                                        "png_image_begin_read_from_file(",
                                        "png_image_write_to_file(",
                                        "luaL_loadfile",
                                        "luaL_dofile",
                                        "curl_mime_filedata("};

TEST(Rooms, ReachTheDiskThroughTheirOneModule) {
  const auto sources = sampleFolder.parent_path() / "src";
  for (auto& entry : std::filesystem::recursive_directory_iterator(sources)) {
    if (entry.path().extension() != ".h" && entry.path().extension() != ".cpp") continue;
    const std::string file = entry.path().lexically_relative(sources);
    if (std::ranges::any_of(unbound, [&](auto& start) { return file.starts_with(start); })) continue;
    std::string text = engine::readFile(entry.path());
    for (std::string harmless : {"std::filesystem::path", "std::filesystem::filesystem_error"}) {
      for (size_t at; (at = text.find(harmless)) != text.npos;) text.erase(at, harmless.size());
    }
    for (auto& way : waysPast) EXPECT_EQ(text.find(way), text.npos) << file << " has " << way << " past " << module;
  }
}

}  // namespace
