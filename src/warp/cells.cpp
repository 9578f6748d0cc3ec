// Cells made ready for a sampler: the weights of cubic taps, and copies of the taps that lie near an edge.
#include "warp/cells.h"

#include "warp/pixel_bytes.h"

namespace kuvi::warp {
namespace {

// `power` where t is above `least` in magnitude, else 0.
f32x4 unlessTiny(f32x4 power, f32x4 t, float least) { return as<f32x4>(as<i32x4>(power) & (magnitude(t) > least)); }
f64x4 unlessTiny(const f64x4& power, const f64x4& t, double least) {
  const auto half = [least](f64x2 p, f64x2 h) { return magnitude(h) > least ? p : f64x2{}; };
  return {half(power.low, t.low), half(power.high, t.high)};
}

// Below these a fraction, its square and its cube count as 0.
template <class Real>
constexpr Real leastFraction[3] = {1e-32, 1e-16, 2.1544e-11};
template <>
constexpr float leastFraction<float>[3] = {1e-16f, 1e-8f, 4.6416e-6f};

// Cell i gets the columns from N * i on of an image of N rows.
template <int P, int N, class Real>
void gatherTaps(const EdgeSource& source, Cells<Real>& cells, Target<uint8_t> patch) {
  constexpr int before = N / 2 - 1;
  const EdgeSource s = source;
  for (int i = 0, count = 4 * cells.fours(); i < count; ++i) {
    const int64_t x = int64_t{cells.x.index[i / 4][i % 4]} - before, y = int64_t{cells.y.index[i / 4][i % 4]} - before;
    int64_t columns[N];
    for (int k = 0; k < N; ++k) columns[k] = std::clamp(x + k, s.window.x0, s.window.x1);
    for (int m = 0; m < N; ++m) {
      const int64_t row = std::clamp(y + m, s.window.y0, s.window.y1);
      for (int k = 0; k < N; ++k) {
        const bool beyond = s.constant && (row != y + m || columns[k] != x + k);
        std::memcpy(patch.row(m) + (N * i + k) * P, beyond ? s.constant : s.image.row(row) + columns[k] * P, P);
      }
    }
  }
  for (int k = 0; k < cells.fours(); ++k) {
    cells.x.index[k] = (i32x4{0, 1, 2, 3} + 4 * k) * N + before;
    cells.y.index[k] = splat<i32x4>(before);
  }
}

}  // namespace

// The name of a coefficient tells the tap and the power; the two outer taps share theirs, and so do the inner two.
template <class Real>
CubicFilter<Real>::CubicFilter(double b, double c)
    : outer0(static_cast<Real>(1.0 / 6 * b)),
      outer1(static_cast<Real>(0.5 * b + c)),
      outer2(static_cast<Real>(c + (0.5 * b + c))),
      outer3(static_cast<Real>(-1.0 / 6 * b - c)),
      near0(static_cast<Real>(-1.0 / 3 * b + 1)),
      near2(static_cast<Real>(b - 3 + b + c)),
      near3(static_cast<Real>(-1.5 * b + 2 - c)),
      far2(static_cast<Real>(2.5 * b - 3 + c + c)),
      last2(static_cast<Real>(c)) {}

template <class Real>
void CubicFilter<Real>::weigh(Cells<Real>& cells) const {
  const CubicFilter f = *this;
  for (auto* axis : {&cells.x, &cells.y})
    for (int k = 0, fours = cells.fours(); k < fours; ++k) {
      const Four<Real> fraction = axis->fraction[k], square = fraction * fraction;
      const Four<Real> t = unlessTiny(fraction, fraction, leastFraction<Real>[0]);
      const Four<Real> t2 = unlessTiny(square, fraction, leastFraction<Real>[1]);
      const Four<Real> t3 = unlessTiny(square * fraction, fraction, leastFraction<Real>[2]);
      axis->weights[k][0] = ((f.outer0 - f.outer1 * t) + f.outer2 * t2) + f.outer3 * t3;
      axis->weights[k][1] = (f.near2 * t2 + f.near0) + f.near3 * t3;
      axis->weights[k][2] = ((f.outer1 * t + f.outer0) - f.far2 * t2) - f.near3 * t3;
      axis->weights[k][3] = -(f.outer3 * t3) - f.last2 * t2;
    }
}

template <class Real>
void EdgeSource::sample(Sampler<Real> sampler, Cells<Real>& cells, uint8_t* dst) const {
  constexpr ptrdiff_t step = mostCells * 4 * 4 * sizeof(Real);  // four taps of four channels
  uint8_t patch[4 * step];
  withPixelBytes(pixelBytes, [&]<int P>() {
    if constexpr (P <= 4 * sizeof(Real) && (std::is_same_v<Real, float> || P % sizeof(Real) == 0))
      (taps == 4 ? gatherTaps<P, 4, Real> : gatherTaps<P, 2, Real>)(*this, cells, {patch, step});
  });
  sampleCells(sampler, {patch, step}, cells, dst, pixelBytes);
}

template class CubicFilter<float>;
template class CubicFilter<double>;
template void EdgeSource::sample(Sampler<float>, Cells<float>&, uint8_t*) const;
template void EdgeSource::sample(Sampler<double>, Cells<double>&, uint8_t*) const;

}  // namespace kuvi::warp
