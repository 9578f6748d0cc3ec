// What the sine and the cosine know about a full turn: the bits of 1/2π, and tables of both at equal steps.
#pragma once

#include "vecmath/kernel.h"

namespace kuvi {

// The sine and the cosine of infinities and NaNs.
template <class T>
T ofNoAngle(kuvStatus& status, T x) {
  if (x != x) return x * x;
  status = kuvStatusDomainWarning;
  return noNumber<T>;
}

template <class T> struct FloatFormat;
template <> struct FloatFormat<float> {
  using Word = uint32_t;
  using TwoWords = uint64_t;
  static constexpr int fractionBits = 23, bias = 127;
  static constexpr float turnHigh = 6.283203125f, turnLow = -1.781781975296326e-05f;
};
template <> struct FloatFormat<double> {
  using Word = uint64_t;
  using TwoWords = unsigned __int128;
  static constexpr int fractionBits = 52, bias = 1023;
  static constexpr double turnHigh = 6.283185303211212, turnLow = 3.968374318722162e-09;
};

// As many bits of 1/2π as a Word has, from the one that stands for 2^-(first + 1); first may be as low as -64.
template <class Word>
Word inverseTurnBits(int first) {
  static constexpr uint64_t bits[] = {0x0000000000000000, 0x28BE60DB9391054A, 0x7F09D5F47D4D3770, 0x36D8A5664F10E410,
                                      0x7F9458EAF7AEF158, 0x6DC91B8E909374B8, 0x01924BBA82746487, 0x3F877AC72C4A69CF,
                                      0xBA208D7D4BAED121, 0x3A671C09AD17DF90, 0x4E64758E60D4CE7D, 0x272117E2EF7E4A0E,
                                      0xC7FE25FFF7816603, 0xFBCBC462D6829B47, 0xDB4D9FB3C9F2C26D, 0xD3D18FD9A797FA8B,
                                      0x5D49EEB1FAF97C5E, 0xCF41CE7DE294A4BA, 0x9AFED7EC47E35742, 0x1580CC11BF1EDAEA};
  if constexpr (sizeof(Word) > 8) {
    return Word{inverseTurnBits<uint64_t>(first)} << 64 | inverseTurnBits<uint64_t>(first + 64);
  } else {
    const int at = first + 64, word = at / 64, shift = at % 64;
    return static_cast<Word>((bits[word] << shift | bits[word + 1] >> 1 >> (63 - shift)) >> (64 - 8 * sizeof(Word)));
  }
}

// An angle above 0 as the nearest whole number of steps, of which `Steps` make a turn, and a rest in two parts. Whole
// turns are left out.
template <class T, int Steps>
struct StepsAndRest {
  int steps;
  T rest, tail;

  explicit StepsAndRest(T angle) {
    using Format = FloatFormat<T>;
    using Word = typename Format::Word;
    using TwoWords = typename Format::TwoWords;
    constexpr int width = 8 * sizeof(Word), half = width / 2, fractionBits = Format::fractionBits;
    constexpr Word lowHalf = (Word{1} << half) - 1, fractionMask = (Word{1} << fractionBits) - 1;

    // The turns, with two words behind the point. Of the products with the last word, only what reaches these counts.
    const Word bits = std::bit_cast<Word>(angle), significand = (bits & fractionMask) | (fractionMask + 1);
    const int first = static_cast<int>(bits >> fractionBits) - Format::bias - fractionBits;
    const Word last = inverseTurnBits<Word>(first + 2 * width);
    const Word high = significand >> half, low = significand & lowHalf;
    const auto product = [](Word a, Word b) { return TwoWords{a} * b; };
    const TwoWords turns = significand * inverseTurnBits<TwoWords>(first) + product(high, last >> half) +
                           (product(high, last & lowHalf) >> half) + (product(low, last >> half) >> half);

    // The same as three numbers. The first counts from 1; adding `shifter` rounds it to whole steps, in the lowest
    // bits.
    constexpr T unit = std::bit_cast<T>(Word{Format::bias - fractionBits} << fractionBits);
    const auto fraction = [](T one, TwoWords bits) {
      return std::bit_cast<T>(std::bit_cast<Word>(one) | (static_cast<Word>(bits) & fractionMask));
    };
    constexpr T shifter = 1.5 * (fractionMask + 1) / Steps;
    const T head = fraction(1, turns >> (2 * width - fractionBits)), shifted = head + shifter;
    const T middle = fraction(unit, turns >> (2 * width - 2 * fractionBits)) - unit;
    const T end = fraction(unit * unit, turns << (3 * fractionBits - 2 * width)) - unit * unit;
    steps = static_cast<int>(std::bit_cast<Word>(shifted) % Steps);
    const T start = head - (shifted - shifter), sum = start + middle, sumRest = end + (middle + (start - sum));

    // Times 2π, whose high part makes an exact product with the upper half of the sum.
    constexpr T turn = 6.283185307179586;
    constexpr Word upperMask = ~Word{0} << (sizeof(T) == 4 ? 12 : 27);
    const T upper = std::bit_cast<T>(std::bit_cast<Word>(sum) & upperMask), lower = sum - upper;
    const T exact = Format::turnHigh * upper;
    const T correction = (Format::turnHigh * lower + upper * Format::turnLow) +
                         (sumRest * turn + lower * Format::turnLow);
    rest = correction + exact;
    tail = correction + (exact - rest);
  }
};

// The sine of a table's angle and its slope there, the cosine, each as a large and a small part. `value` is the sine
// rounded to T; `power` is a power of two near the slope, so that products with it are exact.
template <class T>
struct TurnEntry {
  T slopeRest, value, valueRest, power;
};

namespace detail {
using Precise = __float128;

struct SineAndCosine {
  Precise sine, cosine;
};

// At step / steps of a turn, exact at whole quarters.
constexpr SineAndCosine sineAndCosine(int step, int steps) {
  if (step >= steps / 4) {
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

// The table for `Steps` steps. Slopes from `nearest` * 2^k on go with 2^k; `shorten` takes what is left of the sine.
template <class T, int Steps, class Shorten>
constexpr std::array<TurnEntry<T>, Steps> turnTable(double nearest, Shorten shorten) {
  std::array<TurnEntry<T>, Steps> table{};
  for (int step = 0; step < Steps; ++step) {
    const auto [sine, cosine] = detail::sineAndCosine(step, Steps);
    detail::Precise power = cosine < 0 ? -1 : cosine > 0;
    while (power != 0 && cosine / power < nearest) power /= 2;
    const T value = static_cast<T>(sine);
    table[step] = {static_cast<T>(cosine - power), value, shorten(static_cast<T>(sine - value)), static_cast<T>(power)};
  }
  return table;
}

}  // namespace kuvi
