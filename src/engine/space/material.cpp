#include "engine/space/material.h"

#include "engine/classes/class.h"
#include "engine/values/value_forms.h"

namespace engine {
namespace {

template <class T>
T get(const Material& material, const std::string& property) {
  return material.get<T>(property);
}
template <class T>
void set(Material& material, const std::string& property, const T& value) {
  material.set(property, value);
}

}  // namespace

void describe(Class<Material> c) {
  c.field<&Material::shader>("shader")
      .property<&Material::renderQueue, &Material::setRenderQueue>("renderQueue")
      .method<&Material::has>("has")
      .method<&get<float>>("getNumber")
      .method<&set<float>>("setNumber")
      .method<&get<glm::vec4>>("getNumbers")
      .method<&set<glm::vec4>>("setNumbers")
      .method<&get<Ref<Texture>>>("getTexture")
      .method<&set<Ref<Texture>>>("setTexture");
}

}  // namespace engine
