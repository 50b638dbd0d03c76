/*
 * Registers ChatSendVO under text names: a constructor without arguments, SendVoice and the data
 * fields. Each text is spelled like its member, so renaming a member here leaves its text name
 * unchanged.
 */
#include "features/chat/chat_send_vo.h"

#include "engine/classes/class.h"

namespace client {

void describe(Class<ChatSendVO> c) {
  c.constructor<>()
      .method<&ChatSendVO::SendVoice>("SendVoice")
      .field<&ChatSendVO::channel>("channel")
      .field<&ChatSendVO::roleid>("roleid")
      .field<&ChatSendVO::chatType>("chatType")
      .field<&ChatSendVO::voiceLen>("voiceLen")
      .field<&ChatSendVO::wcontent>("wcontent")
      .field<&ChatSendVO::vcontent>("vcontent")
      .field<&ChatSendVO::ChatConnectionName>("ChatConnectionName");
}

}  // namespace client
