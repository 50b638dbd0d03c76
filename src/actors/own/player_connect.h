#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <vector>

namespace engine {
class Value;
}

namespace client {

class AttackVO;
struct Proto10400119;

// The own player's requests to the scene server. They go through the `PlayerProxy`, which takes the answers: before
// the first entry into the game world nothing is sent.
struct PlayerConnect {
  // ---- moving

  static void sPlayerMove(const std::vector<glm::vec2>& pointArr, float toward);
  static void sPlayerDirection(float dir);
  static void sPlayerJump(int jumpId, int jumpStep, glm::vec2 endPos);  // also plays the jump at once
  static void sPlayerBlockPoint(const engine::Value& table);  // frees a stuck player: "type", "pixel_x", "pixel_y"

  // ---- fighting

  static void sPlayerAttack(const AttackVO& data);  // sets the attack lock
  static void AskRushing(int64_t targetID, glm::vec2 pos);
  static void sThingPosition(const Proto10400119& request);
  static void sUseMedicine(int type, int index);
  static void sPlayerRevive(const engine::Value& table);  // "reliveType", "itemId"
  static void sMainSkillList();
  static void sMainAllSkillList();
  static void sSkillIndex(int index);

  // ---- collecting, and the rest

  static void sCollectPrepare(int64_t id);
  static void sCollectAction();
  static void sCollectInterrupt();
  static void sPlayerCollect(int64_t id);
  static void pickUp(int64_t id);
  static void NoTipToday(int flag);
  static void sBeautyModelComplete();
};

}  // namespace client
