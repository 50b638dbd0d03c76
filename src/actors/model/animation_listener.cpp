#include "actors/model/animation_listener.h"

#include "actors/living/animal_player.h"
#include "engine/classes/class.h"
#include "records/things/an_const.h"
#include "world/camera/radial_blur.h"

namespace client {

void AnimationListener::SetModel(ModelWidget* model) {
  model_ = model;
  player_ = dynamic_cast<AnimalPlayer*>(model);
}

void AnimationListener::onEnable() {
  if (model_) model_->RefreshAction();
}

void AnimationListener::onDisable() {
  if (player_ && player_->animationListener() == this) player_->endUnseenAction();
}

void AnimationListener::OnAttack() {
  if (player_) player_->OnAttack();
  onAttack();
}

void AnimationListener::OnIntoAnimation() {
  if (player_) player_->OnIntoAnimation();
  onIntoAnimation();
}

void AnimationListener::OnExitAnimation() {
  if (player_ && player_->data()) {
    player_->OnExitAnimation();
  } else if (model_) {
    model_->SetAction(AnConst::Wait);
  }
  onExitAnimation();
}

void AnimationListener::OnSpecialEventCall() {
  if (player_) player_->OnSpecialEventCall();
  onSpecialEventCall();
}

void AnimationListener::OnRadialShowAnimation(const std::string& radialId) { RadialBlur::Show(radialId, &node()); }

void AnimationListener::OnRadialHideAnimation(const std::string& radialId) { RadialBlur::Hide(radialId, &node()); }

void describe(Class<AnimationListener> c) {
  using Self = AnimationListener;
  c.base<Component>()
      .method<&Self::SetModel>("SetModel")
      .method<&Self::OnAttack>("OnAttack")
      .method<&Self::OnIntoAnimation>("OnIntoAnimation")
      .method<&Self::OnExitAnimation>("OnExitAnimation")
      .method<&Self::OnSpecialEventCall>("OnSpecialEventCall")
      .method<&Self::OnTimeScalStart>("OnTimeScalStart")
      .method<&Self::OnTimeScalEnd>("OnTimeScalEnd")
      .method<&Self::OnRadialShowAnimation>("OnRadialShowAnimation")
      .method<&Self::OnRadialHideAnimation>("OnRadialHideAnimation")
      .field<&Self::onIntoAnimation>("onIntoAnimation")
      .field<&Self::onAttack>("onAttack")
      .field<&Self::onExitAnimation>("onExitAnimation")
      .field<&Self::onSpecialEventCall>("onSpecialEventCall");
}

}  // namespace client
