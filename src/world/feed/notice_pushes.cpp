// What the server has to say to the player.
#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "core/scripts/lua_util.h"
#include "core/tables/cells.h"
#include "core/texts/lan_util.h"
#include "engine/texts/filled.h"
#include "engine/texts/split.h"
#include "messages/core/combat.h"
#include "net/handlers.h"
#include "records/items/more_util.h"
#include "records/items/tool_util.h"
#include "records/role/mount_evolution_config.h"
#include "records/things/player_data.h"
#include "ui/windows/popup_util.h"
#include "world/feed/pushes.h"
#include "world/hud/speak_panel.h"

namespace client {
namespace {

// ---- lines about what was won or lost

void showTipLine(const std::string& line) {
  AppFacade::Instance().SendNotification(NotiConst::GAME_OperateAlert, line);
}

std::string signedAmount(const TipsItem& tip) { return fmt::format("{:+}", tip.amount); }

void showItemTip(const TipsItem& tip) {
  const auto item = MoreUtil::PackVo(std::to_string(tip.id));
  if (!item) return;
  showTipLine(LanUtil::formateStr(
      {LanUtil::getValue(110000), ToolUtil::getItemNameWithColor(item.get()), std::to_string(tip.amount)}));
}

void showMoneyTip(const TipsItem& tip) {
  const auto names = split(LanUtil::getValue(110006), ',');
  showTipLine((size_t(tip.id) < names.size() ? names[tip.id] : "") + signedAmount(tip));
  constexpr int countsForVip = 3;
  if (tip.id == countsForVip) AppFacade::Instance().SendNotification(NotiConst::S_VIP_INFO);
}

void showExperienceTip(const TipsItem& tip) {
  if (const auto& role = the<PlayerData>().data) role->getExp = int64_t(uint64_t(role->getExp) + uint64_t(tip.amount));
  std::string line = LanUtil::getValue(110001) + signedAmount(tip);
  if (tip.exp_addition > 0) line += filled(LanUtil::getValue(110083), {std::to_string(tip.exp_addition)});
  AppFacade::Instance().SendNotification("GAME_OperateAlertExp", line);
}

// What a line is about. The other kinds are known by their texts alone.
struct TipKind {
  static constexpr int item = 0;
  static constexpr int money = 1;
  static constexpr int experience = 2;
  static constexpr int pet = 4;
  static constexpr int silent = 10;
};

void showTip(const TipsItem& tip) {
  auto text = [](int key) { return LanUtil::getValue(key); };
  switch (tip.type) {
    case TipKind::item:
      return showItemTip(tip);
    case TipKind::money:
      return showMoneyTip(tip);
    case TipKind::experience:
      return showExperienceTip(tip);
    case 3:
      return showTipLine(text(110002) + signedAmount(tip));
    case TipKind::pet:
      return showTipLine(text(110003) + entryIn(MountEvolutionConfig::getPetConfig(), tip.id)["name"].toText());
    case 5:
      return showTipLine(text(110004) + signedAmount(tip));
    case 6:
      return showTipLine(LanUtil::formateStr({text(110005), std::to_string(tip.amount)}));
    case 9:
      return showTipLine(text(110017) + std::to_string(tip.amount));
    case TipKind::silent:
      return;
    default:
      logError("Untreated item type : {}", tip.type);
  }
}

void onTipsMessage(const Proto80400216& notice) {
  for (const TipsItem& tip : notice.tips_set) showTip(tip);
  for (const std::string& line : notice.tips_str_set) showTipLine(line);
}

// ---- the rest

void bloodPoolInfo(const Proto80400217& notice) {
  const auto& role = the<PlayerData>().data;
  if (!role) return;
  role->currentHp = notice.cur_blood;
  role->MaxBloodCap = notice.max_blood;
}

void onUseAllMedician(const Proto80400230& notice) {
  if (the<PopupUtil>().isOpeningWin) return;
  LuaUtil::ShowNewBieTipsWindow(LanUtil::getValue(notice.item_id % 10 <= 2 ? 110438 : 110660),
                                std::to_string(notice.item_id), LanUtil::getValue(110345), LanUtil::getValue(110346),
                                {});
}

void onSpeakLabel(const Proto80400234& notice) {
  const auto bubble = std::make_shared<SpeakPanel>();
  bubble->text = notice.note;
  bubble->time = 4;
  bubble->ID = notice.mover_id;
  bubble->Init(nullptr);
}

}  // namespace

void listenToNoticePushes() {
  onMessage(onTipsMessage);
  onMessage(bloodPoolInfo);
  onSuccess(onUseAllMedician);
  onSuccess(onSpeakLabel);
  ignoreMessage(80400215);  // medicine was used
  ignoreMessage(80400927);  // a picture alert
}

}  // namespace client
