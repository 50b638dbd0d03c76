#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/objects/object.h"
#include "engine/objects/services.h"
#include "engine/values/json.h"
#include "records/chat/band_mode.h"

namespace engine {
class Node;
}

namespace client {

class VoiceMsgVO;

// The state of the chat that client and scripts share: the<chatMsgData>().
struct chatMsgData : OneOfAKind {
  static constexpr int maxPrivateChatNumber = 4;
  static constexpr int voiceListMaxValue = 8;  // of `voiceDic`
  static constexpr int chatSpriteArrayCount = 49;

  static std::string chatSpriteArray(int index);  // the code of a face in a text; empty when there is none
  static const std::string& getRegExp();          // matches the codes of all faces
  static Json getConfig();                        // the table "radio", or null

  BandMode BandwidthMode = BandMode::Narrow;
  int MicrophoneChannel = 1;                                    // how many channels the last recording had
  std::vector<std::shared_ptr<VoiceMsgVO>> tempVoice;           // voices sent to single roles; the scripts empty it
  std::map<std::string, std::shared_ptr<VoiceMsgVO>> voiceDic;  // the voices that came last, by id
  std::vector<std::string> saveVoiceList;                       // the ids in `voiceDic`, oldest first
  std::vector<std::string> noNeedSaveVoiceIDList;               // of voices not to play: each entry skips one playback

  // Kept for the scripts.
  int64_t currentChatPerson = -1;
  int currentChannel = 0;
  int currentPrivateChatNumber = 0;
  bool isOpenChatWindow = false;
  std::map<int64_t, int> newMessageGuys;
  std::map<std::string, Ref<Node>> FriendImageDic;
};
void describe(Class<chatMsgData> c);

}  // namespace client
