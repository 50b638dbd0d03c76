/*
 * Fills the content of the arena with tables, models, effects, shaders and sounds, so that a
 * client played at random has something to load wherever it turns. The constructor writes the
 * small tables itself and then calls one method for each larger group, and all of them write into
 * the same content. Most entries are JSON texts that refer to each other by bare numbers and
 * names, so an id changed in one table has to be changed in the others too. A few entries are made
 * from older ones, which must be there first.
 */
#include "full_world.h"

#include "engine/device/application.h"
#include "engine/files/files.h"
#include "engine/values/json.h"
#include "tests/actors/player_world.h"
#include "tests/sample_folder.h"
#include "tests/sound_files.h"

namespace client {

// Its attack slows time down and blurs the screen.
std::string FullWorld::showyBody() {
  Json model = Json::parse(body());
  Json clips = model["components"][0]["clips"];
  // What an event starts, another ends within the clip: the slow time runs from 0.2 to 0.5 and the
  // radial show from 0.1 to 0.5. The exit falls on 0.6, which is the length of the clip.
  clips.set("2", Json::parse(R"({"state": "attack", "length": 0.6, "events": [
    {"time": 0, "method": "OnIntoAnimation"}, {"time": 0.1, "method": "OnRadialShowAnimation", "argument": "1"},
    {"time": 0.2, "method": "OnTimeScalStart"}, {"time": 0.3, "method": "OnAttack"},
    {"time": 0.4, "method": "OnSpecialEventCall"}, {"time": 0.5, "method": "OnTimeScalEnd"},
    {"time": 0.5, "method": "OnRadialHideAnimation", "argument": "1"}, {"time": 0.6, "method": "OnExitAnimation"}]})"));
  return model.toJson();
}

FullWorld::FullWorld() {
  PlayerWorld::addWardrobe(content);
  // Adds to the item table that is there already, so the items from before stay, where the tables
  // below are written whole.
  Json items = Json::parse(content[table("item")]);
  items.set("1", Json::map({{"name", "Pelt"}, {"dropSrcCid", 1}}));
  content[table("item")] = items.toJson();
  for (std::string drop : {"pickup_0", "pickup_1"}) content[model("Monster/" + drop)] = content[effect(drop)] = "{}";
  content[table("beauty")] = R"({"beauty_info": {"a": {"id": 1, "model_id": "wolf"}}})";
  content[table("petGrowUp")] = R"({"aptitude": [1, 2, 3, 4, 5, 6, 7]})";
  content[table("role")] = content[table("subRole")] = "curse";
  content[model("Role/20001")] = showyBody();
  addScenes();
  addFights();
  addSounds();
  addScreen();
}

// All within a few steps of the start. 10300 has no 3D scene, and shows its ground image.
void FullWorld::addScenes() {
  // The exits can be walked both ways: from 10100 to 10200, from there back or on to 10300, and
  // from 10300 back to 10200. No scene of the three is a dead end.
  content[table("scene")] = R"({
    "10100": {"exits": [{"id": 10200, "posX": 27, "posY": 21}], "relive": {"posX": 21, "posY": 21},
              "npc": {"21": {"posX": 20, "posY": 23, "dir": 45, "npcCamera": 1}, "22": {"posX": 15, "posY": 17, "dir": 0}}},
    "10200": {"exits": [{"id": 10100, "posX": 15, "posY": 25}, {"id": 10300, "posX": 25, "posY": 15}]},
    "10300": {"scene": "lost", "exits": [{"id": 10200, "posX": 21, "posY": 27}]}})";
  // The keys are the npc ids of scene 10100. One row is full, the other has neither a name nor an
  // effect.
  content[table("robot")] = R"({"21": {"name": "Smith", "jid": "wolf", "effect": "spark"}, "22": {"jid": "missing"}})";
  // In 10200 the entry with id 23 ends at 23, 25, just where the one with id 24 begins, so the two
  // join into one way from 23, 21 to 19, 25.
  content[table("scene_effect")] = R"({
    "10100": [{"type": 2, "src": "glow", "px": 22, "py": 22, "ph": 1}, {"src": "glow", "px": 21, "py": 22, "ph": 1},
              {"type": 4, "src": "glow", "px": 19, "py": 19, "radius": 2},
              {"type": 1, "id": 23, "px": 21, "py": 17, "radius": 1, "endPos": [17, 21]}],
    "10200": [{"type": 1, "id": 23, "px": 23, "py": 21, "radius": 1, "endPos": [23, 25]},
              {"type": 1, "id": 24, "px": 23, "py": 25, "radius": 1, "endPos": [19, 25]}]})";
  content[table("factionActivity")] = R"({"1": {"npcs": [{"cid": "spark", "posX": 22, "posY": 21}]}})";
  // Made from the spark, which must be in the content before this runs.
  content[effect("sceneFX/glow")] = content[effect("spark")];
  content[effect("sceneFX/chuansongzhen")] = R"({"children": [{"name": "chuansongUP"}, {"name": "chuansongDOWN"}]})";
  // The picture has the name that 10300 gives as its scene, and the bytes of the sample meadow.
  content["ArtResources/Textures/Map/lost.png"] =
      readFile(sampleFolder / "content/ArtResources/Textures/Map/meadow.png");
  content["ArtResources/Shader/ripple.shader"] = R"({"name": "Custom/RotationDistortEffect"})";
  // The list repeats ids to weight the dice, so addScene runs three times for sceneId and has to
  // bear that.
  for (int id : scenes) addScene(id);
}

void FullWorld::addFights() {
  // The effects that these skills name are 1 to 4, which are also keys of the effect table below.
  // A new number needs a row there.
  const std::string flies = R"({"distance": 5, "actionState": 2, "effect_id": [1, 1, 1, 1], "move_speed": 30,
    "injuryEffect": ["2"], "actionEffect": "3", "pullBack": 1, "fov_type": [1, 2], "fov_val": [5, 5],
    "fov_step": [1, 1], "fov_restortime": [0.3], "camera_pull_args": [3, 5, 1]})";
  const std::string pushes = R"({"distance": 1, "onrushRange": 6, "actionState": 2, "need_target": "1",
    "effect_id": [2, 3, 4, 4], "injuryEffect": ["1"], "actionEffect": "4", "sky_hit": ["1"], "hide": 1,
    "hit_for": [[1, 0.1, 0.2], [0, 0, 0]], "hit_back": [[1, 0.1, 0.2], [2, 0, 0.3]], "shake_time": [0.3],
    "shake_gapPos": [[0.2]], "timescale_val": [0.5], "timescale_time": [0.2]})";
  const std::string sweeps = R"({"distance": 4, "actionState": 2, "effect_id": [2], "no_object_limit": 1})";
  // The skills go in as arguments, since fmt would take their braces for placeholders if they
  // stood in the format itself.
  const std::string rows = fmt::format(R"("{}": {}, "{}": {}, "{}": {}, "{}": {})", missile, flies, charge, pushes,
                                       chain, sweeps, spin, sweeps);
  // The rows are members without braces around them: here a comma lets them follow others, and
  // below they become an object of their own.
  setSkills(", " + rows, ", " + rows);
  content[table("petSkill")] = content[table("beautySkill")] = "{" + rows + "}";

  content[table("effect")] = R"({"1": {"hang": 1, "time": 20}, "2": {"hang": 0, "direction": 1},
    "3": {"hang": 3, "hangPath": "root/hand"}, "4": {"time": 0, "loopTo": "1"}, "5002": {"hang": 1}})";
  content[table("buff")] = R"({"3": {"EffectEnd": 1}, "5002": {"EffectEnd": 1}})";
  // 5002 is left out, as it has two named children instead of an animation and gets its own entry
  // after the loop.
  for (const char* name : {"1", "2", "3", "3_1", "5001", "5002_1", "5006", "10000", "deadsmoke", "gethit01"}) {
    content[effect(std::string("fight/") + name)] = R"({"components": [{"class": "Animation", "length": 0.5}]})";
  }
  content[effect("fight/5002")] = R"({"children": [{"name": "move01"}, {"name": "move02"}]})";
  // The key 1 is also the argument of the radial events in showyBody.
  content[table("newGuard")] = R"({"radials": {"1": {"camera": "camRoot/camRoot2/Main Camera",
    "order": [{"delay": 0, "time": 5, "dist": 0.2, "strength": 2, "text_scale": 2}]}}})";
  content["ArtResources/Shader/blur.shader"] = R"({"name": "myShader/RadialBlur"})";
  content["ArtResources/Shader/hit.shader"] = R"({"name": "Custom/Custom_shouji"})";
  content["ArtResources/Shader/stone.shader"] = R"({"name": "Custom/Transparent Gray"})";
}

void FullWorld::addSounds() {
  // Row 4 names a file that the loop below doesn't make. The sceneSound entry stands among the
  // rows but holds lists by scene, so it has no fileName of its own.
  content[table("sound")] = R"({
    "10100": {"fileName": "long", "level": 1}, "10200": {"fileName": "short", "level": 1},
    "1": {"fileName": "short", "level": 4}, "2": {"fileName": "long", "level": 6},
    "3": {"fileName": "short", "level": 7, "delay_time": 5}, "4": {"fileName": "missing", "level": 5},
    "drop": {"fileName": "short", "level": 3}, "relive": {"fileName": "short", "level": 5},
    "u1_atk_1": {"fileName": "short", "level": 3}, "ui_btn_1": {"fileName": "short", "level": 4},
    "sceneSound": {"10100": [{"fileName": "long", "level": 2, "px": 20, "py": 20, "maxDistance": 900}]}})";
  for (auto [name, seconds] : {std::pair{"long", 5}, {"short", 1}}) {
    content[fmt::format("ArtResources/Audio/{}.wav", name)] = soundFile(tone(44, seconds, 100), SoundFormat::wav, 100);
  }
  // The end of this path is the key under which the loop has just stored the short sound, so the
  // two must change together.
  the<Application>().microphone = folder / "content/ArtResources/Audio/short.wav";
}

}  // namespace client
