// What stands above a scene object: its name, its life bar and its countdown.
#include <algorithm>

#include "actors/plates/unmarked.h"
#include "actors/things/thing_player.h"
#include "core/global_var.h"
#include "core/timers/frame_timer_manager.h"
#include "core/timers/time_manager.h"
#include "core/timers/time_transform.h"
#include "engine/ui/widgets/widget_tree.h"
#include "records/role/faction_vo.h"
#include "records/things/an_data.h"
#include "records/things/player_data.h"
#include "ui/skin/my_ui_settings.h"
#include "ui/ui_create.h"
#include "world/direction_2d.h"

namespace client {
namespace {

Label& addSceneLabel(Node& parent, std::string name) {
  auto& label = parent.addChild(std::move(name)).add<Label>();
  label.setFont(the<MyUISettings>().HeitiFont.get());
  return label;
}

Sprite& addBarSprite(Node& parent, const char* name, glm::vec2 position, glm::ivec2 size, int depth) {
  Sprite& sprite = UICreate::createUISprite(parent, name, 0, 0);
  // With the pivot at its left end, a bar that `updateLife` scales shrinks towards the left
  // instead of to its middle.
  sprite.setPivot(Pivot::left);
  sprite.setSize(size.x, size.y);
  sprite.setDepth(depth);
  sprite.node().setPosition({position, 0});
  return sprite;
}

// The first three ids get a league name in green or red, depending on whose it is; the three of
// the next function are green for everybody.
bool isLeagueCart(const std::string& cid) { return cid == "503040101" || cid == "503040102" || cid == "503040103"; }
bool isOtherCart(const std::string& cid) { return cid == "503040104" || cid == "503040105" || cid == "503040106"; }

}  // namespace

// ---- the name

Label& ThingPlayer::addNameLabel(Node& parent) {
  Label& title = addSceneLabel(parent, "titleObj");
  title.setFontSize(20);
  title.setOverflow(Label::Overflow::resizeFreely);
  title.setMaxLines(2);
  title.setDepth(10);
  title.gradient = true;
  title.effect = Label::Effect::outline;
  title.effectDistance = {1, 1};
  title.effectColor = Color::ofBytes(39, 39, 39);
  return title;
}

void ThingPlayer::initTitle() {
  Node* root = titleRoot();
  if (!root || !data_) return;
  // After another load the title is kept and only moved to where the new model wants it.
  if (titleText_) return SetTitlePos(titleText_->node());

  Label& title = addNameLabel(*root);
  titleText_ = &title;
  // What hangs from the title shares this scale: the life bar's offset of (-40, 25) comes to
  // (-0.32, 0.2) in the units of the root.
  title.node().setScale(glm::vec3(0.008f));
  SetTitlePos(title.node());
  title.node().setWorldRotation(glm::normalize(Direction2D::TITLE_RATATION));
  resetTitleColor();
  // The title is made even if it isn't to be seen, as `ShowTitleTimer` may show it and the life
  // bar needs it. Hidden, it hides the bar as well.
  if (!data_->show_name) HideTitle();
}

void ThingPlayer::SetTitlePos(Node& title) const {
  for (const char* path : {"root/root_zhixing/name", "root/name"}) {
    // The first of the two places that the model has wins. Its world position is taken, because
    // the title hangs from `titleRoot` and not from the model.
    if (Node* place = model() ? model()->child(path) : nullptr) return title.setWorldPosition(place->worldPosition());
  }
  title.setPosition({0, 1.5f, 0});
}

Color ThingPlayer::titleColor() const {
  if (data_->kind == AnKind::NPC) return Color::ofBytes(250, 153, 0);
  return data_->cid.starts_with("505") ? Color::ofBytes(0, 255, 12) : white;
}

void ThingPlayer::resetTitleColor() {
  if (!titleText_) return;
  const Color color = titleColor();
  changeTitleColor(color, color != white);
}

void ThingPlayer::changeTitleColor(Color color, bool ShowOtherColor) {
  if (!titleText_) return;
  const bool isPlayer = data_->kind == AnKind::PLAYER || data_->kind == AnKind::USER;
  // Players have one flat colour, set below. Others keep the label's colour and get a gradient
  // from white down to the given colour, so an NPC's name runs from white to orange.
  titleText_->gradient = ShowOtherColor && !isPlayer;
  titleText_->gradientTop = white;
  titleText_->gradientBottom = color;
  if (isPlayer) titleText_->setColor(color);
}

void ThingPlayer::updateDisplayName(const std::string& value) {
  if (!titleText_) return;
  const std::string& league = data_->league_name;
  // The code in brackets colours the league only, and "[-]" ends it: league "Wolves" and value
  // "Cart" give "[00ff00]Wolves[-] Cart".
  auto afterLeague = [&](const char* color) { return color + unmarked(league) + "[-] " + value; };
  if (isLeagueCart(data_->cid)) {
    const auto& own = the<PlayerData>().data;
    const bool isOurs = own && own->factionVo->name == league;
    // A side effect beyond the text: the id of our own league's cart is stored with the player's
    // data.
    if (isOurs) own->FECar = data_->roleId;
    titleText_->setText(afterLeague(isOurs ? "[00ff00]" : "[ff0000]"));
  } else {
    titleText_->setText(isOtherCart(data_->cid) ? afterLeague("[00ff00]") : value);
  }
  // Replaces the place that `SetTitlePos` chose. Another load moves the title back until the name
  // is set again.
  if (data_->cid == "505030001") titleText_->node().setPosition({0, 2.5f, -0.17f});
}

void ThingPlayer::HideTitle() {
  if (titleText_) titleText_->node().setActive(false);
}

void ThingPlayer::ShowTitleTimer() {
  if (!titleText_) return;
  titleText_->node().setActive(true);
  // Showing the title again starts the five seconds anew, so an earlier call can't hide it too
  // soon. `tearDown` removes the timer.
  FrameTimerManager::seconds().restart(5, 1, Tick::to<&ThingPlayer::HideTitle>(this));
}

void ThingPlayer::TitleRotationChange(const glm::quat& rotation) {
  for (Label* label : {titleText_.get(), leftTimeLabel_.get()}) {
    if (label) label->node().setWorldRotation(glm::normalize(rotation));
  }
}

// ---- the life bar

void ThingPlayer::initHpBar() {
  // Without a title there is nothing to hang the bar from, and a second load keeps the bar it has.
  if (hpBar_ || !titleText_) return;
  Sprite& back = addBarSprite(titleText_->node(), "ui_blood_02_b", {-40, 25}, {72, 10}, 3);
  back.type = Picture::Type::sliced;
  // The front is 70 by 8 in a back of 72 by 10 and starts at 1, which leaves a border of 1 on each
  // side.
  hpBar_ = &addBarSprite(back.node(), "ui_blood_02_f", {1, 0}, {70, 8}, 4);
}

void ThingPlayer::updateLife(double value, double maxValue) {
  if (!hpBar_) return;
  // 30 of 120 gives 0.25. The negated test turns NaN into 0 as well, and a maximum of 0 never
  // becomes a divisor: 5 of 0 counts as full.
  const double share = !(value > 0) ? 0 : value < maxValue ? value / maxValue : 1;
  hpBar_->node().setScale({float(share), 1, 1});
}

// ---- the countdown

void ThingPlayer::showLeftTime() {
  if (!leftTimeLabel_) {
    // Taken before the label is added, so that the label's own depth has no part in it.
    const int depth = nextDepth(*model());
    Node* place = model()->child("root/name");
    Label& label = addSceneLabel(place ? *place : *model(), "Label");
    leftTimeLabel_ = &label;
    label.setDepth(depth);
    label.node().setScale({0.015f, 0.015f, 1});
    label.node().setPosition({0, 0, -0.4f});
    label.node().setWorldRotation(Direction2D::BACK);
  }
  refreshTime();
  the<TimeManager>().add(Tick::to<&ThingPlayer::onLeftTimeFrame>(this));
}

void ThingPlayer::refreshTime() {
  const auto* living = dynamic_cast<const AnData*>(data_.get());
  // With a `deadTime` of 1000 and a `cur_tick` of 940, 60 are left. The upper bound keeps the
  // result within the `int` that `onLeftTimeFrame` turns it into.
  if (living) leftTime_ = std::clamp<int64_t>(living->deadTime, 0, INT32_MAX) - the<GlobalVar>().cur_tick;
}

void ThingPlayer::onLeftTimeFrame() {
  // Counts down before it writes, so 60 left shows 59 first, and the label goes instead of showing
  // zero. The monster itself isn't removed here.
  if (--leftTime_ <= 0 || !leftTimeLabel_) return clearLefetimeLabel();
  leftTimeLabel_->setText(TimeTransform::transSeconds5(int(leftTime_)));
}

void ThingPlayer::clearLefetimeLabel() {
  // `given` also holds for a label whose node has died with the model. The tick must come off in
  // that case too, which is why the label is tested once more before it is destroyed.
  if (!leftTimeLabel_.given()) return;
  the<TimeManager>().remove(Tick::to<&ThingPlayer::onLeftTimeFrame>(this));
  if (leftTimeLabel_) leftTimeLabel_->node().destroy();
  leftTimeLabel_ = nullptr;
}

}  // namespace client
