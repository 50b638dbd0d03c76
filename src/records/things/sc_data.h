#pragma once
#include "engine/values/json.h"
#include "engine/values/value.h"
#include "records/things/thing_data.h"

namespace client {

// A scene effect, jump point or exit.
class ScData : public ThingData {
 public:
  Value endPos;      // where a jump lands; scripts may keep anything here
  float height = 1;  // of the jump
  float radius = 0;
  float particleScale = 0;
  int jumpStep = 0;

  Json landings() const;  // `endPos` as a list of x and z, or such lists by the id of the jump point before
};
void describe(Class<ScData> c);

class ExitData : public ScData {
 public:
  int targetSceneId = 0;   // "sceneId" for the scripts
  float distance = 0.85f;  // within which the own player uses the exit
};
void describe(Class<ExitData> c);

class ActivityData : public ThingData {
 public:
  Value activityData;
};

}  // namespace client
