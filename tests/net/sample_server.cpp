/*
 * Sends single requests straight to the sample's Adventure, without a network, and compares the
 * error code in the reply. One walk is allowed; the others, and the requests for a skill, a scene,
 * a script and a drop, must each be refused with their own code.
 */
#include <gtest/gtest.h>

#include <cstring>

#include "messages/core/combat.h"
#include "messages/core/dungeon.h"
#include "messages/core/movement.h"
#include "messages/service04/scene_entry.h"
#include "net/proto/proto_factory.h"
#include "sample/servers/adventure.h"
#include "sample_folder.h"

using namespace client;

// The sample's story only shows what the server allows. The player stands at (5, 5) on the meadow.
TEST(SampleServer, RefusesWhatNoPlayerCouldDo) {
  const GameRules rules(sampleFolder / "content");
  auto errorOf = [&]<class Request>(const Request& request) {
    // Each request meets a new Adventure, so the player is back at the start and no earlier
    // request counts.
    const std::string frames = Adventure(rules).take(Request::protoClass.id(), ProtoFactory::serialize(request));
    int32_t head[3]{0, 0, 1};  // no answer is no success
    // The code is the third number, after length and id. A shorter reply leaves the 1 in place.
    std::memcpy(head, frames.data(), std::min(frames.size(), sizeof head));
    return head[2];
  };
  auto walk = [&](ProtoCoord first, ProtoCoord second) { return errorOf(Proto10400109{.step_list = {first, second}}); };
  EXPECT_EQ(walk({6, 6}, {14, 20}), 0) << "to the corner of the rock";
  EXPECT_EQ(walk({6, 6}, {19, 22}), Adventure::badStep) << "through it";
  EXPECT_EQ(walk({15, 5}, {16, 5}), Adventure::badStep) << "from afar";
  // Comparisons with NAN are false, so a test for too great a distance alone would let this step
  // pass.
  EXPECT_EQ(walk({6, 6}, {NAN, 6}), Adventure::badStep);
  EXPECT_EQ(errorOf(Proto10400201{.skill_id = 411109001, .skill_pixel_x = 22}), Adventure::outOfReach);
  EXPECT_EQ(errorOf(Proto10400110{.scene_id = 1002}), Adventure::outOfReach);
  EXPECT_EQ(errorOf(Proto10400901{.script_sort = 1002}), Adventure::notThere);
  EXPECT_EQ(errorOf(Proto10400002{.drop_id = 7}), Adventure::notThere);
}
