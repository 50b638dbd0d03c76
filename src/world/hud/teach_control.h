#pragma once
#include <cstdint>
#include <memory>
#include <unordered_map>

namespace client {

class TeachEffect;

// The beginner's guide points at scene objects, each with one marker above its title: the<TeachControl>().
class TeachControl {
 public:
  void AddPanel(int64_t ID);  // a marker that shows nothing is started again
  void RemoveEffect(int64_t ID);
  void Clean();

 private:
  std::unordered_map<int64_t, std::shared_ptr<TeachEffect>> markers_;
};

}  // namespace client
