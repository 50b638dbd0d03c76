#pragma once
#include "actors/model/model_widget.h"

namespace client {

class EquipVO;

// A player's weapon, in its hand or on its back. Career 3 carries a pair.
class UserWeapon : public ModelWidget {
 public:
  using ModelWidget::ModelWidget;

  void UpdateHangPoint(bool isHand);
  void hangAnew() { UpdateHangPoint(inHand_); }
  // Shows the item's effect, with those of its parts that the item's luck has opened; "UpdateEffect" for the scripts.
  void showEffectOf(std::shared_ptr<EquipVO> equip);
  void SetActive(bool isActive) override;
  void Unload() override;

  int career = 0;
  Ref<Node> model2;  // the second weapon of a pair

 protected:
  void OnLoad(TemplateAsset& asset) override;

 private:
  void hang();
  void hangPair();
  std::string hangPath(int64_t index) const;
  void InitWeaponEffect(ModelEffect* effect);

  bool inHand_ = false;
  std::shared_ptr<EquipVO> equip_;
  int shownLuck_ = 0;  // kept here, as the luck of `equip_` changes at any time
};

void describe(Class<UserWeapon> c);

}  // namespace client
