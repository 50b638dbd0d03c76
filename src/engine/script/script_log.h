#pragma once
#include "engine/log.h"

namespace engine {

// The scripts' own logger.
class ScriptLog : public Log, public OneOfAKind {
 public:
  void append(std::string_view text);   // what doesn't end a line waits for the rest of it
  void endLine(std::string_view text);  // which is this
  void finish();                        // when nothing more will come

 private:
  std::string begun_;
};
void describe(Class<ScriptLog> c);

}  // namespace engine
