#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <string>
#include <vector>

#include "engine/objects/shared.h"
#include "engine/values/json.h"

namespace client {

class AnimalPlayer;

// How far a skill moves somebody, in how many seconds, and after how many.
struct SkillMove {
  float distance = 0, duration = 0, delay = 0;
};

// One attack, on its way from a request or a notice to the actors and effects that show it. It may outlive its actors.
// An empty text stands for none.
class AttackVO : public Record {
 public:
  // What becomes of the attacker's body.
  enum Hide {
    staysShown,
    rushesUnseen,  // hidden while the cast effect plays, at whose end it rushes to `targetPoint`
    hiddenAtHit,
  };

  int64_t targetsOne() const { return targets.empty() ? 0 : targets.front(); }
  bool aimsAt(int64_t id) const;
  bool aimsAtRole() const;    // whether the own role is a target
  bool isAttackRole() const;  // the own role attacks or is attacked
  bool isShielded() const;    // the player's settings hide the effects of its attacker

  // ---- who does what to whom

  int skillId = 0;
  int skillIdx = 0;     // its slot
  int attack_step = 0;  // of the combo; also the variant of the action
  int skillLvl = 0;
  static constexpr int ofTalisman = 1;
  int otherSkill = 0;  // where a wing's skill comes from, such as `ofTalisman`
  int64_t attackId = 0, targetId = 0;
  std::vector<int64_t> targets;
  glm::vec2 targetPoint{0};
  float add_time = 0;  // seconds more for the cast effect
  Ref<AnimalPlayer> attackPlayer;
  Ref<AnimalPlayer> targetPlayer;  // the main target; while the hits are shown, each target in turn

  // ---- from the skill's row

  std::string skillName, skillType;
  float attackDis = 0, range = 0;
  bool isMulit = false, isPoint = false, no_object_limit = false;
  int action = 2;
  int hide = staysShown;
  bool sky_hit = false;
  SkillMove hit_for, hit_back;  // how the hit moves the attacker, and its targets

  std::string action_effect;       // plays with the action
  bool effect_target_pos = false;  // whether `action_effect` plays at the target
  int effect_id = 0;               // plays at the hit frame
  int effect_position = 0;
  float effect_scale = 1;
  bool isFire = false;  // whether the effect `effect_id` is a projectile …
  float move_speed = 0;
  float effect_attack_timing = 0;  // … or the targets are hit so many seconds later
  std::string injury_effect;       // plays on each target

  float shake_time = 0, shakeStrength = 0.5f;
  bool force_shake = false;  // also shakes the camera for attacks of others
  Json cameraPullArgs;       // a list, or null
  int fov_type = 0;
  float fov_delay = 0, fov_val = 0, fov_step = 0, fov_restortime = 0;
  float timescale_val = 0, timescale_delay = 0, timescale_time = 0;
};

}  // namespace client
