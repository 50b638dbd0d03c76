#pragma once

namespace client {

// Makes the classes of the core known by name, to scripts and templates.
void addCoreClasses();

}  // namespace client
