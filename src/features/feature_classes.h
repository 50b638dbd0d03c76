#pragma once

namespace client {

// Makes the classes of the features known by name, to scripts and templates.
void addFeatureClasses();

}  // namespace client
