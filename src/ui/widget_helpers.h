#pragma once
#include "engine/objects/callback.h"

namespace engine {
class Node;
class Panel;
}  // namespace engine

namespace client {

struct Util;

Panel* topPanelOfWindow(const Node* node);  // the panel that is drawn last in the window of `node`, or null
void addClick(Node* node, Callback<void()> clicked);

void describeWidgetHelpers(Class<Util> c);  // gives these functions to the scripts' Util

}  // namespace client
