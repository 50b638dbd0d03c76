#include "audio/audio_classes.h"

#include "audio/sounds/audio_manager.h"
#include "audio/sounds/audio_util.h"
#include "audio/voice/voice_chat.h"
#include "audio/voice/voice_set_util.h"
#include "core/scripts/lua_util.h"
#include "engine/classes/classes.h"
#include "records/chat/chat_send_vo.h"
#include "records/chat/voice_msg_vo.h"

namespace client {
namespace {

void describeSoundServices(Class<LuaUtil> c) {
  c.classMethod<[] { the<AudioUtil>().SettingMusic(); }>("SettingMusic")
      .classMethod<[] { the<VoiceChat>().StartRecord(); }>("StartRecord")
      .classMethod<[](std::shared_ptr<ChatSendVO> chatvo) { the<VoiceChat>().StopRecord(chatvo); }>("StopRecord")
      .classMethod<[] { the<VoiceChat>().ClearAudioClipMemory(); }>("ClearAudioClipMemory")
      .classMethod<[](const std::string& id, int32_t channel, const std::string& connection) {
        the<VoiceChat>().GetVoice(id, channel, connection);
      }>("GetVoice")
      .classMethod<[](std::shared_ptr<VoiceMsgVO> vo) { the<VoiceChat>().PlayVoice(vo); }>("PlayVoice");
}

}  // namespace

void addAudioClasses() {
  the<Classes>().add<AudioManager, VoiceSetUtil>();
  the<Classes>().extend<LuaUtil, &describeSoundServices>();
}

}  // namespace client
