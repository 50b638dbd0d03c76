#pragma once
#include <string>

namespace client {

// A sound that was asked for, with all that is needed to play it.
struct AudioVo {
  std::string fileName = {};  // or the id, when it was asked for by its id
  bool isScene = false;       // on the music's item
  int level = 0;              // see AudioUtil
  bool isBeginScene = false;  // asked for by the name of its file
  float px = 0, py = 0;       // the place in the scene; none when either is 0
  float maxDistance = 0;
  float speed = 1;
  float delay_time = 0;   // seconds
  std::string path = {};  // the URL of its package
  double askedAt = 0;     // seconds of the clock

  bool isLasting() const { return isScene || level <= 2; }                   // music and ambient sounds
  bool isMusic() const { return isScene && (level == 1 || !isBeginScene); }  // else a looping effect in its place
};

}  // namespace client
