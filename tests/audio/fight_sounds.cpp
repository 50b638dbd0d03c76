#include "actors/own/role_player.h"
#include "asked_sounds.h"
#include "audio/sounds/audio_util.h"
#include "combat/effects/effect_manager.h"
#include "records/fights/attack_vo.h"
#include "records/fights/skill_const.h"
#include "small_world.h"

using namespace client;

namespace {

using FightSounds = SmallWorld;

TEST_F(FightSounds, OnlyOneSkillOfTheOwnPlayerAndOneGroundEffectHaveOne) {
  content[table("sound")] =
      R"({"monster_hurt": {"fileName": "hurt"}, "419010005": {"fileName": "boss"}, "7": {"fileName": "7"}})";
  enter();
  AnimalPlayer* own = &player();
  const std::tuple<AnimalPlayer*, int, const char*, const char*> cases[] = {
      {own, 410000001, "FX_Hit_1", "hurt"},
      {own, 410000002, "FX_Hit_1", ""},
      {own, 410000001, "spark", ""},
      {&addMonster(7, start), 410000001, "FX_Hit_1", ""},
      {nullptr, 410000001, "FX_Hit_1", ""}};
  for (auto [attacker, skill, effect, sound] : cases) {
    const auto attack = std::make_shared<AttackVO>();
    attack->attackPlayer = attacker;
    attack->skillId = skill;
    attack->injury_effect = effect;
    the<EffectManager>().playAll(attack, SkillConst::HIT);
    EXPECT_EQ(takeSound(), sound) << skill << effect;
  }
  AudioUtil::playWorldBossSound("419010005");
  AudioUtil::playWorldBossSound("7");
  EXPECT_EQ(takeSound(), "boss");
}

}  // namespace
