#pragma once

namespace client {

// Makes the classes of the world known by name, to scripts and templates.
void addWorldClasses();

}  // namespace client
