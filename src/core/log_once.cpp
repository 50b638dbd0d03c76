#include "core/log_once.h"

#include "engine/log.h"
#include "engine/texts/string_map.h"

namespace client {
namespace {

struct LoggedOnce {
  StringSet texts;
};

}  // namespace

void logErrorOnce(const std::string& text) {
  if (the<LoggedOnce>().texts.insert(text).second) logError("{}", text);
}

}  // namespace client
