#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "core/tables/cells.h"
#include "engine/values/json_value.h"

namespace client {

// Copies the values of an item's row into a record. What the row doesn't have stays as it is.
class ItemRow {
 public:
  explicit ItemRow(const Json& row) : row_(row) {}

  template <class Field>
  void copy(std::string_view key, Field& field) const {
    if (const Json& cell = row_[key]; !cell.isNull()) read(cell, field);
  }
  // Gives the record the table's own list or map, not a copy; null when the value is of another kind.
  void share(std::string_view key, Json::Kind kind, Value& field) const {
    if (const Json& cell = row_[key]; !cell.isNull()) field = cell.kind() == kind ? live(cell) : Value();
  }

 private:
  static void read(const Json& cell, int& field) { field = intIn(cell); }
  static void read(const Json& cell, float& field) { field = floatIn(cell); }
  static void read(const Json& cell, std::string& field) { field = cell.toText(); }
  static void read(const Json& cell, std::optional<std::string>& field) { field = cell.toText(); }

  const Json& row_;
};

}  // namespace client
