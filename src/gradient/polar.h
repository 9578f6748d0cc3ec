// Magnitude and angle of a run of n gradients. D is the type of the derivatives: int16_t, from 8u sources, or float.
#pragma once

#include "frame/elements.h"
#include "frame/map.h"
#include "frame/runs.h"
#include "gradient/strongest_channel.h"
#include "vecmath/vecmath.h"

namespace kuvi {

struct MagnitudeL1 {
  f32x4 operator()(f32x4 gx, f32x4 gy) const { return magnitude(gx) + magnitude(gy); }
  i16x8 operator()(i16x8 gx, i16x8 gy) const { return abs(gx) + abs(gy); }
};

struct MagnitudeL2 {
  f32x4 operator()(f32x4 gx, f32x4 gy) const { return sqrt(squaredLength(gx, gy)); }

  // The nearest integer to the root. A float is too coarse to tell on which side of t + 1/2 it lies; S > t^2 + t tells.
  i16x8 operator()(i16x8 gx, i16x8 gy) const {
    const auto nearestRoot = [](i32x4 square) {
      const i32x4 t = truncate(sqrt(toFloat(square)));
      return t - (square > multiplyPairs(as<i16x8>(t), as<i16x8>(t)) + t);
    };
    return saturated<int16_t>(eachRegister(nearestRoot, squaredLength(gx, gy)));
  }
};

template <class D>
void magnitudes(ptrdiff_t n, kuviNormKind norm, const uint8_t* gx, const uint8_t* gy, uint8_t* dst) {
  const auto by = [&](auto op) {
    mapRow<blockLength<D>>(n, op, RowWriter<D, C1>{dst}, RowReader<D>{gx}, RowReader<D>{gy});
  };
  if (norm == kuvNormL1) by(MagnitudeL1{});
  else by(MagnitudeL2{});
}

template <class D>
void angles(ptrdiff_t n, const uint8_t* gx, const uint8_t* gy, uint8_t* dst) {
  if constexpr (std::is_same_v<D, float>) {
    vecMath::angle.plain(reinterpret_cast<const float*>(gy), reinterpret_cast<const float*>(gx),
                         reinterpret_cast<float*>(dst), n);
  } else {
    constexpr ptrdiff_t longest = 512;
    alignas(16) uint8_t x[longest * sizeof(float)], y[sizeof x];
    eachPiece(n, longest, [&](ptrdiff_t first, ptrdiff_t count) {
      const auto convert = [&](const uint8_t* from, uint8_t* to) {
        mapRow<blockLength<D>>(count, [](Vec<D> v) { return floats(v); }, RowWriter<float, C1>{to},
                               RowReader<D>{from + first * sizeof(D)});
      };
      convert(gx, x);
      convert(gy, y);
      angles<float>(count, x, y, dst + first * sizeof(float));
    });
  }
}

}  // namespace kuvi
