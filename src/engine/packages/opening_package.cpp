/*
 * Gives a package job to the reader thread and later turns the files it read into an open package.
 */
#include "engine/packages/opening_package.h"

#include "engine/objects/services.h"
#include "engine/packages/assets.h"
#include "engine/packages/package_reader.h"

namespace engine {

OpeningPackage::OpeningPackage(std::string path) : path_(std::move(path)), job_(std::make_shared<PackageJob>(path_)) {
  if (the<Assets>().inBackground) the<PackageReader>().add(job_);
}

OpeningPackage::~OpeningPackage() { job_->cancel(); }

bool OpeningPackage::done() const {
  auto& assets = the<Assets>();
  if (assets.heldBack && assets.heldBack(path_)) return false;
  return !assets.inBackground || job_->done();
}

AssetPackage* OpeningPackage::finish() {
  // Reads here if nobody has taken the job; otherwise returns at once, and files() waits for the
  // reader's result.
  job_->run();
  return the<Assets>().add(path_, [&] { return job_->files(); });
}

}  // namespace engine
