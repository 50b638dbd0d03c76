#include "features/feature_classes.h"

#include "engine/classes/classes.h"
#include "features/chat/chat_msg_data.h"
#include "features/chat/chat_send_vo.h"
#include "features/chat/flaunt_send_vo.h"
#include "features/chat/private_chat_tab_pre.h"
#include "features/chat/voice_msg_vo.h"
#include "features/dungeon/fu_ben_util.h"
#include "features/guild/faction_vo.h"
#include "features/items/equip_vo.h"
#include "features/items/more_util.h"
#include "features/marriage/marry_util.h"
#include "features/role/auto_route_vo.h"
#include "features/role/friend_vo.h"
#include "features/role/money_data.h"
#include "features/role/setting_data.h"
#include "features/role/team_vo.h"
#include "features/sworn/sworn_confirm_panel.h"

namespace client {

void addFeatureClasses() {
  auto& classes = the<Classes>();
  classes.add<chatMsgData, ChatSendVO, VoiceMsgVO, FlauntSendVO, PrivateChatTabPre>();
  classes.add<FuBenUtil, FactionVo, MarryUtil, SwornConfirmPanel>();
  classes.add<ToolBaseVO, ToolVO, PropsVO, EquipVO, HolySoldierVO, MoreUtil>();
  classes.add<AutoRouteVO, FriendVO, MoneyData, SettingData, TeamVo, TeamMemVo>();
}

}  // namespace client
