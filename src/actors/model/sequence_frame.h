#pragma once
#include <map>
#include <memory>
#include <string>

#include "engine/scenes/component.h"

namespace engine {
class Material;
}

namespace client {

// Shows the pictures of a texture sheet one after the other, along a row.
class SequenceFrame : public Component {
 public:
  void play(const std::string& name);  // goes to the row of that name, if there is one

  int rowCount = 3, colCount = 4;  // less than 1 count as 1
  int fps = 3;
  bool isLoop = true;
  bool playAll = false;           // at the end of a row it goes on with the next
  std::shared_ptr<Material> mat;  // the renderer's material when none is given
  std::map<std::string, int> animationDic;

  int curRow = 0, curCol = 0;
  bool isEnd = false;

  void onStart() override;
  void onFrame() override;

 private:
  void step();
  int rows() const { return std::max(rowCount, 1); }
  int columns() const { return std::max(colCount, 1); }

  float shownFor_ = 0;  // for how many seconds the present picture has been shown
};
void describe(Class<SequenceFrame> c);

}  // namespace client
