#pragma once
#include <cstdint>
#include <cstring>
#include <random>
#include <string_view>

namespace engine {

// The hash of all texts. They come from servers and packages, which must not be able to choose thousands with the same
// one: it takes the text as a polynomial, modulo 2^61 - 1, at a point that each process draws anew.
struct TextHash {
  using is_transparent = void;

  size_t operator()(std::string_view text) const {
    constexpr size_t part = 7;  // a longer one could be larger than the modulus
    const uint64_t point = drawnPoint();
    const char* at = text.data();
    size_t left = text.size();
    uint64_t hash = left;
    for (; left > part; at += part, left -= part) hash = step(hash, read<uint64_t>(at) & ~(0xFFull << 56), point);
    return step(hash, shortPart(at, left), point);
  }

 private:
  static uint64_t drawnPoint() {
    static const uint64_t point = [] {
      std::random_device random;
      return (uint64_t(random()) << 32 | random()) >> 4;  // small enough for no overflow below
    }();
    return point;
  }

  template <class Word>
  static Word read(const char* at) {
    Word word;
    std::memcpy(&word, at, sizeof word);
    return word;
  }
  // Up to seven bytes, read without a loop: some of them twice.
  static uint64_t shortPart(const char* at, size_t size) {
    if (size >= 4) return read<uint32_t>(at) | uint64_t(read<uint32_t>(at + size - 4)) << (8 * (size - 4));
    return size
               ? uint64_t(uint8_t(at[0])) | uint64_t(uint8_t(at[size / 2])) << 8 | uint64_t(uint8_t(at[size - 1])) << 16
               : 0;
  }

  static uint64_t step(uint64_t hash, uint64_t word, uint64_t point) {
    __extension__ using Wide = unsigned __int128;
    const Wide product = Wide(hash + word) * point;
    return uint64_t(product & ((1ull << 61) - 1)) + uint64_t(product >> 61);
  }
};

}  // namespace engine
