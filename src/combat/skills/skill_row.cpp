#include "combat/skills/skill_row.h"

#include "combat/skills/skill_util.h"
#include "core/tables/cells.h"

namespace client {
namespace {

bool isOne(const Json& cell) { return cell.toText() == "1"; }
float firstFloatIn(const Json& list) { return floatIn(list[0]); }
// Only a list: `tripleIn` would also take a map.
glm::vec3 vectorIn(const Json& list) { return {floatIn(list[0]), floatIn(list[1]), floatIn(list[2])}; }
RushRange rushRangeIn(const Json& pair) { return {floatIn(pair[0]), floatIn(pair[1])}; }

template <class T>
PerStep<T> perStep(const Json& column, T (*read)(const Json&)) {
  PerStep<T> steps;
  steps.present = !column.isNull();
  for (const Json& cell : column.items()) steps.values.push_back(read(cell));
  return steps;
}

}  // namespace

SkillRow::SkillRow(int skillId, const Json& row) : exists(true), id(skillId) {
  name = row["name"].toText();
  type = row["type"].toText();
  distance = floatIn(row["distance"]);
  need_target = isOne(row["need_target"]);
  aoeType = intIn(row["aoeType"]);
  const Json& condition = row["detail"][0]["use_cond"];
  areaRadius = floatIn(condition["radius"]);
  castDistance = floatIn(condition["distance"]);
  no_object_limit = !row["no_object_limit"].isNull();
  lastTimes_ = perStep(row["last_time"], floatIn);

  const Json& rush = row["onrushRange"];
  if (rush.isList()) {
    rushRanges_ = perStep(rush[0].isList() ? rush : Json::list({rush}), rushRangeIn);
  } else {
    farthestRush_ = floatIn(rush);
  }

  if (!row["actionState"].isNull()) actionState = intIn(row["actionState"]);
  actionEffect = row["actionEffect"].toText();
  effect_target_pos = perStep(row["effect_target_pos"], isOne);
  action_attack_timing = perStep(row["action_attack_timing"], floatIn);
  injuryEffect = row["injuryEffect"][0].toText();
  effect_id = perStep(row["effect_id"], intIn);
  effect_position = perStep(row["effect_position"], intIn);
  move_speed = floatIn(row["move_speed"]);
  pullBack = intIn(row["pullBack"]) == 1;
  hide = intIn(row["hide"]);
  sky_hit = perStep(row["sky_hit"], isOne);
  hit_for = perStep(row["hit_for"], vectorIn);
  if (hit_for) hit_back = perStep(row["hit_back"], vectorIn);

  force_shake = !row["force_shake"].isNull();
  shake_time = perStep(row["shake_time"], floatIn);
  shakeStrength = perStep(row["shake_gapPos"], firstFloatIn);
  fov_type = perStep(row["fov_type"], intIn);
  fov_delay = perStep(row["fov_delay"], floatIn);
  fov_val = perStep(row["fov_val"], floatIn);
  fov_step = perStep(row["fov_step"], floatIn);
  fov_restortime = perStep(row["fov_restortime"], floatIn);
  timescale_val = perStep(row["timescale_val"], floatIn);
  timescale_delay = perStep(row["timescale_delay"], floatIn);
  timescale_time = perStep(row["timescale_time"], floatIn);
  if (row["camera_pull_args"].isList()) camera_pull_args = row["camera_pull_args"];
}

// Only base skills rush and last differently from step to step.
int SkillRow::stepFor(int step) const { return SkillUtil::isBase(id) ? step : 1; }

std::optional<RushRange> SkillRow::rushRange(int step, float attackDis) const {
  const RushRange range = rushRanges_ ? rushRanges_.at(stepFor(step)) : RushRange{attackDis, farthestRush_};
  return range.farthest == 0 ? std::nullopt : std::optional(range);
}

float SkillRow::lastTime(int step) const { return lastTimes_.at(stepFor(step)); }

}  // namespace client
