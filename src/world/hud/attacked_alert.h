#pragma once
#include <optional>

#include "engine/scenes/component.h"
#include "messages/core/league_war.h"

namespace engine {
class Label;
class Sprite;
}  // namespace engine

namespace client {

// A badge with the player who has attacked the own role; a tap on it strikes back. It ends with the scene.
class AttackedAlert : public Component {
 public:
  static AttackedAlert* instance();  // null until its first frame

  void setData(const Proto80400383& notice);  // a notice without an attacker ends the badge
  void onStart() override;

 private:
  void go(Node* tapped);
  void check();

  std::optional<Proto80400383> data_;
  int sceneId_ = 0;
  Ref<Sprite> head_;
  Ref<Label> lblName_;
};

}  // namespace client
