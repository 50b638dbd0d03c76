#pragma once
#include <glm/vec2.hpp>
#include <vector>

namespace client {

class AnimalPlayer;

// Which points of its walk the own player tells the server, and when: up to three ahead at the first leg, at the
// fourth, and then at every second one. The server checks them, so the odd cases are part of the protocol.
//
//   leg      1      2   3   4      5   6      7   8
//   points   1 2 3          4 5 6      6 7 8
class WalkReports {
 public:
  struct Report {
    std::vector<glm::vec2> points;  // none: nothing to tell
    bool isClosing = false;         // reports the last leg, whose end no regular report has reached
  };

  void pathChanged() { step_ = due; }  // the next leg reports
  Report firstLeg(const AnimalPlayer& walker);
  Report nextLeg(const AnimalPlayer& walker, bool hasShadow);
  bool isNewStop(glm::vec2 point);  // whether `point` is far enough from the last new stop

 private:
  static constexpr int due = 2;

  int step_ = 0;
  bool reachedEnd_ = false;  // whether the last regular report reached its walk's end; kept for the next walk
  glm::vec2 lastStopPoint_{0};
};

}  // namespace client
