// Cells made ready for a sampler: the weights of cubic taps, and copies of the taps that lie near an edge.
#include "warp/cells.h"

#include "frame/copy.h"

namespace kuvi::warp {
namespace {

// `power` where t is above `least` in magnitude, else 0.
f32x4 unlessTiny(f32x4 power, f32x4 t, float least) { return as<f32x4>(as<i32x4>(power) & (magnitude(t) > least)); }
f64x4 unlessTiny(const f64x4& power, const f64x4& t, double least) {
  const auto half = [least](f64x2 p, f64x2 h) { return magnitude(h) > least ? p : f64x2{}; };
  return {half(power.low, t.low), half(power.high, t.high)};
}

// Below these a fraction, its square and its cube count as 0.
template <class F>
constexpr F leastFraction[3] = {1e-32, 1e-16, 2.1544e-11};
template <>
constexpr float leastFraction<float>[3] = {1e-16f, 1e-8f, 4.6416e-6f};

// The N taps of four cells along one axis: where they are read, and whether they lie beyond the window.
template <int N>
struct TapPositions {
  i32x4 read[N], beyond[N];

  TapPositions(i32x4 index, int64_t first, int64_t last) {
    for (int k = 0; k < N; ++k) {
      const i32x4 tap = index + (k + 1 - N / 2);
      read[k] = limited(tap, static_cast<int32_t>(first), static_cast<int32_t>(last));
      beyond[k] = read[k] != tap;
    }
  }
};

// Cell i gets the columns from N * i on of an image of N rows.
template <int P, int N, class F>
void gatherTaps(const EdgeSource source, Cells<F>& cells, Target<uint8_t> patch) {
  i32x4 place = i32x4{0, N, 2 * N, 3 * N} + (N / 2 - 1);
  for (FourCells<F>& four : cells.all()) {
    const TapPositions<N> x(four.x.index, source.window.x0, source.window.x1);
    const TapPositions<N> y(four.y.index, source.window.y0, source.window.y1);
    for (int i = 0; i < 4; ++i, patch.data += N * P) {
      for (int m = 0; m < N; ++m) {
        const uint8_t* const row = source.image.row(y.read[m][i]);
        for (int k = 0; k < N; ++k) std::memcpy(patch.row(m) + k * P, row + ptrdiff_t{x.read[k][i]} * P, P);
      }
      if (!source.constant) continue;
      for (int m = 0; m < N; ++m)
        for (int k = 0; k < N; ++k)
          if (x.beyond[k][i] | y.beyond[m][i]) std::memcpy(patch.row(m) + k * P, source.constant, P);
    }
    four.x.index = place;
    four.y.index = splat<i32x4>(N / 2 - 1);
    place += 4 * N;
  }
}

}  // namespace

template <class F>
CubicFilter<F>::CubicFilter(double b, double c)
    : k00(static_cast<F>(1.0 / 6 * b)),
      k01(static_cast<F>(0.5 * b + c)),
      k02(static_cast<F>(c + (0.5 * b + c))),
      k03(static_cast<F>(-1.0 / 6 * b - c)),
      k10(static_cast<F>(-1.0 / 3 * b + 1)),
      k12(static_cast<F>(b - 3 + b + c)),
      k13(static_cast<F>(-1.5 * b + 2 - c)),
      k22(static_cast<F>(2.5 * b - 3 + c + c)),
      k32(static_cast<F>(c)) {}

template <class F>
void CubicFilter<F>::weigh(Cells<F>& cells) const {
  const CubicFilter f = *this;
  for (FourCells<F>& four : cells.all())
    for (auto* axis : {&four.x, &four.y}) {
      const Four<F> fraction = axis->fraction, square = fraction * fraction;
      const Four<F> t = unlessTiny(fraction, fraction, leastFraction<F>[0]);
      const Four<F> t2 = unlessTiny(square, fraction, leastFraction<F>[1]);
      const Four<F> t3 = unlessTiny(square * fraction, fraction, leastFraction<F>[2]);
      axis->weights[0] = ((f.k00 - f.k01 * t) + f.k02 * t2) + f.k03 * t3;
      axis->weights[1] = (f.k12 * t2 + f.k10) + f.k13 * t3;
      axis->weights[2] = ((f.k01 * t + f.k00) - f.k22 * t2) - f.k13 * t3;
      axis->weights[3] = -(f.k03 * t3) - f.k32 * t2;
    }
}

template <class F>
void EdgeSource::sample(Sampler<F> sampler, Cells<F>& cells, uint8_t* dst) const {
  constexpr ptrdiff_t step = Cells<F>::capacity * 4 * 4 * sizeof(F);  // four taps of four channels
  uint8_t patch[4 * step];
  withPixelBytes(pixelBytes, [&]<int P>() {
    // Only the pixels that are interpolated in this precision.
    if constexpr (std::is_same_v<F, float> ? P <= 16 : P == 8 || P > 16)
      (taps == 4 ? gatherTaps<P, 4, F> : gatherTaps<P, 2, F>)(*this, cells, {patch, step});
  });
  sampleCells(sampler, {patch, step}, cells, dst, pixelBytes);
}

template class CubicFilter<float>;
template class CubicFilter<double>;
template void EdgeSource::sample(Sampler<float>, Cells<float>&, uint8_t*) const;
template void EdgeSource::sample(Sampler<double>, Cells<double>&, uint8_t*) const;

}  // namespace kuvi::warp
