/*
 * Checks what the own player shows and sounds like: attacks with their sound and camera pull, the
 * mount around a jump, and the model once missing resources have come in. The tables, models and
 * role data are filled before the world is entered, and ticks then carry the effects to the
 * moments that are compared.
 */
#include "engine/space/camera.h"
#include "packing/package_writer.h"
#include "records/fights/attack_vo.h"
#include "records/items/equip_vo.h"
#include "records/items/tool_util.h"
#include "records/things/an_const.h"
#include "resources/updates/update_resource_background.h"
#include "tests/actors/own/own_world.h"
#include "tests/asked_sounds.h"
#include "world/camera/camera_rig.h"

using namespace client;

namespace {

using OwnLooks = OwnWorld;

TEST_F(OwnLooks, ItsAttacksAreHeardAndPullTheCamera) {
  content[table("sound")] = R"({"u1_atk_3": {"fileName": "third blow"}, "77": {"fileName": "skill"}})";
  enter("function PlayerModel.Attacked() note('hit') end");
  const Camera& camera = *the<CameraRig>().camera();
  const struct {
    int skillId;
    Json pull;
    const char* sound;
    // The pull with three values, one of them a string, widens the view; the one with two values
    // doesn't. The first sound is found by attack step 3, the other by the skill's id.
    bool pulls;
  } attacks[] = {{411109001, Json::list({0, "6", 10}), "third blow", true}, {77, Json::list({0, 6}), "skill", false}};
  for (const auto& [skillId, pull, sound, pulls] : attacks) {
    const float before = camera.fieldOfView;
    auto vo = std::make_shared<AttackVO>();
    vo->skillId = skillId;
    vo->attack_step = 3;
    vo->action_effect = "spark";
    vo->attackPlayer = &player();
    vo->cameraPullArgs = pull;
    player().attack(vo);
    EXPECT_EQ(takeSound(), sound);
    EXPECT_FALSE(player().CanMove());
    ticks(5);
    EXPECT_EQ(camera.fieldOfView > before + 1, pulls) << skillId;
    // Time for the attack and its pull to end before the next round measures the view anew.
    ticks(25);
  }
  player().attacked(std::make_shared<AttackVO>());
  EXPECT_EQ(notes(), "hit;");
  EXPECT_EQ(player().actionType, AnConst::Wait);
}

TEST_F(OwnLooks, ItMountsAgainASecondAfterItsJump) {
  content[table("scene_effect")] = R"({"10100": [{"type": 1, "px": 23, "py": 21, "radius": 1, "endPos": [31, 21]}]})";
  content[table("common")] = R"({"mount_path": "root/hand"})";
  content[model("Monster/600")] = body();
  role->SetMountData(600, 1);
  enter();
  ASSERT_TRUE(player().isRideOnMount());
  // The way to 24, 21 crosses the jump point at 23, 21, so the player ends at the landing and not
  // at its target.
  walk(at(3));
  EXPECT_EQ(player().currentPoint(), at(10));
  // The mount must still be away 28 ticks after the landing and back by tick 32.
  ticks(28);
  EXPECT_FALSE(player().isRideOnMount());
  ticks(4);
  EXPECT_TRUE(player().isRideOnMount());
}

TEST_F(OwnLooks, ItsModelIsAskedForAgainWhenTheBackgroundUpdateEnds) {
  auto clothes = std::make_shared<EquipVO>();
  clothes->srcCid = "robe";
  role->fashionList[ToolUtil::PART_CLOTH] = clothes;
  enter();
  ASSERT_EQ(player().modelPath(), "Role/10001") << "in place of the missing one";
  // The package is written only after the fallback model is in use. The end of the update, here
  // with nothing to fetch, must make the player ask for the robe again.
  writePackage(folder / "vhResources/artresources/prefabs/role/robe.ab", {{"robe.prefab", body()}});
  the<UpdateResourceBackground>().UpdateBgRes({});
  finishLoads();
  EXPECT_EQ(player().modelPath(), "Role/robe");
}

}  // namespace
