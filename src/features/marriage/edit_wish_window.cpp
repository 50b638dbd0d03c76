#include "features/marriage/edit_wish_window.h"

#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "core/scripts/win_param.h"
#include "core/texts/filter_text.h"
#include "core/texts/lan_util.h"
#include "engine/log.h"
#include "features/requests.h"
#include "ui/buttons/button.h"
#include "ui/texts/text_area.h"
#include "ui/ui_create.h"

namespace client {
namespace {

constexpr int wishPlaceholder = 107924;

struct WishedWedding {
  int64_t id = 0;
};

// The reply's handler closes the window, so nothing is left to do here.
class EditWishMediator : public Mediator {
 public:
  static constexpr auto NAME = "EditWishMediator";
  EditWishMediator() : Mediator(NAME) {}
  std::vector<std::string> ListNotificationInterests() const override { return {"rEditWish"}; }
  void HandleNotification(const Notification&) override {}
};

Label& addCentredLabel(Node& parent, const char* name, int textKey, int y) {
  Label& label = UICreate::createLabel(parent, LanUtil::getValue(textKey), 270, y, 100, 30, 20);
  label.node().name = name;
  label.setPivot(Pivot::center);
  label.node().setPosition({270, y, 0});
  label.setDepth(1);
  return label;
}

}  // namespace

void EditWishWindow::show(WinParam& param) {
  show();
  if (param.data.isNone()) return;
  withInput("The wedding's id", [&] { the<WishedWedding>().id = Body(param.data).longText(); });
}

void EditWishWindow::OnStart() {
  initUI();
  AppFacade::Instance().RegisterMediator(std::make_unique<EditWishMediator>());
}

void EditWishWindow::initUI() {
  setSize(542, 371);
  SetBgDepth(-1);
  setBGStyle("ui_common_control_013");

  area_ = &UICreate::createArea(*content, 47, -77, 445, 167);
  area_->node().name = "Area_Bg";
  area_->fontSize = 20;
  area_->maxChars = 20;
  area_->SetoverflowMethod(Label::Overflow::resizeHeight);
  area_->placeholder = LanUtil::getValue(wishPlaceholder);

  Button& send = UICreate::createButton(*content, LanUtil::getValue(107925), 270, -291, 117, 45, 22);
  send.node().name = "btn_send";
  send.effectStyle(Label::Effect::outline, Color::ofBytes(50, 106, 139));
  send.setDepth(2);
  send.onClick = UICreate::ClickHandler::to<&EditWishWindow::SendWish>(this);

  Label& heading = addCentredLabel(*content, "lbl_wish", 107923, -56);
  heading.setFontSize(22);
  heading.setColor(Color::ofBytes(66, 87, 104));
  addCentredLabel(*content, "lbl_tips", 107926, -337);
}

void EditWishWindow::SendWish(Node*) {
  const std::string wish = area_->uiInput()->value();
  if (wish.empty() || wish == LanUtil::getValue(wishPlaceholder)) return showAlertLine(107939);
  if (the<FilterText>().IsInvalid(wish, true, FilterText::ROLE)) return showAlertLine(107937);
  const int64_t id = the<WishedWedding>().id;
  logError("id:{}", id);
  AppFacade::Instance().SendNotification(NotiConst::S_EDIT_WISH, Table{{"wish", wish}, {"id", id}});
}

}  // namespace client
