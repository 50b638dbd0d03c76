#pragma once
#include <array>
#include <initializer_list>
#include <string>
#include <string_view>

#include "core/environment/resource_type.h"
#include "engine/assets/atlas.h"
#include "engine/assets/font.h"
#include "resources/asset_handle.h"

namespace client {

// The font and the atlases that all widgets share. Each is empty until it has been loaded.
class MyUISettings : public Object {
 public:
  MyUISettings();

  void LoadCommonRes();  // loads what is neither loaded nor being loaded

  Ref<Font> HeitiFont;
  Ref<Atlas> commonAtlas, atlas, atlas2, number, mainAtls;

  // The first of these atlases that has this sprite, or none.
  static Atlas* atlasWith(std::string_view spriteName, std::initializer_list<Ref<Atlas>> order);

 private:
  template <class T>
  void load(const std::string& name, ResourceType type, AssetHandle<T>& handle, Ref<T>& place);
  void loadAnew();  // after all packages have been closed

  bool askedFor_ = false;
  std::array<AssetHandle<Atlas>, 5> atlases_;
  AssetHandle<Font> font_;
};

}  // namespace client
