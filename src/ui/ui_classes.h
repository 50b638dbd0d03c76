#pragma once

namespace client {

// Makes the classes of the windows and widgets known by name, to scripts and templates.
void addUiClasses();

}  // namespace client
