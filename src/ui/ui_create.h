#pragma once
#include <glm/vec2.hpp>
#include <string>

#include "engine/scenes/node.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/controls/text_field.h"
#include "engine/ui/texts/label.h"
#include "ui/images/sprite_presets.h"

namespace client {

class Button;
class CheckBox;
class Image;
class ScrollContainer;
class TabbedPane;
class TabButton;
class TextArea;
class TextInput;

// Makes the widgets of windows that are built in code. All go below a node `p`, at a place in its space.
struct UICreate {
  using ClickHandler = Callback<void(Node*)>;

  static constexpr int uiLayer = 5;
  static Node& createNode(Node* p, float x, float y, float z);  // without `p`: a new root in the user interface's layer
  template <std::derived_from<Component> T>
  static T& create(Node* p, float x, float y, float z) {
    return createNode(p, x, y, z).add<T>();
  }

  static Label& createLabel(Node& p, const std::string& lab, int x, int y, int w, int h, int fontSize);
  static void setUpLabel(Label& label, const std::string& lab, int fontSize);  // as `createLabel` does, in its place
  static Label& createNormalLabel(Node& p, const std::string& lab, int x, int y, int w, int h, int fontSize);

  // From the given atlas, or the first common one that has the sprite. `isSelf`: on the node `p` itself.
  static Sprite& createUISprite(Node& p, const std::string& spriteName, float x, float y, ClickHandler onClick = {},
                                Atlas* atlas = nullptr, bool isSelf = false);
  static UISlicedSprite& createSlicedSprite(Node& p, const std::string& spriteName, Atlas* atlas, float x, float y,
                                            float z, int depth);
  static Node& createMask(Node& p, glm::vec2 wh, int depth, ClickHandler onClick = {});
  static Image& createImage(Node& p, const std::string& url, int x, int y, int width, int height);

  static Button& createButton(Node& p, const std::string& lab, int x, int y, int w, int h, int fontSize);
  static TabButton& createTabButton(Node& p, const std::string& lab, int x, int y, int w, int h);
  static CheckBox& createCheckBox(Node& p, const std::string& lab, int x, int y);
  static Slider& createSlider(Node& p, int x, int y, int w, int h, float percent, int depth,
                              const std::string& bgSpriteName, const std::string& fgSpriteName,
                              const std::string& thumbSpriteName);

  static TextInput& createInput(Node& p, int x, int y, int w, int h);
  static TextArea& createArea(Node& p, int x, int y, int w, int h);
  static TextField& createUIInput(Node& p, bool isNeedBG, int x, int y, int w, int h);

  static TabbedPane& createTabbedPane(Node& p);
  static ScrollContainer& createScrollContainer(Node& p);
};

}  // namespace client
