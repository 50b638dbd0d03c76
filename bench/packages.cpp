/*
 * Measures loading from packages on disk: many small chains of packages, an idle manager, a deep
 * web of shared needs, and the assets of one archive against libzip. Content writes the packages
 * to a temporary folder and counts what the manager's callbacks report. The packages have to be
 * added first, then the manifest written, and only then does a manager load them.
 */
#include <zip.h>

#include <stdexcept>

#include "bench/bench.h"
#include "engine/device/application.h"
#include "engine/loop/main_loop.h"
#include "engine/objects/services.h"
#include "engine/packages/assets.h"
#include "packing/package_store.h"
#include "packing/package_writer.h"
#include "resources/packages/resource_manager_ab.h"
#include "tests/temporary_folder.h"

using namespace client;

namespace {

struct Content {
  Content() { the<Application>().packageStore = folder.path(); }
  void add(const std::string& package, std::vector<std::string> needs = {}) {
    store.add(package, {{package + ".bytes", package}}, std::move(needs));
  }
  void load(ResourceManagerAB& manager, const std::string& package) {
    // A null asset means failure and counts as an answer too, so that waitFor ends and can throw
    // instead of waiting forever.
    manager.Load(
        package, ResourceType::Atlas, [&](const std::string&, Asset* asset) { ++(asset ? loaded : failed); }, nullptr);
  }
  void waitFor(ResourceManagerAB& manager, int count) {
    // The count starts again here, after the requests, so the callbacks must come from the frames
    // and updates in this loop; one that came earlier would be missed and the loop would not end.
    for (loaded = 0; loaded + failed < count;) {
      the<MainLoop>().frame();
      manager.Update();
    }
    if (failed > 0) throw std::runtime_error("a package has not loaded");
  }
  Services services;
  TemporaryFolder folder;
  PackageStore store{folder / "vhResources"};
  int loaded = 0, failed = 0;
};

void loadMany() {
  constexpr int count = 1000, known = 5000;
  Content content;
  auto name = [](int i) { return "p" + std::to_string(i); };
  for (int i = 0; i < known; ++i) {
    // Makes chains of three: p0 needs p1, p1 needs p2, and p2 needs nothing. The second test is
    // for the last package, as 4999 % 3 is 1 and it would need p5000, which doesn't exist.
    content.add(name(i), i % 3 < 2 && i + 1 < known ? std::vector{name(i + 1)} : std::vector<std::string>());
  }
  content.store.writeManifest();
  report("loading 1,000 packages three levels deep, each",
         nanoseconds(count,
                     [&] {
                       // A new manager for each run, so that no package is loaded already. The
                       // requests for p0 to p999 also bring in p1000 and p1001, which p999 needs.
                       ResourceManagerAB manager;
                       for (int i = 0; i < count; ++i) content.load(manager, name(i));
                       content.waitFor(manager, count);
                       manager.Destroy();
                     }) /
             1000,
         "µs");

  ResourceManagerAB manager;
  for (int i = 0; i < known; ++i) manager.LoadSync(name(i), ResourceType::Atlas);
  report("an idle frame with 5,000 packages", nanoseconds(1000, [&] {
           for (int i = 0; i < 1000; ++i) manager.Update();
         }));
  constexpr int pairs = 1'000'000;
  report("loading and giving back a loaded asset", nanoseconds(pairs, [&] {
           for (int i = 0; i < pairs; ++i) {
             // The loop over all names has taken p0 and not given it back, so each pair asks for
             // an asset that is already loaded.
             keep(manager.LoadSync("p0", ResourceType::Atlas));
             manager.Unload("p0", 0);
           }
         }));
  manager.Destroy();
}

void loadLayers() {
  constexpr int layers = 20, width = 4;
  Content content;
  auto name = [](int layer, int i) { return "layer" + std::to_string(layer) + "." + std::to_string(i); };
  for (int layer = 0; layer < layers; ++layer) {
    std::vector<std::string> needs;
    // Each package needs all four of the next layer, and the last layer needs nothing. From the
    // top there are 4^19, about 275 billion, ways down but only 77 packages to reach, so a walk
    // that followed each way would never finish.
    for (int i = 0; i < width && layer + 1 < layers; ++i) needs.push_back(name(layer + 1, i));
    for (int i = 0; i < width; ++i) content.add(name(layer, i), needs);
  }
  content.store.writeManifest();
  ResourceManagerAB manager;
  report("asking for 20 layers of 4 packages",
         nanoseconds(1,
                     [&] {
                       // No frame runs in between, so only the request and its return are timed,
                       // not the loading. Giving it back lets the next run start afresh.
                       content.load(manager, name(0, 0));
                       manager.Unload(name(0, 0), 0);
                     }) /
             1000,
         "µs");
}

void readAssets() {
  constexpr int count = 1000;
  Services services;
  TemporaryFolder folder;
  std::vector<PackedFile> files;
  for (int i = 0; i < count; ++i) files.push_back({std::to_string(i) + ".bytes", std::string(500, char('a' + i % 26))});
  the<Application>().packageStore = folder.path();
  const std::string path = folder / "small.ab";
  writePackage(path, files);

  double ours = nanoseconds(count, [&] {
    AssetPackage* package = the<Assets>().open(path);
    for (Asset* asset : package->loadAll()) keep(asset);
    package->closeWithAssets();
    // Part of the measured work, so what the end of a frame does after the package is closed
    // counts as well.
    the<Assets>().endFrame();
  });
  double bare = nanoseconds(count, [&] {
    zip_t* archive = zip_open(path.c_str(), ZIP_RDONLY, nullptr);
    for (int i = 0; i < count; ++i) {
      zip_stat_t file;
      zip_stat_index(archive, i, 0, &file);
      // libzip copies into memory of the caller, so the size has to be asked for first.
      std::string bytes(file.size, '\0');
      zip_file_t* opened = zip_fopen_index(archive, i, 0);
      zip_fread(opened, bytes.data(), bytes.size());
      zip_fclose(opened);
      keep(bytes);
    }
    // Closes the archive without writing anything back.
    zip_discard(archive);
  });
  compare("reading one of 1,000 small assets", ours, "libzip", bare);
}

const Bench packages{"packages", [] {
                       loadMany();
                       loadLayers();
                       readAssets();
                     }};

}  // namespace
