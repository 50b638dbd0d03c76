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

  int below(int min, int max);          // `min` up to, but without, `max`; `min` when there is none
  float between(float min, float max);  // both ends may come

 private:
  struct Generator;
  std::unique_ptr<Generator> generator_;
};

}  // namespace engine
