#include "combat/auto_battle/hook_util.h"

#include "engine/classes/class.h"

namespace client {

void describe(Class<HookUtil> c) {
  c.field<&HookUtil::autoPickUp>("autoPickUp")
      .field<&HookUtil::autoAvoidBoss>("autoAvoidBoss")
      .field<&HookUtil::SliderRange>("SliderRange")
      .field<&HookUtil::lifeAndMagic>("lifeAndMagic")
      .field<&HookUtil::transferHp>("transferHp")
      .field<&HookUtil::autoUseScroll>("autoUseScroll")
      .field<&HookUtil::autoUseDrug>("autoUseDrug")
      .field<&HookUtil::autoBuyDrug>("autoBuyDrug")
      .field<&HookUtil::autoRevive>("autoRevive")
      .field<&HookUtil::curLine>("curLine")
      .field<&HookUtil::totalLine>("totalLine")
      .field<&HookUtil::targetLine>("targetLine")
      .field<&HookUtil::eatEquip>("eatEquip")
      .field<&HookUtil::autoDecompose>("autoDecompose")
      .field<&HookUtil::beautyID>("beautyID")
      .field<&HookUtil::offlineHookRange>("offlineHookRange")
      .field<&HookUtil::offlineHookBoss>("offlineHookBoss")
      .field<&HookUtil::offlineLeftSec>("offlineLeftSec")
      .field<&HookUtil::offlinePkState>("offlinePkState");
}

}  // namespace client
