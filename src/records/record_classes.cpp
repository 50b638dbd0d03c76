/*
 * Registers the record classes with the one Classes service, grouped by things, items, roles and
 * chat. A new record class needs its own describe function and an entry here.
 */
#include "records/record_classes.h"

#include "engine/classes/classes.h"
#include "records/chat/chat_msg_data.h"
#include "records/chat/chat_send_vo.h"
#include "records/chat/flaunt_send_vo.h"
#include "records/chat/private_chat_tab_pre.h"
#include "records/chat/voice_msg_vo.h"
#include "records/items/equip_vo.h"
#include "records/items/more_util.h"
#include "records/role/auto_route_vo.h"
#include "records/role/faction_vo.h"
#include "records/role/friend_vo.h"
#include "records/role/fu_ben_util.h"
#include "records/role/marry_util.h"
#include "records/role/money_data.h"
#include "records/role/setting_data.h"
#include "records/role/team_vo.h"
#include "records/things/player_data.h"
#include "records/things/sc_data.h"

namespace client {

void addRecordClasses() {
  auto& classes = the<Classes>();
  classes.add<ThingData, AnData, UsData, RoleData, ScData, ExitData, PlayerData>();
  // Base classes stand before those that build on them: ToolBaseVO, then ToolVO, then PropsVO and
  // EquipVO. MoreUtil holds no data and is listed for its class methods.
  classes.add<ToolBaseVO, ToolVO, PropsVO, EquipVO, HolySoldierVO, MoreUtil>();
  classes.add<AutoRouteVO, FriendVO, MoneyData, SettingData, TeamVo, TeamMemVo, FactionVo, FuBenUtil, MarryUtil>();
  classes.add<chatMsgData, ChatSendVO, VoiceMsgVO, FlauntSendVO, PrivateChatTabPre>();
}

}  // namespace client
