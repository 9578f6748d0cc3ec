// The walk along a run of points. Samplers only know groups of four that lie wholly in the region; what else a run has
// is dealt with here, once for all of them.
#include "warp/remap/sampler.h"

#include <algorithm>
#include <bit>

namespace kuvi::warp::remap {
namespace {

// Lanes whose points lie more than one pixel outside the region.
template <class F>
int lanesFarFrom(const Region& r, const Four<F>& x, const Four<F>& y) {
  return lanesOf(beyond(x, F(r.xMin) - 1, F(r.xMax) + 1) | beyond(y, F(r.yMin) - 1, F(r.yMax) + 1));
}

// Up to four points, of which any may lie outside. One that lies inside stands in for these and for the missing ones,
// and the sampler works on a copy of the pixels.
template <class F>
void sampleMixed(const Sampler& sampler, const SampledImage& image, Points points, int count, uint8_t* dst) {
  const auto padded = [count](const uint8_t* p) {
    const auto at = [&](int k) { return load<F>(p + std::min(k, count - 1) * sizeof(F)); };
    return Four<F>{at(0), at(1), at(2), at(3)};
  };
  const Four<F> x = padded(points.x), y = padded(points.y);
  const int present = (1 << count) - 1, pixelBytes = sampler.format.pixelBytes();
  const unsigned inside = lanesInRegion<F>(image.region, x, y) & present;

  if (inside) {
    F safeX[4], safeY[4];
    for (int k = 0; k < 4; ++k) {
      const int from = inside >> k & 1 ? k : std::countr_zero(inside);
      safeX[k] = x[from];
      safeY[k] = y[from];
    }
    uint8_t pixels[4 * largestPixel] = {};
    sampler.whileInside(image, {reinterpret_cast<uint8_t*>(safeX), reinterpret_cast<uint8_t*>(safeY)}, 4, pixels);
    for (int k = 0; k < count; ++k)
      if (inside >> k & 1) std::memcpy(dst + k * pixelBytes, pixels + k * pixelBytes, sampler.format.writtenBytes());
  }

  if (!sampler.atRim) return;
  const unsigned rim = present & ~inside & ~lanesFarFrom<F>(image.region, x, y);
  for (int k = 0; k < count; ++k)
    if (rim >> k & 1) sampler.atRim(image, x[k], y[k], dst + k * pixelBytes);
}

template <class F>
void sampleRun(const Sampler& sampler, const SampledImage& image, Points points, ptrdiff_t count, uint8_t* dst) {
  const int pixelBytes = sampler.format.pixelBytes();
  const auto from = [&](ptrdiff_t i) { return Points{points.x + i * sizeof(F), points.y + i * sizeof(F)}; };
  const auto allFar = [&](Points p) {
    return lanesFarFrom<F>(image.region, loadFour<F>(p.x), loadFour<F>(p.y)) == allLanes;
  };

  for (ptrdiff_t i = 0; i < count; i += 4) {
    i += sampler.whileInside(image, from(i), count - i, dst + i * pixelBytes);
    while (i + 4 <= count && allFar(from(i))) i += 4;
    if (i < count) sampleMixed<F>(sampler, image, from(i), std::min<ptrdiff_t>(count - i, 4), dst + i * pixelBytes);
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

}  // namespace kuvi::warp::remap
