#pragma once
#include <optional>
#include <string>

#include "engine/assets/text_asset.h"
#include "resources/asset_handle.h"

namespace client {

// Each league walks on a map of its own in the war's scene: the<HegemontUtil>().
class HegemontUtil : public Object {
 public:
  void changeMpt();                        // to the one of `currentPos`, once that has loaded
  void leaveScene() { askedIn_.reset(); }  // a map that is still loading now serves only the war's scene

  int currentPos = 1;  // where the own league stands

 private:
  void mptComplete(TextAsset& file);

  AssetHandle<TextAsset> file_;
  std::optional<std::string> askedIn_;  // the scene, until the player leaves it
};

}  // namespace client
