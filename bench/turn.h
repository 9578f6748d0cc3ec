// An image turned by 20 degrees, through the maps of a remap.
#pragma once

#include <cmath>

#include "yardstick.h"

// The source is so much larger than the destination that every point lies inside it.
inline constexpr int side = 512, srcSide = 672;
inline constexpr kuviSize srcSize = {srcSide, srcSide};
inline constexpr kuviRect wholeSource = {0, 0, srcSide, srcSide};
inline const double cosine = std::cos(0.349), sine = std::sin(0.349);
// Centres the turned square in the source. The shifts are about 183 and 7.9, which keeps both
// coordinates between roughly 7.9 and 663.2, inside the last index of 671.
inline const double shiftX = (srcSide - side * (cosine - sine)) / 2, shiftY = (srcSide - side * (cosine + sine)) / 2;

template <class T>
using Remap = kuvStatus (*)(const T*, kuviSize, int32_t, kuviRect*, const float*, int32_t, const float*, int32_t, T*,
                            int32_t, kuviSize, kuviInterpolation);

template <class T, int C>
struct Turn {
  const Buffer<T> src{srcSide, srcSide, C}, dst{side, side, C};
  const Buffer<float> xMap{side, side}, yMap{side, side};
  const Buffer<float> xMapWithHoles{side, side};  // a tenth of the points is missing

  Turn() {
    for (int i = 0; i < side * side; ++i) {
      xMap.pixels[i] = static_cast<float>(cosine * (i % side) - sine * (i / side) + shiftX);
      yMap.pixels[i] = static_cast<float>(sine * (i % side) + cosine * (i / side) + shiftY);
      // The unsigned product wraps around, and its upper 16 bits scatter the holes over the image.
      // 6554 of 65536 values are about a tenth; NAN marks a point as missing.
      xMapWithHoles.pixels[i] = i * 0x9E3779B9u >> 16 < 6554 ? NAN : xMap.pixels[i];
    }
  }

  void remap(Remap<T> function, kuviInterpolation interpolation) const { remap(function, interpolation, xMap); }
  void remap(Remap<T> function, kuviInterpolation interpolation, const Buffer<float>& x) const {
    // A fresh copy for each call, because the function takes a pointer to a rectangle that is not
    // const.
    kuviRect roi = wholeSource;
    function(src.pixels, srcSize, src.step, &roi, x.pixels, x.step, yMap.pixels, yMap.step, dst.pixels, dst.step,
             {side, side}, interpolation);
  }
};

// `work(turn)` beside `yardstick(turn)`.
template <class T, int C, class Work, class Yardstick>
void onTurn(const char* name, Work work, Yardstick yardstick) {
  benchmark::RegisterBenchmark(name, [=](benchmark::State& state) {
    const Turn<T, C> turn;
    compare(state, [&] { work(turn); }, [&] { yardstick(turn); });
    // Counts destination pixels, 512 x 512 = 262,144 an iteration, once compare has finished its
    // iterations.
    state.SetItemsProcessed(state.iterations() * side * side);
  });
}
