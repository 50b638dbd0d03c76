/*
 * Makes the world's render settings and a scene's own lighting reachable by name, and converts
 * light maps between tables and structs for both.
 */
#include "engine/stage/render_settings.h"

#include "engine/classes/class.h"
#include "engine/values/value_forms.h"

namespace engine {

// Must stand before the descriptions below, whose `lightMaps` fields need it when they are
// compiled.
template <>
struct Conversion<LightMap> {
  static constexpr auto name = "light map";
  static std::optional<LightMap> from(const Value& value) {
    auto color = value["color"].to<Ref<Texture>>(), direction = value["direction"].to<Ref<Texture>>();
    // If either entry doesn't convert to a texture reference, the whole map is refused.
    if (!color || !direction) return {};
    return LightMap{*color, *direction};
  }
  static Value to(const LightMap& map) { return Table{{"color", map.color}, {"direction", map.direction}}; }
};

void describe(Class<RenderSettings> c) {
  c.field<&RenderSettings::lightMaps>("lightMaps")
      .field<&RenderSettings::skybox>("skybox")
      .field<&RenderSettings::ambientLight>("ambientLight")
      .field<&RenderSettings::fog>("fog")
      .field<&RenderSettings::fogColor>("fogColor")
      .field<&RenderSettings::fogDensity>("fogDensity")
      .field<&RenderSettings::fogStart>("fogStart")
      .field<&RenderSettings::fogEnd>("fogEnd");
}

// The sky has its own setter, which turns the given value into a material through
// `Material::from`.
void describe(Class<SceneLighting> c) {
  c.base<Component>()
      .field<&SceneLighting::lightMaps>("lightMaps")
      .property<&SceneLighting::skybox, [](SceneLighting& it, Value given) { it.skybox = Material::from(given); }>(
          "skybox");
}

}  // namespace engine
