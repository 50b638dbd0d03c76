#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/object.h"
#include "engine/objects/services.h"
#include "engine/values/json.h"

namespace engine {
class AudioClip;
class Node;
}  // namespace engine

namespace client {

class AudioItem;
struct AudioVo;
class LoadParam;

// Loads and plays all sounds, each on an item with a key: the music, the voice message, one for each other sound on
// the main camera, and one for each sound with a place on a node of its own.
class AudioManager : public OneOfAKind {
 public:
  static constexpr std::string_view musicKey = "sceneSound", voiceKey = "chat";

  void init();  // from now on ducked sounds come back by themselves; each sound that starts sees to that, too

  bool isStop = false;     // no sound of the table starts
  bool isAllMute = false;  // the same, and no sound is ducked or restored
  bool isPlayingVioce = false;
  Ref<AudioItem> clearItem;  // the last finished sound that the clean-up removed
  Json itemSound;            // the table's entry of the last sound that was asked for

  // ---- playing

  void play(std::string_view id, bool isScene);  // a sound of the table; `isScene`: music, which clears all others
  void playBeginMusic(const std::string& fileName, int level);
  void playSoundEffect(const std::string& fileName, int level, bool loop);  // with `loop` it takes the music's place
  void playSceneSound(std::string_view id);                                 // the ambient sounds of this scene
  void checkBgSound();     // starts the music of the player's scene, unless it plays already
  void playMissedMusic();  // that of a scene which began while all was muted
  void onLoad(const std::shared_ptr<LoadParam>& param);

  void play(AudioClip* clip, int delaytimes);  // a voice of so many seconds, while all else is muted
  void msgHandler();                           // ends the voice

  // ---- the items

  AudioItem* GetAudioItem(std::string_view name);  // made when missing; none without a main camera
  bool isPlaying(std::string_view name) const;
  void stop(std::string_view name);

  void muteAllMusic();
  void playAllMusic();  // unmutes
  void muteAllMusicByFadeOut();
  void muteAllMusicByFadeIn();
  // The sounds of levels below `level` fade to `volume`.
  void allMusicDownTo(int level, float volume) { fadeBelow(level, volume, true); }
  void allMusicUpTo(int level, float volume);  // level 1: the sounds of all levels
  void allOtherMusicTo(int level, float volume) { fadeBelow(level, volume, false); }  // without the music
  void keepPrivateSoundAlone();  // to be called after others were unmuted: mutes them again while it is heard

  // ---- clearing. Without `removeWhatever` or `removeAll` the music's item stays and only loses its clip.

  void clearSound(AudioItem* item, std::string_view key, bool removeWhatever);
  void removeAllSound(bool removeAll);
  void disposeAllSceneSound();

 private:
  struct Entry {
    std::string key;
    Ref<AudioItem> item;    // can end before the entry, with its node
    Ref<Node> place = {};   // a node of its own
    std::string file = {};  // the URL of the file that the item keeps loaded
  };

  void playEntry(std::string_view id, bool isScene);
  void load(AudioVo vo, const std::string& file);
  void playFile(const std::string& fileName, int level, bool isOn, bool loop);
  void request(const std::shared_ptr<AudioVo>& vo);
  void fileMissing(const std::shared_ptr<AudioVo>& vo);
  static void askForMissing();
  bool isWanted(const AudioVo& vo) const;
  void withdrawMusic();
  AudioItem* itemFor(const AudioVo& vo);
  AudioItem& GetSceneAudioItem(const std::string& name, const AudioVo& vo);
  void readyToPlay(AudioItem& item);
  static float volumeBelow(int level);
  void fadeBelow(int level, float volume, bool alsoMusic);

  AudioItem* find(std::string_view key) const;
  Entry* entryOf(const AudioItem& item);
  std::vector<AudioItem*> items() const;
  void remove(AudioItem& item);
  void forgetEnded();
  void release(const std::string& file);

  static void onFrameSound();
  void clearOneFinished();
  void checkTopLevelSound();

  std::vector<Entry> dic_;                      // in order of creation
  std::vector<std::weak_ptr<AudioVo>> wanted_;  // being loaded; the loader holds them
  // Music and ambient sounds whose files were missing: the end of the background update may have brought them.
  std::vector<std::shared_ptr<AudioVo>> missing_;
  std::string missedMusic_;  // asked for while all was muted
};

void describe(Class<AudioManager> c);

}  // namespace client
