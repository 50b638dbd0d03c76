#pragma once
#include "engine/ui/lists/child_layout.h"
#include "engine/ui/widgets/pivot.h"

namespace engine {

// Puts its children in cells of one size.
class Grid : public ChildLayout {
 public:
  enum class Arrangement { horizontal, vertical };

  Arrangement arrangement = Arrangement::horizontal;
  Pivot pivot = Pivot::topLeft;  // the cell that lies on the grid's node
  int maxPerLine = 0;            // 0 for any number
  float cellWidth = 200;
  float cellHeight = 200;

 protected:
  void arrange(const std::vector<Node*>& children) override;
};

void describe(Class<Grid> c);

}  // namespace engine
