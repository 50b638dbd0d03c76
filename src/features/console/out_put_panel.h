#pragma once
#include "ui/lists/tabbed_pane.h"

namespace engine {
class Label;
class TextField;
}  // namespace engine

namespace client {

class TextInput;

// The console's tab with the traffic log, its switch and its filter, and the dump of the client's state.
class OutPutPanel : public Component, public ITabbed {
 public:
  void init() override;
  void dispose() override {}
  bool isCreated() const override { return true; }
  std::string getTitle() const override { return "输出"; }
  std::string getEnglishTitle() const override { return "tab2"; }

  void onStart() override { build(); }
  void onFrame() override;  // lays the log out, once for all the frames that came since

 private:
  void build();
  void addButton(const char* caption, int x, int y, Callback<void()> clicked);
  void buildLogView(Node* placeholder);
  void toggleInfo();

  Ref<TextInput> txtFilter_;
  Ref<Panel> txtPanel_;
  Ref<Label> txtMessage_, infoLab_;
  Ref<TextField> input_;  // bound to the log's label, so that its text can be selected
  bool inited_ = false;
  int64_t shownVersion_ = -1;
};

}  // namespace client
