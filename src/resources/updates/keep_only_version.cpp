#include "resources/updates/keep_only_version.h"

#include <filesystem>

#include "engine/files/files.h"

namespace client {

// First the file and then the note: whatever ends the client in between, they never disagree.
void keepOnlyVersion(const std::string& file, int64_t version) {
  std::string note = file + ".version", wanted = std::to_string(version);
  if (std::filesystem::exists(note) && readFile(note) == wanted) return;
  std::filesystem::remove(file);
  writeFile(note, wanted);
}

}  // namespace client
