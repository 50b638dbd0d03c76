#include "engine/script/script_log.h"

#include "engine/classes/class.h"

namespace engine {

void describe(Class<ScriptLog> c) {
  c.method<[](ScriptLog& log, std::string text) { log.write(LogLevel::info, std::move(text)); }>("info")
      .method<[](ScriptLog& log, std::string text) { log.write(LogLevel::warning, std::move(text)); }>("warning")
      .method<[](ScriptLog& log, std::string text) { log.write(LogLevel::error, std::move(text)); }>("error");
}

}  // namespace engine
