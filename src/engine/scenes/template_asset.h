#pragma once
#include "engine/assets/asset.h"
#include "engine/scenes/node_template.h"

namespace engine {

// A stored tree of nodes, like a window or a model.
class TemplateAsset : public Asset {
 public:
  NodeTemplate nodes;
};

// All nodes of a scene: the children of a tree whose uppermost node stands for the scene itself.
class SceneAsset : public TemplateAsset {};

void describe(Class<TemplateAsset> c);

}  // namespace engine
