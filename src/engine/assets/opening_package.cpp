/*
 * Reads a package through a future, either on another thread or, when deferred, only once the
 * result is asked for. A deferred one counts as done, since `done` only takes a timeout for
 * unfinished.
 */
#include "engine/assets/opening_package.h"

#include "engine/assets/assets.h"
#include "engine/services.h"

namespace engine {

OpeningPackage::OpeningPackage(std::string path) : path_(std::move(path)) {
  auto when = the<Assets>().inBackground ? std::launch::async : std::launch::deferred;
  files_ = std::async(when, readPackage, path_);
}

OpeningPackage::~OpeningPackage() {
  // The destructor of a future from `std::async` waits for its task, so the future moves elsewhere
  // instead of ending here.
  if (files_.valid() && Services::has<Assets>()) the<Assets>().givenUp_.push_back(std::move(files_));
}

bool OpeningPackage::done() const {
  auto& heldBack = the<Assets>().heldBack;
  if (heldBack && heldBack(path_)) return false;
  return files_.wait_for(std::chrono::seconds(0)) != std::future_status::timeout;
}

AssetPackage* OpeningPackage::finish() { return the<Assets>().add(path_, std::move(files_)); }

}  // namespace engine
