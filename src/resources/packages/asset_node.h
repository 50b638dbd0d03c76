#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "core/environment/resource_type.h"
#include "engine/objects/callback.h"
#include "engine/packages/asset_package.h"
#include "engine/packages/opening_package.h"

namespace client {

// A caller that waits for an asset. Both callbacks get the package's path without its suffix.
struct AssetRequest {
  Callback<void(const std::string& path, Asset* asset)> callback;
  Callback<void(const std::string& path)> errorback;
  int64_t frame;  // in which it was made
};

// A package that is in use. It stays for as long as somebody wants it:
//
//   who                      from                                   until
//   callers (`requests`)     they load it                           as many have given it back
//   packages (`neededBy`)    they are in use                        they are released
//   its own life of -1       it has loaded                          the manager ends
//   the release list         nobody else wants it any more, it      its life is over, or unused assets are unloaded,
//                            has loaded and has a life left         or somebody wants it again
struct AssetNode : Object {
  std::string path;  // below the resource root, with its suffix
  ResourceType type;
  int32_t duration;  // how long it stays when nobody wants it, in milliseconds; -1: always
  int32_t life = 0;  // what is left of that
  enum class Known { none, some, all };
  Known needsKnown = Known::none;

  int requests = 0;
  std::vector<AssetNode*> needs, neededBy;
  bool held = false;
  bool onReleaseList = false;
  bool wanted() const { return requests > 0 || !neededBy.empty() || held || onReleaseList; }

  // Its file is open while its assets are taken out of it, and while other packages that need it are open or on their
  // way there. Some types stay open to the end.
  enum class File { closed, waiting, opening, open };
  File file = File::closed;
  int openFor = 0;  // how many packages need the file just now
  std::unique_ptr<OpeningPackage> opening;
  Ref<AssetPackage> package;
  std::string source;  // the file that was last asked for

  bool loaded = false;  // also when the file is closed again
  Ref<Asset> mainAsset;
  std::vector<AssetRequest> waiting;  // the callers that wait for an answer

  // What a caller gets: the asset with the package's name, or the whole package when it is one of scripts, shaders or a
  // scene. Null when there is no such asset.
  Asset* asset();
  std::string name() const;  // of the main asset
  bool isGivenWhole() const;

  void forgetFile();  // also forgets which packages it needs: only its callers stay
};

}  // namespace client
