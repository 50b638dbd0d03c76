/*
 * Opens the record of a spoken message to the scripts, which can create one and fill in its
 * fields.
 */
#include "records/chat/voice_msg_vo.h"

#include "engine/classes/class.h"

namespace client {

void describe(Class<VoiceMsgVO> c) {
  c.constructor<>()
      .field<&VoiceMsgVO::voiceId>("voiceId")
      .field<&VoiceMsgVO::vcontent>("vcontent")
      .field<&VoiceMsgVO::timestamp>("timestamp")
      .field<&VoiceMsgVO::roleID>("roleID")
      .field<&VoiceMsgVO::voiceLength>("voiceLength");
}

}  // namespace client
