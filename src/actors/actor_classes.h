#pragma once

namespace client {

// Makes the classes of the actors known by name, to scripts and templates.
void addActorClasses();

}  // namespace client
