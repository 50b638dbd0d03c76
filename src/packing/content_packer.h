#pragma once
#include <string>

namespace client {

// Packs a game's content into asset packages, which take the place of all that are below the root:
//
//   Lua/Game/System/Main.lua            a script in lua/game.ab, and so for each folder below Lua
//   ArtResources/Shader/gray.shader     in artresources/shader/shader.ab, with all shaders
//   UI/Atlases/common.png, common.atlas in ui/atlases/common.ab, like all files of one name
//
// A package needs those to whose paths its templates, atlases and fonts refer. The files of a second folder take the
// place of those with the same names. Hidden files and editors' backups are left out. Throws a sentence that names the
// file at fault.
void writePackages(const std::string& content, const std::string& resourceRoot, const std::string& newer = {});

// Like `writePackages`, but writes nothing and gives false when the content has not changed since the last time.
bool packContent(const std::string& content, const std::string& resourceRoot, const std::string& newer = {});

// Throws a ScriptError with the file and line of each script that no client could run.
void checkScripts(const std::string& content);

}  // namespace client
