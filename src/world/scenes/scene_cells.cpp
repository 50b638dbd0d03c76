#include "world/scenes/scene_cells.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/texts/split.h"

namespace client {
namespace {

float finiteNumber(const Json& cell, const char* key) {
  const float number = float(cell.toReal().value_or(NAN));
  if (!std::isfinite(number)) throw std::invalid_argument(fmt::format("\"{}\" is no number: {}", key, cell.toJson()));
  return number;
}

}  // namespace

float neededNumber(const Json& row, const char* key) { return finiteNumber(row[key], key); }

int64_t neededId(const Json& cell) {
  const auto id = cell.toInteger();
  if (!id) throw std::invalid_argument("this is no id: " + cell.toJson());
  return *id;
}

float numberOr(const Json& row, const char* key, float otherwise) {
  return row[key].isNull() ? otherwise : neededNumber(row, key);
}

glm::vec3 neededTriple(const Json& row, const char* key) {
  const auto parts = split(row[key].text(), ',');
  if (parts.size() < 3) throw std::invalid_argument(fmt::format("\"{}\" needs three numbers", key));
  return {finiteNumber(parts[0], key), finiteNumber(parts[1], key), finiteNumber(parts[2], key)};
}

glm::vec3 rotationIn(const Json& row) {
  return row["rotation"].isNull() ? glm::vec3(0) : neededTriple(row, "rotation");
}

bool isTriple(const Json& cell) { return cell.text().find(',') != std::string_view::npos; }

}  // namespace client
