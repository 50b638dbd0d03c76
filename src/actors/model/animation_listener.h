#pragma once
#include <string>

#include "engine/scenes/component.h"

namespace client {

class AnimalPlayer;
class ModelWidget;

// On a model: hears the events of its animation clips, and tells first the actor and then the scripts.
class AnimationListener : public Component {
 public:
  void SetModel(ModelWidget* model);

  // The clips call these by name.
  void OnAttack();
  void OnIntoAnimation();
  void OnExitAnimation();
  void OnSpecialEventCall();
  void OnTimeScalStart() { isUseTimeScal = true; }
  void OnTimeScalEnd() { isUseTimeScal = false; }
  void OnRadialShowAnimation(const std::string& radialId);
  void OnRadialHideAnimation(const std::string& radialId);

  Callback<void()> onIntoAnimation, onAttack, onExitAnimation, onSpecialEventCall;
  bool isUseTimeScal = false;

  void onEnable() override;
  void onDisable() override;

 private:
  Ref<ModelWidget> model_;
  Ref<AnimalPlayer> player_;  // `model_`, when that is a living actor
};

void describe(Class<AnimationListener> c);

}  // namespace client
