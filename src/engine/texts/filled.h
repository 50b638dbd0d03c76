#pragma once
#include <initializer_list>
#include <string>
#include <string_view>

namespace engine {

// `filled("{0} hits {1}", {hero, foe})`: each mark is replaced by the value of its number, counted from `first`. Marks
// without a value stay, and so do marks inside values.
std::string filled(std::string_view text, std::initializer_list<std::string_view> values, size_t first = 0);

}  // namespace engine
