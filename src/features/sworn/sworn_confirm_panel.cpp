#include "features/sworn/sworn_confirm_panel.h"

#include "actors/plates/unmarked.h"
#include "core/global_var.h"
#include "core/hub/app_facade.h"
#include "core/hub/module_param.h"
#include "core/hub/noti_const.h"
#include "core/texts/lan_util.h"
#include "engine/classes/class.h"
#include "engine/space/box_collider.h"
#include "engine/texts/filled.h"
#include "engine/ui/touches/event_listener.h"
#include "engine/ui/widgets/panel.h"
#include "features/requests.h"
#include "features/sworn/sworn_util.h"
#include "records/role/team_vo.h"
#include "records/things/player_data.h"
#include "ui/ui_create.h"
#include "ui/windows/my_alert.h"
#include "ui/windows/popup_util.h"

namespace client {
namespace {

void agreeToSwear() {
  const RoleData& role = the<PlayerData>().role();
  if (role.lvl < SwornUtil::SWORN_LVL) return showAlertLine(110737);
  if (!role.teamVo->isLeager) return AppFacade::Instance().SendNotification(NotiConst::S_SWORN, true);
  MyAlert::settings().cancelEnable = true;
  MyAlert::getInstance().showWindow(LanUtil::getValue(110741),
                                    [] { AppFacade::Instance().SendNotification(NotiConst::S_SWORN, true); });
}

}  // namespace

SwornConfirmPanel* SwornConfirmPanel::instance() { return the<Ref<SwornConfirmPanel>>().get(); }

void SwornConfirmPanel::onStart() {
  the<Ref<SwornConfirmPanel>>() = this;
  node().add<Panel>().setDepth(the<PopupUtil>().getNewDepth(MainWinUtil::NORMAL_WINDOW_LAYER) + 200);
  node().setPosition({0, (140 - the<GlobalVar>().fullScreenHeight) * 0.5f + 35, 0});
  const std::string question = filled(LanUtil::getValue(110701), {unmarked(SwornUtil::getPartnerName())});
  UICreate::createLabel(node(), question, -175, 0, 100, 30, 20);
  addAnswer("Yes", 110396, -115);
  addAnswer("No", 110397, 52);
  closeWindow(ModuleParam::FRIEND_WINDOW, 0);
}

void SwornConfirmPanel::addAnswer(const char* name, int textKey, int x) {
  Label& label = UICreate::createLabel(node(), LanUtil::getValue(textKey), x, -45, 100, 30, 20);
  label.setDepth(2);
  Node& answer = label.node();
  answer.name = name;
  answer.setScale({1.1f, 1.1f, 1});
  auto& box = answer.add<BoxCollider>();
  box.center = {10, 0, 0};
  box.size = {50, 50, 0};
  EventListener::of(answer).click = UICreate::ClickHandler::to<&SwornConfirmPanel::onClick>(this);
}

void SwornConfirmPanel::onClick(Node* answer) {
  const bool agrees = answer->name == "Yes";
  node().destroy();
  agrees ? agreeToSwear() : AppFacade::Instance().SendNotification(NotiConst::S_SWORN, false);
  closeWindow(ModuleParam::NPC_TALK, -1);
}

void describe(Class<SwornConfirmPanel> c) { c.base<Component>(); }

}  // namespace client
