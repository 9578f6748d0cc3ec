// One stage's butterfly on values wherever they lie: in the work buffer, in an image, or on the way between them.
#pragma once

#include "fourier/butterflies.h"
#include "fourier/plan.h"

namespace kuvi::fourier {

// Which of the transforms that a butterfly joins is its leg: radices 4 and 8 find them in the order of reversed bits.
constexpr int placeOfLeg(int radix, int leg) {
  return radix == 8 ? threeBitsReversed[leg] : radix == 4 ? threeBitsReversed[leg] / 2 : leg;
}

// The compiler would load a value again for its second use, and a processor has fewer loads to spare than copies
// between registers.
template <class V>
[[gnu::always_inline]] inline Complex<V> loadedOnce(Complex<V> value) {
  return {settled(value.re), settled(value.im)};
}

// --- The twiddles of butterfly j, leg by leg.

struct NoTwiddles {
  NoTwiddles of(int, ptrdiff_t) const { return {}; }
  Unscaled operator[](int) const { return {}; }
};

// Those of four neighbouring butterflies.
struct QuadTwiddles {
  static constexpr int width = 4;
  const float* table;
  QuadTwiddles of(int radix, ptrdiff_t j) const { return {table + j * 8 * (radix - 1)}; }
  Complex<f32x4> operator[](int leg) const {
    return {_mm_load_ps(table + 8 * leg - 8), _mm_load_ps(table + 8 * leg - 4)};
  }
};

// One butterfly's in every lane, for all that follow.
struct SameTwiddles {
  Complex<f32x4> legs[8];

  [[gnu::always_inline]] SameTwiddles(const Stage& stage, int radix, ptrdiff_t j) {
    const float* entry = stage.twiddles.get() + Stage::twiddleIndex(radix, j);
    for (int leg = 1; leg < radix; ++leg, entry += 8) legs[leg] = {splat<f32x4>(entry[0]), splat<f32x4>(entry[4])};
  }
  const SameTwiddles& of(int, ptrdiff_t) const { return *this; }
  Complex<f32x4> operator[](int leg) const { return legs[leg]; }
};

// --- The usual butterflies of later stages. Other radices are too rare to have code for each place.

inline bool isUsual(const Stage& stage) { return stage.radix <= 8 && stage.radix != 7 && !stage.turns; }

// Calls use(butterfly) with that of a usual stage.
template <class Use>
[[gnu::always_inline]] inline void withButterfly(const Stage& stage, Use use) {
  if (stage.radix == 3) use(SmallPrime<3, Order::zeroFirst>{});
  else if (stage.radix == 4) use(Radix4{});
  else if (stage.radix == 5) use(SmallPrime<5, Order::zeroFirst>{});
  else use(Radix8<Turn::largerProductsFirst>{});
}

// --- One butterfly. It takes its legs from read(place), and gives its results times `scale` to write(k, value).

template <class Butterfly, class Twiddles, class Read, class Write>
[[gnu::always_inline]] inline void join(Butterfly& butterfly, const Twiddles& twiddles, float scale, Read read,
                                        Write write) {
  const int radix = butterfly.radix;
  decltype(read(0)) x[largestRadix];
  x[0] = loadedOnce(read(0));
#pragma GCC unroll 13
  for (int leg = 1; leg < radix; ++leg) x[leg] = loadedOnce(read(placeOfLeg(radix, leg))) * twiddles[leg];
  butterfly(x);
  if (scale != 1)
    for (int k = 0; k < radix; ++k) x[k] = x[k] * scale;
#pragma GCC unroll 13
  for (int k = 0; k < radix; ++k) write(k, x[k]);
}

// --- Groups of lines that go through a butterfly one after the other. They lie `next` bytes apart.

template <class Lines>
struct Groups {
  Lines lines;
  ptrdiff_t next;

  // The same lines from value n on, and of that only every so many values.
  Groups values(ptrdiff_t n, ptrdiff_t every) const {
    Groups result = *this;
    result.lines.at = lines.at + lines.along * n;
    result.lines.along = lines.along * every;
    return result;
  }
  Groups after(ptrdiff_t count) const {
    Groups result = *this;
    result.lines.at = lines.at + next * count;
    return result;
  }
};

// The groups go through `butterflies` of them, which follow each other along the lines and have the same twiddles.
template <class Butterfly, class Twiddles, class From, class To>
[[gnu::noinline]] void joinGroups(Butterfly butterfly, Groups<From> from, Groups<To> to, ptrdiff_t count,
                                  ptrdiff_t butterflies, Twiddles twiddles, float scale) {
  constexpr int radix = Butterfly::radix;
  for (ptrdiff_t b = 0; b < butterflies; ++b, from = from.values(radix, 1), to = to.values(radix, 1)) {
    auto source = from;
    auto target = to;
    for (ptrdiff_t i = 0; i < count; ++i, source = source.after(1), target = target.after(1))
      join(butterfly, twiddles.of(radix, i), scale, [lines = source.lines](int place) { return lines.read(place); },
           [lines = target.lines](int k, Complex<f32x4> value) { lines.write(k, value); });
  }
}

}  // namespace kuvi::fourier
