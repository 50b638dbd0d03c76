#include "core/scripts/ui_ref_root.h"

#include "engine/classes/class.h"
#include "engine/scenes/node.h"

namespace client {

UIRefRoot* UIRefRoot::ofWindow(const Node* node) {
  UIRefRoot* window = nullptr;
  while (auto* root = node ? node->getAbove<UIRefRoot>() : nullptr) {
    window = root;
    if (!root->node().name.ends_with("Panel")) break;
    node = root->node().parent();
  }
  return window;
}

void describe(Class<UIRefRoot> c) { c.base<Component>().field<&UIRefRoot::Objects>("Objects"); }

}  // namespace client
