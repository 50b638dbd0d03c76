/*
 * Answers questions about an item from its row in the table "item", by its id alone, and colours
 * item names by quality. Most answers go through codeOfItem, which reads one cell, and the kind
 * and part read this way decide the pack and the look of a pickup. Names need a whole record,
 * which MoreUtil makes.
 */
#include "records/items/tool_util.h"

#include <string>

#include "core/tables/cells.h"
#include "core/tables/config_manager.h"
#include "core/texts/font_config.h"
#include "engine/objects/services.h"
#include "engine/values/value_forms.h"
#include "records/items/more_util.h"
#include "records/items/tool_vo.h"

namespace client {
namespace {

// -1 tells a missing cell from a real 0.
int codeOfItem(std::string_view id, const char* key) {
  const Json code = ToolUtil::table()[id][key];
  return code.isNull() ? -1 : intIn(code);
}

const char* digitsOfQuality(int quality) {
  // The cast turns a negative quality into a huge number, so one comparison covers both ends: 4
  // gives "ffb644", while -1 and 7 give the first entry.
  return ToolUtil::QuasInt[size_t(quality) < ToolUtil::QuasInt.size() ? size_t(quality) : 0];
}

}  // namespace

Json ToolUtil::table() { return the<ConfigManager>().table("item"); }

int ToolUtil::getType(std::string_view id) { return codeOfItem(id, "style"); }
int ToolUtil::getPart(std::string_view id) { return codeOfItem(id, "part"); }
bool ToolUtil::fitsGuildStore(std::string_view id) { return codeOfItem(id, "can_lstore") == 1; }

std::string ToolUtil::getDropModel(std::string_view id) {
  return "pickup_" + std::to_string(intIn(table()[id]["dropSrcCid"]));
}

int ToolUtil::getItemPackType(std::string_view id) {
  const int kind = getType(id);
  // The results equal PACK and Equip in SequenceUtil. An unknown item has kind -1 and gets 10.
  return kind == PROPS || kind == MATERIAL ? 2 : 10;
}

int ToolUtil::getPickUpKind(std::string_view id) {
  if (getType(id) != EQUIP) return 1;
  return getPart(id) == PART_WEAPON ? 2 : 3;
}

Color ToolUtil::getQualityColor(int quality) { return Value(digitsOfQuality(quality)).as<Color>(); }

std::string ToolUtil::getItemNameWithColor(const ToolVO* vo) {
  return vo ? FontConfig::makeColorStr(vo->name.value_or(""), digitsOfQuality(vo->color)) : "???";
}

std::string ToolUtil::getItemNameWithColor(const std::string& id) {
  // The temporary record lives until the outer call has returned, so the bare pointer holds long
  // enough.
  return getItemNameWithColor(MoreUtil::PackVo(id).get());
}

}  // namespace client
