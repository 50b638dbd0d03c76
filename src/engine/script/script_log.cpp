/*
 * Gathers pieces of script output into log entries: unfinished text waits in one buffer until a
 * newline, `endLine` or `finish` completes it.
 */
#include "engine/script/script_log.h"

#include "engine/classes/class.h"

namespace engine {

void ScriptLog::append(std::string_view text) {
  // Cuts at the last newline only: "a\nb\nc" logs "a\nb" as one entry and keeps "c".
  if (const size_t end = text.rfind('\n'); end != text.npos) {
    endLine(text.substr(0, end));
    text.remove_prefix(end + 1);
  }
  begun_ += text;
}

void ScriptLog::endLine(std::string_view text) { write(LogLevel::info, std::exchange(begun_, {}).append(text)); }

void ScriptLog::finish() {
  if (!begun_.empty()) endLine("");
}

void describe(Class<ScriptLog> c) {
  // These bypass the buffer, so a line begun earlier is logged after them.
  c.method<[](ScriptLog& log, std::string text) { log.write(LogLevel::info, std::move(text)); }>("info")
      .method<[](ScriptLog& log, std::string text) { log.write(LogLevel::warning, std::move(text)); }>("warning")
      .method<[](ScriptLog& log, std::string text) { log.write(LogLevel::error, std::move(text)); }>("error");
}

}  // namespace engine
