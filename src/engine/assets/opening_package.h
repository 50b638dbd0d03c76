#pragma once
#include <future>
#include <string>
#include <vector>

#include "engine/assets/asset_package.h"

namespace engine {

// A package that is being read in the background. Dropping it gives it up: nothing of it stays open.
class OpeningPackage {
 public:
  explicit OpeningPackage(std::string path);
  ~OpeningPackage();

  bool done() const;
  // The open package, or none when it can't be opened. Waits when it is not done. To be called once.
  AssetPackage* finish();

 private:
  std::string path_;
  std::future<std::vector<PackedFile>> files_;
};

}  // namespace engine
