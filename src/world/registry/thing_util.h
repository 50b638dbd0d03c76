#pragma once
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <string_view>

#include "engine/callbacks.h"
#include "engine/objects/object.h"
#include "engine/objects/services.h"
#include "world/registry/thing_map.h"

namespace client {

class AnData;
class AnimalPlayer;
class Beauty;
class BeautyData;
class DropItemData;
class DropItemThing;
class ExitData;
class ExitEffect;
class FlowerCarPlayer;
class JumpEffect;
class NpcPlayer;
class Pet;
class PetData;
class ScData;
class SceneEffect;
class SequenceThing;
class SquenceData;
class ThingData;
class UsData;
class UserPlayer;

// The registry of all that stands in the scene, the<ThingUtil>(). The scripts hear of what comes and goes. An id that
// is unknown, or belongs to an object of another class than an operation needs, changes nothing.
class ThingUtil : public OneOfAKind {
 public:
  void add(ThingPlayer& thing);                       // disposes another object with its id
  void remove(ThingPlayer& thing, bool tellScripts);  // without disposing it
  void removeThing(int64_t roleId, bool tellScripts);
  void removeAll();     // all but the own player
  void clear();         // forgets all, without disposing them
  void endWithWorld();  // disposes what is left, and forgets it

  ThingPlayer* getThingById(int64_t roleId) const { return map_.find(roleId); }
  template <class T>
  T* get(int64_t roleId) const {
    return dynamic_cast<T*>(getThingById(roleId));
  }
  UserPlayer* getUserPlayerById(int64_t roleId) const;
  const ThingMap& things() const { return map_; }

  // ---- each makes the object for a record and adds it; it may be gone again when the scripts have heard of it

  UserPlayer& addUser(std::shared_ptr<UsData> data);
  AnimalPlayer& addAnimal(std::shared_ptr<AnData> data);
  FlowerCarPlayer& addFlowerCar(std::shared_ptr<AnData> data);
  NpcPlayer& addNpc(std::shared_ptr<AnData> data);
  SceneEffect& addEffect(std::shared_ptr<ScData> data);
  JumpEffect& addJumpEffect(std::shared_ptr<ScData> data);
  ExitEffect& addExitEffect(std::shared_ptr<ExitData> data);
  DropItemThing& addDropThing(std::shared_ptr<DropItemData> data);
  SequenceThing& addSquenceEffect(std::shared_ptr<SquenceData> data);
  // A pet or companion that is there already gets the new record.
  Pet& addPet(std::shared_ptr<PetData> data);
  Beauty& addBeauty(std::shared_ptr<BeautyData> data);

  // ---- what the server says of them

  void thingMove(int64_t roleId, const std::vector<glm::vec2>& points, float direction);
  void jumpThing(int64_t roleId, int jumpId, int step, float x, float z);
  void cancelSkill(int64_t roleId, int skillId, int flag);
  void rideJumpMounts(int64_t roleId, int mountId);  // below 1: dismounts
  void upDataMountLvl(int64_t roleId, int level);
  void updateUserPet(int64_t masterId, int64_t petId);  // the master has no pet any more, whatever `petId` says
  void changePlayerId(int64_t oldId, int64_t newId);
  void changePetId(int64_t oldId, int64_t newId, int64_t masterId);
  void SetWatchingStatue();  // shows `isWatchStatue` on the own player and its followers
  void ShowAllExitEffect(bool show);

  // ---- the view and taps

  void eachThing();                         // culls the own player, and another thirteenth of the rest
  bool onMouseDown(glm::vec2 screenPoint);  // whether a scene object took the tap

  // Size and center of the box that takes the taps on a model, from the table "bodily".
  static glm::vec3 getBodilySize(std::string_view name);
  static glm::vec3 getBodilyCenter(std::string_view name);

  Callbacks<> sceneEnds;  // features take out what they have put into the scene

  bool isWatchStatue = false;  // the own role looks at a statue instead of playing
  std::vector<std::shared_ptr<ExitData>> exitDataList;

 private:
  template <class T>
  T& addNew(std::shared_ptr<ThingData> data);
  template <class Follower, class Own, class Data>
  Follower& addFollower(std::shared_ptr<Data> data, void (UserPlayer::*callOut)(Follower&));
  void changeId(ThingPlayer& thing, int64_t newId);
  ThingPlayer* thingAt(glm::vec2 screenPoint) const;

  ThingMap map_;
  int bucket_ = 0;
};

void describe(Class<ThingUtil> c);

}  // namespace client
