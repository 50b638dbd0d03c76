#include "ui/buttons/activity_icon.h"

#include <algorithm>

#include "engine/classes/class.h"
#include "engine/ui/widgets/raised.h"
#include "ui/ui_create.h"

namespace client {

void ActivityIcon::setNumData(int num) {
  count_ = num;
  if (!badge_) {
    badge_ = &UICreate::createUISprite(node(), "numBg", 23, 23);
    badge_->setSize(25, 25);
    badge_->setDepth(1);
    numLabel_ = &UICreate::createLabel(node(), "", 22, 23, 100, 30, 20);
    numLabel_->setOverflow(Label::Overflow::shrink);
    numLabel_->alignment = Label::Alignment::center;
    numLabel_->setPivot(Pivot::center);
    numLabel_->node().setPosition({22, 23, 0});
    numLabel_->setDepth(2);
    numLabel_->setSize(20, 20);
    own(badge_->node());
    own(numLabel_->node());
  }
  constexpr int most = 99;  // two digits fit
  numLabel_->setText(std::to_string(std::min(num, most)));
  badge_->node().setActive(num > 0);
  numLabel_->node().setActive(num > 0);
}

void ActivityIcon::clean() {
  if (badge_) badge_->node().destroy();
  if (numLabel_) numLabel_->node().destroy();
  badge_ = nullptr;
  numLabel_ = nullptr;
}

void ActivityIcon::setBadgeDepth(int d) {
  if (badge_) badge_->setDepth(d);
  if (numLabel_) numLabel_->setDepth(raised(d));
}

void describe(Class<ActivityIcon> c) { c.base<Component>(); }

}  // namespace client
