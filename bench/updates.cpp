/*
 * Measures how stored files are compared with a new update list of 20,000 entries, and how the
 * list is written down. It puts a first list on disk, compares a second one with it, and then sets
 * the time of saving against that of writing the same text alone.
 */
#include <fmt/format.h>

#include <filesystem>
#include <stdexcept>

#include "bench/bench.h"
#include "core/environment/resource_common.h"
#include "engine/device/application.h"
#include "engine/files/files.h"
#include "engine/objects/services.h"
#include "resources/updates/stored_files.h"

using namespace client;

namespace {

constexpr int files = 20'000;

// As 7919 and 20,000 have no common factor, each name comes once, in scattered order: 0, 7919,
// 15838, 3757. Only each tenth entry carries the given version, so lists 1 and 2 differ in 2,000
// files.
std::string updateList(int version) {
  std::string lines;
  for (int i = 0; i < files; ++i) {
    lines += fmt::format("artresources/prefabs/monster/monster_{}.ab,{},{},1,{}\n", i * 7919 % files,
                         i % 10 ? 1 : version, i * 37, i % 10 + 1);
  }
  return lines;
}

const Bench updates{"updates", [] {
                      // Given as the count, it turns the time of a whole run into milliseconds.
                      constexpr size_t millisecond = 1'000'000;
                      Services services;
                      // On Linux this folder lies in memory, which keeps the disk out of the
                      // figures.
                      const std::string folder = "/dev/shm/client bench";
                      the<Application>().writableFolder = folder;
                      const std::string store = the<ResourceCommon>().AB_PATH();
                      writeFile(store + "/update.txt", updateList(1));
                      const std::string list = updateList(2);
                      StoredFiles stored;
                      // Checked before measuring: any number but 2,000 means that the figures
                      // would tell nothing about a comparison.
                      if (stored.beginUpdate(UpdateList(list)).size() != files / 10) {
                        throw std::logic_error("the lists are not compared");
                      }
                      report("read a list of 20,000 files and compare it",
                             nanoseconds(millisecond, [&] { keep(stored.beginUpdate(UpdateList(list)).size()); }),
                             "ms");
                      double save = nanoseconds(millisecond, [&] { stored.save(); });
                      const std::string saved = readFile(store + "/update.txt");
                      compare("write down 20,000 files", save, "writing the text",
                              nanoseconds(millisecond, [&] { writeFile(store + "/copy.txt", saved); }), "ms");
                      std::filesystem::remove_all(folder);
                    }};

}  // namespace
