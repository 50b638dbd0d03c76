#pragma once
#include <string>
#include <vector>

#include "engine/classes/class.h"

namespace engine {
class Label;
}

namespace client {

// Measures and cuts texts, for scripts that lay them out around other things.
struct RichUtility {
  static float CustomCalculatePrintedSize(const std::string& text);  // width on one line, with the shared settings
  static std::vector<std::string> GetAllLine(std::string text);      // "\n" written as two characters breaks, too

  struct Pieces {
    std::vector<std::string> texts;
    bool continueLine;  // the first one fits behind what the line holds already
  };
  // Pieces that fit the rest of a line and then whole lines, in UI pixels.
  static Pieces GatTextByLength(Label& label, const std::string& text, int curLineMaxLength, int maxLength);
};
void describe(Class<RichUtility> c);

}  // namespace client
