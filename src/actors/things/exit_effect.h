#pragma once
#include "actors/things/thing_player.h"

namespace client {

class RolePlayer;

// The portal of an exit, through which the own player leaves the scene and arrives in it.
class ExitEffect : public ThingPlayer {
 public:
  ExitEffect();
  static bool& showEffect();  // for all exits: whether they are shown and work

  void playExit();  // hides the player, blocks its skills, and asks for the scene behind the exit
  void playInto();
  void changeScene();
  void Unload() override;
  void standOnGround() override;

  Callback<void(ExitEffect*)> onEnter;  // lets the scripts play a departure of their own, once the player is hidden

 protected:
  void init() override {}
  void tearDown() override;
  void forgetScripts() override;
  bool IsCreateRootObject() const override { return false; }
  void OnLoad(TemplateAsset& asset) override;
  void OnError() override;
  void beforeLateLoad() override {}  // nobody has waited for it
  void onEnterView() override;

 private:
  void receiveOrSendOff();
  void depart();
  void playOver();
  void endDeparture();
  void showPart(std::string_view name);

  bool isPlay_ = false;        // a departure waits for the portal
  Ref<RolePlayer> departing_;  // hidden, and without skills, until the departure ends
};

void describe(Class<ExitEffect> c);

}  // namespace client
