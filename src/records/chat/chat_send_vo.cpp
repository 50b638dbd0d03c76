/*
 * Turns a chat message that its owner has filled in into a network request, sent on the connection
 * that the record names. SendVoice chooses by channel: a message to one role goes on to
 * SendFriendVoice, which also keeps the recording in the shared chat state.
 */
#include "records/chat/chat_send_vo.h"

#include "engine/classes/class.h"
#include "messages/core/chat_and_bag.h"
#include "net/network_manager.h"
#include "records/chat/chat_msg_data.h"
#include "records/chat/voice_msg_vo.h"

namespace client {
namespace {

constexpr int32_t channelToOneRole = 6;

}  // namespace

void ChatSendVO::SendVoice() {
  if (channel == channelToOneRole) return SendFriendVoice();
  // This request names a channel but no role, which is why channel 6 has left before. Words or a
  // recording that were not set go out as empty texts.
  sendRequest(Proto10200002{.channel = channel,
                            .type = chatType,
                            .voice_len = voiceLen,
                            .wcontent = wcontent.value_or(""),
                            .vcontent = vcontent.value_or("")},
              ChatConnectionName);
}

// Keeps only the recording and its length: voiceId, roleID and timestamp stay 0 in the kept
// record. Each call adds one entry, in the order of sending.
void ChatSendVO::SendFriendVoice() {
  auto sent = std::make_shared<VoiceMsgVO>();
  sent->vcontent = vcontent;
  sent->voiceLength = voiceLen;
  the<chatMsgData>().tempVoice.push_back(std::move(sent));
  sendRequest(Proto10200003{.dst_role_id = roleid,
                            .type = chatType,
                            .voice_len = voiceLen,
                            .wcontent = wcontent.value_or(""),
                            .vcontent = vcontent.value_or("")},
              ChatConnectionName);
}

void describe(Class<ChatSendVO> c) {
  c.constructor<>()
      .method<&ChatSendVO::SendVoice>("SendVoice")
      .method<&ChatSendVO::SendFriendVoice>("SendFriendVoice")
      .field<&ChatSendVO::channel>("channel")
      .field<&ChatSendVO::roleid>("roleid")
      .field<&ChatSendVO::chatType>("chatType")
      .field<&ChatSendVO::voiceLen>("voiceLen")
      .field<&ChatSendVO::wcontent>("wcontent")
      .field<&ChatSendVO::vcontent>("vcontent")
      .field<&ChatSendVO::ChatConnectionName>("ChatConnectionName");
}

}  // namespace client
