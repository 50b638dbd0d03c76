#pragma once
#include <memory>
#include <vector>

#include "engine/objects/services.h"
#include "engine/scenes/component.h"
#include "engine/space/material.h"

namespace engine {

struct LightMap {
  Ref<Texture> color, direction;
};

// The light and the sky of the whole world.
struct RenderSettings : OneOfAKind {
  std::vector<LightMap> lightMaps;   // of all loaded scenes
  std::shared_ptr<Material> skybox;  // of the active scene
  Color ambientLight{0.2f, 0.2f, 0.2f, 1};
  bool fog = false;
  Color fogColor{0.5f, 0.5f, 0.5f, 1};
  float fogDensity = 0.01f, fogStart = 0, fogEnd = 300;
};

// On the uppermost node of a stored scene: what it brings to the render settings.
//   {"class": "SceneLighting", "lightMaps": [{"color": {"asset": …}, "direction": …}], "skybox": {"shader": …}}
struct SceneLighting : Component {
  std::vector<LightMap> lightMaps;
  std::shared_ptr<Material> skybox;
};

void describe(Class<RenderSettings> c);
void describe(Class<SceneLighting> c);

}  // namespace engine
