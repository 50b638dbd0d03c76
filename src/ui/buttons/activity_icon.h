#pragma once
#include "engine/scenes/node.h"
#include "engine/scenes/self_built.h"
#include "engine/ui/texts/label.h"
#include "engine/ui/widgets/sprite.h"

namespace client {

// A red number at the upper right of an icon.
class ActivityIcon : public SelfBuilt {
 public:
  void setNumData(int num);  // hidden when there is nothing to count
  int Count() const { return count_; }
  void clean();

 protected:
  void setBadgeDepth(int d);

 private:
  Ref<Sprite> badge_;
  Ref<Label> numLabel_;
  int count_ = 0;
};
void describe(Class<ActivityIcon> c);

}  // namespace client
