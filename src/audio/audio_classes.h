#pragma once

namespace client {

// Makes the classes of sound and voice known by name, to scripts and templates.
void addAudioClasses();

}  // namespace client
