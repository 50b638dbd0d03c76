#include "audio/voice/voice_chat.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "audio/sounds/audio_manager.h"
#include "audio/voice/audio_clip_compressor.h"
#include "audio/voice/voice_set_util.h"
#include "core/hub/alert_line.h"
#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "engine/log.h"
#include "engine/packages/assets.h"
#include "engine/sound/microphone.h"
#include "engine/texts/number_text.h"
#include "messages/core/chat_and_bag.h"
#include "net/handlers.h"
#include "net/network_manager.h"
#include "records/chat/chat_msg_data.h"
#include "records/chat/chat_send_vo.h"
#include "records/chat/voice_msg_vo.h"

namespace client {
namespace {

constexpr int recordingSeconds = 20, recordingFrequency = 8000;
constexpr int textOfFailedRecording = 105144;

bool sendsWordsOnly() { return VoiceSetUtil::GetValue(VoiceSetItemEnum::isVoiceToWord); }

void unloadClip(const Ref<AudioClip>& clip) {
  if (clip) the<Assets>().end(*clip);
}

}  // namespace

// ---- speaking

void VoiceChat::StartRecord() {
  if (sendsWordsOnly()) return;
  ClearAudioClipMemory();
  recording_ = the<Microphone>().start(recordingSeconds, recordingFrequency);
  if (recording_) the<chatMsgData>().MicrophoneChannel = recording_->channels();
}

void VoiceChat::StopRecord(const std::shared_ptr<ChatSendVO>& chatvo) {
  if (!chatvo) throw std::invalid_argument("a recording needs a message to go with");
  if (sendsWordsOnly()) {
    chatvo->chatType = 1;
  } else if (std::string body = takeRecording(); !body.empty()) {
    chatvo->vcontent = std::move(body);
  } else {
    return showAlertLine(textOfFailedRecording);
  }
  chatvo->SendVoice();
  AppFacade::Instance().SendNotification(NotiConst::S_SEND_MSG_PUBLIC, chatvo);
  AppFacade::Instance().SendNotification(NotiConst::CHAT_VOICE_CLOSE);
}

std::string VoiceChat::takeRecording() {
  the<Microphone>().stop();
  std::string body = recording_ ? AudioClipCompressor::CompressAudioClip(*recording_) : "";
  ClearAudioClipMemory();
  return body;
}

void VoiceChat::ClearAudioClipMemory() {
  unloadClip(recording_);
  the<Microphone>().stop();
}

// ---- listening

void VoiceChat::GetVoice(const std::string& voice_id, int32_t channel, const std::string& connentName) {
  logError(" GetVoice connent:{}", connentName);
  auto& cache = the<chatMsgData>().voiceDic;
  if (auto cached = cache.find(voice_id); cached != cache.end()) {
    logError(" GetVoice connent:VoiceMsgVO");
    return PlayVoice(cached->second);
  }
  auto id = numberIn<int64_t>(voice_id);
  if (!id) return logError("\"{}\" is no id of a voice", voice_id);
  sendRequest(Proto10200006{.channel = channel, .voice_id = *id}, connentName);
}

void VoiceChat::listen() {
  onMessage(+[](const Proto50200006& reply, int errorCode) { the<VoiceChat>().rVoiceMsg(reply, errorCode); });
}

void VoiceChat::rVoiceMsg(const Proto50200006& reply, int errorCode) {
  if (errorCode != 0) return;
  auto vo = std::make_shared<VoiceMsgVO>();
  vo->voiceId = reply.voice_id;
  vo->vcontent = reply.content;
  vo->voiceLength = reply.time_length;

  auto& chat = the<chatMsgData>();
  if (const std::string id = std::to_string(vo->voiceId); chat.voiceDic.emplace(id, vo).second) {
    chat.saveVoiceList.push_back(id);
    if (chat.voiceDic.size() > chatMsgData::voiceListMaxValue) {
      chat.voiceDic.erase(chat.saveVoiceList.front());
      chat.saveVoiceList.erase(chat.saveVoiceList.begin());
    }
  }
  PlayVoice(std::move(vo));
}

void VoiceChat::PlayVoice(std::shared_ptr<VoiceMsgVO> vo) {
  if (!vo || vo->vcontent.value_or("").empty()) return;
  auto& chat = the<chatMsgData>();
  auto& skipped = chat.noNeedSaveVoiceIDList;
  if (auto entry = std::ranges::find(skipped, std::to_string(vo->voiceId)); entry != skipped.end()) {
    skipped.erase(entry);
    return;
  }
  const std::string body = *vo->vcontent;  // who hears of the voice may empty its record
  AppFacade::Instance().SendNotification("PlayVoiceEffect", vo);
  AudioClip* clip = nullptr;
  try {
    clip = AudioClipCompressor::DecompressAudioClip(body, chat.MicrophoneChannel, chat.BandwidthMode);
  } catch (const std::exception& fault) {  // of another player, not of this client
    logError("The voice {} can't be played: {}", vo->voiceId, fault.what());
  }
  if (!clip) return;
  the<AudioManager>().play(clip, vo->voiceLength);
  unloadClip(std::exchange(played_, clip));
}

}  // namespace client
