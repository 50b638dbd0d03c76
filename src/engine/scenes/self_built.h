#pragma once
#include <vector>

#include "engine/scenes/component.h"

namespace engine {

// A component that builds nodes below its own one, and other components beside itself, before its first frame. A copy
// of its node goes without these parts: the copied component builds its own.
class SelfBuilt : public Component {
 public:
  void onStart() override { buildOnce(); }
  void buildOnce();
  bool isBuilt() const { return isBuilt_; }
  const std::vector<Ref<Object>>& parts() const { return parts_; }

 protected:
  virtual void build() {}
  void own(Object& part);  // for a node that is made later

 private:
  bool isBuilt_ = false;
  std::vector<Ref<Object>> parts_;
};

}  // namespace engine
