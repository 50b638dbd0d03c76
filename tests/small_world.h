#pragma once
#include <gtest/gtest.h>

#include <glm/vec2.hpp>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "core/environment/resource_type.h"
#include "engine/values/value.h"
#include "net/proto/proto_factory.h"
#include "sample/packages/map_file.h"
#include "sample/servers/game_server.h"
#include "tests/stepping.h"
#include "tests/temporary_folder.h"

namespace client {

class AnData;
class AnimalPlayer;
class RoleData;
class RolePlayer;
class UsData;
class UserPlayer;

// A client in the game world: real scripts, real packages, a real socket. The own player stands on flat ground at
// `start`, and the camera follows it. What is within 3 units of it is in view, `farAway` is not.
//
//   content[table("bodily")] = R"({"wolf": {"size": [1, 2, 1]}})";
//   enter("function AnimalModel.OnLoad(animal) note('loaded', animal.data.roleId) end");
//   addMonster(7, start + glm::vec2(1, 0));
//   settle();
//   EXPECT_EQ(notes(), "loaded 7;");
class SmallWorld : public testing::Test {
 protected:
  static constexpr int sceneId = 10100;
  static constexpr int64_t ownId = 1;
  static constexpr glm::vec2 start{21, 21}, farAway{55, 55};
  static constexpr float groundY = 1;

  SmallWorld();

  // ---- before `enter`

  // The game's files by path. There are the models "Role/10001", "Monster/wolf", the default ones of monsters and NPCs,
  // the effect "spark", and empty tables.
  std::map<std::string, std::string> content;
  static std::string table(const std::string& name) { return "Lua/Config/" + name + ".json"; }
  static std::string model(const std::string& path) { return "ArtResources/Prefabs/" + path + ".prefab"; }
  static std::string effect(const std::string& path) { return model("FX/" + path); }
  // A template with "root/name" and "root/hand". Actions that don't loop take 0.6 s and end with "OnExitAnimation";
  // an attack has "OnAttack" after 0.3 s.
  static std::string body();
  static std::string flatScene();  // as "ArtResources/Scene/field.scene" has it
  // Gives a scene a row in the table "scene", the 3D scene "field" and `map`, as far as it has none. The own role's
  // scene gets that by itself.
  void addScene(int id);
  static void addScreen();  // the user interface's root, through which taps reach the world

  sample::MapPicture map;  // 30 × 30 free cells of 2 units
  std::shared_ptr<RoleData> role;

  // The script comes after empty tables for all hooks, and `note(...)`. `listen(name)` notes a notification.
  void enter(const std::string& script = {});

  // ---- in the world

  static RolePlayer& player();
  static std::shared_ptr<AnData> monsterData(int64_t id, glm::vec2 point);  // a wolf with 100 of 100 hit points
  static std::shared_ptr<UsData> userData(int64_t id, glm::vec2 point);
  static AnimalPlayer& addMonster(int64_t id, glm::vec2 point);
  static UserPlayer& addUser(int64_t id, glm::vec2 point);

  void useAnotherResourceRoot();  // in the usual one the URL loader ignores the packages in "effects"

  void changeScene(int id);  // begins it, as the scripts do
  static void arrive();      // until the scene has loaded and the world has told so
  static void tap(glm::vec2 point, float height = 0);

  static void ticks(int count);  // frames of exactly one fixed step
  static void settle();          // until culling has looked at everything, and all loads have ended
  static void finishLoads();

  static Value lua(const std::string& code,
                   const Value::List& arguments = {});  // its first result; `...` are the arguments
  static std::string notes();                           // since the last call: "loaded 7;gone 7;"
  static int holders(const std::string& path, ResourceType type = ResourceType::Model);  // of an asset
  static glm::vec2 onScreen(glm::vec2 point, float height = 0);

  // ---- the server

  template <ProtoStruct T>
  void push(const T& message, int errorCode = 0) {  // returns when the client has handled it
    push(T::protoClass.id(), ProtoFactory::serialize(message), errorCode);
  }
  void push(int id, const std::string& body, int errorCode = 0);
  std::vector<GameServer::Request> requests();  // all that the client has sent since the last call, but heartbeats
  template <ProtoStruct T>
  std::vector<T> requests() {  // the same, of which only those of a class are kept
    std::vector<T> wanted;
    for (auto& each : requests()) {
      if (each.id == T::protoClass.id()) wanted.push_back(ProtoFactory::deserialize<T>(each.body));
    }
    return wanted;
  }

  TemporaryFolder folder;
  GameServer server;
  Stepped stepped;

 private:
  void install(const std::string& script);
  void connect();
};

}  // namespace client
