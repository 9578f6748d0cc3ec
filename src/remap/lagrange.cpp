// Lagrange interpolation: the cubic through four pixels, along each axis. At the image's edge the window moves inward,
// and the point then lies beside its middle.
#include "remap/cubic.h"

namespace kuvi::remap {
namespace {

template <class V>
i32x4 firstTap(const V& coordinate, int last) {
  return limited(truncate(coordinate), 1, last - 2) - 1;
}

// --- Weights in floating point, for taps at -1, 0, 1 and 2 and a point at t.

struct Factored {
  template <class F>
  static CubicWeights<F> weights(const Four<F>& t) {
    const Four<F> square = t * t, half = t * 0.5f, sixth = t * (F(1) / 6), third = t * (F(1) / 3);
    return {(0.5f - sixth) * square - third, (half - 1) * (square - 1), t + half * (t - square), (square - 1) * sixth};
  }
};

struct Powers {
  template <class F>
  static CubicWeights<F> weights(f32x4 t) {
    const f32x4 square = t * t, cube = square * t;
    const auto polynomial = [&](F c3, F c2, F c1, F c0) { return (c3 * cube + c2 * square) + (c1 * t + c0); };
    return {polynomial(-1.f / 6, 0.5f, -1.f / 3, 0), polynomial(0.5f, -1, -0.5f, 1), polynomial(-0.5f, 0.5f, 1, 0),
            polynomial(1.f / 6, 0, -1.f / 6, 0)};
  }
};

template <class T, class L, class Form, SumOfFour down = usualDown<T, L>>
void lagrange(const SampledImage& image, const Four<Real<T>>& x, const Four<Real<T>>& y, uint8_t* dst) {
  using F = Real<T>;
  const i32x4 column = firstTap(x, image.xLast), row = firstTap(y, image.yLast);
  weighCubic<T, L, down>(image, column, row, Form::template weights<F>((x - toReal<F>(column)) - 1),
                         Form::template weights<F>((y - toReal<F>(row)) - 1), dst);
}

// --- Bytes under weights of 14 bits, from a table of places between the first and the last tap.

constexpr int placesPerPixel = 512, lastPlace = 3 * placesPerPixel;

constexpr auto weightTable = [] {
  const auto fixed = [](double w) { return static_cast<int16_t>(w * 16384 + (w < 0 ? -0.5 : 0.5)); };
  std::array<std::array<int16_t, 4>, lastPlace + 1> table = {};
  for (int place = 0; place <= lastPlace; ++place) {
    const double u = double(place) / placesPerPixel;
    table[place][0] = table[lastPlace - place][3] = fixed(-(u - 1) * (u - 2) * (u - 3) / 6);
    table[place][1] = table[lastPlace - place][2] = fixed(u * (u - 2) * (u - 3) / 2);
  }
  return table;
}();

// The weights of the first two taps and of the last two, a pair in each lane.
std::array<i32x4, 2> weightPairs(f32x4 fromFirstTap) {
  const i32x4 place = limited(toInteger(fromFirstTap * placesPerPixel), 0, lastPlace);
  const auto pairs = gatherTwo<float>(addresses(weightTable, place), 0);
  return {as<i32x4>(pairs[0]), as<i32x4>(pairs[1])};
}

template <class L>
void lagrangeBytes(const SampledImage& image, f32x4 x, f32x4 y, uint8_t* dst) {
  const i32x4 column = firstTap(x, image.xLast), row = firstTap(y, image.yLast);
  const auto wx = weightPairs(x - toFloat(column)), wy = weightPairs(y - toFloat(row));
  weighWindows<uint8_t, L>(image, column, row, dst, [&](const auto& taps) {
    const auto weigh = [&](const std::array<i16x8, 2>& p, const std::array<i32x4, 2>& w) {
      return multiplyPairs(p[0], as<i16x8>(taps.own(w[0]))) + multiplyPairs(p[1], as<i16x8>(taps.own(w[1])));
    };
    const auto along = [&](int m) { return weigh(taps.template pairs<4>(m), wx); };
    return (weigh({pairOfRows(along(0), along(1)), pairOfRows(along(2), along(3))}, wy) + (1 << 19)) >> 20;
  });
}

}  // namespace

Sampler lagrangeSampler(Format format, bool smoothEdge) {
  return withFormat(format, [smoothEdge]<class T, class L>() {
    if (!smoothEdge) {
      if constexpr (std::is_same_v<T, uint8_t>) return samplerOf<T, L, float, lagrangeBytes<L>>;
      if constexpr (std::is_same_v<T, float>) return samplerOf<T, L, T, lagrange<T, L, Powers, SumOfFour::alternating>>;
    }
    return samplerOf<T, L, Real<T>, lagrange<T, L, Factored>>;
  });
}

}  // namespace kuvi::remap
