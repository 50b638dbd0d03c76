#pragma once
#include <string>
#include <vector>

#include "engine/assets/atlas.h"
#include "engine/assets/font.h"
#include "engine/callbacks.h"
#include "engine/scenes/self_built.h"
#include "engine/ui/texts/label.h"
#include "engine/ui/touches/pointer_listener.h"
#include "engine/values/color.h"

namespace engine {

// Opens a list of texts when its node is clicked, and takes the one that is clicked there.
class PopupList : public SelfBuilt, public PointerListener {
 public:
  enum class Position { automatic, above, below };  // automatic: below while there is room

  std::vector<std::string> items;
  Ref<Label> label;  // shows the value
  Position position = Position::automatic;
  Ref<Atlas> atlas;
  std::string backgroundSprite;
  Ref<Font> font;
  int fontSize = 16;
  Color textColor = white;
  int padding = 4;
  Callbacks<std::string> onChange;

  const std::string& value() const { return value_; }
  void setValue(std::string value);

  bool isOpen() const { return bool(list_); }
  void open();
  void close();

  void onClick() override;
  void onFrame() override;
  void onDisable() override { close(); }

 private:
  void build() override;
  bool hasRoomBelow(int height) const;

  std::string value_;
  Ref<Node> list_;
  int64_t openedIn_ = 0;  // the frame
};

void describe(Class<PopupList> c);

}  // namespace engine
