#pragma once
#include <algorithm>
#include <glm/vec3.hpp>
#include <optional>
#include <string>
#include <vector>

#include "combat/skills/base_skill.h"
#include "engine/values/json.h"

namespace client {

// A column with one value for each step of a combo.
template <class T>
struct PerStep {
  explicit operator bool() const { return present; }
  // Steps count from 1, and 0 is the first too. A step that the column doesn't have reads as `otherwise`.
  T at(int step, T otherwise = {}) const {
    size_t index = size_t(std::max(step, 1) - 1);
    return index < values.size() ? T(values[index]) : otherwise;
  }

  bool present = false;
  std::vector<T> values;
};

// A skill's row, with members named after its columns. Columns that the row leaves out read as 0, empty or false.
struct SkillRow {
  SkillRow() = default;
  SkillRow(int skillId, const Json& row);

  // ---- choosing and aiming

  // None where the farthest is 0. Where the table has only the farthest, the nearest is `attackDis`.
  std::optional<RushRange> rushRange(int step, float attackDis) const;
  float lastTime(int step) const;  // seconds until the next attack

  bool exists = false;
  int id = 0;
  std::string name;
  std::string type;
  float distance = 0;
  bool need_target = false;
  int aoeType = 0;         // SkillConst::AT_…
  float areaRadius = 0;    // "radius" and
  float castDistance = 0;  // "distance" of its first "use_cond"
  bool no_object_limit = false;

  // ---- playing

  std::optional<int> actionState;
  std::string actionEffect;
  PerStep<bool> effect_target_pos;
  PerStep<float> action_attack_timing;
  std::string injuryEffect;  // the first of the column
  PerStep<int> effect_id;
  PerStep<int> effect_position;
  float move_speed = 0;  // of its projectile, if it has one
  bool pullBack = false;
  int hide = 0;
  PerStep<bool> sky_hit;
  PerStep<glm::vec3> hit_for, hit_back;

  // ---- the camera

  bool force_shake = false;
  PerStep<float> shake_time;
  PerStep<float> shakeStrength;  // the first of each "shake_gapPos"
  PerStep<int> fov_type;
  PerStep<float> fov_delay, fov_val, fov_step, fov_restortime;
  PerStep<float> timescale_val, timescale_delay, timescale_time;
  Json camera_pull_args;  // a list, or null

 private:
  int stepFor(int step) const;

  PerStep<RushRange> rushRanges_;
  float farthestRush_ = 0;  // when the table has no nearest distance
  PerStep<float> lastTimes_;
};

}  // namespace client
