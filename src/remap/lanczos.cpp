// Lanczos interpolation with three lobes: 6 x 6 pixels under the weights sinc(t) * sinc(t / 3), which are divided by
// their sum. Inside the image they come from a table; at its edge, and for 64f everywhere, from sines.
#include <numbers>

#include "interpolation/kernel_table.h"
#include "interpolation/lanczos_samples.h"
#include "remap/repeated_edge.h"

namespace kuvi::remap {
namespace {

using std::numbers::pi;

// The distance t, and its third, stay in the precision of the point.
template <class F>
std::array<double, 6> weightsFromSines(F fraction) {
  const auto sinc = [](double u) { return u == 0 ? 1 : std::sin(pi * u) / (pi * u); };
  std::array<double, 6> w;
  double sum = 0;
  F t = -2 - fraction;
  for (double& weight : w) {
    weight = t > -3 && t < 3 ? sinc(t) * sinc(t / 3) : 0;
    sum += weight;
    t += 1;
  }
  for (double& weight : w) weight /= sum;
  return w;
}

// --- From the table.

using Weights = Wide<f32x4, 6>;

// Along x and along y, each divided by a sum in an order of its own.
[[gnu::noinline]] std::array<Weights, 2> weightsFromTable(f32x4 fx, f32x4 fy) {
  const KernelTable<6>& table = lanczosSamples<3>;
  const auto placesOf = [](f32x4 f) { return Places<6>([f](int tap) { return (-f - 2) + float(tap); }); };
  const Places<6> alongX = placesOf(fx), alongY = placesOf(fy);
  const Weights x = weightsAt(table, alongX), y = weightsAt(table, alongY);
  return {x / (((x[0] + x[4]) + (x[1] + x[5])) + (x[2] + x[3])), y / (((y[0] + y[2]) + (y[1] + y[3])) + (y[4] + y[5]))};
}

// --- The sums, whose order depends on the layout.

template <class L>
f32x4 sumAlong(const Weights& v) {
  if constexpr (L::channels == 1) return ((v[0] + v[1]) + v[4]) + ((v[2] + v[3]) + v[5]);
  else return (v[4] + v[5]) + ((v[0] + v[1]) + (v[2] + v[3]));
}

template <class L>
f32x4 sumDown(const Weights& v) {
  if constexpr (L::channels == 1) return ((v[0] + v[4]) + v[2]) + ((v[1] + v[5]) + v[3]);
  else return sumAlong<L>(v);
}

template <class T, class L>
void weighWithTable(const SampledImage& image, i32x4 column, i32x4 row, f32x4 fx, f32x4 fy, uint8_t* dst) {
  const std::array<Weights, 2> weights = weightsFromTable(fx, fy);
  const Weights &wx = weights[0], &wy = weights[1];
  weighWindows<T, L>(image, column, row, dst, [&](const auto& taps) {
    Weights rows;
    for (int m = 0; m < 6; ++m) {
      const auto p = taps.template row<6>(m);
      Weights terms;
      for (int k = 0; k < 6; ++k) terms[k] = p[k] * taps.own(wx[k]);
      rows[m] = settled(sumAlong<L>(terms)) * taps.own(wy[m]);
    }
    return sumDown<L>(rows);
  });
}

template <class T, class L>
void lanczos(const SampledImage& image, const Four<Real<T>>& pointX, const Four<Real<T>>& pointY, uint8_t* dst) {
  using F = Real<T>;
  const Split<F> x = splitNudged<F>(pointX), y = splitNudged<F>(pointY);
  if constexpr (std::is_same_v<T, double>) {
    weighEachAtEdge<T, L, 6, weightsFromSines<F>>(image, x, y, allLanes, dst);
  } else {
    weighRepeatingEdge<T, L, 6, weightsFromSines<F>>(image, x, y, dst, [&](i32x4 column, i32x4 row) {
      weighWithTable<T, L>(image, column, row, x.fraction, y.fraction, dst);
    });
  }
}

// A float point that has a NaN, and no coordinate outside the region, counts: its weights are 0 / 0. The pixel becomes
// that NaN, or 0 if it is an integer.
template <class T, class L>
void voidIfNan(const SampledImage& image, double x, double y, uint8_t* pixel) {
  const Box& r = image.region;
  if (x < float(r.x0) || x > float(r.x1) || y < float(r.y0) || y > float(r.y1)) return;
  const T nothing = -std::numeric_limits<T>::quiet_NaN();
  for (int c = 0; c < L::written; ++c) store(pixel + c * sizeof(T), nothing);
}

}  // namespace

Sampler lanczosSampler(Format format) {
  return withFormat(format, []<class T, class L>() {
    Sampler sampler = samplerOf<T, L, Real<T>, lanczos<T, L>>;
    if constexpr (!std::is_same_v<T, double>) sampler.atRim = voidIfNan<T, L>;
    return sampler;
  });
}

}  // namespace kuvi::remap
