#include "engine/loop/main_loop.h"

#include <algorithm>
#include <chrono>
#include <iterator>
#include <thread>

#include "engine/clock.h"
#include "engine/device/application.h"
#include "engine/device/phone_host.h"
#include "engine/frame/arrivals.h"
#include "engine/frame/input.h"
#include "engine/frame/time.h"
#include "engine/log.h"
#include "engine/packages/assets.h"
#include "engine/scenes/scenes.h"
#include "engine/script/script_log.h"
#include "engine/stage/graphics.h"
#include "engine/stage/loaded_scenes.h"
#include "engine/tween/tweens.h"
#include "engine/ui/touches/ui_events.h"
#include "engine/ui/widgets/canvas.h"
#include "engine/urls/url_transport.h"
#include "engine/values/json_value.h"

namespace engine {
namespace {

// Passes on the lines that the log got since the last frame. Lines that the listeners themselves write are left out, or
// each would bring another.
void tellLog() {
  auto& onLog = the<Application>().onLog;
  std::vector<Log::Line> lines;
  for (Log* log : std::initializer_list<Log*>{&the<Log>(), &the<ScriptLog>()}) {
    auto news = std::exchange(log->news, std::nullopt).value_or(std::vector<Log::Line>());
    std::ranges::move(news, std::back_inserter(lines));
  }
  for (auto& [level, text] : lines) onLog.call("A listener to the log", text, level);
  the<Log>().news.emplace();  // even without listeners: a new one hears the rest of its frame
  the<ScriptLog>().news.emplace();
}

}  // namespace

void MainLoop::frame() {
  moveTime();
  the<Input>().update();

  the<Arrivals>().deliver();
  the<UrlTransport>().update();
  the<PhoneHost>().deliver();
  tellLog();
  the<LoadedScenes>().frame();

  auto& scenes = the<Scenes>();
  auto& time = the<Time>();
  auto& input = the<Input>();
  while (time.scale > 0 && earnedSteps_ >= 1) {  // a step may stop the game's time
    --earnedSteps_;
    input.beginStep();
    scenes.fixedStep();
  }
  input.beginFrame();
  scenes.startNew();
  the<UiEvents>().frame();
  scenes.frame();
  the<Tweens>().frame();
  scenes.lateFrame();
  input.endFrame();
  the<Canvas>().draw();
  the<Graphics>().frame();
  scenes.endFrame();
  the<Assets>().endFrame();
  dropReplaced();
}

void MainLoop::moveTime() {
  auto& time = the<Time>();
  double now = the<Clock>().seconds();
  double real = std::min(now - lastFrame_, Time::longestFrame), passed = real * std::max(time.scale, 0.0f);
  lastFrame_ = now;
  time.realDelta = float(real);
  time.delta = float(passed);
  time.game += passed;
  earnedSteps_ = std::min(earnedSteps_ + passed / time.fixedStep, Time::mostSteps);
  ++time.frame;
}

void MainLoop::run(bool (*stop)()) {
  auto next = std::chrono::steady_clock::now();
  while (!the<Application>().quitting && !stop()) {
    frame();
    next = std::max(next + std::chrono::microseconds(1'000'000 / framesPerSecond), std::chrono::steady_clock::now());
    std::this_thread::sleep_until(next);
  }
}

}  // namespace engine
