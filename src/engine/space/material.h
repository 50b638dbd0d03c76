#pragma once
#include <glm/vec4.hpp>
#include <map>
#include <string>
#include <string_view>
#include <variant>

#include "engine/assets/shader.h"
#include "engine/assets/texture.h"

namespace engine {

template <class T>
class Class;

// What something looks like: a shader, the values of its properties, and its place in the order of drawing.
class Material : public Object {
 public:
  using Property = std::variant<float, glm::vec4, Ref<Texture>>;

  Ref<Shader> shader;

  int renderQueue() const { return renderQueue_ >= 0 ? renderQueue_ : shader ? shader->renderQueue : 0; }
  void setRenderQueue(int queue) { renderQueue_ = queue; }  // less than 0: that of the shader

  bool has(std::string_view property) const { return shader && shader->properties.contains(property); }
  template <class T>
  T get(std::string_view property) const {  // an empty one when it was not set
    auto found = properties_.find(property);
    auto* value = found == properties_.end() ? nullptr : std::get_if<T>(&found->second);
    return value ? *value : T();
  }
  void set(std::string property, Property value) { properties_[std::move(property)] = std::move(value); }

 private:
  int renderQueue_ = -1;
  std::map<std::string, Property, std::less<>> properties_;
};

void describe(Class<Material> c);

}  // namespace engine
