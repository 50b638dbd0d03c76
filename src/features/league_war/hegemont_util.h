#pragma once
#include <optional>
#include <string>

#include "engine/assets/text_asset.h"
#include "resources/asset_handle.h"

namespace client {

// Each league walks on a map of its own in the war's scene: the<HegemontUtil>().
class HegemontUtil : public Object {
 public:
  HegemontUtil();

  void changeMpt();  // to the map of `currentPos`, once it has been loaded

  int currentPos = 1;  // where the own league stands

 private:
  void mptComplete(TextAsset& file);

  AssetHandle<TextAsset> file_;
  std::optional<std::string> askedIn_;  // the scene in which the map was asked for, until the player leaves it
};

}  // namespace client
