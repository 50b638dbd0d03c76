#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/stage/render_settings.h"

namespace engine {

class AssetPackage;
class SceneAsset;

// Work of the engine that goes on over several frames.
struct AsyncOperation : Shared {
  float progress = 0;  // 0 to 1
  bool isDone = false;
  bool failed = false;  // done without a result: it was missing, damaged or given up
};

// The nodes that came out of one stored scene, and the assets that they need.
class LoadedScene : public Object {
 public:
  const std::string& name() const { return name_; }
  std::vector<Node*> roots() const;  // those that still have no parent

 private:
  friend class LoadedScenes;
  enum class Stage { asked, read, built, loaded };

  std::string name_;
  Stage stage_ = Stage::asked;
  std::shared_ptr<AsyncOperation> operation_ = std::make_shared<AsyncOperation>();
  Ref<SceneAsset> stored_;
  std::vector<Ref<Asset>> held_;
  Ref<Node> scaffold_;  // holds the roots, switched off, until the whole scene is built
  std::vector<Ref<Node>> roots_;
  std::vector<LightMap> lightMaps_;
  std::shared_ptr<Material> skybox_;
};

// The 3D scenes that stand in addition to the first one. Whatever else is made without a parent belongs to the first,
// also while another is active, and is never unloaded.
class LoadedScenes : public OneOfAKind {
 public:
  static constexpr std::string_view firstName = "First";

  // Takes the file "name.scene" out of a package, or without one out of any that is open. The package may be given back
  // at once: the scene keeps what it needs. A scene that is not there is logged, and its load fails in the next frame.
  std::shared_ptr<AsyncOperation> load(const std::string& name, AssetPackage* package = nullptr);
  // Loads a scene in place of all others and of the roots that don't survive scene loads.
  std::shared_ptr<AsyncOperation> loadAlone(const std::string& name);
  bool unload(std::string_view name);  // at once, also while it loads; false when there is none

  LoadedScene* find(std::string_view name) const;  // null until it has loaded
  std::vector<std::string> names() const;          // of all that have loaded, the first scene too
  bool setActive(std::string_view name);  // the world takes this scene's sky; false when the scene has not loaded
  std::string activeName() const { return active_ ? active_->name() : std::string(firstName); }

  void frame();  // called by the main loop

 private:
  void step(LoadedScene& scene);
  void build(LoadedScene& scene);
  void wake(LoadedScene& scene);
  void unload(LoadedScene& scene);

  std::vector<std::shared_ptr<LoadedScene>> scenes_;
  Ref<LoadedScene> active_;
};

void describe(Class<AsyncOperation> c);
void describe(Class<LoadedScene> c);
void describe(Class<LoadedScenes> c);

}  // namespace engine
