// Linear interpolation in the cell of 2 x 2 pixels around a point. The forms differ in their last bits, and callers
// see which one they get; the end of the file says who gets which.
#include <algorithm>

#include "interpolation/window.h"
#include "remap/sampler.h"

namespace kuvi::remap {
namespace {

// --- Forms in floating point. p and q are the upper and the lower two taps.

struct Weighted {
  template <class V>
  static V value(const std::array<V, 2>& p, const std::array<V, 2>& q, V fx, V fy) {
    return byShares(byShares(p[0], p[1], fx), byShares(q[0], q[1], fx), fy);
  }
};

struct WeightedDownFirst {
  template <class V>
  static V value(const std::array<V, 2>& p, const std::array<V, 2>& q, V fx, V fy) {
    return byShares(byShares(p[0], q[0], fy), byShares(p[1], q[1], fy), fx);
  }
};

struct Difference {
  template <class V>
  static V value(const std::array<V, 2>& p, const std::array<V, 2>& q, V fx, V fy) {
    return byDifference(byDifference(p[0], p[1], fx), byDifference(q[0], q[1], fx), fy);
  }
};

struct DifferenceHalvesUp {
  static i32x4 value(const std::array<f32x4, 2>& p, const std::array<f32x4, 2>& q, f32x4 fx, f32x4 fy) {
    return truncate(Difference::value(p, q, fx, fy) + 0.5f);
  }
};

// A point on the last column or row belongs to the cell before it, with the fraction 1. Which one counts as the last
// can be seen, since (b - a) * 1 + a need not be b. That holds for 16u too: between rows, a and b are not whole.
enum class LastCell { ofImage, ofRegion };

template <class F>
struct Cell {
  i32x4 index;
  Four<F> fraction;

  Cell(const Four<F>& coordinate, int last)
      : index(limited(truncate(coordinate), 0, last - 1)), fraction(coordinate - toReal<F>(index)) {}
};

template <class T, class L, class F, class Form, LastCell lastCell>
void linear(const SampledImage& image, const Four<F>& x, const Four<F>& y, uint8_t* dst) {
  constexpr bool ofRegion = lastCell == LastCell::ofRegion;
  const int xLast = ofRegion ? std::min<int>(image.xLast, image.region.x1) : image.xLast;
  const int yLast = ofRegion ? std::min<int>(image.yLast, image.region.y1) : image.yLast;
  const Cell<F> column(x, xLast), row(y, yLast);
  const auto inPrecision = [](const Four<F>& fraction) {
    if constexpr (std::is_same_v<T, double>) return fraction;
    else return toFloat(fraction);
  };
  const auto fx = inPrecision(column.fraction), fy = inPrecision(row.fraction);

  weighWindows<T, L>(image, column.index, row.index, dst, [&](const auto& taps) {
    // A region that ends with column or row 0 has no cell: that column or row stands for both of its sides.
    auto p = taps.template row<2>(0), q = taps.template row<2>(ofRegion && yLast == 0 ? 0 : 1);
    if (ofRegion && xLast == 0) {
      p[1] = p[0];
      q[1] = q[0];
    }
    return Form::value(p, q, taps.own(fx), taps.own(fy));
  });
}

// --- Bytes under weights of 14 bits. The sum counts 2^20 for a grey level; the addend decides how it is rounded.

constexpr int truncating = 33, halvesUp = 1 << 19;

// (1 - fraction, fraction) in each lane.
template <class V>
i32x4 weightPairs(const V& fraction) {
  constexpr int one = 1 << 14;
  const i32x4 second = limited(toInteger(fraction * float{one}), 0, one);
  return (one - second) | second << 16;
}

template <class L, class F, int Addend>
void linearBytes(const SampledImage& image, const Four<F>& x, const Four<F>& y, uint8_t* dst) {
  const Cell<F> column(x, image.xLast), row(y, image.yLast);
  const i32x4 wx = weightPairs(column.fraction), wy = weightPairs(row.fraction);
  weighWindows<uint8_t, L>(image, column.index, row.index, dst, [&](const auto& taps) {
    const auto along = [&](int m) { return multiplyPairs(taps.template pairs<2>(m)[0], as<i16x8>(taps.own(wx))); };
    return (multiplyPairs(pairOfRows(along(0), along(1)), as<i16x8>(taps.own(wy))) + Addend) >> 20;
  });
}

// --- Who gets which form.

template <class T, class L, class F, class Form, LastCell lastCell = LastCell::ofImage>
constexpr Sampler inForm = samplerOf<T, L, F, linear<T, L, F, Form, lastCell>>;
template <class L, class F, int Addend>
constexpr Sampler inFixedPoint = samplerOf<uint8_t, L, F, linearBytes<L, F, Addend>>;

template <class T, class L>
Sampler plain() {
  if constexpr (std::is_same_v<T, uint8_t>) return inFixedPoint<L, float, truncating>;
  else if constexpr (!isWarped<T>) return inForm<T, L, Real<T>, Difference>;
  else if constexpr (L::channels == 1) return inForm<T, L, float, Weighted, LastCell::ofRegion>;
  else return inForm<T, L, float, Difference, LastCell::ofRegion>;
}

template <class T, class L>
Sampler affineChannels() {
  if constexpr (sizeof(T) == 1) return inFixedPoint<L, double, halvesUp>;
  else return inForm<T, L, double, Difference>;
}

template <class T, class L>
Sampler affine() {
  if constexpr (L::channels > 1) return affineChannels<T, L>();
  else if constexpr (sizeof(T) == 1) return inForm<T, L, float, DifferenceHalvesUp>;
  else if constexpr (sizeof(T) == 2) return inForm<T, L, double, WeightedDownFirst>;
  else return inForm<T, L, double, Weighted>;
}

}  // namespace

Sampler linearSampler(Format format, Linear use) {
  return withFormat(format, [use]<class T, class L>() {
    if constexpr (isWarped<T>) {
      if (use == Linear::affine) return affine<T, L>();
      if (use == Linear::affineChannels) return affineChannels<T, L>();
    }
    return use == Linear::smoothEdge ? inForm<T, L, Real<T>, Difference> : plain<T, L>();
  });
}

std::optional<Sampler> endOfWarpedRowSampler(Format format) {
  if (format.channels > 1 || format.type == kuvDataType8u) return std::nullopt;
  return format.type == kuvDataType16u ? inForm<uint16_t, C1, float, WeightedDownFirst>
                                       : inForm<float, C1, float, WeightedDownFirst>;
}

}  // namespace kuvi::remap
