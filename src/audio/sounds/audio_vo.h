#pragma once
#include <string>

namespace client {

// What was asked for when a sound is played.
struct AudioVo {
  std::string fileName = {};  // or its id, when it was asked for by that
  bool isScene = false;       // music
  int level = 0;              // see AudioUtil
  bool isBeginScene = false;  // asked for by the name of its file
  float px = 0, py = 0;       // it has a place when neither is 0
  float maxDistance = 0;
  float speed = 1;
  float delay_time = 0;   // seconds
  std::string path = {};  // the URL of its package
};

}  // namespace client
