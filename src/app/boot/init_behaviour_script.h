#pragma once
#include <set>
#include <string>
#include <vector>

#include "engine/scenes/component.h"

namespace client {

// The first thing that lives in the first scene. It prepares what all others rely on, finds out through which channel
// the game was sold and where that channel has its resources, and then hands over to the logo.
class InitBehaviourScript : public Component {
 public:
  void onCreate() override;
  void onStart() override;

  // ---- messages of the phone host

  void ReceiveChannelID(const std::string& channelInfo);  // "channel market"
  void SetServerUrlType(const std::string& serverUrl);    // "center server,resource server"

  // ---- files that arrive

  void channelFileCame(const std::string* text);    // null when the installation has no such file
  bool resourcePathsCame(const std::string& text);  // false when the text holds no paths

 private:
  // What the hand-over waits for. The events come in any order; the last one starts it.
  enum class Awaited { firstFrame, channelFile, resourcePaths, market };
  void arrived(Awaited event);
  void GetChannelResUrl();
  void ShowSDKLogo();

  void createUiRoot();
  void chooseServers();
  Routine GetChanelInfo();
  bool readChannel(const std::string& text);
  Routine fetchResourcePaths();
  void ShowLoadingBg();
  void marketCame();
  void reportMissingMarket() const;

  std::set<Awaited> awaited_{Awaited::firstFrame};
  std::vector<std::vector<std::string>> resPathData_;  // lines of fields
  Ref<Node> sdkLogoObj_;                               // will carry the logo
};

}  // namespace client
