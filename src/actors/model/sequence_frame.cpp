#include "actors/model/sequence_frame.h"

#include "engine/classes/class.h"
#include "engine/frame/time.h"
#include "engine/scenes/node.h"
#include "engine/space/renderer.h"

namespace client {

void SequenceFrame::play(const std::string& name) {
  if (auto found = animationDic.find(name); found != animationDic.end()) curRow = found->second;
}

void SequenceFrame::onStart() {
  if (const auto* renderer = mat ? nullptr : node().get<Renderer>()) mat = share(renderer->material());
  if (mat) mat->tiling() = {.scale = 1.0f / glm::vec2(columns(), rows())};
}

void SequenceFrame::onFrame() {
  if (isEnd) return;
  if (shownFor_ >= 1 / float(std::max(fps, 1))) return step();
  shownFor_ += the<Time>().delta;
}

void SequenceFrame::step() {
  shownFor_ = 0;
  if (curCol < columns() - 1) {
    ++curCol;
  } else {
    curCol = 0;
    isEnd = !isLoop;
    if (isEnd) return;
    if (playAll) curRow = curRow < rows() - 1 ? curRow + 1 : 0;
  }
  if (mat) mat->tiling().offset = glm::vec2(curCol, curRow) / glm::vec2(columns(), rows());
}

// For templates.
void describe(Class<SequenceFrame> c) {
  using Self = SequenceFrame;
  c.base<Component>()
      .field<&Self::rowCount>("rowCount")
      .field<&Self::colCount>("colCount")
      .field<&Self::fps>("fps")
      .field<&Self::isLoop>("isLoop")
      .field<&Self::playAll>("playAll")
      .field<&Self::animationDic>("animationDic")
      .method<&Self::play>("play");
}

}  // namespace client
