/*
 * Turns a row of the table "item" into a new record, an EquipVO or a PropsVO. PackVo picks the
 * kind by the item's style; equip and props look up the row and hand it to a builder. Both
 * builders start with itemFrom for the common values and then copy their own, and cells that the
 * row lacks leave the defaults of the record in place. For equipment the holy soldier's values
 * come last, because they are taken from the finished record and not from the row.
 */
#include "records/items/more_util.h"

#include "engine/classes/class.h"
#include "engine/log.h"
#include "engine/texts/number_text.h"
#include "records/items/equip_vo.h"
#include "records/items/item_row.h"
#include "records/items/tool_util.h"

namespace client {
namespace {

// An item with the values that all kinds have.
template <class Kind>
std::shared_ptr<Kind> itemFrom(const std::string& id, const ItemRow& row) {
  auto vo = std::make_shared<Kind>();
  vo->id = id;
  // The table describes a kind of item and not a stack, so a new record stands for one piece until
  // the caller sets another count.
  vo->counts = 1;
  row.copy("name", vo->name);
  row.copy("color", vo->color);
  row.copy("auction", vo->auction);
  row.copy("goldPrice", vo->goldPrice);
  row.copy("use_lvl", vo->use_lvl);
  row.copy("des", vo->des);
  row.copy("outputDes", vo->outputDes);
  row.copy("money_type", vo->sellMoneyType);
  row.copy("sys_price", vo->sysPrice);
  row.copy("type", vo->type);
  row.copy("windowName", vo->windowName);
  row.copy("cannotDestroy", vo->cannotDestroy);
  row.copy("referenceId", vo->referenceId);
  return vo;
}

// Reads the values back from `vo`, so it must run after the row has been copied; earlier it would
// take over the defaults. It relies on `holyVO` being set, which each new ToolVO does for itself.
void fillHolySoldier(EquipVO& vo, const std::string& id) {
  HolySoldierVO& holy = *vo.holyVO;
  // The second character of the id marks a holy soldier: "1305" gives holy_id 1305, while "1205"
  // or "3" leave it at 0. An id that is no number gives 0 too. The other values are filled for all
  // equipment.
  if (id.size() > 1 && id[1] == '3') holy.holy_id = numberIn<int>(id).value_or(0);
  holy.attack_low = vo.attack_min;
  holy.attack_up = vo.attack_max;
  holy.health = vo.hp;
  holy.crit = vo.crit;
  holy.toughness = vo.toughness;
}

std::shared_ptr<FashionVo> fashionFrom(const ItemRow& row) {
  auto fashion = std::make_shared<FashionVo>();
  row.copy("permant", fashion->permant);
  row.copy("can_convert", fashion->can_convert);
  row.copy("exipre_exist", fashion->exipre_exist);
  row.copy("time", fashion->configTime);
  return fashion;
}

std::shared_ptr<ToolVO> equipmentFrom(const std::string& id, const Json& cells) {
  // ItemRow keeps only a reference to `cells`, so it must not outlive this call.
  const ItemRow row(cells);
  auto vo = itemFrom<EquipVO>(id, row);
  vo->copyWornValues(row);
  row.copy("equip_step", vo->equipStep);
  row.copy("part", vo->part);
  row.copy("career", vo->career);
  row.copy("attack_min", vo->attack_min);
  row.copy("attack_max", vo->attack_max);
  row.copy("defence_min", vo->defence_min);
  row.copy("defence_max", vo->defence_max);
  row.copy("health", vo->hp);
  row.copy("crit_addit", vo->crit_addit);
  row.copy("crit_derate", vo->crit_derate);
  row.copy("crit_damage", vo->crit_damage);
  row.copy("armor_piercing", vo->armor_piercing);
  fillHolySoldier(*vo, id);
  // The cell "fashion" only decides whether there is a fashion part; its values lie in the same
  // row, not in that cell. Without it `fashionVo` isn't touched.
  if (!cells["fashion"].isNull()) vo->fashionVo = fashionFrom(row);
  return vo;
}

std::shared_ptr<ToolVO> propsFrom(const std::string& id, const Json& cells) {
  const ItemRow row(cells);
  auto vo = itemFrom<PropsVO>(id, row);
  row.copy("unUse", vo->unUse);
  row.copy("model", vo->model);
  row.copy("use_des", vo->shortDes);
  row.share("attribute", Json::Kind::list, vo->proList);
  row.copy("overlap", vo->overlap);
  row.copy("moneyOpenType", vo->moneyOpenType);
  row.copy("moneyOpenVal", vo->moneyOpenVal);
  const int batchUse = intIn(cells["batchUse"]);
  // The record keeps only a yes or no: 1 and 2 both become true, 0 or 3 become false.
  vo->batchUse = batchUse == 1 || batchUse == 2;
  return vo;
}

}  // namespace

std::shared_ptr<ToolVO> MoreUtil::PackVo(const Id& id) {
  // An item that the table doesn't have is of type -1 and so goes to props, as does a missing id,
  // which is tested first because getType needs a text.
  return id && ToolUtil::getType(*id) == ToolUtil::EQUIP ? equip(id) : props(id);
}

std::shared_ptr<ToolVO> MoreUtil::equip(const Id& id) {
  const Json items = ToolUtil::table();
  if (items.isNull()) return nullptr;
  // Only a row that is a map counts as found. props has no such test and builds a record even for
  // an unknown id.
  if (id && items[*id].isMap()) return equipmentFrom(*id, items[*id]);
  logError("PackConfig找不到id为:{}的装备", id.value_or(""));
  return nullptr;
}

std::shared_ptr<ToolVO> MoreUtil::props(const Id& id) {
  const Json items = ToolUtil::table();
  if (items.isNull()) return nullptr;
  if (id) return propsFrom(*id, items[*id]);
  logWarning("PackConfig找不到id为:的道具");
  return nullptr;
}

void describe(Class<MoreUtil> c) {
  c.constructor<>()
      .classMethod<&MoreUtil::PackVo>("PackVo")
      .classMethod<&MoreUtil::getVoById>("getVoById")
      .classMethod<&MoreUtil::equip>("equip")
      .classMethod<&MoreUtil::props>("props");
}

}  // namespace client
