#pragma once
#include "actors/model/model_widget.h"

namespace engine {
class Json;
}

namespace client {

class UserPlayer;

// What a player rides. Its level gives it from 1 to 9 stars, each with effects of its own.
class Mount : public ModelWidget {
 public:
  using ModelWidget::ModelWidget;
  using Effects = std::map<std::string, HangPoints>;

  void showLevel(int lvl);  // "UpdateEffect" for the scripts
  static int GetStarLvl(const std::string& id, int lvl);
  // Adds the effects that `config`, the mount's row, lists under `filedName`; false when there are none.
  bool TryGetEffectPath(const Json& config, const std::string& filedName, Effects& effectInfoDic) const;
  void Unload() override;  // its rider dismounts first

  float titleHigh = 0;    // by how much it lifts its rider's name plate
  Ref<UserPlayer> rider;  // the player whose body hangs below this model

 protected:
  void OnLoad(TemplateAsset& asset) override;

 private:
  Json row() const;  // null, and an error in the log, when there is none
  Effects effectsOfStars(const Json& row, int stars) const;

  int stars_ = 0;
};

void describe(Class<Mount> c);

}  // namespace client
