#include "audio/sounds/audio_manager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "audio/sounds/audio_item.h"
#include "audio/sounds/audio_util.h"
#include "core/timers/frame_timer_manager.h"
#include "engine/assets/audio_clip.h"
#include "engine/classes/class.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/scenes/scenes.h"
#include "engine/space/camera.h"
#include "engine/to_int.h"
#include "records/role/setting_data.h"
#include "records/things/player_data.h"
#include "records/things/role_data.h"
#include "resources/loading/load_manager.h"
#include "resources/updates/update_resource_background.h"
#include "resources/url_manager.h"
#include "ui/data_utils.h"
#include "ui/windows/popup_util.h"

namespace client {
namespace {

using Mute = AudioItem::Mute;

constexpr auto cleanUpTimer = "audioManager", voiceTimer = "playPrivateChatVideo";
constexpr int cleanUpSeconds = 10;
constexpr int longestVoice = 60;           // seconds; another player states the length
constexpr float musicWhileLoading = 0.1f;  // until the next one has arrived

void endVoice() { the<AudioManager>().msgHandler(); }
// A sound that would have ended by now isn't heard any more.
bool isOver(const AudioVo& vo, const LoadParam& param) {
  constexpr double alwaysInTime = 1;  // seconds
  const double end = vo.delay_time + std::max(param.audioClip ? param.audioClip->length() : 0.0, alwaysInTime);
  return !vo.isLasting() && the<Clock>().seconds() - vo.askedAt > end;
}

void soundArrived(const std::shared_ptr<LoadParam>& param) { the<AudioManager>().onLoad(param); }

float soundNumber(const Json& entry, const char* key, float otherwise = 0) {
  const Json& value = entry[key];
  if (value.isNull()) return otherwise;
  if (auto number = value.toReal(); number && std::isfinite(float(*number))) return float(*number);
  logError("The \"{}\" of a sound can't be {}", key, value.toText());
  return otherwise;
}

}  // namespace

void AudioManager::init() {
  FrameTimerManager::getTimer(cleanUpTimer).add(cleanUpSeconds, 0, Tick::to<&onFrameSound>());
}

// ---- asking for a sound

void AudioManager::play(std::string_view id, bool isScene) {
  if (isScene) {
    removeAllSound(false);
    missedMusic_ = isAllMute ? id : "";
  }
  if (isAllMute || isStop || (!isScene && !the<SettingData>().isOpenSound)) return;
  playEntry(id, isScene);
}

void AudioManager::playMissedMusic() {
  if (isStop || missedMusic_.empty()) return;
  playEntry(std::exchange(missedMusic_, {}), true);
}

void AudioManager::playEntry(std::string_view id, bool isScene) {
  itemSound = AudioUtil::getAudioConfig()[id];
  const std::string file = AudioUtil::getFileNameById(id);
  const int level = AudioUtil::getLevelById(id);
  if (level == 0 || file.empty()) return;
  if (isScene) {
    AudioItem* music = GetAudioItem(musicKey);
    if (!music) return;
    music->fade(musicWhileLoading);
  }
  load({.fileName = std::string(id),
        .isScene = isScene,
        .level = level,
        .px = soundNumber(itemSound, "px"),
        .py = soundNumber(itemSound, "py"),
        .maxDistance = soundNumber(itemSound, "maxDistance"),
        .speed = soundNumber(itemSound, "speed", 1),
        .delay_time = soundNumber(itemSound, "delay_time")},
       file);
}

void AudioManager::playBeginMusic(const std::string& fileName, int level) {
  playFile(fileName, level, the<SettingData>().isOpenMusic, false);
}

void AudioManager::playSoundEffect(const std::string& fileName, int level, bool loop) {
  playFile(fileName, level, the<SettingData>().isOpenSound, loop);
}

// The switches are a role's: before the login there are none.
void AudioManager::playFile(const std::string& fileName, int level, bool isOn, bool loop) {
  if ((!isOn && the<PlayerData>().data) || fileName.empty() || level == 0) return;
  load({.fileName = fileName, .isScene = loop, .level = level, .isBeginScene = true}, fileName);
}

void AudioManager::playSceneSound(std::string_view id) {
  const Json sounds = AudioUtil::getAudioConfig()["sceneSound"][id];
  for (const Json& sound : sounds.items()) {
    if (sound["fileName"].isNull()) continue;
    const std::string file = sound["fileName"].toText();
    auto whole = [&](const char* key) { return std::nearbyint(soundNumber(sound, key)); };
    load({.fileName = file,
          .level = toInt(whole("level")),
          .px = whole("px"),
          .py = whole("py"),
          .maxDistance = whole("maxDistance")},
         file);
  }
}

void AudioManager::checkBgSound() {
  isAllMute = false;
  AudioItem* music = find(musicKey);
  if (!music) return;
  const std::string scene = std::to_string(the<PlayerData>().role().sceneId);
  if (music->source().clip() && music->data && music->data->fileName == scene) return;
  if (music->data) music->setMute(Mute::yes);
  play(scene, true);
}

void AudioManager::load(AudioVo vo, const std::string& file) {
  vo.path = UrlManager::GetAudioPath(file);
  vo.askedAt = the<Clock>().seconds();
  if (vo.isScene) withdrawMusic();
  std::erase_if(wanted_, [](auto& each) { return each.expired(); });  // failed
  auto record = std::make_shared<AudioVo>(std::move(vo));
  wanted_.push_back(record);
  request(record);
}

void AudioManager::request(const std::shared_ptr<AudioVo>& vo) {
  the<LoadManager>().LoadAudio(vo->path,
                               {.completeFun = LoadManager::DownCompleteDelegate::to<&soundArrived>(),
                                .errorFun = [this, vo](const LoadRequest&) { fileMissing(vo); },
                                .customParam = vo},
                               2);
}

void AudioManager::fileMissing(const std::shared_ptr<AudioVo>& vo) {
  std::erase_if(missing_, [this](const auto& each) { return !isWanted(*each); });
  if (!vo->isLasting() || !isWanted(*vo)) return;
  missing_.push_back(vo);
  the<UpdateResourceBackground>().askAgainAfterwards(Tick::to<&AudioManager::askForMissing>());
}

void AudioManager::askForMissing() {
  auto& self = the<AudioManager>();
  for (const auto& vo : std::exchange(self.missing_, {})) {
    if (self.isWanted(*vo)) self.request(vo);
  }
}

bool AudioManager::isWanted(const AudioVo& vo) const {
  return std::ranges::any_of(wanted_, [&](const auto& each) { return each.lock().get() == &vo; });
}

void AudioManager::withdrawMusic() {
  std::erase_if(wanted_, [](auto& each) { return !each.expired() && each.lock()->isScene; });
}

// ---- starting it

void AudioManager::onLoad(const std::shared_ptr<LoadParam>& param) {
  auto vo = param ? param->customParam.share<AudioVo>() : nullptr;
  if (!vo) return;
  const bool isWanted = std::erase_if(wanted_, [&](auto& each) { return each.lock() == vo; }) > 0;
  AudioItem* item = isWanted && !isOver(*vo, *param) ? itemFor(*vo) : nullptr;
  if (!item) return release(vo->path);
  item->data = vo;
  item->source().setClip(param->audioClip.get());
  release(std::exchange(entryOf(*item)->file, vo->path));
  FrameTimerManager::getTimer(cleanUpTimer).add(cleanUpSeconds, 0, Tick::to<&onFrameSound>());  // also at the login
  readyToPlay(*item);
}

AudioItem* AudioManager::itemFor(const AudioVo& vo) {
  if (vo.isScene) {
    AudioItem* music = GetAudioItem(musicKey);
    if (!music) return nullptr;
    music->source().setLoop(true);
    music->fade(musicWhileLoading);
    return music;
  }
  if (vo.isBeginScene) {
    Node* camera = DataUtils::getMainCamera();
    if (!camera || !camera->get<Camera>()) return nullptr;
  }
  if (vo.px == 0 || vo.py == 0) return GetAudioItem(vo.fileName);
  AudioItem& placed = GetSceneAudioItem(fmt::format("{}_{}_{}", vo.fileName, vo.px, vo.py), vo);
  placed.node().setActive(true);
  return &placed;
}

// ---- voices

void AudioManager::play(AudioClip* clip, int delaytimes) {
  if (!clip) return;
  msgHandler();
  AudioItem* voice = GetAudioItem(voiceKey);
  if (!voice) return;
  for (AudioItem* item : items()) item->setMute(item == voice ? Mute::no : Mute::forVoice);
  voice->source().setVolume(1);
  voice->source().setClip(clip);
  voice->play();
  isPlayingVioce = true;
  // Not until the clip ends: a recording always fills its buffer.
  FrameTimerManager::getTimer(voiceTimer).add(std::clamp(delaytimes, 0, longestVoice) + 1, 1, Tick::to<&endVoice>());
}

void AudioManager::msgHandler() {
  stop(voiceKey);
  isPlayingVioce = false;
  playAllMusic();
  keepPrivateSoundAlone();
  FrameTimerManager::getTimer(voiceTimer).remove(Tick::to<&endVoice>());
}

// ---- the items

AudioItem* AudioManager::find(std::string_view key) const {
  auto found = std::ranges::find_if(dic_, [&](const Entry& entry) { return entry.item && entry.key == key; });
  return found == dic_.end() ? nullptr : found->item.get();
}

AudioManager::Entry* AudioManager::entryOf(const AudioItem& item) {
  auto found = std::ranges::find_if(dic_, [&](const Entry& entry) { return entry.item == &item; });
  return found == dic_.end() ? nullptr : &*found;
}

std::vector<AudioItem*> AudioManager::items() const {
  std::vector<AudioItem*> living;
  living.reserve(dic_.size());
  for (const Entry& entry : dic_) {
    if (entry.item) living.push_back(entry.item.get());
  }
  return living;
}

AudioItem* AudioManager::GetAudioItem(std::string_view name) {
  if (AudioItem* item = find(name)) return item;
  Node* camera = DataUtils::getMainCamera();
  if (!camera) {
    logInfo("camera main is null!");
    return nullptr;
  }
  auto& item = camera->add<AudioItem>();
  item.isMusicItem = name == musicKey;
  item.source().setVolume(0.5f);
  dic_.push_back({std::string(name), &item});
  return &item;
}

AudioItem& AudioManager::GetSceneAudioItem(const std::string& name, const AudioVo& vo) {
  if (AudioItem* item = find(name)) return *item;
  Node& place = the<Scenes>().make(name);
  place.setPosition({vo.px, vo.py, 0});
  auto& item = place.add<AudioItem>();
  dic_.push_back({name, &item, &place});
  return item;
}

bool AudioManager::isPlaying(std::string_view name) const {
  AudioItem* item = find(name);
  return item && item->isPlaying();
}

void AudioManager::stop(std::string_view name) {
  if (AudioItem* item = find(name)) item->Stop();
}

void AudioManager::muteAllMusic() {
  for (AudioItem* item : items()) item->setMute(Mute::yes);
}

void AudioManager::playAllMusic() {
  for (AudioItem* item : items()) item->setMute(Mute::no);
}

void AudioManager::muteAllMusicByFadeOut() {
  for (AudioItem* item : items()) item->fadeOut();
}

void AudioManager::muteAllMusicByFadeIn() {
  for (AudioItem* item : items()) item->fadeIn();
}

// ---- clearing

void AudioManager::clearSound(AudioItem* item, std::string_view key, bool removeWhatever) {
  if (!item || !item->data) return;
  if (key != musicKey || removeWhatever) return remove(*item);
  item->Stop();
  item->source().setClip(nullptr);
  if (Entry* entry = entryOf(*item)) release(std::exchange(entry->file, {}));
}

void AudioManager::removeAllSound(bool removeAll) {
  if (removeAll) {
    msgHandler();
    missedMusic_.clear();
    wanted_.clear();
    for (AudioItem* item : items()) item->dispose();
  } else {
    withdrawMusic();
    for (const Entry& entry : std::vector(dic_)) clearSound(entry.item.get(), entry.key, false);
  }
  forgetEnded();
  FrameTimerManager::getTimer(cleanUpTimer).restart(cleanUpSeconds, 0, Tick::to<&onFrameSound>());
}

void AudioManager::disposeAllSceneSound() {
  std::erase_if(wanted_, [](auto& each) {
    const auto vo = each.lock();
    return vo && vo->level == AudioUtil::LEVEL_SCENE_SOUND;
  });
  for (const Entry& entry : dic_) {
    if (entry.place && entry.item && entry.item->isSceneSound) entry.item->dispose();
  }
  forgetEnded();
}

void AudioManager::remove(AudioItem& item) {
  item.dispose();
  forgetEnded();
}

// An item that has ended takes its node and its file along.
void AudioManager::forgetEnded() {
  std::vector<std::string> files;
  for (const Entry& entry : dic_) {
    if (entry.item) continue;
    if (entry.place) entry.place->destroy();
    files.push_back(entry.file);
  }
  std::erase_if(dic_, [](const Entry& entry) { return !entry.item; });
  for (const std::string& file : files) release(file);
}

// Unloads a file, unless another item has it or waits for it.
void AudioManager::release(const std::string& file) {
  auto has = [&](const Entry& entry) { return entry.file == file; };
  auto awaits = [&](auto& each) { return !each.expired() && each.lock()->path == file; };
  if (file.empty() || std::ranges::any_of(dic_, has) || std::ranges::any_of(wanted_, awaits)) return;
  the<LoadManager>().RemoveResourceNowAll(file, true);
}

// ---- the clean-up job

void AudioManager::onFrameSound() {
  auto& self = the<AudioManager>();
  if (self.isAllMute || self.isStop) return;
  self.forgetEnded();
  self.clearOneFinished();
  self.checkTopLevelSound();
}

void AudioManager::clearOneFinished() {
  for (AudioItem* item : items()) {
    if (!item->data || item->isMusicItem || item->isPlaying()) continue;
    clearItem = item;
    return remove(*item);
  }
}

void describe(Class<AudioManager> c) {
  using Manager = AudioManager;
  c.field<&Manager::isStop>("isStop")
      .field<&Manager::isAllMute>("isAllMute")
      .field<&Manager::isPlayingVioce>("isPlayingVioce")
      .field<&Manager::clearItem>("clearItem")
      .method<&Manager::init>("init")
      .method<[](Manager& self, std::string_view id, bool isScene) { self.play(id, isScene); },
              [](Manager& self, AudioClip* clip, int delaytimes) { self.play(clip, delaytimes); }>("play")
      .method<&Manager::playBeginMusic>("playBeginMusic")
      .method<&Manager::playSoundEffect>("playSoundEffect")
      .method<&Manager::playSceneSound>("playSceneSound")
      .method<&Manager::checkBgSound>("checkBgSound")
      .method<&Manager::onLoad>("onLoad")
      .method<&Manager::msgHandler>("msgHandler")
      .method<&Manager::GetAudioItem>("GetAudioItem")
      .method<&Manager::isPlaying>("isPlaying")
      .method<&Manager::stop>("stop")
      .method<&Manager::muteAllMusic>("muteAllMusic")
      .method<&Manager::playAllMusic>("playAllMusic")
      .method<&Manager::muteAllMusicByFadeOut>("muteAllMusicByFadeOut")
      .method<&Manager::muteAllMusicByFadeIn>("muteAllMusicByFadeIn")
      .method<&Manager::allMusicDownTo>("allMusicDownTo")
      .method<&Manager::allMusicUpTo>("allMusicUpTo")
      .method<&Manager::allOtherMusicTo>("allOtherMusicTo")
      .method<&Manager::clearSound>("clearSound")
      .method<&Manager::removeAllSound>("removeAllSound")
      .method<&Manager::disposeAllSceneSound>("disposeAllSceneSound");
}

}  // namespace client
