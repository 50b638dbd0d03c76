#include "ui/ui_create.h"

#include "engine/log.h"
#include "engine/scenes/scenes.h"
#include "engine/space/box_collider.h"
#include "engine/ui/touches/event_listener.h"
#include "engine/ui/widgets/widget_tree.h"
#include "ui/buttons/button.h"
#include "ui/buttons/check_box.h"
#include "ui/buttons/tab_button.h"
#include "ui/images/image.h"
#include "ui/lists/scroll_container.h"
#include "ui/lists/tabbed_pane.h"
#include "ui/skin/my_ui_settings.h"
#include "ui/skin/style.h"
#include "ui/texts/text_area.h"

namespace client {

Node& UICreate::createNode(Node* p, float x, float y, float z) {
  Node& node = p ? p->addChild() : the<Scenes>().make();
  if (!p) node.layer = uiLayer;
  node.setPosition({x, y, z});
  return node;
}

// ---- texts

namespace {

void setUp(Label& label, const std::string& lab, glm::ivec2 size, int fontSize, Pivot pivot, Label::Overflow overflow) {
  label.setFont(the<MyUISettings>().HeitiFont.get());
  label.setText(lab);
  label.setDepth(1);
  label.setPivot(pivot);
  label.crispness = Label::Crispness::never;
  label.setOverflow(overflow);
  label.setSize(size.x, size.y);
  label.setFontSize(fontSize);
}

Label& label(Node& p, const std::string& lab, glm::ivec2 place, glm::ivec2 size, int fontSize, Pivot pivot,
             Label::Overflow overflow) {
  auto& label = UICreate::create<Label>(&p, 0, 0, 0);
  setUp(label, lab, size, fontSize, pivot, overflow);
  label.node().setPosition({place, 0});
  return label;
}

}  // namespace

Label& UICreate::createLabel(Node& p, const std::string& lab, int x, int y, int w, int h, int fontSize) {
  return label(p, lab, {x, y}, {w, h}, fontSize, Pivot::left, Label::Overflow::resizeFreely);
}
void UICreate::setUpLabel(Label& label, const std::string& lab, int fontSize) {
  setUp(label, lab, {100, 30}, fontSize, Pivot::left, Label::Overflow::resizeFreely);
}
Label& UICreate::createNormalLabel(Node& p, const std::string& lab, int x, int y, int w, int h, int fontSize) {
  return label(p, lab, {x, y}, {w, h}, fontSize, Pivot::topLeft, Label::Overflow::shrink);
}

// ---- pictures

Sprite& UICreate::createUISprite(Node& p, const std::string& spriteName, float x, float y, ClickHandler onClick,
                                 Atlas* atlas, bool isSelf) {
  auto& common = the<MyUISettings>();
  if (!atlas) {
    atlas = MyUISettings::atlasWith(spriteName, {common.commonAtlas, common.mainAtls, common.atlas, common.atlas2});
  }
  Sprite* sprite = isSelf ? &p.getOrAdd<Sprite>() : &create<Sprite>(&p, x, y, 0);
  sprite->node().name = spriteName;
  sprite->setDepth(0);
  if (atlas) {
    const AtlasSprite* picture = atlas->find(spriteName);
    if (picture && picture->hasBorder()) sprite->type = Picture::Type::sliced;
    sprite->setAtlas(atlas);
    sprite->setSpriteName(spriteName);
  } else {
    logError("不存在图标:{}", spriteName);
    sprite->setAtlas(common.atlas.get());
    sprite->setSpriteName("black_bg");
  }
  sprite->takePictureSize();
  if (onClick.given()) {
    EventListener::of(sprite->node()).click = std::move(onClick);
    addWidgetCollider(sprite->node());
  }
  return *sprite;
}

UISlicedSprite& UICreate::createSlicedSprite(Node& p, const std::string& spriteName, Atlas* atlas, float x, float y,
                                             float z, int depth) {
  auto& sprite = create<UISlicedSprite>(&p, x, y, z);
  sprite.setAtlas(atlas);
  sprite.setSpriteName(spriteName);
  sprite.takePictureSize();
  sprite.setDepth(depth);
  return sprite;
}

Node& UICreate::createMask(Node& p, glm::vec2 wh, int depth, ClickHandler onClick) {
  Sprite& mask = createUISprite(p, "ui_common_black_bg", 0, 0, std::move(onClick));
  mask.setSize(int(wh.x), int(wh.y));
  mask.setDepth(depth);
  mask.setAlpha(140 / 255.0f);
  return mask.node();
}

Image& UICreate::createImage(Node& p, const std::string& url, int x, int y, int width, int height) {
  auto& image = p.addChild("img").add<Image>();
  image.setSize(width, height);
  image.setUrl(url);
  image.setLocation(x, y, 0);
  return image;
}

// ---- what can be pressed

Button& UICreate::createButton(Node& p, const std::string& lab, int x, int y, int w, int h, int fontSize) {
  auto& button = p.addChild("mybutton").add<Button>();
  button.setText(lab);
  button.setSize(w, h);
  button.setLocation(x, y, 0);
  button.setFontSize(fontSize);
  return button;
}

TabButton& UICreate::createTabButton(Node& p, const std::string& lab, int x, int y, int w, int h) {
  auto& button = p.addChild("myTabbutton").add<TabButton>();
  button.setText(lab);
  button.setSize(w, h);
  button.setLocation(x, y, 0, -2);
  return button;
}

CheckBox& UICreate::createCheckBox(Node& p, const std::string& lab, int x, int y) {
  auto& box = p.addChild("mycheckbox").add<CheckBox>();
  box.fontSize = 20;
  box.setText(lab);
  box.setLocation(x, y, 0);
  return box;
}

Slider& UICreate::createSlider(Node& p, int x, int y, int w, int h, float percent, int depth,
                               const std::string& bgSpriteName, const std::string& fgSpriteName,
                               const std::string& thumbSpriteName) {
  auto& slider = create<Slider>(&p, x, y, 0);
  Node& node = slider.node();
  node.name = "slider";
  auto& background = node.add<UISlicedSprite>();
  background.setAtlas(the<MyUISettings>().atlas.get());
  background.setSpriteName(bgSpriteName);
  background.setSize(w, h);
  background.setDepth(depth);
  Sprite& foreground = createUISprite(node, fgSpriteName, 0, 0);
  foreground.setSize(w, h);
  foreground.setDepth(depth + 1);
  Sprite& thumb = createUISprite(node, thumbSpriteName, 0, 0);
  thumb.setDepth(depth + 2);
  for (Sprite* part : {static_cast<Sprite*>(&background), &foreground, &thumb}) addWidgetCollider(part->node());
  slider.background = &background;
  slider.foreground = &foreground;
  slider.thumb = &thumb.node();
  slider.setValue(percent);
  return slider;
}

// ---- what can be typed into

namespace {

template <class Input>
Input& input(Node& p, int x, int y, int w, int h) {
  auto& input = p.addChild("input").template add<Input>();
  input.setSize(w, h);
  input.setLocation(x, y, 0);
  return input;
}

}  // namespace

TextInput& UICreate::createInput(Node& p, int x, int y, int w, int h) { return input<TextInput>(p, x, y, w, h); }
TextArea& UICreate::createArea(Node& p, int x, int y, int w, int h) { return input<TextArea>(p, x, y, w, h); }

TextField& UICreate::createUIInput(Node& p, bool isNeedBG, int x, int y, int w, int h) {
  auto& common = the<MyUISettings>();
  const int labelDepth = nextDepth(p);
  Node& node = createNode(&p, x, y, 0);
  node.name = "Input";
  if (isNeedBG) {
    auto& background = node.addChild("Background").add<UISlicedSprite>();
    background.setAtlas(common.atlas.get());
    if (auto* sprite = the<Style>().spriteOf("TextInput", "upSkin")) background.setSpriteName(*sprite);
    background.setPivot(Pivot::left);
    background.setSize(w + 6, h);
    background.node().setPosition({-3, 0, 0});
  }
  auto& field = node.add<TextField>();
  field.maxBytes = 12;
  auto& label = create<Label>(&node, 0, 0, 0);
  label.node().name = "label";
  label.setDepth(std::max(labelDepth, nextDepth(node)));
  label.setFont(common.HeitiFont.get());
  label.setPivot(Pivot::left);
  label.setSize(w, h);
  label.node().setPosition({0, 0, 0});
  field.label = &label;
  auto& collider = node.add<BoxCollider>();
  collider.center = {w / 2, 0, 1};
  collider.size = {w, h, 1};
  return field;
}

// ---- what holds others

TabbedPane& UICreate::createTabbedPane(Node& p) { return p.addChild("tabbed").add<TabbedPane>(); }
ScrollContainer& UICreate::createScrollContainer(Node& p) { return p.addChild("container").add<ScrollContainer>(); }

}  // namespace client
