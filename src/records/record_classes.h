#pragma once

namespace client {

// Makes the records known by name, to scripts and templates.
void addRecordClasses();

}  // namespace client
