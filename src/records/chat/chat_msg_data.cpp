/*
 * Makes the text codes of the chat faces and the pattern that finds them, and opens the shared
 * chat state to the scripts. The pattern is put together from chatSpriteArray, so a change to the
 * codes or their count reaches it without further work.
 */
#include "records/chat/chat_msg_data.h"

#include <fmt/format.h>

#include "core/tables/config_manager.h"
#include "engine/classes/class.h"
#include "engine/scenes/node.h"
#include "engine/values/json_value.h"
#include "records/chat/voice_msg_vo.h"

namespace client {

// Indexes 0 to 37 give "/00" to "/37". From 38 on the number starts again at 0 behind "vip1", so
// 38 gives "vip100" and 48, the last, gives "vip110".
std::string chatMsgData::chatSpriteArray(int index) {
  constexpr int firstForVips = 38;
  if (index < 0 || index >= chatSpriteArrayCount) return "";
  return index < firstForVips ? fmt::format("/{:02}", index) : fmt::format("vip1{:02}", index - firstForVips);
}

// Built at the first call and kept, so the reference stays valid. The result reads "(/00|/01|" and
// so on up to "vip110)".
const std::string& chatMsgData::getRegExp() {
  static const std::string pattern = [] {
    std::string codes;
    // The bar goes before each code but the first, as an empty alternative would match anywhere.
    for (int i = 0; i < chatSpriteArrayCount; ++i) codes += (i ? "|" : "") + chatSpriteArray(i);
    return "(" + codes + ")";
  }();
  return pattern;
}

Json chatMsgData::getConfig() { return the<ConfigManager>().table("radio"); }

void describe(Class<chatMsgData> c) {
  c.constant("maxPrivateChatNumber", chatMsgData::maxPrivateChatNumber)
      .constant("voiceListMaxValue", chatMsgData::voiceListMaxValue)
      .classMethod<&chatMsgData::getRegExp>("getRegExp")
      .classMethod<[] { return live(chatMsgData::getConfig()); }>("getConfig")
      .field<&chatMsgData::BandwidthMode>("BandwidthMode")
      .field<&chatMsgData::MicrophoneChannel>("MicrophoneChannel")
      .field<&chatMsgData::tempVoice>("tempVoice")
      .field<&chatMsgData::voiceDic>("voiceDic")
      .field<&chatMsgData::saveVoiceList>("saveVoiceList")
      .field<&chatMsgData::noNeedSaveVoiceIDList>("noNeedSaveVoiceIDList")
      .field<&chatMsgData::currentChatPerson>("currentChatPerson")
      .field<&chatMsgData::currentChannel>("currentChannel")
      .field<&chatMsgData::currentPrivateChatNumber>("currentPrivateChatNumber")
      .field<&chatMsgData::isOpenChatWindow>("isOpenChatWindow")
      .field<&chatMsgData::newMessageGuys>("newMessageGuys")
      .field<&chatMsgData::FriendImageDic>("FriendImageDic");
}

}  // namespace client
