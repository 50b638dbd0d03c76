#pragma once
#include <glm/vec2.hpp>

#include "engine/ui/lists/child_layout.h"
#include "engine/ui/widgets/pivot.h"

namespace engine {

// Puts its children in rows and columns that are as large as what they hold.
class TableLayout : public ChildLayout {
 public:
  enum class Direction { down, up };

  int columns = 0;  // 0 for one row
  Direction direction = Direction::down;
  Pivot pivot = Pivot::topLeft;          // the point of the whole table that lies on its node
  Pivot cellAlignment = Pivot::topLeft;  // where a child lies in its cell
  glm::vec2 padding{0};                  // on each side of a cell

 protected:
  void arrange(const std::vector<Node*>& children) override;
};

void describe(Class<TableLayout> c);

}  // namespace engine
