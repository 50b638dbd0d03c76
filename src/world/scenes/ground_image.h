#pragma once
#include <string>

#include "resources/asset_handle.h"

namespace engine {
class Node;
class Texture;
}  // namespace engine

namespace client {

// The picture of the current map, lying under the own player's feet in place of a 3D scene.
class GroundImage : public Object {
 public:
  void show(const std::string& path);  // as soon as the picture has been loaded
  void stopWaiting();                  // a picture that is shown stays
  void remove();

 private:
  void onLoadGroundImgComplete(Texture& texture);
  void onChangeGroundImgMeshPos();

  AssetHandle<Texture> texture_;
  Ref<Node> quad_;
};

}  // namespace client
