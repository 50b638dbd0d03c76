#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace client {

// A resource file in an update list: "file,version,size[,flag,loadLvl]".
struct AutoUpdateVo {
  explicit AutoUpdateVo(std::string_view line);
  std::string ToString() const;  // the first three fields

  std::string file;  // its path below the resource root
  int32_t size = 0;  // in bytes
  int32_t version = 0;
  bool isForeground = false;  // needed before the login
  int32_t loadLvl = 1;        // the others come after it, those with the lowest level first
  bool isInlay = false;       // the newest copy that we have is the one that was installed
};

}  // namespace client
