#pragma once

namespace client {

// Makes the classes of the resources known by name, to scripts and templates.
void addResourceClasses();

}  // namespace client
