/*
 * Runs the image effects of cameras and records the passes that they ask for. Each frame empties
 * the record and visits the cameras by depth; `render` hands every running effect a pair of
 * pictures, and the effect's calls of `blit` add to the record. Scripts can render a camera
 * between frames, which adds to the same record, and can read pixels back.
 */
#include "engine/stage/graphics.h"

#include <algorithm>
#include <cmath>

#include "engine/classes/class.h"
#include "engine/device/application.h"
#include "engine/log.h"
#include "engine/packages/assets.h"
#include "engine/scenes/node.h"
#include "engine/space/camera.h"
#include "engine/space/screen.h"
#include "engine/space/space_forms.h"

namespace engine {

// Keeps sizes instead of the pictures, since those that `render` makes are gone after the effect's
// call. The material is copied so that later changes to it don't reach the record.
void Graphics::blit(const Texture& source, RenderTexture& destination, const Material* material, int pass) {
  passes_.push_back({{source.width, source.height},
                     {destination.width, destination.height},
                     material ? material->copy() : nullptr,
                     pass});
}

void Graphics::render(Camera& camera) {
  // Collected before the first one runs, because an effect may change the node's components, which
  // would upset a loop over them.
  std::vector<Ref<Component>> effects;
  for (auto& component : camera.node().components()) {
    if (supportsImageEffects && dynamic_cast<ImageEffect*>(component.get())) effects.emplace_back(component.get());
  }
  auto& application = the<Application>();
  const int width = camera.target ? camera.target->width : application.screenWidth;
  const int height = camera.target ? camera.target->height : application.screenHeight;
  for (auto& effect : effects) {
    if (!effect || !effect->running()) continue;
    // Each effect gets its own pair, so what one leaves in its destination is not the next one's
    // source.
    RenderTexture source(width, height), destination(width, height);
    guarded("An image effect", [&] { dynamic_cast<ImageEffect&>(*effect).onImage(source, destination); });
  }
}

void Graphics::readPixels(const Rect& part, Texture& into) const {
  auto screen = activeTarget ? nullptr : the<Screen>().picture();
  const Texture& source = screen ? *screen : *activeTarget;
  // Four bytes per pixel. A source whose buffer has another size, such as an empty one, is read as
  // black throughout.
  const bool hasPixels = source.pixels.size() == size_t(source.width) * source.height * 4;
  into.pixels.clear();
  for (int row = 0; row < into.height; ++row) {
    for (int column = 0; column < into.width; ++column) {
      constexpr uint8_t nothing[] = {0, 0, 0, 255};
      // Only the corner is rounded down: with part.x = 2.7, column 1 reads x = 3.
      glm::vec2 at(std::floor(part.x) + float(column), std::floor(part.y) + float(row));
      // The texture keeps its own size: a part 2.5 wide fills columns 0 to 2, and those beyond it
      // turn black.
      bool isThere = hasPixels && float(column) < part.width && float(row) < part.height &&
                     Rect{0, 0, float(source.width), float(source.height)}.contains(at);
      const uint8_t* pixel = isThere ? &source.pixels[(size_t(at.y) * source.width + size_t(at.x)) * 4] : nothing;
      into.pixels.insert(into.pixels.end(), pixel, pixel + 4);
    }
  }
}

void Graphics::frame() {
  passes_.clear();
  std::vector<Ref<Camera>> cameras;
  for (Camera* camera : Camera::all()) {  // the lowest depth first
    // Inserting before the first greater depth keeps equals in their given order: depths 1, 0, 1
    // become 0, first 1, second 1.
    auto isLater = [&](auto& other) { return other->depth > camera->depth; };
    cameras.insert(std::find_if(cameras.begin(), cameras.end(), isLater), camera);
  }
  for (auto& camera : cameras) {
    // Asked again here, as the effects of an earlier camera may have destroyed this one or
    // switched it off.
    if (camera && camera->running()) render(*camera);
  }
}

// ---- for scripts

namespace {

int pictureSide(int pixels) {
  // The limit also bounds the memory: 4096 × 4096 pixels of 4 bytes are 64 MiB.
  if (pixels < 1 || pixels > 4096) throw std::invalid_argument("a picture has 1 to 4096 pixels each way");
  return pixels;
}

Texture* newTexture(int width, int height) {
  auto texture = std::make_unique<Texture>();
  texture->width = pictureSide(width);
  texture->height = pictureSide(height);
  return the<Assets>().keep(std::move(texture));
}

RenderTexture* newRenderTexture(int width, int height, std::optional<int> depthBits) {
  return the<Assets>().keep(
      std::make_unique<RenderTexture>(pictureSide(width), pictureSide(height), depthBits.value_or(0)));
}

void readPixelsInto(Texture& texture, Rect part) {
  // The larger side stands for both: 16 × 5000 throws before a pixel is written.
  pictureSide(std::max(texture.width, texture.height));  // a file may claim any size
  the<Graphics>().readPixels(part, texture);
}

}  // namespace

void describeDrawing(Class<Texture> c) { c.maker<&newTexture>().method<&readPixelsInto>("readPixels"); }

void describeDrawing(Class<RenderTexture> c) {
  c.maker<&newRenderTexture>()
      .classProperty<[] { return the<Graphics>().activeTarget; },
                     [](RenderTexture* target) { the<Graphics>().activeTarget = target; }>("active");
}

void describeDrawing(Class<Camera> c) {
  c.method<[](Camera& camera) { the<Graphics>().render(camera); }>("render");
}

}  // namespace engine
