#include "asked_sounds.h"

#include "audio/sounds/audio_manager.h"
#include "audio/sounds/audio_util.h"
#include "script_texts.h"

using namespace client;

void listSounds(const std::vector<std::string>& ids) {
  Json table = Json::map();
  for (const std::string& id : ids) table.set(id, Json::map({{"fileName", id}}));
  auto& loader = the<LuaLoader>();
  const auto others = loader.openPackage;
  setScriptTexts({{"sound", table.toJson()}});
  AudioUtil::getAudioConfig();  // stays in the cache
  loader.Dispose();
  loader.openPackage = others;
}

std::string takeSound() { return std::string(std::exchange(the<AudioManager>().itemSound, {})["fileName"].text()); }
