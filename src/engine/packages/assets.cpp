#include "engine/packages/assets.h"

#include <algorithm>
#include <filesystem>
#include <utility>

#include "engine/assets/fixed_font.h"
#include "engine/assets/shader.h"
#include "engine/classes/class.h"
#include "engine/device/application.h"
#include "engine/device/client_files.h"
#include "engine/log.h"

namespace engine {

AssetPackage* Assets::open(const std::string& path) {
  return add(path, [&] { return readPackage(ClientFiles(), path); });
}

AssetPackage* Assets::open(const std::string& path, const std::string& bytes) {
  return add(path, [&] { return unpack(bytes, largestPackage); });
}

AssetPackage* Assets::add(const std::string& path, const std::function<std::vector<PackedFile>()>& read) {
  ++opens_[path];
  try {
    return packages_.emplace_back(std::make_unique<AssetPackage>(path, read())).get();
  } catch (const std::exception& failure) {
    auto* ofFile = dynamic_cast<const std::filesystem::filesystem_error*>(&failure);
    // One that is missing is no failure, and left to the caller: a game needn't have them all.
    const bool isMissing = ofFile && ofFile->code() == std::errc::no_such_file_or_directory;
    if (!isMissing) logFailure("The package " + path + " can't be opened", failure);
    return nullptr;
  }
}

AssetPackage& Assets::builtIn() {
  if (!builtIn_) {
    std::string folder = the<Application>().dataFolder + "/built-in";
    builtIn_ = std::make_unique<AssetPackage>(folder, readFolder(folder));
  }
  return *builtIn_;
}

void Assets::close(AssetPackage& package, bool withAssets) {
  auto place = std::find_if(packages_.begin(), packages_.end(), [&](auto& each) { return each.get() == &package; });
  if (place == packages_.end()) return;
  const bool holdsScene = package.holdsScene();
  for (auto& entry : package.entries_) {
    if (!entry.asset) continue;
    // What a scene holds of its own package ends when the scene lets go of it: nobody else can ask for it then.
    bool isSpared = (withAssets || holdsScene) && putOffEnd(*entry.asset);
    if (withAssets && !isSpared) {
      entry.asset->end();
    } else {
      loose_.push_back(std::move(entry.asset));
    }
  }
  package.end();
  ended_.push_back(std::move(*place));
  packages_.erase(place);
}

bool Assets::putOffEnd(Asset& asset) {
  auto held = held_.find(&asset);
  if (held != held_.end()) held->second.overdue = true;
  return held != held_.end();
}

void Assets::letGo(Asset& asset) {
  auto held = held_.find(&asset);
  if (held == held_.end() || --held->second.holders > 0) return;
  bool overdue = held->second.overdue;
  held_.erase(held);
  if (overdue) end(asset);
}

Shader* Assets::shader(const std::string& name) {
  Shader* found = gameShaders ? gameShaders(name) : nullptr;
  return found ? found : builtIn().shader(name);
}

void Assets::end(Asset& asset) {
  if (&asset == &the<FixedFont>() || putOffEnd(asset)) return;  // that font is no package's
  asset.end();
  auto place = std::find_if(loose_.begin(), loose_.end(), [&](auto& each) { return each.get() == &asset; });
  if (place == loose_.end()) return;  // its package has it
  ended_.push_back(std::move(*place));
  loose_.erase(place);
}

void Assets::endFrame() {
  ended_.clear();
  if (std::exchange(sweepIsDue_, false)) sweep();
}

void Assets::sweep() {
  ended_.clear();
  bool freed = true;
  auto isUnwanted = [&](auto& asset) { return asset && (asset->ended() || !asset->referred()) && (freed = true); };
  while (std::exchange(freed, false)) {  // one asset may be all that referred to another
    std::erase_if(loose_, isUnwanted);
    for (auto& package : packages_) {
      for (auto& entry : package->entries_) {
        if (isUnwanted(entry.asset)) entry.asset = nullptr;
      }
    }
  }
}

std::vector<AssetPackage*> Assets::packages() const {
  std::vector<AssetPackage*> open;
  for (auto& package : packages_) open.push_back(package.get());
  return open;
}

std::vector<Asset*> Assets::living() const {
  std::vector<Asset*> assets;
  auto collect = [&](auto& asset) {
    if (asset && !asset->ended()) assets.push_back(asset.get());
  };
  for (auto& asset : loose_) collect(asset);
  for (auto& package : packages_) {
    for (auto& entry : package->entries_) collect(entry.asset);
  }
  return assets;
}

int Assets::opens(const std::string& path) const {
  auto found = opens_.find(path);
  return found == opens_.end() ? 0 : found->second;
}

void describe(Class<Assets> c) {
  c.classMethod<[](std::string_view path) { return the<Assets>().builtIn().load(path); }>("load")
      .classMethod<[](const std::string& name) { return the<Assets>().shader(name); }>("shader")
      .classMethod<[](Asset& asset) {
        if (dynamic_cast<AssetPackage*>(&asset)) throw std::invalid_argument("a package is closed, not unloaded");
        the<Assets>().end(asset);
      }>("unload");
}

}  // namespace engine
