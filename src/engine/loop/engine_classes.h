#pragma once

namespace engine {

// Makes the classes of the engine known by name, to scripts and templates.
void addEngineClasses();

}  // namespace engine
