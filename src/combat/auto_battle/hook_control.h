#pragma once
#include <cstdint>
#include <vector>

#include "combat/auto_battle/drop_gatherer.h"
#include "engine/objects/object.h"
#include "engine/values/json.h"

namespace client {

class AnimalPlayer;
class ThingPlayer;

// Auto-battle: the<HookControl>(). Every 10 ticks it goes for a drop, or lets the scripts choose a target, for which
// they call `UseSkill`. They set `GlobalVar::hooking` before they start it.
//
//   off ──Start──▶ running ◀──Pause, Resume──▶ paused      Stop leads from both to off
class HookControl : public Object {
 public:
  static constexpr int HOOKING_DELAY = 10;

  void Start();
  void Stop();
  void Pause();  // while the player steers by hand
  void Resume();
  void resumeSoon();    // in three seconds, unless the player steers again
  void pauseForWalk();  // to where the player has tapped: ends at the arrival, or soon after the player stands
  void Reset(bool isResetDropThing);
  void endWorld();

  bool isPause = false;
  int times = 0;  // kept for the scripts

  // ---- attacking

  void UseSkill(ThingPlayer* thing, int skillIdx);
  // The first skill that can be used, searched from `startIndex` to the end and on from the front; 0 when there is
  // none. `startIndex` becomes its index.
  static int GetSkill(const std::vector<int>& skillList, int& startIndex);
  int GetMultSkill() { return GetSkill(multSkill, lastMultSkillIndex); }
  int GetSingleSkill() { return GetSkill(singleSkill, lastSingleSkillIndex); }

  // ---- picking up

  DropGatherer drops;

  // ---- collecting, which also runs without auto-battle

  void autoProduce(int delay);  // calls `checkProduce` every `delay` ticks
  void closeAutoProduce();
  void checkProduce();
  static AnimalPlayer* getCanCollectThing();  // the nearest collectable
  Json& noAutoCollecting();                   // ids of scenes, from the table "setting"

  bool isAutoProduce = false;
  int64_t lastThingID = 0;  // the object that was collected last

 private:
  void OnHooking();
  void resumeWhenIdle();  // in three seconds, unless the player walks or jumps then
  void resumeIfIdle();
  void startLoop();
  void stopLoop();
  void takeEquippedSkills();
  int chooseSkill();

  std::vector<int> multSkill, singleSkill;  // the equipped skills, in the order of their slots
  int lastMultSkillIndex = 0, lastSingleSkillIndex = 0;
  bool resumesByItself_ = false;  // the present pause
  bool isAutoCollecting = true;   // false in a scene of `noAutoCollecting`
  Json noAutoCollecting_;         // the table's list, or what the scripts have set since
  Json listed_;                   // the table's list, to notice when the scripts put another there
  int tablesGeneration_ = -1;
};

void describe(Class<HookControl> c);

}  // namespace client
