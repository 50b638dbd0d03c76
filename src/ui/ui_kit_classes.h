#pragma once

namespace client {

// Lets templates use the widgets of the kit.
void addUiKitClasses();

}  // namespace client
