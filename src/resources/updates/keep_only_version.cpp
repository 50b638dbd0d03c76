#include "resources/updates/keep_only_version.h"

#include "engine/device/client_files.h"

namespace client {

// First the file and then the note: whatever ends the client in between, they never disagree.
void keepOnlyVersion(const std::string& file, int64_t version) {
  std::string note = file + ".version", wanted = std::to_string(version);
  const ClientFiles files;
  if (files.exists(note) && files.read(note) == wanted) return;
  files.remove(file);
  files.write(note, wanted);
}

}  // namespace client
