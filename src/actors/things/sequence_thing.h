#pragma once
#include <map>

#include "actors/things/thing_player.h"
#include "records/things/thing_data.h"

namespace client {

// The record of a `SequenceThing`. Its `srcCid` is the path of a built-in texture.
class SquenceData : public ThingData {
 public:
  int col = 0, row = 0;
  int fps = 3;
  std::map<std::string, int> animationDic;  // rows by name
};

// A flat picture in the scene that plays a texture sheet.
class SequenceThing : public ThingPlayer {
 public:
  SquenceData* sqData() const { return dynamic_cast<SquenceData*>(data().get()); }
  Node* plane() const { return plane_.get(); }

 protected:
  void init() override {}
  void onEnterView() override;
  void tearDown() override;

 private:
  void build(const SquenceData& sheet);

  Ref<Node> plane_;
};

}  // namespace client
