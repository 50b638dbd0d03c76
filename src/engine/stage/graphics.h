#pragma once
#include <glm/vec2.hpp>
#include <memory>
#include <vector>

#include "engine/space/material.h"
#include "engine/space/rect.h"

namespace engine {

class Camera;

// For a component on a camera's node: while it is on, it reworks the camera's picture after each frame.
struct ImageEffect {
  virtual void onImage(RenderTexture& source, RenderTexture& destination) = 0;

 protected:
  ~ImageEffect() = default;
};

// Draws nothing, but writes down what image effects would have drawn.
class Graphics {
 public:
  static constexpr int allPasses = -1;
  struct Pass {
    glm::ivec2 from, to;                 // the sizes of both pictures
    std::shared_ptr<Material> material;  // as it was then; null for a plain copy
    int pass;
  };

  bool supportsImageEffects = true;
  Ref<RenderTexture> activeTarget;  // what `readPixels` reads; null: the screen

  void blit(const Texture& source, RenderTexture& destination, const Material* material = nullptr,
            int pass = allPasses);
  // Of the last frame that was drawn, and of whatever was drawn since.
  const std::vector<Pass>& passes() const { return passes_; }

  void render(Camera& camera);  // draws the camera's picture now, into its target and through its image effects
  // Fills a texture from its lower left corner on with a part of the active target. What lies outside is black.
  void readPixels(const Rect& part, Texture& into) const;

  void frame();  // called by the main loop

 private:
  std::vector<Pass> passes_;
};

// What scripts can do with pictures beyond looking at them.
void describeDrawing(Class<Texture> c);
void describeDrawing(Class<RenderTexture> c);
void describeDrawing(Class<Camera> c);

}  // namespace engine
