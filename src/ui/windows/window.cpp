/*
 * Builds and places the frame of a window: mask, title bar, close button and background. `onStart`
 * builds the contents and binds a frame, `onPlaced` binds again when a built window gets another
 * panel, and `onLeft` or `onDestroy` lets the frame go. Frame parts hang on the panel and are
 * found again by node name, while `content` and `imageContain` hang on the window itself. The
 * references to frame parts are therefore null between two showings, and most methods test them.
 * `changeSize` lays the parts out for a size, and `setLocation` and `OnLaterStart` then correct
 * the positions.
 */
#include "ui/windows/window.h"

#include "audio/sounds/audio_util.h"
#include "core/util.h"
#include "engine/ui/touches/event_listener.h"
#include "engine/ui/widgets/raised.h"
#include "engine/ui/widgets/widget_tree.h"
#include "ui/skin/my_ui_settings.h"
#include "ui/ui_create.h"

namespace client {
namespace {

constexpr float inFront = -0.01f;

// Takes a null reference without complaint, as `place` does, so callers need not know which parts
// this kind of window has.
void setShown(const auto& part, bool shown) {
  if (part) part->node().setActive(shown);
}
void place(const auto& part, glm::vec3 position) {
  if (part) part->node().setPosition(position);
}
Atlas* atlasWith(const std::string& spriteName) {
  auto& common = the<MyUISettings>();
  return MyUISettings::atlasWith(spriteName, {common.atlas, common.atlas2, common.commonAtlas});
}
// These names must match those that `buildFrame` gives, or an old frame would stay below the new
// one.
void destroyFrameOn(Node& panel) {
  for (const char* name : {"frameGo", "mask"}) {
    if (Node* part = panel.child(name)) part->destroy();
  }
}

}  // namespace

// ---- how it is built

void Window::onStart() {
  // The order matters: `OnStart` builds on `content`, so the children come first, and
  // `OnLaterStart` may replace the centred location set just before it. The location is the top
  // left corner: a window of 945 by 548 goes to (-472, 274), as the halves are whole numbers.
  isModel = false;
  resetReaderQ();
  createChildren();
  OnStart();
  setLocation(float(-w() / 2), float(h() / 2), 0);
  OnLaterStart();
  node().setScale({1, 1, 1});
}

void Window::createChildren() {
  node().layer = UICreate::uiLayer;
  node().setScale({1, 1, 1});
  node().setPosition({0, 0, 0});
  content = &node().addChild("content");
  content->setPosition({0, -50, 0});
  // A full-size window has neither this node nor a frame, and `changeSize` leaves such a window
  // alone.
  if (!isFullSizeWin) {
    imageContain = &node().addChild("bgImagePanel");
    imageContain->setPosition({0, 0, 0.3f});
  }
  bindFrame();
}

void Window::onPlaced() {
  Popup::onPlaced();
  if (content) {  // built before, for another panel
    // The new panel may carry the frame of a window of another size, so the parts are laid out
    // anew. `setLocation` must follow `changeSize`, which puts the sprite background at a fixed
    // spot.
    bindFrame();
    changeSize();
    setLocation(float(-w() / 2), float(h() / 2), 0);
    OnLaterStart();
  }
  setCloseBtnDepth();
}

void Window::bindFrame() {
  if (!isShow() || !getParent()) return;
  if (isFullSizeWin) return destroyFrameOn(*getParent());
  // After this the frame, mask, title and close button exist on either path, so the lines below
  // use them untested. An incomplete frame is destroyed first, so that no part is there twice.
  if (!takeFrameOver()) {
    destroyFrameOn(*getParent());
    buildFrame();
  }
  frameGo_->setActive(true);
  mask_->setActive(true);
  // A frame taken over still has the button style of the window before, so both kinds set picture,
  // size and background.
  const bool hasImage = wintype == WinType::ImageBg;
  btnClose_->isHideBg = hasImage;
  btnClose_->SetBgActive();
  btnClose_->SetBgSelect(hasImage ? "closeButton1" : "closeButton");
  btnClose_->node().setActive(true);
  hasImage ? btnClose_->setSize(60, 108) : btnClose_->setSize(40, 40);
  place(btnClose_, {w() + 41, -105, inFront});
  auto closing = Callback<void(Node*)>::to<&Window::onClose>(this);
  btnClose_->onClick = closing;
  // A click on the mask closes the window just as the button does.
  EventListener::of(*mask_).click = closing;
  createBackground();
}

// May fill some references and still answer false. That does no harm, because `buildFrame` then
// sets every one of them again.
bool Window::takeFrameOver() {
  Node* frame = getParent()->child("frameGo");
  if (!frame) return false;
  frameGo_ = frame;
  mask_ = getParent()->child("mask");
  frameUIpanel_ = frame->get<Panel>();
  titleSprite_ = Util::Get<Sprite>(frame, "titleSprite");
  titleLabel_ = Util::Get<Label>(frame, "titleSprite/titleLabel");
  imageYu_ = Util::Get<Sprite>(frame, "titleSprite/ui_common_control_045");
  bgdiSprite_ = Util::Get<Sprite>(frame, "bgdiSprite");
  btnClose_ = Util::Get<Button>(frame, "closeButton");
  // `imageYu_` and `bgdiSprite_` are not required, since the code that places them accepts null.
  const bool isWhole = mask_ && frameUIpanel_ && titleSprite_ && titleLabel_ && btnClose_;
  return isWhole && titleSprite_->atlas();  // atlases end when the packages are opened anew
}

void Window::buildFrame() {
  frameGo_ = &UICreate::createNode(getParent(), 0, 0, 0);
  // The names given in this method are the ones by which `takeFrameOver` finds the parts for the
  // next window.
  frameGo_->name = "frameGo";
  mask_ = &UICreate::createMask(*getParent(), {2500, 1300}, -2);
  mask_->name = "mask";
  addWidgetCollider(*mask_);
  frameUIpanel_ = &frameGo_->add<Panel>();

  auto sprite = [](Node& parent, const char* picture, const char* name, glm::vec2 at, glm::ivec2 size, int depth) {
    Sprite& made = UICreate::createUISprite(parent, picture, at.x, at.y);
    made.node().name = name;
    made.setSize(size.x, size.y);
    made.setDepth(depth);
    return &made;
  };
  // The width of 980 is that of a window 920 wide plus 60, the same sum that `changeSize` uses.
  titleSprite_ = sprite(*frameGo_, "ui_common_control_017", "titleSprite", {487, -87}, {980, 40}, 0);
  Node& title = titleSprite_->node();
  imageYu_ = &UICreate::createUISprite(title, "ui_common_control_045", -465, -76);
  bgdiSprite_ = sprite(*frameGo_, "ui_common_control_016", "bgdiSprite", {w(), 10}, {w(), 10}, 0);
  Sprite* plate = sprite(title, "ui_common_control_018", "titleLabelBg1", {-69, 0}, {155, 38}, 2);
  // Both plates use one picture; this one is turned half round the y axis and so mirrors the
  // other.
  plate->node().setAngles({0, 180, 0});
  plate = sprite(title, "ui_common_control_018", "titleLabelBg2", {85, 0}, {155, 38}, 2);
  plate->type = Picture::Type::sliced;

  // Size and position here are provisional: `bindFrame` sets both right afterwards.
  btnClose_ = &UICreate::createButton(*frameGo_, "", 0, -5, 117, 45, 22);
  btnClose_->node().name = "closeButton";
  titleLabel_ = &UICreate::createLabel(title, "", 0, 0, 100, 30, 23);
  titleLabel_->node().name = "titleLabel";
  titleLabel_->setSpacing({5, 0});
  titleLabel_->setPivot(Pivot::center);
  titleLabel_->node().setPosition({8, 0, 0});
  titleLabel_->setDepth(3);
  titleLabel_->setColor(Color::ofBytes(31, 45, 56));
  titleLabel_->setOverflow(Label::Overflow::shrink);
  titleLabel_->setSize(230, 50);
}

// The background catches touches, so that only those beside the window reach the mask.
void Window::createBackground() {
  Node& panel = *getParent();
  // `imageContain` goes with the window from panel to panel, so its widget and collider are added
  // once.
  if (wintype == WinType::NoneBg && !imageContain->get<Widget>()) {
    auto& area = imageContain->add<Widget>();
    area.setPivot(Pivot::topLeft);
    area.setDepth(-1);
    area.setSize(w(), h());
    addWidgetCollider(*imageContain);
  }
  if (wintype == WinType::SpriteBg) {
    // The sprite stays on the panel and is reused. Atlas and picture are set again because
    // `setBGStyle` may have changed them for the window before.
    spriteBg_ = Util::Get<UISlicedSprite>(&panel, "SpriteBackground");
    if (!spriteBg_) spriteBg_ = &panel.addChild("SpriteBackground").add<UISlicedSprite>();
    spriteBg_->setDepth(-1);
    spriteBg_->setPivot(Pivot::topLeft);
    spriteBg_->node().setPosition({-163, 180, 10});
    spriteBg_->setSize(326, 304);
    spriteBg_->setAtlas(the<MyUISettings>().commonAtlas.get());
    spriteBg_->setSpriteName("ui_common_control_013");
    addWidgetCollider(spriteBg_->node());
    setShown(spriteBg_, true);
  } else if (wintype == WinType::ImageBg) {
    // Made anew at each binding, because `clearFrame` disposes of the image.
    imageBg_ = &UICreate::createImage(panel, "Win/ui_common_tex_bg_01", 4, -18, 945, 548);
    imageBg_->name = "ImageBackground";
    imageBg_->enable = false;
    imageBg_->setPivot(Pivot::topLeft);
    imageBg_->setDepth(-1);
  }
}

void Window::onLeft() {
  clearFrame();
  Popup::onLeft();
}

// Callbacks must go because they point to this window, and the title because a window without a
// module name sets none. Both `onLeft` and `onDestroy` come here; the second time all references
// are null, so a frame that another window has taken over meanwhile is not touched.
void Window::clearFrame() {
  if (frameGo_) frameGo_->setActive(false);
  if (mask_) {
    EventListener::of(*mask_).click = nullptr;
    mask_->setActive(false);
  }
  if (btnClose_) btnClose_->onClick = nullptr;
  if (titleLabel_) titleLabel_->setText("");
  if (imageBg_) imageBg_->dispose();
  setShown(spriteBg_, false);
  frameGo_ = mask_ = nullptr;
  frameUIpanel_ = nullptr;
  titleSprite_ = bgdiSprite_ = imageYu_ = nullptr;
  titleLabel_ = nullptr;
  btnClose_ = nullptr;
  spriteBg_ = nullptr;
  imageBg_ = nullptr;
}

void Window::onClose(Node*) {
  // Done before `close`, while the parent is still this window's panel.
  SetPanelPoxZ(0);
  close();
  AudioUtil::playClickBtnSound();
}

// ---- where its parts lie

void Window::onFrame() {
  if (isChange) changeSize();
  OnUpdate();
}

// `bgPos_` has to be set before `setLocation`, which reads it. At 920 by 550 the window goes to
// (-477, 326), and the background, moved by (21, -92), to (-456, 234).
void Window::OnLaterStart() {
  fitToScreen();
  if (isFullSizeWin || !frameUIpanel_) return;
  frameUIpanel_->setDepth(raised(getParentDepth()));
  frameUIpanel_->sortingOrder = frameUIpanel_->depth();
  if (w() == 920 && h() == 550) {
    bgPos_ = {21, -92};
    place(btnClose_, {w() + 41, -123, inFront});
    setLocation(float(-w() / 2 - 17), float(h() / 2 + 51), 0);
  } else if (spriteBg_) {
    bgPos_ = {0, 0};
    setLocation(float(-w() / 2), float(h() / 2), 0);
    place(btnClose_, {w() - 3, -6, inFront});
  } else {
    place(btnClose_, {w() + 24, -36, 0});
  }
  setCloseBtnDepth();
  setShown(titleSprite_, !moduleName.empty());
  if (!moduleName.empty()) titleLabel_->setText(moduleName);
  setShown(bgdiSprite_, true);
}

// Image and sprite backgrounds hang on the panel and must be moved along with the window.
// `imageContain` is a child of the window and needs the offset alone. The mask stays in the middle
// of the panel.
void Window::setLocation(float x, float y, float z) {
  node().setPosition({x, y, z});
  place(imageBg_, {bgPos_.x + x, bgPos_.y + y, z});
  place(spriteBg_, {bgPos_.x + x, bgPos_.y + y, z});
  if (wintype == WinType::NoneBg && imageContain) imageContain->setPosition({bgPos_, 0.3f});
  if (!frameGo_) return;
  frameGo_->setPosition({x, y, -2});
  mask_->setPosition({0, 0, -2});
}

void Window::changeSize() {
  isChange = false;
  if (!imageContain) return;
  place(btnClose_, {w() + 41, -123, inFront});
  if (auto* area = imageContain->get<Widget>()) area->setSize(w(), h());
  if (imageBg_) imageBg_->setSize(w(), h() - 30);
  place(spriteBg_, {4, -18, 1});
  if (spriteBg_) spriteBg_->setSize(w(), h());
  place(titleSprite_, {w() / 2 + 22, -87, 0});
  if (titleSprite_) titleSprite_->setSize(w() + 60, 40);
  // Counted from the middle of the title bar, 25 inside its left end: at a width of 920 this is
  // -490 + 25 = -465, as in `buildFrame`.
  place(imageYu_, {(-w() - 60) / 2 + 25, -76, 0});
  place(bgdiSprite_, {w() / 2 + 20, -615, 0});
  if (bgdiSprite_) bgdiSprite_->setSize(w() + 18, 10);
}

void Window::setSize(int w, int h) {
  setW(w);
  setH(h);
  // Without an image or sprite background nothing is laid out here.
  if (GetBg()) changeSize();
}

void Window::refreshBg() {
  setSize(w(), h());
  OnLaterStart();
  SetBgActive(true);
}

void Window::SetTitleSpritePos() {
  if (!titleSprite_) return;
  place(titleSprite_, {w() / 2, 0, 0});
  // Follows the height, at 550 to -522, whereas `changeSize` uses a fixed -615. A later
  // `changeSize` therefore undoes this layout.
  place(bgdiSprite_, {w() / 2, 28 - h(), 0});
  place(btnClose_, {w() + 24, -36, 0});
}

void Window::SetPanelPoxZ(int z) {
  if (getParent()) setPanelLocation({getParent()->position().x, getParent()->position().y, z});
}

// ---- how they look

void Window::setBGStyle(const std::string& name) {
  if (!spriteBg_) return;
  // When no atlas has the picture, the present atlas stays and only the name changes.
  if (Atlas* found = atlasWith(name)) spriteBg_->setAtlas(found);
  spriteBg_->setSpriteName(name);
}

void Window::SetImageBgStyle(const std::string& path) {
  if (imageBg_) imageBg_->setUrl(path);
}

void Window::setCloseBtnStyle(const std::string& name) {
  if (!btnClose_) return;
  if (Atlas* found = atlasWith(name)) btnClose_->atlas = found;
  btnClose_->styleName = name;
}

void Window::SetBgDepth(int depth) {
  if (spriteBg_) spriteBg_->setDepth(depth);
  if (imageBg_) imageBg_->setDepth(depth);
}

void Window::SetBgActive(bool active) {
  setShown(spriteBg_, active);
  setShown(imageBg_, active);
}

Node* Window::GetBg() const { return imageBg_ ? &imageBg_->node() : spriteBg_ ? &spriteBg_->node() : nullptr; }

void Window::SetTitleLebel(const std::string& name) {
  if (titleLabel_) titleLabel_->setText(name);
}

void Window::setCloseBtnDepth() {
  if (btnClose_) btnClose_->setDepth(3);
  if (titleSprite_) titleSprite_->setDepth(0);
}

void Window::setParentDepth(int depth) {
  Popup::setParentDepth(depth);
  if (!frameUIpanel_) return;
  // A fixed step above the window, 220 for a depth of 200. The next `OnLaterStart` replaces it
  // with a value of its own.
  frameUIpanel_->setDepth(depth + 20);
  frameUIpanel_->sortingOrder = depth + 20;
}

}  // namespace client
