#include "engine/device/application.h"

#include <stdexcept>

#include "engine/classes/class.h"
#include "engine/values/value_forms.h"

namespace engine {

static void quitWithCode(Application& application, std::optional<int> code) {
  if (code && (*code < 0 || *code > 255)) throw std::invalid_argument("an exit code lies between 0 and 255");
  if (application.exitCode == 0) application.exitCode = code.value_or(0);  // nothing takes a failure back
  application.quit();
}

// Scripts only read the platform and the folders: which files they may use follows from these.
void describe(Class<Application> c) {
  c.field<&Application::version>("version")
      .field<&Application::identifier>("identifier")
      .property<&Application::platform>("platform")
      .field<&Application::reachability>("reachability")
      .property<&Application::writableFolder>("writableFolder")
      .property<&Application::temporaryFolder>("temporaryFolder")
      .field<&Application::deviceId>("deviceId")
      .field<&Application::deviceModel>("deviceModel")
      .field<&Application::systemMemory>("systemMemory")
      .field<&Application::screenWidth>("screenWidth")
      .field<&Application::screenHeight>("screenHeight")
      .field<&Application::orientation>("orientation")
      .field<&Application::runInBackground>("runInBackground")
      .field<&Application::screenSleeps>("screenSleeps")
      .field<&Application::onLowMemory>("onLowMemory")
      .field<&Application::onLog>("onLog")
      .method<&quitWithCode>("quit")
      .enumeration<LogLevel>("LogLevel")
      .enumeration<Platform>("Platform")
      .enumeration<Reachability>("Reachability")
      .enumeration<Orientation>("Orientation");
}

}  // namespace engine
