/*
 * Works out which model a scene object shows and registers the common data for scripts. The path
 * is built from category() and srcCid(), which are worked out on first use and then kept.
 * category() asks srcCid(), and that asks the robot table, so reading one property can fill in
 * others.
 */
#include "records/things/thing_data.h"

#include "core/environment/resource_common.h"
#include "core/tables/config_manager.h"
#include "engine/classes/class.h"
#include "records/things/an_category.h"

namespace client {

// A srcCid that was set wins. Otherwise the robot table may redirect the cid: cid 9 with jid 500
// gives 500, and without a jid it gives 9. The result is kept, so a later change of cid has no
// effect while srcCid_ is filled.
const NilUntilSet<std::string>& ThingData::srcCid() const {
  if (srcCid_.empty() && !cid.empty()) {
    srcCid_ = the<ConfigManager>().table("robot")[cid]["jid"].toText();
    if (srcCid_.empty()) srcCid_ = cid;
  }
  return srcCid_;
}

const NilUntilSet<std::string>& ThingData::category() const {
  // Without a srcCid the category stays unset, so that a later call can still fill it in.
  if (category_.empty() && !srcCid().empty()) category_ = AnCategory::MONSTER;
  return category_;
}

std::string ThingData::modelPath() { return srcCid().empty() ? "" : ResourceCommon::Join({category(), srcCid()}); }

std::string ThingData::defaultModelPath() const {
  if (kind != AnKind::NPC && kind != AnKind::MONSTER) return "";
  std::string folder = category();
  // category() is still empty for an object with neither cid nor srcCid, and this one needs a
  // folder all the same.
  if (folder.empty()) folder = AnCategory::MONSTER;
  return ResourceCommon::Join({folder, kind == AnKind::NPC ? "801010001" : "500000003"});
}

// Level -1 stands for none and becomes 0. Setting srcCid directly means that the robot table is
// not asked for a mount.
MountsData::MountsData(int mountId, int level) : lvl(level == -1 ? 0 : level) { setSrcCid(std::to_string(mountId)); }

// Scripts can tell a name never set, which is nil, from one set to empty text. The shown name is
// tested first, as a subclass may add to it.
static Value nicknameOf(ThingData& data) {
  const std::string shown = data.nickname();
  return shown.empty() && !data.plainName().isSet() ? Value() : Value(shown);
}

// "_category" is the stored value as it is, while "category" goes through the getter and may fill
// it in first.
void describe(Class<ThingData> c) {
  c.constructor<>()
      .property<&ThingData::srcCid, &ThingData::setSrcCid>("srcCid")
      .property<&ThingData::category, &ThingData::setCategory>("category")
      .field<&ThingData::category_>("_category")
      .property<&nicknameOf, &ThingData::setNickname>("nickname")
      .property<&ThingData::modelPath>("modelPath")
      .property<&nilIfEmpty<ThingData, &ThingData::defaultModelPath>>("defaultModelPath")
      .property<&ThingData::headIconPath>("headIconPath")
      .field<&ThingData::roleId>("roleId")
      .field<&ThingData::kind>("kind")
      .field<&ThingData::isShowHp>("isShowHp")
      .field<&ThingData::cid>("cid")
      .field<&ThingData::scale>("scale")
      .field<&ThingData::rotation>("rotation")
      .field<&ThingData::material>("material")
      .field<&ThingData::modelSrc>("modelSrc")
      .field<&ThingData::headSrc>("headSrc")
      .field<&ThingData::performanceCanSelect>("performanceCanSelect")
      .field<&ThingData::canSelect>("canSelect")
      .field<&ThingData::gender>("gender")
      .field<&ThingData::px>("px")
      .field<&ThingData::ph>("ph")
      .field<&ThingData::py>("py")
      .field<&ThingData::dir>("dir")
      .field<&ThingData::isNpcAutoCamera>("isNpcAutoCamera")
      .field<&ThingData::effect>("effect")
      .field<&ThingData::sceneId>("sceneId")
      .field<&ThingData::league_name>("league_name")
      .field<&ThingData::flag>("flag")
      .field<&ThingData::space_id>("space_id")
      .field<&ThingData::fight_state>("fight_state")
      .field<&ThingData::extData>("extData")
      .field<&ThingData::hunterBuffList>("hunterBuffList")
      .field<&ThingData::shadowTargetId>("shadowTargetId")
      .field<&ThingData::show_name>("show_name")
      .field<&ThingData::sphereRadius>("sphereRadius");
}

}  // namespace client
