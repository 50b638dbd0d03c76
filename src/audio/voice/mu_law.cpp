#include "audio/voice/mu_law.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstdlib>

namespace client {
namespace {

auto& pcmToMuLawMap() {
  static auto map = [] {
    std::array<char, 65536> codes;
    for (int pcm = INT16_MIN; pcm <= INT16_MAX; ++pcm) codes[uint16_t(pcm)] = char(MuLawEncoder::encode(pcm));
    return codes;
  }();
  return map;
}

constexpr uint16_t firstZeroCode = 32768, lastZeroCode = 33924;

}  // namespace

uint8_t MuLawEncoder::encode(int pcm) {
  const unsigned sign = pcm < 0 ? 0x80 : 0;
  const unsigned size = std::min(std::abs(pcm), MAX) + BIAS;
  const unsigned exponent = std::bit_width(size) - 8;
  const unsigned mantissa = size >> (exponent + 3) & 0x0F;
  return uint8_t(~(sign | exponent << 4 | mantissa));
}

std::string MuLawEncoder::MuLawEncode(std::span<const int16_t> samples) {
  const auto& map = pcmToMuLawMap();
  std::string codes(samples.size(), 0);
  std::ranges::transform(samples, codes.begin(), [&](int16_t sample) { return map[uint16_t(sample)]; });
  return codes;
}

bool MuLawEncoder::ZeroTrap() { return pcmToMuLawMap()[firstZeroCode] != 0; }

void MuLawEncoder::setZeroTrap(bool on) {
  auto& map = pcmToMuLawMap();
  std::fill(&map[firstZeroCode], &map[lastZeroCode + 1], on ? 2 : 0);
}

int16_t MuLawDecoder::Decode(uint8_t code) {
  const uint8_t bits = ~code;
  const int exponent = bits >> 4 & 7, mantissa = bits & 0x0F;
  const int size = ((mantissa * 2 | 0x21) << (exponent + 2)) - MuLawEncoder::BIAS;
  return int16_t(bits & 0x80 ? -size : size);
}

std::vector<int16_t> MuLawDecoder::MuLawDecode(std::string_view codes) {
  static const auto muLawToPcmMap = [] {
    std::array<int16_t, 256> samples;
    for (int code = 0; code < 256; ++code) samples[code] = Decode(uint8_t(code));
    return samples;
  }();
  std::vector<int16_t> samples(codes.size());
  std::ranges::transform(codes, samples.begin(), [](uint8_t code) { return muLawToPcmMap[code]; });
  return samples;
}

}  // namespace client
