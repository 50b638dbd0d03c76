#pragma once
#include <cstdint>
#include <memory>

namespace engine {

// All random numbers of the client come from `the<Random>()`. A test seeds it, and gets the same ones each time.
class Random {
 public:
  Random();
  ~Random();

  void seed(uint32_t seed);

  int below(int min, int max);          // from `min` up to, but without, `max`; `min` when no number lies there
  float between(float min, float max);  // both ends may come

 private:
  struct Generator;
  std::unique_ptr<Generator> generator_;
};

}  // namespace engine
