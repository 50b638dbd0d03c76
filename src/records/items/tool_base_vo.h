#pragma once
#include <memory>
#include <optional>
#include <string>

#include "engine/objects/shared.h"
#include "engine/values/value.h"

namespace client {

// An item, as far as a pack knows it.
class ToolBaseVO : public Record {
 public:
  using Text = std::optional<std::string>;
  ToolBaseVO(int packType, int index, Text id, int counts, std::string url, Text tooltip, int bind, Value suit);

  std::shared_ptr<ToolBaseVO> Clone() const;  // only what the constructor takes, also of a subclass
  std::string toString() const;

  Text id;           // its key in the table "item"
  int index = -1;    // its slot in the pack
  int packType = 0;  // in which of the player's packs it lies
  int counts = 0;
  Text tooltip;
  int bind = 0;  // see ToolUtil
  int saleIndex = 0;
  int roleType = 0;
  Value suitInfo;  // the scripts' table of a ProtoSuit

 protected:
  ToolBaseVO() = default;

 private:
  std::string url_;
};
void describe(Class<ToolBaseVO> c);

}  // namespace client
