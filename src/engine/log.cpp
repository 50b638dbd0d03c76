#include "engine/log.h"

#include <algorithm>
#include <cstdio>

#include "engine/clock.h"

namespace engine {
namespace {
constexpr size_t keptLines = 1000;
constexpr const char* levelNames[] = {"", "warning: ", "error: "};
}  // namespace

void Log::write(LogLevel level, std::string text) {
  if (!enabled) return;
  if (echo) {
    std::string line = fmt::format("{:8.3f}  {}{}\n", the<Clock>().seconds(), levelNames[int(level)], text);
    std::fwrite(line.data(), 1, line.size(), stdout);
    std::fflush(stdout);  // a file or a pipe has every line, however the process ends
  }
  if (news) news->push_back({level, text});
  lines_.push_back({level, std::move(text)});
  if (lines_.size() > keptLines) lines_.pop_front();
}

bool Log::has(std::string_view part) const { return count(part) > 0; }

size_t Log::count(std::string_view part) const {
  return std::count_if(lines_.begin(), lines_.end(),
                       [&](const Line& line) { return line.text.find(part) != std::string::npos; });
}

void logFailure(std::string_view place, const std::exception& failure) {
  ++the<Log>().failures;
  logError("{}: {}", place, failure.what());
}

}  // namespace engine
