// Remap: every destination pixel from the source point that two maps give for it.
#include "kuvi/remap.h"

#include <algorithm>
#include <cmath>

#include "remap/arguments.h"
#include "remap/sampler.h"

namespace kuvi::remap {
namespace {

// --- Smooth edges: in a band of one pixel around the region, its edge fades into what the destination holds.

// One coordinate of a point in the band: the column or row of the region that it takes, and how far outside it lies.
template <class F>
struct BandCoordinate {
  ptrdiff_t index;
  F distance;

  // Within the range the distance is 0. For a range of 10 to 20, 9.25 gives index 10 and distance
  // 0.75, and 20.5 gives index 20 and distance 0.5.
  BandCoordinate(F v, int least, int most)
      : index(v < F(least) ? least : std::clamp<ptrdiff_t>(static_cast<ptrdiff_t>(v), least, most)),
        distance(std::max({F(least) - v, v - F(most), F(0)})) {}
};

// Lanczos on doubles adds two products; all others move from the edge pixel towards the destination's.
enum class Fade { difference, products };

// Points further than one pixel outside never get here, so both distances, and with them both
// shares, stay between 0 and 1.
template <class T, class L, Fade fade>
void fadeInBand(const SampledImage& image, double pointX, double pointY, uint8_t* pixel) {
  using F = Real<T>;
  // A NaN has no index, and converting it to an integer would be undefined. The pixel keeps its
  // value.
  if (std::isnan(pointX) || std::isnan(pointY)) return;
  const BandCoordinate<F> x(F(pointX), image.region.x0, image.region.x1);
  const BandCoordinate<F> y(F(pointY), image.region.y0, image.region.y1);
  const F edgeShare = (1 - x.distance) * (1 - y.distance);
  // At a corner, distances of 0.25 and 0.5 leave the edge 0.75 * 0.5 = 0.375 and the destination
  // 0.625. Beside a single edge one distance is 0, and the other is the share as it stands,
  // without the rounding of two subtractions.
  const F ownShare = x.distance > 0 && y.distance > 0 ? 1 - edgeShare : x.distance + y.distance;

  const uint8_t* edgePixel = image.data + y.index * image.step + x.index * L::channels * sizeof(T);
  // Only written channels fade, so the alpha of AC4 keeps its value.
  for (int c = 0; c < L::written; ++c) {
    const F edge = load<T>(edgePixel + c * sizeof(T)), own = load<T>(pixel + c * sizeof(T));
    // With edge 100, own 200 and an own share of 0.25, both forms give 125; they can differ in the
    // last bits only.
    const F mixed = fade == Fade::products ? edgeShare * edge + ownShare * own : edge + (own - edge) * ownShare;
    // The mix lies between two values of T, so the rounded result fits without saturation.
    if constexpr (std::is_integral_v<T>)
      store(pixel + c * sizeof(T), static_cast<T>(toInteger(splat<f32x4>(mixed))[0]));
    else store(pixel + c * sizeof(T), mixed);
  }
}

// Without `atRim`, sample() leaves pixels outside the region alone. The code must be the lowered
// one, as it picks the arithmetic of the fade.
Sampler withSmoothEdge(Sampler sampler, kuviInterpolation code) {
  sampler.atRim = withFormat(sampler.format, [code]<class T, class L>() {
    if constexpr (std::is_same_v<T, double>)
      if (code == kuvInterpLanczos) return fadeInBand<T, L, Fade::products>;
    return fadeInBand<T, L, Fade::difference>;
  });
  return sampler;
}

// --- The call.

Sampler samplerFor(Format format, kuviInterpolation code, bool smoothEdge) {
  // Only the nearest sampler has to be told the precision of the maps; the others derive the same
  // one from the format.
  const Precision maps = format.type == kuvDataType64f ? Precision::doubles : Precision::floats;
  switch (code) {
    case kuvInterpNearest: return nearestSampler(format, maps, Ties::up);
    case kuvInterpLinear: return linearSampler(format, smoothEdge ? Linear::smoothEdge : Linear::plain);
    case kuvInterpCubicLagrange: return lagrangeSampler(format, smoothEdge);
    case kuvInterpCubic: return catmullRomSampler(format);
    // Lanczos alone is left, since remap() has turned away all unknown codes.
    default: return lanczosSampler(format);
  }
}

using Bytes = Source<uint8_t>;

kuvStatus remap(Format format, Bytes src, kuviSize srcSize, kuviRect* srcRoi, Bytes xMap, Bytes yMap,
                Target<uint8_t> dst, kuviSize dstSize, kuviInterpolation interpolation) {
  // This comes first because the checks below read *srcRoi.
  if (kuvStatus error = pointers(src.data, dst.data, xMap.data, yMap.data, srcRoi)) return error;
  const kuviInterpolation asked = codeOf(interpolation);
  if (kuvStatus status = firstError(
          size(srcSize), rectangle(*srcRoi), size(dstSize),
          oneOf(asked, {kuvInterpNearest, kuvInterpLinear, kuvInterpCubicLagrange, kuvInterpCubic, kuvInterpLanczos}),
          steps(src.step, dst.step, xMap.step, yMap.step), beginsInside(*srcRoi, srcSize)))
    return status;
  *srcRoi = cutTo(*srcRoi, srcSize);

  // loweredFor() leaves Catmull-Rom alone down to a side of 2, so it is lowered here. With a
  // shorter side of 3, cubic and Lanczos both end as linear; with 1, everything becomes nearest.
  const bool tooSmallForCubic = asked == kuvInterpCubic && std::min(srcSize.width, srcSize.height) < 4;
  const kuviInterpolation code = loweredFor(srcSize, tooSmallForCubic ? kuvInterpLinear : asked);
  const bool smoothEdge = asksForSmoothEdge(interpolation);
  Sampler sampler = samplerFor(format, code, smoothEdge);
  if (smoothEdge) sampler = withSmoothEdge(sampler, code);

  // The region is taken from the rectangle after its cut, which the caller also gets back through
  // srcRoi.
  const SampledImage image = sampledImage(src, srcSize, *srcRoi);
  for (ptrdiff_t y = 0; y < dstSize.height; ++y)
    sample(sampler, image, {xMap.row(y), yMap.row(y)}, dstSize.width, dst.row(y));
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::remap

using namespace kuvi;

// The maps become plain bytes here, and the format alone later tells floats from doubles, so their
// type must follow from T.
#define KUVI_REMAP(T, LAYOUT)                                                                                         \
  kuvStatus kuviRemap_##T##_##LAYOUT##R(const px_##T* pSrc, kuviSize srcSize, int32_t srcStep, kuviRect* srcRoi,      \
      const Real<px_##T>* pxMap, int32_t xMapStep, const Real<px_##T>* pyMap, int32_t yMapStep,                       \
      px_##T* pDst, int32_t dstStep, kuviSize dstRoiSize, kuviInterpolation interpolation) {                          \
    return remap::remap(remap::formatOf<px_##T, LAYOUT>, {pSrc, srcStep}, srcSize, srcRoi, {pxMap, xMapStep},         \
                        {pyMap, yMapStep}, {pDst, dstStep}, dstRoiSize, interpolation);                               \
  }
#define KUVI_REMAP_LAYOUTS(T) KUVI_REMAP(T, C1) KUVI_REMAP(T, C3) KUVI_REMAP(T, C4) KUVI_REMAP(T, AC4)
KUVI_REMAP_LAYOUTS(8u)
KUVI_REMAP_LAYOUTS(16u)
KUVI_REMAP_LAYOUTS(16s)
KUVI_REMAP_LAYOUTS(32f)
KUVI_REMAP_LAYOUTS(64f)
#undef KUVI_REMAP_LAYOUTS
#undef KUVI_REMAP
