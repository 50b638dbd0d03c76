#pragma once
#include <memory>
#include <string>

namespace engine {

class AssetPackage;
class PackageJob;

// A package that is being read in the background. Dropping it gives it up: nothing of it stays open.
class OpeningPackage {
 public:
  explicit OpeningPackage(std::string path);
  ~OpeningPackage();
  OpeningPackage(const OpeningPackage&) = delete;
  OpeningPackage& operator=(const OpeningPackage&) = delete;

  bool done() const;
  // The open package, or null when it can't be opened. Reads it now when it is not done. To be called once.
  AssetPackage* finish();

 private:
  const std::string path_;
  const std::shared_ptr<PackageJob> job_;
};

}  // namespace engine
