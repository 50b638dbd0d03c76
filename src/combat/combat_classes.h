#pragma once

namespace client {

// Makes the classes of fights and effects known by name, to scripts and templates.
void addCombatClasses();

}  // namespace client
