#pragma once
#include "engine/scenes/component.h"

namespace engine {
class Label;
}

namespace client {

class Pet;

// A pet's name, in the colour of its aptitude.
class PetTitleAndName : public Component {
 public:
  void setTitleAndName(Pet& pet);   // shown from the first frame on
  static int isHaveTitle(int lvl);  // the highest title, from 0 to 3, that a level of growth has earned; or -1

  void onStart() override;

 private:
  void setData();

  Ref<Label> nameLabel_;
  Ref<Pet> currentPet_;
};

}  // namespace client
