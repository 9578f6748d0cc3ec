// The walk along a run of points. Samplers only know groups of four, and the points in the region; what else a run has
// is dealt with here, once for all of them.
#include "warp/remap/sampler.h"

#include <algorithm>
#include <span>

namespace kuvi::warp::remap {
namespace {

// Lanes whose points lie more than one pixel outside the region.
template <class F>
int lanesFarFrom(const Region& r, const Four<F>& x, const Four<F>& y) {
  return lanesOf(beyond(x, F(r.xMin) - 1, F(r.xMax) + 1) | beyond(y, F(r.yMin) - 1, F(r.yMax) + 1));
}

constexpr ptrdiff_t piece = 256;

// For a multiple of four points, up to a piece.
template <class F>
void sampleFours(const Sampler& sampler, const SampledImage& image, Points points, int count, uint8_t* dst) {
  int others[piece / 4];
  const int listed = sampler.whereInside(image, points, count, dst, others);
  if (!sampler.atRim) return;
  const Region region = image.region;  // a copy, which the calls can't change
  const int pixelBytes = sampler.format.pixelBytes();
  for (const ptrdiff_t i : std::span(others, listed)) {
    const uint8_t *const xs = points.x + i * sizeof(F), *const ys = points.y + i * sizeof(F);
    const Four<F> x = loadFour<F>(xs), y = loadFour<F>(ys);
    const int far = lanesFarFrom<F>(region, x, y);
    if (far == allLanes) continue;
    const int rim = allLanes & ~(far | lanesInRegion<F>(region, x, y));
    for (int k = 0; k < 4; ++k)
      if (rim >> k & 1)
        sampler.atRim(image, load<F>(xs + k * sizeof(F)), load<F>(ys + k * sizeof(F)), dst + (i + k) * pixelBytes);
  }
}

template <class F>
void sampleRun(const Sampler& sampler, const SampledImage& image, Points points, ptrdiff_t count, uint8_t* dst) {
  const int rest = count % 4, pixelBytes = sampler.format.pixelBytes();
  const auto from = [&](ptrdiff_t i) { return Points{points.x + i * sizeof(F), points.y + i * sizeof(F)}; };
  const Region region = image.region;
  // Long stretches outside are passed over here, so that nobody looks for their rim.
  const auto allFar = [&](Points p) { return lanesFarFrom<F>(region, loadFour<F>(p.x), loadFour<F>(p.y)) == allLanes; };
  for (ptrdiff_t i = 0; i < count - rest; i += piece) {
    while (i < count - rest && allFar(from(i))) i += 4;
    if (i < count - rest)
      sampleFours<F>(sampler, image, from(i), std::min(piece, count - rest - i), dst + i * pixelBytes);
  }
  if (rest == 0) return;

  // The last ones are made up to four with points far away.
  constexpr F far = std::numeric_limits<F>::lowest();
  F x[4] = {far, far, far, far}, y[4] = {far, far, far, far};
  const Points last = from(count - rest);
  std::memcpy(x, last.x, rest * sizeof(F));
  std::memcpy(y, last.y, rest * sizeof(F));
  sampleFours<F>(sampler, image, {reinterpret_cast<uint8_t*>(x), reinterpret_cast<uint8_t*>(y)}, 4,
                 dst + (count - rest) * pixelBytes);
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

}  // namespace kuvi::warp::remap
