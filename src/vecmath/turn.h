// What the sine and the cosine know about a full turn: the bits of 1/2π, and tables of both at equal steps.
#pragma once

#include <array>
#include <cstdint>

namespace kuvi {

// 64 bits of 1/2π, from the one that stands for 2^-(first + 1); first may be as low as -64.
inline uint64_t inverseTurnBits(int first) {
  static constexpr uint64_t bits[] = {
      0x0000000000000000, 0x28BE60DB9391054A, 0x7F09D5F47D4D3770, 0x36D8A5664F10E410, 0x7F9458EAF7AEF158,
      0x6DC91B8E909374B8, 0x01924BBA82746487, 0x3F877AC72C4A69CF, 0xBA208D7D4BAED121, 0x3A671C09AD17DF90,
      0x4E64758E60D4CE7D, 0x272117E2EF7E4A0E, 0xC7FE25FFF7816603, 0xFBCBC462D6829B47, 0xDB4D9FB3C9F2C26D,
      0xD3D18FD9A797FA8B, 0x5D49EEB1FAF97C5E, 0xCF41CE7DE294A4BA, 0x9AFED7EC47E35742, 0x1580CC11BF1EDAEA};
  const int word = (first + 64) / 64, shift = (first + 64) % 64;
  return bits[word] << shift | bits[word + 1] >> 1 >> (63 - shift);
}

// The sine of a table's angle and its slope there, the cosine, each as a large and a small part: `value` is the sine
// rounded to T; `power` is a power of two near the slope, so that products with it are exact.
template <class T>
struct TurnEntry {
  T slopeRest, value, valueRest, power;
};

namespace detail {
// More than three times the bits of a float and twice those of a double.
using Precise = __float128;

struct SineAndCosine {
  Precise sine, cosine;
};

// At step / steps of a turn, exact at whole quarters.
constexpr SineAndCosine sineAndCosine(int step, int steps) {
  if (step > 0 && step >= steps / 4) {
    const SineAndCosine before = sineAndCosine(step - steps / 4, steps);
    return {before.cosine, 0 - before.sine};
  }
  constexpr Precise turn = Precise(6.283185307179586) + 2.4492935982947064e-16 - 5.9895396194366793e-33;
  const Precise angle = turn * step / steps;
  Precise power = 1, sum[2] = {};
  for (int k = 0; k < 36; ++k) {
    sum[k % 2] += k % 4 < 2 ? power : 0 - power;
    power *= angle / (k + 1);
  }
  return {sum[1], sum[0]};
}
}  // namespace detail

// The table for `Steps` steps. The power of two is 2^k for slopes from `nearest` * 2^k on.
template <class T, int Steps>
constexpr std::array<TurnEntry<T>, Steps> turnTable(double nearest) {
  std::array<TurnEntry<T>, Steps> table{};
  for (int step = 0; step < Steps; ++step) {
    const auto [sine, cosine] = detail::sineAndCosine(step, Steps);
    detail::Precise power = cosine < 0 ? -1 : cosine > 0;
    while (power != 0 && cosine / power < nearest) power /= 2;
    const T value = static_cast<T>(sine);
    table[step] = {static_cast<T>(cosine - power), value, static_cast<T>(sine - value), static_cast<T>(power)};
  }
  return table;
}

}  // namespace kuvi
