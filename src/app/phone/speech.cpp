#include "app/phone/speech.h"

#include "audio/voice/voice_set_util.h"
#include "core/environment/resource_common.h"
#include "core/texts/filter_text.h"
#include "engine/device/client_files.h"
#include "engine/files/gzip.h"
#include "engine/log.h"
#include "records/chat/chat_send_vo.h"

namespace client {
namespace {

// No value when the phone has kept no recording.
std::optional<std::string> recording() {
  std::optional<std::string> packed;
  guarded("The recording can't be read", [&] {
    const ClientFiles files;
    const std::string file = the<ResourceCommon>().persistentDataPath() + "/msc/iat.wav";
    if (!files.exists(file)) return;
    std::string bytes = files.read(file);
    packed = gzip(bytes);
    logInfo("GetAudioByte:压缩前大小：{}   压缩后大小：{}", bytes.size(), packed->size());
  });
  return packed;
}

}  // namespace

std::string Speech::allowedWords(std::string recognised) {
  constexpr std::string_view silence = "&您好像没有说话哦.(错误码:10118)";
  for (size_t at; (at = recognised.find(silence)) != recognised.npos;) recognised.erase(at, silence.size());
  if (recognised.empty()) return {};
  return the<FilterText>().GetFilterStr(recognised, FilterText::ROLE).value_or("");
}

void Speech::send(ChatSendVO& message, const std::string& words) {
  message.wcontent = words;
  message.vcontent = VoiceSetUtil::GetValue(VoiceSetItemEnum::isVoiceToWord) ? std::nullopt : recording();
  if (!message.vcontent) message.voiceLen = 0;
  message.SendVoice();
}

}  // namespace client
