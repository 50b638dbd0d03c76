#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/device/phone_host.h"
#include "engine/objects/callback.h"
#include "engine/scenes/component.h"
#include "engine/values/nil_until_set.h"

namespace client {

class ChatSendVO;

// The client's door to the phone that it runs on: accounts, payment, speech, pictures. The phone's host is called by
// method name, and its messages arrive here.
class SDKInterface : public Component {
 public:
  using Argument = PhoneHost::Argument;

  static void Create();  // once: chooses the platform and tells the host that we are there
  static SDKInterface& Instance();

  // Only Android has a host; elsewhere the call is logged and skipped. Throws what goes wrong.
  void CallSDKInterface(const std::string& methodName, const Argument& param = {});

  // ---- accounts

  void Login(const Argument& platform = {}) { CallSDKInterface("Login", platform); }
  void LoginOut() { CallSDKInterface("LoginOut"); }
  void ShowCenter() { CallSDKInterface("ShowCenter"); }
  void Exit() { CallSDKInterface("Exit"); }
  void ServerLogin() {}  // no channel wants to know
  void UpdatePlayerInfo();
  void UpdateLevel(int32_t level);

  bool IsCreateRole = false;  // set by the scripts when the player has just created the role
  NilUntilSet<std::string> CreateRoleTime;
  std::string openId;

  // ---- the phone

  void ShieldPush(bool isShield) { CallSDKInterface("ShieldPush", isShield ? "True" : "False"); }
  void PopupDialog(const std::string& title, const std::string& content) {
    CallSDKInterface("PopupDialog", title + " " + content);
  }
  void copyToClipboard(const std::string& text) { CallSDKInterface("setClipboard", text); }
  void OpenAlbum();  // the picture comes back through OnOpenAlbum
  void OpenCamera() { CallSDKInterface("OpenCamera"); }
  void SendEvent(const std::string& eventName) { CallSDKInterface("SendEvent", eventName); }
  void GotoGoogleStore();   // to get a newer client
  void TurnToAppStore() {}  // there is nothing to call
  void Print(const std::string&) {}

  // Writes what the screen shows two frames later, as PNG, into a folder of the client.
  void SaveImage(const std::string& name, const std::string& path);

  // ---- speech

  void onBeginSpeaking() { CallSDKInterface("onBeginSpeaking"); }
  void onStopSpeaking(std::shared_ptr<ChatSendVO> vo);
  std::shared_ptr<ChatSendVO> chatVo;  // the voice message that waits for the words recognised in it

  // ---- uploads: one at a time, others are dropped

  using Answer = Callback<void(const std::string& reply)>;  // "-1" when it failed
  void UploadFile(const std::string& uploadUrl, std::string bytes, const std::string& saveName, Answer callback);
  void UploadFileByFile(const std::string& uploadUrl, const std::string& filePath, const std::string& saveName,
                        Answer callback);

  // ---- messages of the host

  void OnMessage(const std::string& msg);
  void OnOrientationChange(const std::string& orientation);
  void SpeechRecognition(const std::string& textReslut);
  void OnMove(const std::string& direction);  // of a game pad: "x y"
  void OnOpenAlbum(const std::string& str);
  void ignore(const std::string&) {}

  // ---- what the installation tells the scripts

  std::optional<std::string> sdkConfigVersion;
  bool IsDontNeedEffect = false;
  bool IsLoginRollBg = false;
  std::string message;  // free for the scripts

  void onCreate() override;
  void onFixedStep() override;  // the back key leaves the game

 private:
  void readConfig();
  void albumPictureChosen(const std::string& file);

  int lock_ = 0;  // steps since the game was left, while keys are ignored
  Ref<RunningRoutine> upload_;
};
void describe(Class<SDKInterface> c);

}  // namespace client
