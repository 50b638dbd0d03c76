#pragma once
#include <memory>

#include "engine/scenes/component.h"

namespace client {

class LoadParam;

// A light that runs around the button on its node. All buttons show copies out of one package.
class StreamerLight : public Component {
 public:
  void setShown(bool shown, bool isClockwise);
  void Clean();

  void onDestroy() override { Clean(); }

 private:
  void loaded(const std::shared_ptr<LoadParam>& package);

  Ref<Node> effect_;
  bool shown_ = false, isClockwise_ = false;
  bool holdsPackage_ = false;
};

}  // namespace client
