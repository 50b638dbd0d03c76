#pragma once
#include <memory>
#include <optional>
#include <string>

#include "engine/objects/object.h"

namespace client {

class ToolVO;

// Makes the records of items out of the table "item"; null without the table or an id.
struct MoreUtil {
  using Id = std::optional<std::string>;

  static std::shared_ptr<ToolVO> PackVo(const Id& id);  // of the kind that the table says
  static std::shared_ptr<ToolVO> getVoById(const Id& id) { return PackVo(id); }
  static std::shared_ptr<ToolVO> equip(const Id& id);  // null for an unknown item
  static std::shared_ptr<ToolVO> props(const Id& id);  // an unknown item has only its id and count
};
void describe(Class<MoreUtil> c);

}  // namespace client
