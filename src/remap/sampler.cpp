// The walk along a run of points. Samplers only know groups of four, and the points in the region; what else a run has
// is dealt with here, once for all of them.
#include "remap/sampler.h"

#include <algorithm>
#include <limits>
#include <span>

namespace kuvi::remap {
namespace {

// Lanes whose points lie more than one pixel outside the region.
template <class F>
int lanesFarFrom(const Box& r, const Four<F>& x, const Four<F>& y) {
  return lanesOf(beyond(x, F(r.x0) - 1, F(r.x1) + 1) | beyond(y, F(r.y0) - 1, F(r.y1) + 1));
}

constexpr ptrdiff_t piece = 256;

// From four points to a piece.
template <class F>
void samplePiece(const Sampler& sampler, const SampledImage& image, Points points, int count, uint8_t* dst) {
  int others[piece / 4];
  const int listed = sampler.whereInside(image, points, count, dst, others);
  if (!sampler.atRim) return;
  const Box region = image.region;  // a copy, which the calls can't change
  const int pixelBytes = sampler.format.pixelBytes();
  for (const ptrdiff_t i : std::span(others, listed)) {
    const uint8_t *const xs = points.x + i * sizeof(F), *const ys = points.y + i * sizeof(F);
    const Four<F> x = loadFour<F>(xs), y = loadFour<F>(ys);
    const int far = lanesFarFrom<F>(region, x, y);
    if (far == allLanes) continue;
    const int rim = allLanes & ~(far | lanesInRegion<F>(region, x, y));
    // Where the last four overlap those before them, these have had their turn.
    for (int k = i % 4 ? 4 - i % 4 : 0; k < 4; ++k)
      if (rim >> k & 1)
        sampler.atRim(image, load<F>(xs + k * sizeof(F)), load<F>(ys + k * sizeof(F)), dst + (i + k) * pixelBytes);
  }
}

// Less than four points are made up to four with some far away.
template <class F>
void sampleFew(const Sampler& sampler, const SampledImage& image, Points points, int count, uint8_t* dst) {
  const auto four = [count](const uint8_t* p) {
    const auto at = [&](int k) { return k < count ? load<F>(p + k * sizeof(F)) : std::numeric_limits<F>::lowest(); };
    return Four<F>{at(0), at(1), at(2), at(3)};
  };
  uint8_t x[4 * sizeof(F)], y[4 * sizeof(F)];
  store(x, four(points.x));
  store(y, four(points.y));
  samplePiece<F>(sampler, image, {x, y}, 4, dst);
}

template <class F>
void sampleRun(const Sampler& sampler, const SampledImage& image, Points points, ptrdiff_t count, uint8_t* dst) {
  // Long stretches outside are passed over, so that nobody looks for their rim.
  const auto isFar = [&](ptrdiff_t i) {
    return lanesFarFrom<F>(image.region, loadFour<F>(points.x + i * sizeof(F)),
                           loadFour<F>(points.y + i * sizeof(F))) == allLanes;
  };
  for (ptrdiff_t i = 0; i < count; i += piece) {
    while (sampler.atRim && i + 4 <= count && isFar(i)) i += 4;
    const int rest = static_cast<int>(std::min(piece, count - i));
    const Points from = {points.x + i * sizeof(F), points.y + i * sizeof(F)};
    uint8_t* const to = dst + i * sampler.format.pixelBytes();
    if (rest >= 4) samplePiece<F>(sampler, image, from, rest, to);
    else if (rest > 0) sampleFew<F>(sampler, image, from, rest, to);
  }
}

}  // namespace

void sample(const Sampler& sampler, const SampledImage& image, Points points, ptrdiff_t count, uint8_t* dst) {
  if (sampler.takesDoubles) sampleRun<double>(sampler, image, points, count, dst);
  else sampleRun<float>(sampler, image, points, count, dst);
}

kuviInterpolation loweredFor(kuviSize size, kuviInterpolation code) {
  const int side = std::min(size.width, size.height);
  if (side < 6 && code == kuvInterpLanczos) code = kuvInterpCubicLagrange;
  if (side < 4 && code == kuvInterpCubicLagrange) code = kuvInterpLinear;
  return side < 2 ? kuvInterpNearest : code;
}

}  // namespace kuvi::remap
