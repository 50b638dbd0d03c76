#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "engine/objects/object.h"

namespace engine {
class AudioClip;
}

namespace client {

class ChatSendVO;
class VoiceMsgVO;
struct Proto50200006;

// Takes a spoken message from the microphone to the chat server, and from there to the AudioManager. Scripts find these
// functions in LuaUtil.
class VoiceChat {
 public:
  void StartRecord();
  void StopRecord(const std::shared_ptr<ChatSendVO>& chatvo);  // and sends it
  void ClearAudioClipMemory();                                 // gives the recording up

  // Plays a voice from the cache, or asks the server of that connection for it.
  void GetVoice(const std::string& voice_id, int32_t channel, const std::string& connentName);
  static void listen();  // for the server's replies, until the client leaves the world
  void rVoiceMsg(const Proto50200006& reply, int errorCode);  // caches and plays what was asked for
  void PlayVoice(std::shared_ptr<VoiceMsgVO> vo);

 private:
  std::string takeRecording();

  Ref<AudioClip> recording_;
  Ref<AudioClip> played_;  // unloaded when the next voice is played
};

}  // namespace client
