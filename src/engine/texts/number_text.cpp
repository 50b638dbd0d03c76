#include "engine/texts/number_text.h"

#include <cmath>
#include <iterator>

namespace engine {

std::string numberText(double number) {
  if (number == 0) return "0";
  double size = std::abs(number);
  auto format = size >= 1e-5 && size < 1e15 ? std::chars_format::fixed : std::chars_format::scientific;
  char text[32];
  return {text, std::to_chars(text, std::end(text), number, format).ptr};
}

}  // namespace engine
