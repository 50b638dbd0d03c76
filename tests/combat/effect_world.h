#pragma once
#include <glm/gtc/epsilon.hpp>

#include "combat/effects/effect_manager.h"
#include "engine/scenes/scenes.h"
#include "tests/combat/arena.h"
#include "ui/data_utils.h"

namespace client {

// The arena with effects, and the wolves 7 and 8.
class EffectWorld : public Arena {
 protected:
  static constexpr glm::vec2 here = near, there = start + glm::vec2(-2, 1);  // of 7 and 8
  static glm::vec3 onGround(glm::vec2 point) { return {point.x, groundY - 0.03f, point.y}; }

  void addEffects(std::initializer_list<const char*> names, const std::string& prefab = "{}") {
    for (const char* name : names) content[effect(std::string("fight/") + name)] = prefab;
  }
  void enter(const std::string& script = {}) {
    Arena::enter(script);
    addWolves();
  }
  static void addWolves() {
    addMonster(7, here);
    addMonster(8, there);
    settle();
  }

  static EffectManager& effects() { return the<EffectManager>(); }
  static AnimalPlayer* wolf(int64_t id) { return the<ThingUtil>().get<AnimalPlayer>(id); }
  static std::shared_ptr<AttackVO> attackOn8() {  // by 7
    auto vo = std::make_shared<AttackVO>();
    vo->attackId = 7;
    vo->attackPlayer = wolf(7);
    vo->targets = {8};
    vo->targetPlayer = wolf(8);
    return vo;
  }

  // The nodes of this name, wherever they hang.
  static std::vector<Node*> shown(std::string_view name) { return named(name, false); }
  static std::vector<Node*> named(std::string_view name, bool alsoOff = true) {
    std::vector<Node*> found;
    auto visit = [&](auto& self, Node& node) -> void {
      if (node.name == name && (alsoOff || node.activeInHierarchy())) found.push_back(&node);
      for (auto& child : node.children()) self(self, *child);
    };
    for (auto& root : the<Scenes>().roots()) visit(visit, *root);
    if (const auto& own = the<GlobalVar>().player) std::erase(found, own->avatar());  // it is named "1"
    return found;
  }
  static Node& only(std::string_view name) {
    const auto found = shown(name);
    if (found.size() != 1) throw std::runtime_error(fmt::format("{} of \"{}\" are shown", found.size(), name));
    return *found.front();
  }
  // For how many more ticks one is shown.
  static int ticksShown(std::string_view name) {
    int count = 0;
    for (ticks(1); !shown(name).empty() && count < 200; ticks(1)) ++count;
    return count;
  }
  static testing::AssertionResult isAt(const Node& node, glm::vec3 place) { return isAt(node.worldPosition(), place); }
  static testing::AssertionResult isAt(glm::vec3 is, glm::vec3 place) {
    if (glm::all(glm::epsilonEqual(is, place, 0.001f))) return testing::AssertionSuccess();
    return testing::AssertionFailure() << fmt::format("it is at {}, {}, {}", is.x, is.y, is.z);
  }
  static bool isTurned(const Node& node, glm::quat by) {
    return std::abs(glm::dot(node.worldRotation(), by)) > 0.9999f;
  }
};

}  // namespace client
