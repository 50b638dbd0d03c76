/*
 * Holds the basic data of an item in a pack: it builds the record, copies it, prints it and
 * registers it for scripts. The constructor takes the values that a copy carries over, and Clone
 * passes them on in the same order.
 */
#include "records/items/tool_base_vo.h"

#include <fmt/format.h>

#include "engine/classes/class.h"

namespace client {

ToolBaseVO::ToolBaseVO(int packType, int index, Text id, int counts, std::string url, Text tooltip, int bind,
                       Value suit)
    : id(std::move(id)),
      index(index),
      packType(packType),
      counts(counts),
      tooltip(std::move(tooltip)),
      bind(bind),
      suitInfo(std::move(suit)),
      url_(std::move(url)) {}

std::shared_ptr<ToolBaseVO> ToolBaseVO::Clone() const {
  // `saleIndex` and `roleType` are not passed on and are 0 in the copy. A new constructor value
  // has to be added here as well.
  return std::make_shared<ToolBaseVO>(packType, index, id, counts, url_, tooltip, bind, suitInfo);
}

std::string ToolBaseVO::toString() const {
  // A missing id or tooltip prints as an empty text, just like one that is empty.
  return fmt::format("[_packType:{},index:{},id:{},count:{},tooltip:{}bind:{}]", packType, index, id.value_or(""),
                     counts, tooltip.value_or(""), bind);
}

void describe(Class<ToolBaseVO> c) {
  // These types must match the C++ constructor in number and order.
  c.constructor<int, int, ToolBaseVO::Text, int, std::string, ToolBaseVO::Text, int, Value>()
      .method<&ToolBaseVO::Clone>("Clone")
      .method<&ToolBaseVO::toString>("toString")
      .field<&ToolBaseVO::id>("id")
      .field<&ToolBaseVO::index>("index")
      .field<&ToolBaseVO::packType>("packType")
      .field<&ToolBaseVO::counts>("counts")
      .field<&ToolBaseVO::tooltip>("tooltip")
      .field<&ToolBaseVO::bind>("bind")
      .field<&ToolBaseVO::saleIndex>("saleIndex")
      .field<&ToolBaseVO::roleType>("roleType")
      .field<&ToolBaseVO::suitInfo>("suitInfo");
}

}  // namespace client
