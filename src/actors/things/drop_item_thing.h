#pragma once
#include "actors/things/thing_player.h"

namespace client {

class DropItemData;

// An item or money on the ground. The scripts dress it; the own player picks it up by standing on it.
class DropItemThing : public ThingPlayer {
 public:
  DropItemThing();
  static int& Count();  // how many drops have been placed since auto-battle last reset this number

  DropItemData* itemData() const;
  bool isCanPickup() const;
  void frameScript() override;  // asks the server for the drop, once, when the own player stands on it
  void onPickup();              // the player has tapped the drop

  // Called for the server's answer.
  void playPickUp();
  void finish(bool isCheckPick);  // the server has refused the drop

  int sceneId = 0;
  int color = 0;  // its quality

 protected:
  bool IsCreateRootObject() const override { return false; }
  void OnLoad(TemplateAsset& asset) override;
  void tearDown() override;

 private:
  void pickup();
  void letScriptsDress(DropItemData& item);
};

}  // namespace client
