#include "engine/space/screen.h"

#include "engine/classes/class.h"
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

void describe(Class<Screen> c) {
  using enum SleepTimeout;
  c.classProperty<[] { return the<Application>().screenWidth; }>("width")
      .classProperty<[] { return the<Application>().screenHeight; }>("height")
      .classProperty<[] { return the<Application>().orientation; },
                     [](Orientation turned) { the<Application>().orientation = turned; }>("orientation")
      .classProperty<[] { return the<Application>().screenSleeps ? systemSetting : neverSleep; },
                     [](SleepTimeout timeout) { the<Application>().screenSleeps = timeout == systemSetting; }>(
          "sleepTimeout");
}

}  // namespace engine
