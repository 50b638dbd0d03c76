#pragma once
#include "engine/scenes/component.h"

namespace client {

// Asks whether the player takes the oath, and ends with the answer. It lies in a template that the scripts show.
class SwornConfirmPanel : public Component {
 public:
  static SwornConfirmPanel* instance();  // the one that is shown, or null

  void onStart() override;

 private:
  void addAnswer(const char* name, int textKey, int x);
  void onClick(Node* answer);
};

void describe(Class<SwornConfirmPanel> c);

}  // namespace client
