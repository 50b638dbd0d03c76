#include "engine/ui/lists/grid.h"

#include <algorithm>
#include <glm/vec2.hpp>

#include "engine/classes/class.h"
#include "engine/values/value_forms.h"

namespace engine {

void Grid::arrange(const std::vector<Node*>& children) {
  if (children.empty()) return;
  int count = int(children.size()), perLine = maxPerLine > 0 ? maxPerLine : count;
  glm::vec2 last(std::min(count, perLine) - 1, (count - 1) / perLine);  // column and row
  if (arrangement == Arrangement::vertical) std::swap(last.x, last.y);
  glm::vec2 place = placeOf(pivot);
  float left = -last.x * cellWidth * place.x, top = last.y * cellHeight * (1 - place.y);
  for (int i = 0; i < count; ++i) {
    int column = i % perLine, row = i / perLine;
    if (arrangement == Arrangement::vertical) std::swap(column, row);
    moveTo(*children[i], left + float(column) * cellWidth, top - float(row) * cellHeight);
  }
}

void describe(Class<Grid> c) {
  c.base<ChildLayout>()
      .field<&Grid::arrangement>("arrangement")
      .field<&Grid::pivot>("pivot")
      .field<&Grid::maxPerLine>("maxPerLine")
      .field<&Grid::cellWidth>("cellWidth")
      .field<&Grid::cellHeight>("cellHeight")
      .enumeration<Grid::Arrangement>("Arrangement");
}

}  // namespace engine
