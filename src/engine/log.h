#pragma once
#include <fmt/format.h>

#include <deque>
#include <exception>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/objects/object.h"
#include "engine/objects/services.h"

namespace engine {

enum class LogLevel { info, warning, error };

// What the client tells its makers. The last lines are kept for tests and for those who look at a running client.
class Log {
 public:
  struct Line {
    LogLevel level;
    std::string text;
  };

  void write(LogLevel level, std::string text);
  const std::deque<Line>& lines() const { return lines_; }
  bool has(std::string_view part) const;      // a line that contains this text
  size_t count(std::string_view part) const;  // how many lines contain it
  void clear() { lines_.clear(); }

  bool enabled = true;
  size_t failures = 0;              // script errors and exceptions that ended at a boundary, also while the log was off
  static inline bool echo = false;  // also to the standard output: set once by programs, not by tests
  std::optional<std::vector<Line>> news;  // since whoever set this took the last ones

  template <class... Args>
  void info(fmt::format_string<Args...> text, Args&&... args) {
    write(LogLevel::info, fmt::format(text, std::forward<Args>(args)...));
  }
  template <class... Args>
  void warning(fmt::format_string<Args...> text, Args&&... args) {
    write(LogLevel::warning, fmt::format(text, std::forward<Args>(args)...));
  }
  template <class... Args>
  void error(fmt::format_string<Args...> text, Args&&... args) {
    write(LogLevel::error, fmt::format(text, std::forward<Args>(args)...));
  }

 private:
  std::deque<Line> lines_;
};

template <class... Args>
void logInfo(fmt::format_string<Args...> text, Args&&... args) {
  the<Log>().info(text, std::forward<Args>(args)...);
}
template <class... Args>
void logWarning(fmt::format_string<Args...> text, Args&&... args) {
  the<Log>().warning(text, std::forward<Args>(args)...);
}
template <class... Args>
void logError(fmt::format_string<Args...> text, Args&&... args) {
  the<Log>().error(text, std::forward<Args>(args)...);
}

void logFailure(std::string_view place, const std::exception& failure);  // and counts it

// A boundary between the engine and client code: what the work throws is logged with its place, and the caller goes
// on. Only standard exceptions: a script error that unwinds through here belongs to the script machine.
template <class Work>
bool guarded(std::string_view place, Work&& work) {
  try {
    work();
    return true;
  } catch (const std::exception& failure) {
    logFailure(place, failure);
    return false;
  }
}

}  // namespace engine
