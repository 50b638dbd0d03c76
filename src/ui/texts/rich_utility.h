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
  // The width of a text on one line, with the settings of the label that was laid out last.
  static float CustomCalculatePrintedSize(const std::string& text);
  static std::vector<std::string> GetAllLine(std::string text);  // "\n" written as two characters breaks, too

  struct Pieces {
    std::vector<std::string> texts;
    bool continueLine;  // the first piece fits behind what its line already holds
  };
  // Pieces that fit the rest of a line and then whole lines, in UI pixels.
  static Pieces GatTextByLength(Label& label, const std::string& text, int curLineMaxLength, int maxLength);
};
void describe(Class<RichUtility> c);

}  // namespace client
