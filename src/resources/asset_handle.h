#pragma once
#include <memory>
#include <string>

#include "core/environment/resource_type.h"
#include "engine/assets/asset.h"
#include "engine/objects/callback.h"

namespace client {

// The part of an AssetHandle that doesn't depend on the class of its asset.
class AnyAssetHandle {
 public:
  AnyAssetHandle();
  AnyAssetHandle(AnyAssetHandle&&) noexcept;
  AnyAssetHandle& operator=(AnyAssetHandle&&) noexcept;
  ~AnyAssetHandle();

  void drop();
  bool waiting() const;
  bool isFor(const std::string& path) const;  // waits for this asset or holds it

 protected:
  using Fits = bool (*)(const Asset& asset);
  void request(const std::string& path, ResourceType type, Fits fits, Callback<void(Asset&)> arrived,
               Callback<void()> failed);
  Asset* take(const std::string& path, ResourceType type, Fits fits);
  Asset* asset() const;

 private:
  class Claim;
  std::unique_ptr<Claim> claim_;
};

// The one asset that a holder waits for or shows. Loading another, `drop` and the handle's end silence the request and
// give back exactly one reference. They are safe at any time, also inside the handle's own callbacks.
//
//   model_.load(path, ResourceType::Model, Callback<void(TemplateAsset&)>::to<&Thing::arrived>(this));
template <class T>
class AssetHandle : public AnyAssetHandle {
 public:
  // One of the two callbacks is called in a later frame; after `failed` the handle is empty. An asset of another class
  // is a failure. Until then a Shared target of the callbacks is kept alive. For a target that is gone nothing is
  // loaded or held.
  void load(const std::string& path, ResourceType type, Callback<void(T&)> arrived, Callback<void()> failed = {}) {
    if (arrived.given() && !arrived) return drop();
    Object* target = arrived.target().get();
    auto typed = [arrived = arrived.keeping()](Asset& asset) { arrived(static_cast<T&>(asset)); };
    request(path, type, fits, {target, std::move(typed)}, failed.keeping());
  }

  // Null when the asset can't be loaded; then the handle stays as it was.
  T* loadNow(const std::string& path, ResourceType type) { return static_cast<T*>(take(path, type, fits)); }

  T* get() const { return static_cast<T*>(asset()); }  // null while it waits

 private:
  static bool fits(const Asset& asset) { return dynamic_cast<const T*>(&asset); }
};

}  // namespace client
