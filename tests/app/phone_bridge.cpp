/*
 * Drives the bridge between the client and its phone host from both ends, and compares what comes
 * out as text. Calls go in through SDKInterface and its neighbours, messages of the host come in
 * through OnMessage, and the PhoneTest fixture writes host calls and notifications into one story.
 * Reading the story with told() empties it, so a test first drops what its preparations have
 * caused and then checks step by step. The platform and the market are set directly between steps,
 * since they decide what is said and in which form.
 */
#include <png.h>

#include "app/phone/server_flag.h"
#include "core/environment/sdk_info.h"
#include "engine/classes/classes.h"
#include "engine/device/application.h"
#include "engine/files/files.h"
#include "engine/files/gzip.h"
#include "engine/frame/input.h"
#include "engine/log.h"
#include "engine/scenes/scenes.h"
#include "engine/script/script_machine.h"
#include "engine/space/screen.h"
#include "engine/ui/texts/localization.h"
#include "engine/urls/url_transport.h"
#include "records/chat/chat_msg_data.h"
#include "records/chat/chat_send_vo.h"
#include "records/role/setting_data.h"
#include "tests/app/phone_test.h"
#include "tests/script_texts.h"
#include "tests/temporary_folder.h"

using namespace client;

namespace {

using PhoneBridge = PhoneTest;
using enum SDKPlatformType;

TEST_F(PhoneBridge, KnowsThePlatformBeforeTheHostCanAnswer) {
  environment.sdkName = "KWB";
  // Notes the package name as it is at the moment of the call, which shows whether the platform
  // was already known by then.
  the<PhoneHost>().answer = [&](const std::string& method, const PhoneHost::Argument&) {
    story += fmt::format("{} on {}", method, the<SDKPlatform>().GetPackageName());
    return true;
  };
  the<Scenes>().make("SDKInterface");  // a namesake
  SDKInterface::Create();
  SDKInterface::Instance().destroy();
  // The bridge is destroyed and created again, yet the story below has a single Init.
  passFrames();
  SDKInterface::Create();
  SDKInterface::Instance();
  EXPECT_EQ(told(), "Init on kwb_5");
  platform = tolvan;
  EXPECT_EQ(the<SDKPlatform>().GetPackageName(), "5");
  platform = wr;
  // Without a market the name is the bare platform, "wr"; with market 5 it was "5" for tolvan and
  // "kwb_5" for kwb.
  environment.market = 0;
  EXPECT_EQ(the<SDKPlatform>().GetPackageName(), "wr");
}

TEST_F(PhoneBridge, OnlyAndroidHasAHost) {
  the<PhoneHost>().answer = nullptr;
  // With no host set, these calls have to return quietly; an exception would fail the test.
  for (Platform other : {Platform::ios, Platform::desktop, Platform::editor}) {
    the<Application>().platform = other;
    SDKInterface::Instance().UpdateLevel(5);
  }
  the<Application>().platform = Platform::android;
  // On Android the lack of a host is an error for Login, while the album merely leaves a line in
  // the log.
  EXPECT_THROW(SDKInterface::Instance().Login(), std::runtime_error);
  SDKInterface::Instance().OpenAlbum();
  EXPECT_TRUE(the<Log>().has("The album: no phone host"));
}

TEST_F(PhoneBridge, AsksTheHostOnlyForWhatItsMarketWants) {
  auto& bridge = SDKInterface::Instance();
  // Drops whatever the creation of the bridge has told.
  told();
  for (int market : {5, 1760002, 1760003, 1760012}) {
    environment.market = market;
    // The market doubles as the level, so the text shows which markets passed it on: 5 and 1760003
    // do, 1760002 and 1760012 stay silent.
    bridge.UpdateLevel(market);
  }
  bridge.GotoGoogleStore();
  EXPECT_EQ(told(), "UpdateLevel(5) UpdateLevel(1760003) startActivity(market://details?id=client) ");
}

TEST_F(PhoneBridge, TellsEachChannelOfTheRoleInItsOwnForm) {
  auto& bridge = SDKInterface::Instance();
  bridge.CreateRoleTime = "May 4";
  // The order is id, name, level, server id, server name, gold, VIP type, faction, creation time.
  // Spaces become hyphens, and the server name is shortened as well: "Sea of Stars" arrives as
  // "Sea-of".
  const std::string nine = "9007199254740993 Li-Mei 30 3 Sea-of 500 2 Iron-Fist May-4", ten = nine + " center:80";
  // The forms differ in their ends: wr leaves out gold, VIP type and faction, sorvik adds the
  // leader of the faction, and varnholtfanti adds the gid from extData.
  const std::pair<SDKPlatformType, std::string> cases[] = {
      {nosdk, ten},
      {tolvan, nine},
      {wr, "9007199254740993 Li-Mei 30 3 Sea-of May-4"},
      {sorvik, ten + " Old-Wu"},
      {varnholtfanti, ten + " g1"},
      {kwb, ten},
  };
  told();
  for (auto& [type, text] : cases) {
    platform = type;
    bridge.UpdatePlayerInfo();
    EXPECT_EQ(told(), "UpdatePlayerInfo(\"" + text + "\") ");
  }

  // A nickname that equals text 19 and an empty faction name both come out as text 105310, "no
  // one", with its space turned into a hyphen.
  the<Localization>().texts = {{"19", "nobody"}, {"105310", "no one"}};
  role.setNickname("nobody");
  role.factionVo->name = "";
  environment.serverName = "Sea";
  platform = tolvan;
  environment.market = 1760003;
  bridge.IsCreateRole = true;
  bridge.UpdatePlayerInfo();
  const std::string text = "(\"9007199254740993 no-one 30 3 Sea 500 2 no-one May-4\") ";
  EXPECT_EQ(told(), "UpdatePlayerInfo" + text) << "this market does not want to know of new roles";
  // The flag has outlived the call for the other market. Two calls now make three messages:
  // CreateRole comes once, ahead of the updates, and uses the flag up.
  environment.market = 5;
  bridge.UpdatePlayerInfo();
  bridge.UpdatePlayerInfo();
  EXPECT_EQ(told(), "CreateRole" + text + "UpdatePlayerInfo" + text + "UpdatePlayerInfo" + text);
}

TEST_F(PhoneBridge, TurnsMessagesOfTheHostIntoNotifications) {
  // A message is a number, a semicolon and a text. One with a second semicolon, an unknown number
  // or no number at all must cause no notification. For the login, number 2, the platform decides
  // how the token gets into the request: as it is, as sid, or not at all.
  const struct {
    SDKPlatformType type;
    std::string message, notification;
  } cases[] = {
      {nosdk, "0;hello", "SDK_Notification:hello "},
      {nosdk, "0;hel;lo", ""},
      {nosdk, "12;hello", ""},
      {nosdk, "hello", ""},
      {nosdk, "", ""},
      {nosdk, "4;bye", "GAME_OnLogout: "},
      {nosdk, "9;saved", "OnPictureSave:saved "},
      {nosdk, "2;token", "GAME_sGetServerList:r=vhkx&sid=&package=5&v=1.0.0 "},
      {tolvan, "2;&t=token", "GAME_sGetServerList:r=9kit&t=token&v=1.0.0 "},
      {wr, "2;token", "GAME_sGetServerList:r=wrand&sid=token&package=5&v=1.0.0 "},
      {wr, "2;", "GAME_OperateAlert:87 "},
      {morvel, "2;r=token", "GAME_sGetServerList:r=token&package=5&v=1.0.0 "},
  };
  SDKInterface::Create();
  told();
  // The host addresses the bridge by the names of its object and method, so the object has to
  // exist before. Frames pass before the story is read.
  auto tell = [&](const std::string& message) {
    the<PhoneHost>().send("SDKInterface", "OnMessage", message);
    passFrames();
    return told();
  };
  for (auto& each : cases) {
    platform = each.type;
    EXPECT_EQ(tell(each.message), each.notification) << each.message;
  }
  // A known user makes a second login message void. Message 6 clears the user and hands the token
  // on in the form of a login message, "2;token", which would then count again.
  environment.userID = "player";
  EXPECT_EQ(tell("2;token"), "") << "is logged in";
  EXPECT_EQ(tell("6;token"), "GAME_SwitchAccount:2;token ");
  EXPECT_EQ(environment.userID, "");
  // The token went through several messages above, and none of them may leave it in the log.
  EXPECT_FALSE(the<Log>().has("token"));
}

TEST_F(PhoneBridge, LearnsAboutThePhoneAndCountsIt) {
  std::string counted;
  // Keeps the address that was asked for and ends the request at once with an empty answer.
  the<UrlTransport>().script = [&](const UrlRequest& request, UrlAnswer& answer) {
    counted = request.url();
    answer.done = true;
  };
  auto& phone = the<SDKInfo>();
  // The fields are separated by "~": model, system version, MAC address, available memory, IMEI.
  auto tell = [&](const std::string& info) {
    SDKInterface::Instance().OnMessage("3;" + info);
    passFrames();
    return fmt::format("{} {} {} {} {}", environment.phoneModel, phone.SystemVersion, phone.MACAddress,
                       environment.availMem, phone.IMEI);
  };
  EXPECT_EQ(tell("X1~9~aa:bb~512~i&1"), "X1 9 aa:bb 512 i&1");
  const std::string address = "http://center:80/lumo/center/api.php?r=regstat&mac=aa:bb&type=0&channel=3d&package=5";
  // The "&" of the IMEI is escaped in the address, or it would begin a new parameter there.
  EXPECT_EQ(counted, address + "&imei=i%261");
  // Four fields instead of five leave the IMEI empty, and its parameter disappears from the
  // address. "much" is no number and counts as 0.
  EXPECT_EQ(tell("X1~9~aa:bb~much"), "X1 9 aa:bb 0 ");
  EXPECT_EQ(counted, address);
}

TEST_F(PhoneBridge, TheBackKeyLeavesTheGameOnce) {
  SDKInterface::Create();
  told();
  auto press = [&](Key key) {
    the<Input>().press(key);
    the<Input>().release(key);
    passFrames();
    return told();
  };
  EXPECT_EQ(press(Key::escape), "Exit() ");
  // Further presses of escape stay without effect however often they come, but the home key after
  // them still asks the host to exit.
  for (int step = 0; step < 10; ++step) EXPECT_EQ(press(Key::escape), "") << step;
  EXPECT_EQ(press(Key::home), "Exit() ");
}

TEST_F(PhoneBridge, SpeechBecomesAMessage) {
  // This can follow the recognized words. It is cut off before sending, and on its own it counts
  // as no words at all.
  const std::string silence = "&您好像没有说话哦.(错误码:10118)";
  const struct {
    const char* situation;
    std::string words, sent, notifications;
  } cases[] = {
      {"recorded", "你好坏人" + silence, "你好*, 4 s: RIFF", "sSendMsgPublic:object Friend_CloseVoice: "},
      {"words only", "你好", "你好, 0 s: ", "sSendMsgPublic:object Friend_CloseVoice: "},
      {"not recorded", "你好", "你好, 0 s: ", "sSendMsgPublic:object Friend_CloseVoice: "},
      {"recorded", silence, "", "GAME_OperateAlert:105147 Friend_CloseVoice: "},
      {"recorded", "", "", "GAME_OperateAlert:105147 Friend_CloseVoice: "},
      {"no message", "坏人", "", "GAME_OperateAlert:坏人 Friend_CloseVoice: "},
  };
  TemporaryFolder folder;
  the<Application>().writableFolder = folder.path();
  // The forbidden words stand one to a line, so "坏人" is replaced by "*" in a message that is sent.
  // Without a message to fill, the same words go to the alert unchanged.
  setScriptTexts({{"role", "坏人\n错误"}, {"subRole", ""}});
  auto& bridge = SDKInterface::Instance();
  for (auto& each : cases) {
    std::string situation = each.situation;
    // Takes away the recording of the case before, so that "not recorded" really finds no file.
    std::filesystem::remove(folder / "msc/iat.wav");
    if (situation != "not recorded") writeFile(folder / "msc/iat.wav", "RIFF");
    // With 64 in chatInfo the recording is left out although the file is there, and the length
    // falls to 0 s just as without a file.
    the<SettingData>().chatInfo = situation == "words only" ? 64 : 0;
    auto message = std::make_shared<ChatSendVO>();
    message->channel = 6;
    message->voiceLen = 4;
    bridge.chatVo = nullptr;
    bridge.onStopSpeaking(situation == "no message" ? nullptr : message);
    told();
    bridge.SpeechRecognition(each.words);
    const std::string recording = message->vcontent ? gunzip(*message->vcontent, 100) : "";
    // Emptying tempVoice here lets the next case start with nothing sent.
    const bool isSent = !std::exchange(the<chatMsgData>().tempVoice, {}).empty();
    EXPECT_EQ(isSent ? fmt::format("{}, {} s: {}", message->wcontent.value_or(""), message->voiceLen, recording) : "",
              each.sent);
    EXPECT_EQ(told(), each.notifications);
    // After alert 105147 nothing was understood and the message stays in chatVo; in the other
    // cases chatVo is null again.
    EXPECT_EQ(bridge.chatVo != nullptr, each.notifications.find("105147") != std::string::npos)
        << "kept for the next try";
  }
  EXPECT_EQ(the<Log>().failures, 0u) << "some phones keep no recording";
}

TEST_F(PhoneBridge, SavesWhatTheScreenShows) {
  TemporaryFolder folder;
  auto& application = the<Application>();
  application.writableFolder = folder.path();
  application.screenWidth = 1;
  application.screenHeight = 2;
  auto& bridge = SDKInterface::Instance();
  // Saves the screen, lets the picture be written in the following frames and reads it back. An
  // int holds the four bytes of a pixel. A picture that can't be read has no pixels and gives 0,
  // which neither expectation accepts.
  auto topPixel = [&] {
    bridge.SaveImage("now.png", folder / "new");
    passFrames(3);
    png_image picture{};
    picture.version = PNG_IMAGE_VERSION;
    png_image_begin_read_from_file(&picture, (folder / "new/now.png").c_str());
    picture.format = PNG_FORMAT_RGBA;
    std::vector<int> pixels(picture.width * picture.height);
    png_image_finish_read(&picture, nullptr, pixels.data(), 0, nullptr);
    return pixels.size() == 2 ? pixels[0] : 0;
  };
  // The bytes 0, 0, 0, 255 make this number on a little-endian machine: black and opaque.
  EXPECT_EQ(topPixel(), int(0xFF000000)) << "black";
  // The source gives the row of ones first, but the file begins with the twos, so the rows of the
  // screen run from the bottom up.
  the<Screen>().source = [](int, int) { return std::vector<uint8_t>{1, 1, 1, 1, 2, 2, 2, 2}; };
  EXPECT_EQ(topPixel(), 0x02020202);
}

TEST_F(PhoneBridge, RemembersTheServer) {
  TemporaryFolder folder;
  the<Application>().writableFolder = folder.path();
  // There is no file yet, so the sign is the flag of the environment.
  EXPECT_EQ(ServerFlag::serverSign(), "s1");
  ServerFlag::writeServerSignToLog();
  ServerFlag::writeServerSignToLog();
  // Writing twice leaves one line, after the UTF-8 byte order mark. From here on the file wins
  // over a flag that changes.
  EXPECT_EQ(readFile(folder / "server.data"), "\xEF\xBB\xBFs1\n");
  environment.flag = "s2";
  EXPECT_EQ(ServerFlag::serverSign(), "s1");
  // The first line counts, without its carriage return. When it is empty, the flag applies again,
  // as it does without a file.
  for (auto [text, sign] : {std::pair("s3\r\nmore", "s3"), {"\n", "s2"}}) {
    writeFile(folder / "server.data", text);
    EXPECT_EQ(ServerFlag::serverSign(), sign);
  }
  ServerFlag::RemoveServerLog();
  // The second removal finds no file and must not fail.
  ServerFlag::RemoveServerLog();
  EXPECT_EQ(ServerFlag::serverSign(), "s2");
}

TEST_F(PhoneBridge, ServesTheScripts) {
  TemporaryFolder folder;
  the<Application>().dataFolder = folder.path();
  // The last three words are what the script reads below: the version, then two flags. "TRUE" has
  // to count as true in spite of its capitals and the line end behind it.
  writeFile(folder / "built-in/loading/sdkConfig.txt", "true nosdk 3d 5 v7 false TRUE\r\n");
  SDKInterface::Create();
  told();
  the<Classes>().add<SDKInterface>();
  ScriptMachine machine;
  machine.addClass(classInfo<SDKInterface>());
  EXPECT_EQ(
      machine.runText("local s = SDKInterface return {s.sdkConfigVersion, s.IsDontNeedEffect, s.IsLoginRollBg}")[0]
          .toList(),
      (Value::List{"v7", false, true}));
  // Arguments keep their kind on the way to the host: 10 / 2 is a float in Lua but arrives as the
  // integer 5, '5' stays a text, and true becomes the text "True". Calls with a colon and with a
  // dot both work.
  machine.runText(R"(
    local bridge = SDKInterface.Instance
    bridge:Login()
    bridge:Login('')
    bridge:CallSDKInterface('Buy', 10 / 2)
    SDKInterface.CallSDKInterface('Buy', '5')
    bridge:ShieldPush(true)
    SDKInterface.IsCreateRole = not bridge:IsNeedShowCenter()
  )");
  EXPECT_EQ(told(), "Login() Login(\"\") Buy(5) Buy(\"5\") ShieldPush(\"True\") ");
  // The market is still 5, which needs no center, so the script has set the flag to true.
  EXPECT_TRUE(SDKInterface::Instance().IsCreateRole);
  for (auto [market, has] : {std::pair(2280001, true), {2280002, false}, {2280003, true}, {2280018, true}}) {
    environment.market = market;
    EXPECT_EQ(machine.runText("return SDKInterface.Instance:IsNeedShowCenter()")[0], has) << market;
  }
}

}  // namespace
