#include "core/log_once.h"

#include <unordered_set>

#include "engine/log.h"

namespace client {
namespace {

struct LoggedOnce {
  std::unordered_set<std::string> texts;
};

}  // namespace

void logErrorOnce(const std::string& text) {
  if (the<LoggedOnce>().texts.insert(text).second) logError("{}", text);
}

}  // namespace client
