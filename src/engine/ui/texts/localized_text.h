#pragma once
#include <string>

#include "engine/scenes/component.h"

namespace engine {

// Keeps the label on its node at the text of a key, also when the texts are replaced.
class LocalizedText : public Component {
 public:
  std::string key;

  void onFrame() override;

 private:
  std::string shown_;
};

void describe(Class<LocalizedText> c);

}  // namespace engine
