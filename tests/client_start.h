// The pieces of a client's start, for tests and benchmarks that do without the boot and the login.
#pragma once
#include <map>
#include <string>

#include "tests/temporary_folder.h"

namespace engine {
class Camera;
}

namespace client {

using GameFiles = std::map<std::string, std::string>;  // the bytes by path

// Scripts will see all classes from their start, also those that otherwise appear after the login.
void listAllScriptClasses();

// Packs a game into the folder, and readies a client for it up to the start of the scripts. The files are added to what
// is in the folder's "content".
void installGame(const GameFiles& files, const TemporaryFolder& folder);

Camera& addCameraRig();

}  // namespace client
