#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/objects/callback.h"

namespace engine {
class Json;
}

namespace client {

class LoadParam;
class ScData;
class SceneEffectData;

// What the tables put into the own role's scene: exits, NPCs, music, effects and jump points. A row that can't be read
// is logged and skipped.
class ThingContainer : public Object {
 public:
  void sceneChanged(bool isReSound);       // fills the scene
  void dispose();                          // empties the scene, also of what the server has put there
  void sceneEffectChange();                // shows or removes ambient effects, as the player's setting says
  void genrateEffect(bool isSceneEffect);  // makes effect objects and jump points anew, if asked also ambient effects
  static void genrateSequenceEffect();
  void standOnGround();  // the 3D scene has come after its contents

  std::vector<std::shared_ptr<ScData>> jumpDataList;  // in the table's order
  const auto& sceneEffectList() const { return sceneEffectList_; }

  // ---- a scene waits for its preloads while `preloadCount` is negative

  bool isPreloadComplete() const { return preloadCount >= 0; }
  void PreloadRes(Callback<void()> completeBack);
  void PreloadResComplete(LoadParam& param);
  void PreloadResError();

  int preloadCount = 0;

 private:
  void genrateExit();
  void genrateNpc();
  static void genrateSound();
  void addEffectObject(const Json& entry, int64_t roleId, bool isJumpPoint);

  // Ambient effects are not in the registry, and have a culling job of their own.
  void AddSceneEffect(const Json& entry);
  void sceneEffectTick();
  void sceneEffectClear();

  // A script that hears of a new object may change the scene or have it filled anew. The fill notices that by these
  // counts, and ends.
  int fills_ = 0, effectFills_ = 0;
  bool sceneEffectIsInit_ = true;
  std::vector<std::shared_ptr<SceneEffectData>> sceneEffectList_;
  size_t bucket_ = 0;
  Callback<void()> completeBack_;
};

}  // namespace client
