#include "actors/own/walk_reports.h"

#include <glm/geometric.hpp>

#include "actors/living/animal_player.h"

namespace client {
namespace {

std::vector<glm::vec2> pointsAhead(const AnimalPlayer& walker) {
  std::vector<glm::vec2> points{walker.nextPoint()};
  if (!walker.nextPointAry.empty()) points.push_back(walker.nextPointAry.front());
  if (!walker.walkingPath.empty()) points.push_back(walker.walkingPath.front());
  return points;
}

}  // namespace

WalkReports::Report WalkReports::firstLeg(const AnimalPlayer& walker) {
  Report report{pointsAhead(walker)};
  step_ = 3 - int(report.points.size());
  return report;
}

WalkReports::Report WalkReports::nextLeg(const AnimalPlayer& walker, bool hasShadow) {
  const auto& rest = walker.walkingPath;
  if (step_ == due) {
    step_ = 1;
    reachedEnd_ = rest.size() <= 1 && walker.nextPointAry.size() <= 1;
    return {pointsAhead(walker)};
  }
  if (!walker.hasNext() && !reachedEnd_) {
    step_ = 0;
    return {{walker.targetTilePoint, walker.nextPoint()}, true};
  }
  ++step_;
  if (hasShadow && rest.size() >= 2) return {{rest[0], rest[1]}};
  return {};
}

bool WalkReports::isNewStop(glm::vec2 point) {
  const glm::vec2 moved = point - lastStopPoint_;
  if (glm::dot(moved, moved) <= 0.25f * 0.25f) return false;
  lastStopPoint_ = point;
  return true;
}

}  // namespace client
