#include "engine/tween/between_values.h"

#include <cmath>
#include <stdexcept>

#include "engine/texts/utf8.h"

namespace engine {
namespace {

double mix(double from, double to, float part) { return from * (1 - double(part)) + to * double(part); }

double numberIn(const Value& value) {
  auto number = value.toNumber();
  if (!number) throw std::invalid_argument(value.inWords() + " is no number");
  return *number;
}

// A list as what it stands for beside a point, a colour or a rectangle, whose numbers have names.
Value named(const Value& value, const Value& other) {
  const auto numbers = value.toList().value_or(Value::List());
  if (numbers.empty() || !other.toList().value_or(Value::List()).empty()) return value;
  Table table;
  for (const char* name : {"x", "y", "z", "w", "width", "height", "r", "g", "b", "a"}) {
    if (table.size() < numbers.size() && !other[name].isNone()) table[name] = numbers[table.size()];
  }
  return table;
}

std::string written(const std::u32string& from, const std::u32string& to, float part) {
  const auto length = size_t(std::round(mix(double(from.size()), double(to.size()), part)));
  const auto done = size_t(std::round(double(to.size()) * double(part)));
  std::u32string text = to.substr(0, done);
  if (length > done && done < from.size()) text += from.substr(done, length - done);
  return toUtf8(text);
}

}  // namespace

std::function<Value(float part)> betweenValues(const Value& start, const Value& end) {
  // Also for texts: a label counts up from its own.
  if (const auto from = start.toNumber(), to = end.toNumber(); from && to) {
    return [from = *from, to = *to](float part) { return mix(from, to, part); };
  }
  if (auto* first = start.get<std::string>(), *last = end.get<std::string>(); first && last) {
    return [from = toCharacters(*first), to = toCharacters(*last)](float part) { return written(from, to, part); };
  }
  const Value from = named(start, end), to = named(end, start);
  struct Way {
    std::string key;  // none in a list
    double from, to;
  };
  std::vector<Way> ways;
  const size_t length = to.toList().value_or(Value::List()).size();
  for (size_t i = 0; i < length; ++i) ways.push_back({"", numberIn(from[i]), numberIn(to[i])});
  if (length == 0) {
    for (auto& [key, value] : to.toTable().value_or(Table()))
      ways.push_back({key, numberIn(from[key]), numberIn(value)});
  }
  if (ways.empty()) {
    throw std::invalid_argument((to.toNumber() ? from : to).inWords() + " has no numbers that could change");
  }
  return [ways = std::move(ways), length](float part) -> Value {
    if (length > 0) {
      Value::List list;
      for (auto& way : ways) list.push_back(mix(way.from, way.to, part));
      return list;
    }
    Table table;
    for (auto& way : ways) table[way.key] = mix(way.from, way.to, part);
    return table;
  };
}

}  // namespace engine
