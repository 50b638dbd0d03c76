#include "engine/space/screen.h"

#include "engine/device/application.h"
#include "engine/objects/services.h"

namespace engine {

std::unique_ptr<Texture> Screen::picture() const {
  auto& application = the<Application>();
  auto picture = std::make_unique<Texture>();
  picture->width = application.screenWidth;
  picture->height = application.screenHeight;
  if (source) {
    picture->pixels = source(picture->width, picture->height);
  } else {
    picture->pixels.resize(size_t(picture->width) * picture->height * 4);
    for (size_t opacity = 3; opacity < picture->pixels.size(); opacity += 4) picture->pixels[opacity] = 255;
  }
  return picture;
}

}  // namespace engine
