#pragma once
#include <string>

namespace client {

// The folders of models, and the paths of those that a table names. Where the table names none, the path is empty:
// there is nothing to load. That is logged once.
struct AnCategory {
  static constexpr auto Consumption = "Monster";
  static constexpr auto Role = "Role";
  static constexpr auto NPC = "Monster";
  static constexpr auto USER = "Role";
  static constexpr auto MOUNTS = "Monster";
  static constexpr auto WING = "Monster";
  static constexpr auto MONSTER = "Monster";
  static constexpr auto EFFECT = "FX";
  static constexpr auto SCENE_EFFECT = "FX/sceneFX";

  static std::string GetWingModelPath(int wingId);
  static std::string GetPiFengModelPath(int clothId);  // cloak
  static std::string GetTalismanModelPath(int talismanID, int talismanGrade);
  static std::string GetXianQiModelPath(int xianqiId);  // artefact
};

}  // namespace client
