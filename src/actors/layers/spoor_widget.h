#pragma once
#include <array>

#include "actors/model/model_widget.h"

namespace client {

class ModelEffect;
class UserPlayer;

// A player's trail: four marks that take turns at its feet while it walks, and an effect while it stands.
class SpoorWidget : public ModelWidget {
 public:
  explicit SpoorWidget(UserPlayer& owner);

  void UpdateState();  // to be called when the owner has set off or stopped, or has another trail
  void SetActive(bool isActive) override;
  void Unload() override;

 protected:
  void OnLoad(TemplateAsset& asset) override;

 private:
  struct Mark {
    Ref<Node> node;
    bool placed = false;
  };
  bool ownerWalks() const;
  void RefreshRepeatSpoort();  // moves the oldest mark

  Ref<UserPlayer> owner_;
  std::array<Mark, 4> marks_;  // the first is the model itself
  size_t step_ = 0;            // the index of the mark that moves next
  std::shared_ptr<ModelEffect> standSpoorFX_;
  int lastSpoorID_ = 0;
};

}  // namespace client
