#include "audio/sounds/audio_manager.h"
#include "audio/voice/voice_chat.h"
#include "audio/voice/voice_set_util.h"
#include "core/hub/app_facade.h"
#include "engine/files/gzip.h"
#include "engine/log.h"
#include "engine/scenes/scenes.h"
#include "engine/sound/make_clip.h"
#include "engine/sound/microphone.h"
#include "engine/ui/texts/label.h"
#include "engine/ui/widgets/sprite.h"
#include "messages/core/chat_and_bag.h"
#include "net/network_manager.h"
#include "records/chat/chat_msg_data.h"
#include "records/chat/private_chat_tab_pre.h"
#include "records/chat/voice_msg_vo.h"
#include "sample/servers/game_server.h"
#include "sound_stage.h"
#include "ui/buttons/check_box.h"
#include "waiting.h"

using namespace client;

namespace {

struct Voices : SoundStage {
  Voices() {
    the<AppFacade>().tellScripts = [this](std::string_view name, const Value& body, const Value&, const Value&) {
      told += std::string(name) + (body.get<std::string>() ? ":" + body.as<std::string>() : "") + " ";
    };
  }
  ~Voices() override { the<AppFacade>().tellScripts = nullptr; }

  void connect() { NetworkManager::Instance().SendConnect("127.0.0.1", server.port(), "ChatConnection"); }
  template <class Request>
  Request sent() {
    std::vector<GameServer::Request> requests;
    waitUntil([&] { return !(requests = server.takeRequests()).empty(); });
    EXPECT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0].id, Request::protoClass.id());
    return ProtoFactory::deserialize<Request>(requests[0].body);
  }
  void receive(int64_t id, std::string body = gzip("\x80\x80")) {
    the<VoiceChat>().rVoiceMsg({.voice_id = id, .content = std::move(body), .time_length = 2}, 0);
  }
  std::string takeTold() { return std::exchange(told, {}); }

  GameServer server;
  std::string told;
  chatMsgData& chat = the<chatMsgData>();
};

TEST_F(Voices, ARecordingGoesOutWholeToAChannelOrARole) {
  the<Microphone>().feed(&makeClip("said", std::vector(8000, 1.0f), 1, 8000));
  connect();
  run("LuaUtil.StartRecord() LuaUtil.StartRecord() message = ChatSendVO.New() message.channel = 2 message.voiceLen = "
      "1");
  the<Clock>().advance(0.5);
  run("LuaUtil.StopRecord(message)");
  auto line = sent<Proto10200002>();
  EXPECT_EQ(std::pair(line.channel, line.voice_len), std::pair(2, 1));
  EXPECT_TRUE(gunzip(line.vcontent, 160'000) == std::string(4000, '\x80') + std::string(156'000, '\xFF'));
  EXPECT_EQ(takeTold(), "sSendMsgPublic Friend_CloseVoice ");
  EXPECT_EQ(clips(), 1u);

  NetworkManager::Instance().Disconnect();
  run("message.channel = 6 message.roleid = 7 message:SendVoice()");
  EXPECT_TRUE(the<Log>().has("没有这个网络连接:ChatConnection"));
  connect();
  run("message:SendFriendVoice() assert(#chatMsgData.tempVoice == 2 and chatMsgData.tempVoice[2].voiceLength == 1)");
  auto whisper = sent<Proto10200003>();
  EXPECT_EQ(whisper.dst_role_id, 7);
  EXPECT_EQ(whisper.vcontent, line.vcontent);
}

TEST_F(Voices, WithoutAMicrophoneOnlyWordsGoOut) {
  connect();
  const char* speak = "LuaUtil.StartRecord() local m = ChatSendVO.New() m.wcontent = 'hi' LuaUtil.StopRecord(m)";
  run(speak);
  EXPECT_EQ(takeTold(), "GAME_OperateAlert:Nothing was recorded ");
  run("SettingData.chatInfo = VoiceSetUtil.addTick(0, 'isVoiceToWord')");
  run(speak);
  auto line = sent<Proto10200002>();
  EXPECT_EQ(std::tuple(line.type, line.wcontent, line.vcontent), std::tuple(1, "hi", ""));
  EXPECT_EQ(takeTold(), "sSendMsgPublic Friend_CloseVoice ");
}

TEST_F(Voices, TheLastEightPlayFromTheCacheAndOthersAreAskedFor) {
  connect();
  for (int id = 1; id <= 9; ++id) receive(id);
  receive(2, gzip("\x80"));
  EXPECT_EQ(source("chat").clip()->frames(), 1u);
  EXPECT_EQ(clips(), 1u);
  takeTold();
  run("LuaUtil.GetVoice('2', 3, 'ChatConnection')");
  EXPECT_EQ(source("chat").clip()->frames(), 2u);
  run("LuaUtil.GetVoice('x', 3, 'ChatConnection') LuaUtil.GetVoice('1', 3, 'Other')");
  EXPECT_TRUE(the<Log>().has("\"x\" is no id") && the<Log>().has("没有这个网络连接:Other"));
  run("LuaUtil.GetVoice('1', 3, 'ChatConnection')");
  auto request = sent<Proto10200006>();
  EXPECT_EQ(std::pair(request.voice_id, request.channel), std::pair(int64_t(1), 3));
  EXPECT_EQ(takeTold(), "PlayVoiceEffect ");
}

TEST_F(Voices, SkippedDamagedAndHugeOnesDoNotPlay) {
  chat.noNeedSaveVoiceIDList = {"1"};
  receive(1);
  receive(2, "");
  the<VoiceChat>().rVoiceMsg({.voice_id = 3, .content = gzip("\x80")}, -1);
  EXPECT_EQ(takeTold(), "");
  receive(4, "no gzip");
  receive(5, gzip(std::string((8 << 20) + 1, '\xFF')));
  EXPECT_EQ(the<Log>().count("can't be played"), 2u);
  EXPECT_FALSE(the<AudioManager>().isPlayingVioce);
  the<AppFacade>().tellScripts = [](std::string_view, const Value& voice, const Value&, const Value&) {
    voice.as<std::shared_ptr<VoiceMsgVO>>()->vcontent.reset();
  };
  run("LuaUtil.PlayVoice(nil) LuaUtil.PlayVoice(chatMsgData.voiceDic['1']) assert(AudioManager.isPlayingVioce)");
}

TEST_F(Voices, OptionsAreBitsWithNames) {
  auto& box = the<Scenes>().make("box").add<CheckBox>();
  passFrames(2);
  run(R"(
    SettingData.chatInfo = 64 + 1024
    assert(VoiceSetUtil.GetValue(64) and VoiceSetUtil.GetValueByStr("isFriend") and not VoiceSetUtil.GetValueByStr("temp8"))
    assert(VoiceSetUtil.addTick(0, "isShij") == 2 and VoiceSetUtil.subTick(7, "isBp") == 3 and VoiceSetUtil.getTick(1024, 1024))
    assert(not pcall(VoiceSetUtil.GetValueByStr, "isfriend") and not pcall(VoiceSetUtil.addTick, 0, "")))");
  const Value boxes = Table{{"isFriend", &box}};
  VoiceSetUtil::SetValue("isFriend", boxes);
  VoiceSetUtil::SetValue("isVoiceToWord", boxes);
  run("assert(SettingData.chatInfo == 64)");
}

TEST_F(Voices, APrivateChatsTabShowsItsState) {
  Node& node = the<Scenes>().make();
  auto& tab = dynamic_cast<PrivateChatTabPre&>(*node.add("PrivateChatTabPre"));
  tab.setSelect(true);  // without its parts
  auto& label = node.addChild("Label").add<Label>();
  auto& sprite = node.addChild("backGround").add<Sprite>();
  Node& mark = node.addChild("messageMark");
  tab.setText("小明");
  tab.setSelect(false);
  EXPECT_EQ(label.text() + sprite.spriteName(), "小明friendChatNormal");
  EXPECT_TRUE(mark.active());
  tab.setSelect(true);
  EXPECT_FALSE(mark.active());
}

}  // namespace
