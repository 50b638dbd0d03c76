#pragma once
#include <filesystem>
#include <glm/vec2.hpp>
#include <map>
#include <vector>

#include "paths/map_data.h"

namespace client {

// What the game server takes from the tables and maps that it shares with the client.
struct GameRules {
  explicit GameRules(const std::filesystem::path& content);

  struct Place {
    int id;  // of the kind of monster that lives there, or of the scene behind an exit
    glm::vec2 point;
  };
  struct Scene {
    bool isFree(glm::vec2 point) const;
    bool isFree(glm::vec2 from, glm::vec2 to) const;

    MapData map;
    glm::vec2 entrance;
    std::vector<Place> exits, monsters;
    bool isDungeon;
  };
  struct Monster {
    int life, skill, damage, drop;
  };
  struct Skill {
    float distance, radius;
    int damage;
  };

  std::map<int, Scene> scenes;
  std::map<int, Monster> monsters;
  std::map<int, Skill> skills;  // of players
};

}  // namespace client
