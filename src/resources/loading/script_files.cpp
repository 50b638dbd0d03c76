#include "resources/loading/script_files.h"

#include "core/environment/client_file.h"
#include "engine/files/files.h"
#include "engine/objects/services.h"

namespace client {

std::string readForScripts(const std::string& path) {
  return path == the<AlbumPicture>().file ? readFile(path) : readFile(clientFile(path));
}

}  // namespace client
