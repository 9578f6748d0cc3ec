// The arithmetic that both bilateral filters share. Lanes are neighbouring pixels, never taps, so each pixel's sums
// grow in the order in which the code adds them.
#pragma once

#include <cmath>
#include <span>

#include "bilateral/window.h"
#include "frame/elements.h"
#include "vecmath/exp.h"

namespace kuvi::bilateral {

// One number for each pixel of a block.
template <class T>
using Reals = Lanes<Real<T>, sizeof(Channel<T>) / sizeof(T)>;

inline Reals<uint8_t> reals(const Channel<uint8_t>& bytes) { return floats(bytes); }
template <class R>
R reals(const R& lanes) {
  return lanes;
}

// The limit of a shrinking variance is a pixel that only counts itself; the formulas would divide 0 by 0 there.
template <class Number>
bool vanishes(Number variance) {
  return std::isinf(1 / (variance + variance));
}

// --- Sums over taps.

template <class R, size_t C>
struct Sums {
  R weight;
  std::array<R, C> value;  // of each channel, weighted

  friend Sums operator+(const Sums& a, const Sums& b) {
    return {a.weight + b.weight, arrayOf<C>([&](int c) { return a.value[c] + b.value[c]; })};
  }
  template <class Number>
  friend Sums operator*(const Sums& sums, Number factor) {
    return {sums.weight * factor, arrayOf<C>([&](int c) { return sums.value[c] * factor; })};
  }
};

// What one tap adds.
template <class V, size_t C, class R>
Sums<R, C> weighted(const std::array<V, C>& pixels, const R& weight) {
  return {weight, arrayOf<C>([&](int c) { return reals(pixels[c]) * weight; })};
}

// Whether a tap's spatial weight multiplies its range weight first, or the weighted pixel last.
enum class Spatial { first, last };

// The sums over the rows of a window from the top down, each from left to right and reaching halfWidth(dy) pixels to
// both sides. The spatial weights lie in the same order.
template <Spatial When, class F, class HalfWidth, class RangeWeights>
auto sumInRowOrder(const Window<F>& window, const HalfWidth& halfWidth, const uint8_t* spatialWeights,
                   const RangeWeights& rangeWeights) {
  using T = typename F::Element;
  struct Tap {
    typename F::Pixels pixels;
    Reals<T> weight;
    Real<T> spatial;
  };
  // The sums of three channels don't fit into the registers together. So taps wait, and are added channel by channel.
  constexpr int mostWaiting = F::channels == 1 ? 1 : 4096 / sizeof(Tap);
  Tap waiting[mostWaiting];
  int count = 0;
  Sums<Reals<T>, F::channels> sums = {{}, arrayOf<F::channels>([](int) { return Reals<T>{}; })};
  const auto addWaiting = [&] {
    const auto added = [&](Reals<T> sum, auto weighted) {
      for (const Tap& tap : std::span(waiting, count))
        sum = sum + (When == Spatial::last ? weighted(tap) * tap.spatial : weighted(tap));
      return sum;
    };
    sums.weight = added(sums.weight, [](const Tap& tap) { return tap.weight; });
    for (int c = 0; c < F::channels; ++c)
      sums.value[c] = added(sums.value[c], [c](const Tap& tap) { return reals(tap.pixels[c]) * tap.weight; });
    count = 0;
  };

  const auto centre = window.at(0, 0);
  for (ptrdiff_t dy = -window.radius; dy <= window.radius; ++dy) {
    const auto at = window.row(dy);
    const ptrdiff_t reach = halfWidth(dy);
    for (ptrdiff_t dx = -reach; dx <= reach; ++dx, spatialWeights += sizeof(Real<T>)) {
      const auto pixels = at(dx);
      const auto spatial = load<Real<T>>(spatialWeights);
      const Reals<T> range = rangeWeights(pixels, centre);
      waiting[count] = {pixels, When == Spatial::first ? range * spatial : range, spatial};
      if (++count == mostWaiting) addWaiting();
    }
  }
  addWaiting();
  return sums;
}

// Means that are no byte values come from odd variances alone; the low byte makes them defined.
inline Channel<uint8_t> lowBytes(const Wide<i32x4, 4>& whole) {
  return {{saturated<uint8_t>(eachRegister([](i32x4 n) { return n & 0xFF; }, whole))}};
}

// --- Range weights.

// That of bytes has no sign.
inline Channel<uint8_t> difference(const Channel<uint8_t>& a, const Channel<uint8_t>& b) {
  return {{magnitude(a[0], b[0])}};
}
template <class R>
R difference(const R& a, const R& b) {
  return a - b;
}

// The sum of the channels' absolute differences. A single one keeps its sign, for it is squared anyway.
template <class R, size_t C>
R distanceL1(const std::array<R, C>& a, const std::array<R, C>& b) {
  const auto ofChannel = [&](int c) {
    return eachRegister([](auto d) { return magnitude(d); }, difference(a[c], b[c]));
  };
  if constexpr (C == 1) return difference(a[0], b[0]);
  else return ofChannel(0) + ofChannel(1) + ofChannel(2);
}

// 0 in the lanes that are `cut`, as all below -87 must be, and e^x in the others. Floats answer an overflow with a
// NaN, which spoils a mean just as infinity does.
inline f32x4 expUnless(i32x4 cut, f32x4 x) {
  x = as<f32x4>(as<i32x4>(x) & ~cut);
  const i32x4 notFinite = as<i32x4>(_mm_cmpnle_ps(x, splat<f32x4>(exponential::largestArgument)));
  return as<f32x4>((as<i32x4>(exponential::ofRegular(x)) | notFinite) & ~cut);
}
template <class Mask>
f64x2 expUnless(Mask cut, f64x2 x) {
  return cut ? f64x2{} : exponential::ofAny(cut ? f64x2{} : x);
}

// The range weights of bytes come from a table of floats, at any address, with an entry for each L1 distance.
struct TabledWeights {
  const uint8_t* table;

  Reals<uint8_t> operator()(const Block<uint8_t, 1>& a, const Block<uint8_t, 1>& b) const {
    const u64x2 distances = as<u64x2>(difference(a[0], b[0])[0]);
    const uint64_t low = distances[0], high = distances[1];
    return {{entries<8>(low), entries<8>(low >> 32), entries<8>(high), entries<8>(high >> 32)}};
  }
  Reals<uint8_t> operator()(const Block<uint8_t, 3>& a, const Block<uint8_t, 3>& b) const {
    const auto ofChannel = [&](int c) { return widen(difference(a[c], b[c])[0]); };
    const auto distances = ofChannel(0) + ofChannel(1) + ofChannel(2);
    const u64x2 low = as<u64x2>(distances[0]), high = as<u64x2>(distances[1]);
    return {{entries<16>(low[0]), entries<16>(low[1]), entries<16>(high[0]), entries<16>(high[1])}};
  }

 private:
  // For the four lowest indices of `Bits` each. Shifts in a general register are cheaper than extracting lanes; a plain
  // list of four floats would take the entries through general registers, too.
  template <int Bits>
  f32x4 entries(uint64_t indices) const {
    const auto entry = [&](int k) {
      return _mm_set_ss(load<float>(table + (indices >> k * Bits) % (1 << Bits) * sizeof(float)));
    };
    return _mm_insert_ps(_mm_insert_ps(_mm_insert_ps(entry(0), entry(1), 0x10), entry(2), 0x20), entry(3), 0x30);
  }
};

}  // namespace kuvi::bilateral
