#pragma once
#include <memory>
#include <string>

#include "engine/scenes/component.h"
#include "resources/asset_handle.h"
#include "world/scenes/ground_image.h"

namespace engine {
class AssetPackage;
struct AsyncOperation;
}  // namespace engine

namespace client {

// Loads the 3D scene that the table "scene" names, and tells its progress from 5 to 88 by "GAME_UpdateProgress".
//
//   idle ──▶ package ──▶ level ──▶ loaded
//              ▲  │        │
//      fetched │  ▼        │
//             failed ◀─────┘      the ground image stands in for the scene
class Scene3DControl : public Component {
 public:
  static constexpr auto GAME_OBJECT_NAME = "Scene3DControl";
  static constexpr int noScene = 111500;  // an error, and the key of its text
  enum class State { idle, package, level, loaded, failed };
  static Scene3DControl& Instance();

  // `compFunc` gets 0 or `noScene`, once: inside this call when the table names no scene, never when the load is given
  // up.
  void Open3DScene(int sceneID, Callback<void(int errorId)> compFunc);
  void DestoryCurrScene();  // also a scene that still loads
  void ClearAllData() { DestoryCurrScene(); }
  void sceneEffectChange();  // the scene's node "effect" follows the player's setting

  State state() const { return state_; }
  const std::string& currSceneName() const { return currSceneName_; }

  void onFrame() override;
  void onDestroy() override { DestoryCurrScene(); }

 private:
  void loadPackage();
  void OnLoadScene(AssetPackage& package);
  void OnLoadSceneProgressFrame();
  void showLevel();
  void OnLoadSceneError();
  void OnUpdateScene(const std::string& resPath);
  void awaitUpdate();
  void askAgain();
  void fail();
  void complete(int errorId);

  State state_ = State::idle;
  std::string currSceneName_;
  std::unique_ptr<Object> opening_;  // ends with the scene: so a step notices that the scripts have gone elsewhere
  Callback<void(int)> compFunc_;
  AssetHandle<AssetPackage> package_;
  std::shared_ptr<AsyncOperation> async_;
  GroundImage groundImage_;
  Ref<Node> sceneEffectMemberGo_;
};

}  // namespace client
