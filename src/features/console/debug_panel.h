#pragma once
#include "ui/lists/tabbed_pane.h"

namespace client {

class TextInput;

// A command line, and buttons that do something with its text. Each button's node bears its first caption as its name.
class DebugPanel : public Component, public ITabbed {
 public:
  void init() override {}
  void dispose() override {}
  bool isCreated() const override { return true; }
  std::string getTitle() const override { return "调试"; }
  std::string getEnglishTitle() const override { return "tab2"; }

  void onStart() override;

 private:
  using Action = void (*)(const std::string& line, Node& button);
  void addButton(Node& parent, const std::string& caption, glm::ivec2 place, int width, Action action);

  Ref<TextInput> input_;
};

}  // namespace client
