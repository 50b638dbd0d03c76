/*
 * Brings stored scenes into the world over several frames and takes them out again. `load` finds
 * the stored scene and holds its assets; then each `frame` moves a scene on by one stage, building
 * its nodes under a switched-off scaffold and at last setting them free as roots. Unloading undoes
 * whatever has been reached, so finished, half-loaded and failed scenes all leave by the same way.
 * Light maps and sky pass through the shared render settings.
 */
#include "engine/stage/loaded_scenes.h"

#include <algorithm>

#include "engine/classes/class.h"
#include "engine/log.h"
#include "engine/packages/assets.h"
#include "engine/scenes/scenes.h"
#include "engine/scenes/template_asset.h"
#include "engine/texts/lower_case.h"

namespace engine {
namespace {

// Goes down through nested lists and tables. An asset that is used twice is listed twice, and is
// then held and let go once per entry.
void collectAssets(const Value& value, std::vector<Ref<Asset>>& assets) {
  if (auto* asset = value.get<Asset>()) {
    assets.emplace_back(asset);
  } else if (auto* list = value.get<Value::List>()) {
    for (const Value& each : *list) collectAssets(each, assets);
  } else if (auto* table = value.get<Table>()) {
    for (auto& field : *table) collectAssets(field.value, assets);
  }
}

void collectAssets(const NodeTemplate& nodes, std::vector<Ref<Asset>>& assets) {
  for (auto& component : nodes.components) {
    for (auto& field : component.fields) collectAssets(field.value, assets);
  }
  for (auto& child : nodes.children) collectAssets(child, assets);
}

SceneAsset* storedScene(const std::string& name, AssetPackage* given) {
  // Only the file name is lowered: "Hall" looks for "hall.scene", but the scene keeps the name
  // "Hall", and `find` and `unload` compare it exactly.
  const std::string file = lowerCase(name) + ".scene";
  for (AssetPackage* package : given ? std::vector{given} : the<Assets>().packages()) {
    // The first package that has the file decides; if it can't be loaded there, the others are not
    // tried.
    if (package->has(file)) return dynamic_cast<SceneAsset*>(package->load(file));  // which logs a damaged one
  }
  logError("The scene {} is not in {}", file, given ? given->path() : "any open package");
  return nullptr;
}

}  // namespace

std::vector<Node*> LoadedScene::roots() const {
  std::vector<Node*> roots;
  for (auto& root : roots_) {
    if (root && !root->parent()) roots.push_back(root.get());
  }
  return roots;
}

// ---- loading

std::shared_ptr<AsyncOperation> LoadedScenes::load(const std::string& name, AssetPackage* package) {
  // Listed even when nothing is found, so that `step` can report the failure through the operation
  // that the caller holds.
  LoadedScene& scene = *scenes_.emplace_back(std::make_shared<LoadedScene>());
  scene.name_ = name;
  scene.stored_ = storedScene(name, package);
  if (scene.stored_) {
    scene.held_.emplace_back(scene.stored_);
    collectAssets(scene.stored_->nodes, scene.held_);
    for (auto& asset : scene.held_) the<Assets>().hold(*asset);
  }
  return scene.operation_;
}

std::shared_ptr<AsyncOperation> LoadedScenes::loadAlone(const std::string& name) {
  // Copied before the new scene joins the list, so that it isn't unloaded with the others. When it
  // is missing, the old scenes stay.
  auto others = scenes_;
  auto operation = load(name);
  if (!scenes_.back()->stored_) return operation;
  for (auto& scene : others) unload(*scene);
  the<Scenes>().leaveScene();
  return operation;
}

// Over a copy: what wakes may load and unload any scene.
void LoadedScenes::frame() {
  for (auto& scene : std::vector(scenes_)) {
    // A scene that was unloaded earlier in this round is still in the copy, but has ended.
    if (!scene->ended()) step(*scene);
  }
}

void LoadedScenes::step(LoadedScene& scene) {
  using enum LoadedScene::Stage;
  if (scene.stage_ == loaded) return;
  // A built scene whose scaffold was destroyed from elsewhere can't be completed, so it is given
  // up like a missing one.
  if (!scene.stored_ || (scene.stage_ == built && !scene.scaffold_)) return unload(scene);
  // Relies on the order of the stages: three frames bring the progress to 1/3, 2/3 and 1.
  scene.stage_ = LoadedScene::Stage(int(scene.stage_) + 1);
  scene.operation_->progress = float(scene.stage_) / float(loaded);
  if (scene.stage_ == built) build(scene);
  if (scene.stage_ == loaded) wake(scene);
}

void LoadedScenes::build(LoadedScene& scene) {
  Node& scaffold = the<Scenes>().make(scene.name_);
  // Must come before the nodes are made, or their components would wake while the scene is still
  // incomplete.
  scaffold.setActive(false);
  scene.scaffold_ = &scaffold;
  Node& top = scene.stored_->nodes.make(&scaffold);
  // The children of the top node become the roots. The top itself stays in the scaffold and goes
  // with it, so its lighting is copied out below.
  for (auto& root : top.children()) scene.roots_.emplace_back(root.get());
  if (auto* lighting = top.get<SceneLighting>()) {
    scene.lightMaps_ = lighting->lightMaps;
    scene.skybox_ = lighting->skybox;
  }
}

void LoadedScenes::wake(LoadedScene& scene) {
  // Set before the roots wake: should one of them unload this scene, `unload` then doesn't count
  // the load as failed.
  scene.operation_->isDone = true;
  auto& lightMaps = the<RenderSettings>().lightMaps;
  lightMaps.insert(lightMaps.end(), scene.lightMaps_.begin(), scene.lightMaps_.end());
  for (auto& root : scene.roots_) {
    if (root) root->setParent(nullptr, false);
  }
  // Only after the roots have moved out, or they would be destroyed along with it.
  if (scene.scaffold_) scene.scaffold_->destroy();
}

// ---- unloading

bool LoadedScenes::unload(std::string_view name) {
  bool found = false;
  // Several scenes may bear the same name; all of them go. The copy is needed because unloading
  // shortens the list.
  for (auto& scene : std::vector(scenes_)) {
    if (scene->name_ != name) continue;
    unload(*scene);
    found = true;
  }
  return found;
}

void LoadedScenes::unload(LoadedScene& scene) {
  if (active_ == &scene) setActive(firstName);
  // Found by their colour texture, since positions in the common list shift as scenes come and go.
  std::erase_if(the<RenderSettings>().lightMaps, [&](const LightMap& shown) {
    auto isShown = [&](const LightMap& own) { return own.color.same(shown.color); };
    return std::any_of(scene.lightMaps_.begin(), scene.lightMaps_.end(), isShown);
  });
  // A root that was since put under another node is not among these and lives on. Roots still in
  // the scaffold go with it below.
  for (Node* root : scene.roots()) {
    if (!root->survivesSceneLoads()) root->destroy();
  }
  if (scene.scaffold_) scene.scaffold_->destroy();
  for (auto& asset : scene.held_) {
    if (asset) the<Assets>().letGo(*asset);
  }
  // A load that was still under way ends as done and failed; a finished one keeps its result.
  if (!std::exchange(scene.operation_->isDone, true)) scene.operation_->failed = true;
  scene.end();
  // Comes last, because this may drop the last owner of the scene that the reference points to.
  std::erase_if(scenes_, [&](auto& each) { return each.get() == &scene; });
}

// ---- what stands

LoadedScene* LoadedScenes::find(std::string_view name) const {
  for (auto& scene : scenes_) {
    if (scene->name_ == name && scene->stage_ == LoadedScene::Stage::loaded) return scene.get();
  }
  return nullptr;
}

std::vector<std::string> LoadedScenes::names() const {
  std::vector<std::string> names{std::string(firstName)};
  for (auto& scene : scenes_) {
    if (scene->stage_ == LoadedScene::Stage::loaded) names.push_back(scene->name_);
  }
  return names;
}

bool LoadedScenes::setActive(std::string_view name) {
  LoadedScene* scene = find(name);
  if (!scene && name != firstName) return false;
  // Null stands for the first scene, which has no entry in the list and no sky of its own.
  active_ = scene;
  the<RenderSettings>().skybox = scene ? scene->skybox_ : nullptr;
  return true;
}

void describe(Class<AsyncOperation> c) {
  c.property<&AsyncOperation::progress>("progress")
      .property<&AsyncOperation::isDone>("isDone")
      .property<&AsyncOperation::failed>("failed");
}

void describe(Class<LoadedScene> c) { c.property<&LoadedScene::name>("name").property<&LoadedScene::roots>("roots"); }

// The cast chooses the `unload` that takes a name over the private one that takes a scene.
void describe(Class<LoadedScenes> c) {
  c.method<&LoadedScenes::load>("load")
      .method<static_cast<bool (LoadedScenes::*)(std::string_view)>(&LoadedScenes::unload)>("unload")
      .method<&LoadedScenes::find>("find")
      .method<&LoadedScenes::setActive>("setActive")
      .property<&LoadedScenes::names>("names")
      .property<&LoadedScenes::activeName>("activeName");
}

}  // namespace engine
