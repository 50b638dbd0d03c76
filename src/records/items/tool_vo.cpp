/*
 * Registers the item records for scripts, the general one and the one for items that are no
 * equipment. Each names its base class and then lists only the fields that it adds itself, so a
 * field belongs in the list of the class that declares it.
 */
#include "records/items/tool_vo.h"

#include "engine/classes/class.h"

namespace client {

void describe(Class<ToolVO> c) {
  // Made without arguments, unlike its base, because the values are filled in afterwards. Each new
  // record gets its own `holyVO`, but a plain C++ copy would share that one, since only the
  // pointer is copied.
  c.base<ToolBaseVO>()
      .constructor<>()
      .field<&ToolVO::name>("name")
      .field<&ToolVO::goldPrice>("goldPrice")
      .field<&ToolVO::sysPrice>("sysPrice")
      .field<&ToolVO::sellMoneyType>("sellMoneyType")
      .field<&ToolVO::des>("des")
      .field<&ToolVO::outputDes>("outputDes")
      .field<&ToolVO::color>("color")
      .field<&ToolVO::use_lvl>("use_lvl")
      .field<&ToolVO::auction>("auction")
      .field<&ToolVO::serverMore>("serverMore")
      .field<&ToolVO::overlap>("overlap")
      .field<&ToolVO::cannotDestroy>("cannotDestroy")
      .field<&ToolVO::type>("type")
      .field<&ToolVO::windowName>("windowName")
      .field<&ToolVO::referenceId>("referenceId")
      .field<&ToolVO::batchUse>("batchUse")
      .field<&ToolVO::light>("light")
      .field<&ToolVO::vipType>("vipType")
      .field<&ToolVO::model>("model")
      .field<&ToolVO::proList>("proList")
      .field<&ToolVO::isNew>("isNew")
      .field<&ToolVO::shortDes>("shortDes")
      .field<&ToolVO::tried_part>("tried_part")
      .field<&ToolVO::isUseEggFuse>("isUseEggFuse")
      .field<&ToolVO::holyVO>("holyVO")
      .field<&ToolVO::timeout_tick>("timeout_tick")
      .field<&ToolVO::extData>("extData");
}

void describe(Class<PropsVO> c) {
  // `overlap`, `model`, `proList` and `batchUse` are also filled for these items but are declared
  // in ToolVO and listed there.
  c.base<ToolVO>()
      .constructor<>()
      .field<&PropsVO::unUse>("unUse")
      .field<&PropsVO::property>("property")
      .field<&PropsVO::moneyOpenType>("moneyOpenType")
      .field<&PropsVO::moneyOpenVal>("moneyOpenVal");
}

}  // namespace client
