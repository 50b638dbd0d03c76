/*
 * Draws whole and fractional numbers from one Mersenne Twister, seeded by the system until seed()
 * is called.
 */
#include "engine/random.h"

#include <random>

namespace engine {

struct Random::Generator : std::mt19937 {};

Random::Random() : generator_(std::make_unique<Generator>()) { seed(std::random_device()()); }
Random::~Random() = default;

void Random::seed(uint32_t seed) { generator_->seed(seed); }

int Random::below(int min, int max) {
  // The distribution includes both ends, hence max - 1: below(0, 3) gives 0, 1 or 2.
  return max > min ? std::uniform_int_distribution(min, max - 1)(*generator_) : min;
}

float Random::between(float min, float max) {
  const double part = double((*generator_)()) / double(Generator::max());
  return float(min + part * (double(max) - min));
}

}  // namespace engine
