#include "core/tables/json_util.h"

#include <fmt/format.h>

#include <stdexcept>
#include <utility>

#include "engine/texts/number_text.h"

namespace client {
namespace {

const Json& step(const Json& value, std::string_view part) {
  if (!value.isList()) return value[part];
  auto position = numberIn<size_t>(part);
  if (!position || *position >= value.items().size()) {
    throw std::invalid_argument(fmt::format("a list of {} has no \"{}\"", value.items().size(), part));
  }
  return value[*position];
}

const Json& find(const Json& tree, std::string_view path) {
  const Json* value = &tree;
  while (!value->isNull()) {
    size_t dot = path.find('.');
    value = &step(*value, path.substr(0, dot));
    if (dot == path.npos) break;
    path.remove_prefix(dot + 1);
  }
  return *value;
}

template <class Number>
Number checked(std::optional<Number> number, const Json& value, std::string_view path) {
  if (number) return *number;
  throw std::invalid_argument(fmt::format("\"{}\" at \"{}\" is no such number", value.toText(), path));
}

}  // namespace

Json JsonUtil::getMiniObject(const Json& tree, std::string_view path) { return find(tree, path); }

Json JsonUtil::getMiniValue(const Json& value, std::string_view part) { return step(value, part); }

std::optional<std::string> JsonUtil::getString(const Json& tree, std::string_view path) {
  const Json& value = find(tree, path);
  if (value.isNull()) return {};
  return value.toText();
}

int32_t JsonUtil::getInt(const Json& tree, std::string_view path) {
  int64_t number = getInt64(tree, path);
  if (std::in_range<int32_t>(number)) return int32_t(number);
  throw std::invalid_argument(fmt::format("{} at \"{}\" is no 32-bit number", number, path));
}

int64_t JsonUtil::getInt64(const Json& tree, std::string_view path) {
  const Json& value = find(tree, path);
  return value.isNull() ? 0 : checked(value.toInteger(), value, path);
}

float JsonUtil::getFloat(const Json& tree, std::string_view path) {
  const Json& value = find(tree, path);
  return value.isNull() ? 0 : float(checked(value.toReal(), value, path));
}

glm::vec3 JsonUtil::getVector3(const Json& tree, std::string_view path) {
  const Json& list = find(tree, path);
  if (list.items().size() < 3) throw std::invalid_argument(fmt::format("no list of three numbers at \"{}\"", path));
  auto number = [&](int i) { return float(checked(list[i].toReal(), list, path)); };
  return {number(0), number(1), number(2)};
}

}  // namespace client
