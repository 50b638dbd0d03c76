#include "engine/frame/arrivals.h"

#include "engine/log.h"

namespace engine {

void Arrivals::deliver() {
  for (size_t i = 0; i < all_.size(); ++i) {
    Callback<void()> arrival = all_[i];
    guarded("An arrival", [&] { arrival(); });
  }
  std::erase_if(all_, [](auto& arrival) { return !arrival; });
}

}  // namespace engine
