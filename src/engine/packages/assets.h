#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/packages/asset_package.h"

namespace engine {

// All open packages and all assets that came out of one.
class Assets {
 public:
  // Null when the package can't be opened; the log says why. To open it in the background, make an OpeningPackage.
  AssetPackage* open(const std::string& path);
  AssetPackage* open(const std::string& path, const std::string& bytes);  // when its file has been read already

  // What is there without any package: the files below "built-in" in the client's data folder, by their path there.
  AssetPackage& builtIn();

  // Looks after an asset that did not come out of a package.
  template <class T>
  T* keep(std::unique_ptr<T> asset) {
    T* kept = asset.get();
    loose_.push_back(std::move(asset));
    return kept;
  }

  void end(Asset& asset);  // ends the asset for everyone who refers to it

  // A held asset does not end: an end that comes meanwhile takes effect when the last holder lets go.
  void hold(Asset& asset) { ++held_[&asset].holders; }
  void letGo(Asset& asset);

  // A shader by its own name: one of the game's, else a built-in one, else null.
  Shader* shader(const std::string& name);
  std::function<Shader*(const std::string& name)> gameShaders;  // set by whoever loads the game's packages

  // Ends every asset that nobody refers to. Not inside a frame, where others may hold one by a plain pointer: scripts
  // ask for it in the middle of calls that read such an asset.
  void sweep();
  void sweepAtFrameEnd() { sweepIsDue_ = true; }
  void endFrame();

  // ---- for tests, and for those who look at a running client

  std::vector<AssetPackage*> packages() const;
  std::vector<Asset*> living() const;
  int opens(const std::string& path) const;  // how often it has been opened so far

  bool inBackground = true;  // false: packages are read when they are asked for, so that a test knows the frame
  // Tells which packages seem to take long: a test holds them back.
  std::function<bool(const std::string& path)> heldBack;

 private:
  struct Held {
    int holders = 0;
    bool overdue = false;
  };
  bool putOffEnd(Asset& asset);
  friend class AssetPackage;
  friend class OpeningPackage;
  AssetPackage* add(const std::string& path, const std::function<std::vector<PackedFile>()>& read);
  void close(AssetPackage& package, bool withAssets);
  void endLater(std::unique_ptr<Asset> asset) { ended_.push_back(std::move(asset)); }

  std::vector<std::unique_ptr<AssetPackage>> packages_;
  std::unique_ptr<AssetPackage> builtIn_;
  std::vector<std::unique_ptr<Asset>> loose_;  // their package has been closed
  std::vector<std::unique_ptr<Asset>> ended_;  // kept until the frame's end, as somebody may be reading them
  std::map<std::string, int> opens_;
  std::map<const Asset*, Held> held_;
  struct {
    int depth = 0;
    size_t searched = 0;
  } loading_;  // the asset that somebody has asked for, and those that it refers to
  bool sweepIsDue_ = false;
};

void describe(Class<Assets> c);

}  // namespace engine
