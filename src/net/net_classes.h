#pragma once

namespace client {

// Makes the classes of the network known by name, to scripts and templates.
void addNetClasses();

}  // namespace client
