#pragma once
#include <cstdint>
#include <glm/vec3.hpp>
#include <memory>
#include <string>
#include <vector>

#include "engine/objects/shared.h"
#include "engine/values/nil_until_set.h"
#include "records/things/an_kind.h"

namespace engine {
class ScriptTable;
}

namespace client {

// What the client knows of an object in a scene. In all these records an empty text stands for none.
class ThingData : public Record {
 public:
  static constexpr float noHeight = -99999;

  // Unless they were set, both are worked out of `cid` at their first use.
  const NilUntilSet<std::string>& srcCid() const;    // the name of the model …
  const NilUntilSet<std::string>& category() const;  // … and its folder
  void setSrcCid(std::string srcCid) { srcCid_ = std::move(srcCid); }
  void setCategory(std::string category) { category_ = std::move(category); }

  virtual std::string modelPath();               // empty when there is nothing to load
  virtual std::string defaultModelPath() const;  // stands in for a model that fails to load
  virtual std::string headIconPath() const { return "HeadIcon/" + headSrc; }
  virtual std::string nickname() const { return nickname_; }  // as it is shown
  const NilUntilSet<std::string>& plainName() const { return nickname_; }
  void setNickname(std::string plain) { nickname_ = std::move(plain); }

  int64_t roleId = 0;
  int kind = 0;                  // AnKind
  bool isShowHp = false;         // always has an HP bar
  NilUntilSet<std::string> cid;  // its id in the tables
  glm::vec3 scale{1};
  glm::vec3 rotation{0};  // degrees; of scene effects
  NilUntilSet<std::string> material;
  NilUntilSet<std::string> modelSrc;
  NilUntilSet<std::string> headSrc;
  bool performanceCanSelect = true;
  bool canSelect = true;
  int gender = 0;
  float px = 0;         // world x
  float ph = noHeight;  // world y, of what doesn't stand on the ground
  float py = 0;         // world z
  float dir = 5;        // degrees
  bool isNpcAutoCamera = false;
  NilUntilSet<std::string> effect;  // hung on its model
  int sceneId = 0;
  NilUntilSet<std::string> league_name;
  int64_t flag = -1;  // the league that owns it
  int space_id = -1;  // the instance of the scene
  int fight_state = 0;
  std::shared_ptr<ScriptTable> extData;
  std::vector<int> hunterBuffList;
  int64_t shadowTargetId = 0;  // the role whose shadow it is
  bool show_name = true;
  float sphereRadius = 0.85f;  // for view culling

 private:
  friend void describe(Class<ThingData> c);

  mutable NilUntilSet<std::string> srcCid_;
  mutable NilUntilSet<std::string> category_;
  NilUntilSet<std::string> nickname_;
};
void describe(Class<ThingData> c);

class MountsData : public ThingData {
 public:
  MountsData(int mountId, int level);  // -1 for no level
  std::string defaultModelPath() const override { return "600000001"; }

  float speed = 1;  // a factor
  int lvl = 0;
};

// An item or money on the ground.
class DropItemData : public ThingData {
 public:
  static constexpr int money = 0, goods = 1;  // values of `dropItemType`

  int type = 0;
  int dropItemType = money;
  bool isAutoPickUp = true;
  int amount = 1;
  int protectTime = 0;    // the server's second until which it is protected
  bool isEffect = false;  // only shown, like an item that flies to who has picked it up
};

}  // namespace client
