#include "engine/ui/lists/table_layout.h"

#include <algorithm>
#include <numeric>

#include "engine/classes/class.h"
#include "engine/scenes/node.h"
#include "engine/ui/widgets/widget_tree.h"
#include "engine/values/value_forms.h"

namespace engine {

void TableLayout::arrange(const std::vector<Node*>& children) {
  if (children.empty()) return;
  size_t perRow = columns > 0 ? std::min(size_t(columns), children.size()) : children.size();
  std::vector<Bounds> bounds;
  std::vector<float> widths(perRow), heights((children.size() + perRow - 1) / perRow);
  for (size_t i = 0; i < children.size(); ++i) {
    bounds.push_back(boundsBelow(*children[i], node()));
    glm::vec2 size = glm::vec2(bounds[i].size()) + padding * 2.0f;
    widths[i % perRow] = std::max(widths[i % perRow], size.x);
    heights[i / perRow] = std::max(heights[i / perRow], size.y);
  }
  auto endsOf = [](const std::vector<float>& sizes) {
    std::vector<float> ends(sizes.size());
    std::partial_sum(sizes.begin(), sizes.end(), ends.begin());
    return ends;
  };
  std::vector<float> rights = endsOf(widths), ends = endsOf(heights);
  glm::vec2 corner = -placeOf(pivot) * glm::vec2(rights.back(), ends.back());  // the lower left one of the table
  for (size_t i = 0; i < children.size(); ++i) {
    size_t column = i % perRow, row = i / perRow;
    glm::vec2 cell(rights[column] - widths[column],
                   direction == Direction::down ? ends.back() - ends[row] : ends[row] - heights[row]);
    glm::vec2 free = glm::vec2(widths[column], heights[row]) - padding * 2.0f - glm::vec2(bounds[i].size());
    glm::vec2 way = corner + cell + padding + free * placeOf(cellAlignment) - glm::vec2(bounds[i].min());
    moveTo(*children[i], children[i]->position().x + way.x, children[i]->position().y + way.y);
  }
}

void describe(Class<TableLayout> c) {
  c.base<ChildLayout>()
      .field<&TableLayout::columns>("columns")
      .field<&TableLayout::direction>("direction")
      .field<&TableLayout::pivot>("pivot")
      .field<&TableLayout::cellAlignment>("cellAlignment")
      .field<&TableLayout::padding>("padding")
      .enumeration<TableLayout::Direction>("Direction");
}

}  // namespace engine
