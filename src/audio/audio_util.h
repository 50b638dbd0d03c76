#pragma once
#include <string_view>

#include "engine/objects/callback.h"
#include "engine/objects/services.h"

namespace client {

// The sounds that widgets make.
struct AudioUtil {
  Callback<void(std::string_view id)> playSound;  // filled in by who can play one

  static void playClickBtnSound() { the<AudioUtil>().playSound("ui_btn_1"); }
  static void biaoqianClickBtnSound() { the<AudioUtil>().playSound("ui_label_1"); }
};

}  // namespace client
