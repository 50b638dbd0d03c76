#pragma once

namespace engine {

// Lets templates and scripts use the classes of the user interface.
void addUiClasses();

}  // namespace engine
