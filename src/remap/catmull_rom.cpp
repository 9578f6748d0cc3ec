// Catmull-Rom interpolation: the cubic between the two middle pixels of four, with the slopes that their neighbours
// give. The weights inside and at the edge are the same polynomials, factored differently.
#include "remap/cubic.h"
#include "remap/repeated_edge.h"

namespace kuvi::remap {
namespace {

template <class V>
std::array<V, 4> innerWeights(const V& t) {
  const V half = t * 0.5f, back = t - 1, both = back * half, threeSquares = (t * t) * 3;
  return {-(back * both), (threeSquares - t * 5) * half + 1, half * ((t * 4 - threeSquares) + 1), t * both};
}

template <class F>
std::array<double, 4> edgeWeights(F fraction) {
  const double t = fraction, minusHalfSquare = (-0.5 * t) * t;
  // Of a float, the square in the first weight is a float.
  const double first = std::is_same_v<F, float> ? (minusHalfSquare - 0.5) * t + fraction * fraction
                                                : ((minusHalfSquare + t) - 0.5) * t;
  return {first, ((1.5 * t - 2.5) * t) * t + 1, (((-1.5 * t) * t + (t + t)) + 0.5) * t, ((t * t - t) * t) * 0.5};
}

// For the affine warp, whose points are doubles: the nudge goes into index and fraction, and the fraction is a
// difference of floats.
Split<float> splitAffine(const f64x4& coordinate) {
  const f64x4 nudged = coordinate + nudge;
  const i32x4 index = truncate(nudged);
  return {index, toFloat(nudged) - toFloat(index)};
}

template <class T, class L, class F, auto split>
void catmullRom(const SampledImage& image, const Four<F>& pointX, const Four<F>& pointY, uint8_t* dst) {
  const Split<Real<T>> x = split(pointX), y = split(pointY);
  weighRepeatingEdge<T, L, 4, edgeWeights<Real<T>>>(image, x, y, dst, [&](i32x4 column, i32x4 row) {
    weighCubic<T, L>(image, column, row, innerWeights(x.fraction), innerWeights(y.fraction), dst);
  });
}

}  // namespace

Sampler catmullRomSampler(Format format) {
  return withFormat(format, []<class T, class L>() {
    return samplerOf<T, L, Real<T>, catmullRom<T, L, Real<T>, splitNudged<Real<T>>>>;
  });
}

Sampler affineCatmullRomSampler(Format format) {
  return withFormat(format, []<class T, class L>() -> Sampler {
    if constexpr (isWarped<T> && L::written == L::channels)
      return samplerOf<T, L, double, catmullRom<T, L, double, splitAffine>>;
    else return {};
  });
}

}  // namespace kuvi::remap
