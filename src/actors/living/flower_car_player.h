#pragma once
#include "actors/living/animal_player.h"

namespace client {

// The wedding float, which carries the couple.
class FlowerCarPlayer : public AnimalPlayer {
 public:
  void initBody() override;
  void initTitle() override;
  void Unload() override;

 protected:
  void onEnterView() override;

 private:
  void seat(ModelWidget& rider, const char* modelPath, const char* seatPath, glm::vec3 position);

  const std::shared_ptr<ModelWidget> husbandObj_ = std::make_shared<ModelWidget>();
  const std::shared_ptr<ModelWidget> wifeObj_ = std::make_shared<ModelWidget>();
};

}  // namespace client
