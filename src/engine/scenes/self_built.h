#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/scenes/node.h"

namespace engine {

// A component that builds itself before its first frame: nodes below its own one, and other components beside itself.
// In a copy these parts are there from the beginning, and the copied component takes them over when it builds itself.
class SelfBuilt : public Component {
 public:
  void onStart() override;

  using Copies = std::unordered_map<const Object*, Object*>;
  void becomeCopyOf(const SelfBuilt& original, const Copies& copies);

 protected:
  virtual void build() {}

  // Give a part to build with: in a copy the one that was copied, otherwise a new one.
  template <std::derived_from<Component> T>
  T& partBelow(const std::string& name) {
    return childFor(name).getOrAdd<T>();
  }
  template <std::derived_from<Component> T>
  T& partBeside() {
    for (Part& part : parts_) {
      T* copied = part.isLeft ? dynamic_cast<T*>(part.object.get()) : nullptr;
      if (!copied) continue;
      part.isLeft = false;
      return *copied;
    }
    T& made = node().add<T>();
    own(made);
    return made;
  }
  void own(Object& part);  // for a part that copies go without

 private:
  struct Part {
    Ref<Object> object;
    bool isLeft = false;  // copied, and not taken over yet
  };
  Node& childFor(const std::string& name);

  std::vector<Part> parts_;
  bool isBuilt_ = false;  // it, or what it was copied from
};

}  // namespace engine
