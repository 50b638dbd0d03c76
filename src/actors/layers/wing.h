#pragma once
#include "actors/model/model_widget.h"

namespace client {

// A pair of wings, which gains effects and parts with its level.
class Wing : public ModelWidget {
 public:
  using ModelWidget::ModelWidget;

  void UpdateWing(int wingId, Node* parent, const std::string& hangPointField);
  void showLevel(int wingLvl);  // adds what has come since the last level shown; "UpdateEffect" for the scripts

 private:
  int wingId_ = 0;
  int wingLvl_ = 0;
};

void describe(Class<Wing> c);

}  // namespace client
