#pragma once
#include <string>

#include "core/hub/notifier.h"

namespace client {

// Speaks with the game servers for one feature. Commands find it by its name.
class Proxy : public Object, public Notifier {
 public:
  explicit Proxy(std::string name) : name(std::move(name)) {}
  const std::string name;
};

}  // namespace client
