/*
 * Opens the record of a shown thing to the scripts, which can create one and fill in its fields
 * under these names.
 */
#include "records/chat/flaunt_send_vo.h"

#include "engine/classes/class.h"

namespace client {

void describe(Class<FlauntSendVO> c) {
  c.constructor<>()
      .field<&FlauntSendVO::pack_type>("pack_type")
      .field<&FlauntSendVO::goods_id>("goods_id")
      .field<&FlauntSendVO::index>("index")
      .field<&FlauntSendVO::channel>("channel")
      .field<&FlauntSendVO::type>("type")
      .field<&FlauntSendVO::roleID>("roleID");
}

}  // namespace client
