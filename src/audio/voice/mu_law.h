#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// G.711 µ-law: one byte for a sample of 16 bits. Whole rows go through tables.
namespace client {

struct MuLawEncoder {
  static constexpr int BIAS = 132, MAX = 32635;
  static uint8_t encode(int pcm);
  static std::string MuLawEncode(std::span<const int16_t> samples);

  // For lines that can't carry the code 0: the lowest samples get 2 instead.
  static bool ZeroTrap();
  static void setZeroTrap(bool on);
};

struct MuLawDecoder {
  static int16_t Decode(uint8_t code);
  static std::vector<int16_t> MuLawDecode(std::string_view codes);
};

}  // namespace client
