// The size query and the Init of kuviFilterBilateralBorder.
#include <span>

#include "bilateral/disc.h"
#include "vecmath/vecmath.h"

namespace kuvi::bilateral {
namespace {

// What the query and Init are both told.
struct Request {
  int32_t filterKind;
  // It sizes the work buffer. Init checks it as the query does, but stores nothing of it.
  Size roi;
  int32_t radius;
  kuviDataType dataType;
  int32_t channels;
  kuviNormKind distanceNorm;
};

// The first failing test decides the status, so the order of the tests is part of the behaviour.
// The upper limit of the radius is left to the callers, since the query has to zero its results
// before it reports that one.
kuvStatus check(const Request& request) {
  if (kuvStatus error = size(request.roi)) return error;
  if (request.radius < 1) return kuvStatusBadMaskSize;
  if (request.filterKind != kuvFilterBilateralGauss || request.distanceNorm != kuvNormL1) return kuvStatusBadMode;
  if (kuvStatus error = dataTypeAmong<uint8_t, float>(request.dataType)) return error;
  return oneOrThreeChannels(request.channels);
}

// --- Sizes.

ptrdiff_t spatialFloats(int radius) {
  // Pixels of one ring share a weight here, so radius 1 needs one float and radius 2 three.
  // fillSpatialWeights must write just as many.
  if (radius <= 2) return radius == 1 ? 1 : 3;
  ptrdiff_t count = 0;
  // For radius 3 the rows reach 0, 2, 2, 3, 2, 2 and 0 to each side, which makes 1 + 5 + 5 + 7 + 5
  // + 5 + 1 = 29 weights.
  for (int dy = -radius; dy <= radius; ++dy) count += 2 * halfWidthOfDisc(radius, dy) + 1;
  return count;
}

// Room for the whole bordered region if that is small; otherwise for 3 * radius of its rows or columns, and for a band
// along each side.
ByteCount bufferBytes(Size roi, int64_t radius, int pixelBytes) {
  const auto bytes = [&](ByteCount pixels) { return (pixels * pixelBytes).roundedUp(32); };
  const ByteCount width = roi.width, height = roi.height;
  // Small means that the window, 2 * radius + 1 wide, exceeds one side of the region. With radius
  // 3 and a region of 6 x 100 that is 7 > 6, so there is room for 12 * 106 pixels.
  if (2 * radius + 1 > std::min(roi.width, roi.height)) return bytes((width + 2 * radius) * (height + 2 * radius));
  // Each part is rounded up to 32 bytes by itself. A region of 100 x 50 with radius 3 and one byte
  // per pixel takes 106 * 9 = 954, thus 960, then 2 * 320 for the bands of 300 and 2 * 160 for
  // those of 150: 1920 in all.
  return bytes((std::max(width, height) + 2 * radius) * 3 * radius) + 2 * bytes(width * radius) +
         2 * bytes(height * radius);
}

template <class Word>
kuvStatus reportSizes(const Request& request, Word* pSpecSize, Word* pBufferSize) {
  // An invalid request returns before the zeroing and leaves the caller's sizes as they were. A
  // radius beyond the limit, which is tested after it, leaves both at 0.
  if (kuvStatus error = firstError(pointers(pSpecSize, pBufferSize), check(request))) return error;
  *pSpecSize = *pBufferSize = 0;
  if (request.radius > largestRadius) return kuvStatusSizeTooLarge;

  constexpr int largestDistance = 8;
  // Three channels of bytes with radius 1 take 768 + 1 floats, 3076 bytes. Init lays out its spans
  // with the same two functions, so a change to either moves both.
  const ptrdiff_t floats = rangeFloats(request.dataType, request.channels) + spatialFloats(request.radius);
  *pSpecSize = static_cast<Word>(largestDistance + sizeof(FilterBilateralBorderSpec<Word>) + floats * sizeof(float));
  const ByteCount buffer = bufferBytes(request.roi, request.radius, request.channels * elementBytes(request.dataType));
  return buffer.fits() ? report(buffer, pBufferSize) : kuvStatusSizeTooLarge;
}

// --- Weights.

float exponentFactor(float variance) { return -1 / (variance + variance); }

// Turns squared distances into their weights.
void weigh(std::span<float> squares, float variance) {
  const float factor = exponentFactor(variance);
  // An exponent of -infinity gives a weight of exactly 0. With a variance of 2 the factor is
  // -0.25: distance 9 keeps its -20.25, while distance 10 gives -25, which is not above the limit,
  // and is cut. A NaN, as from 0 times an infinite factor, fails the comparison and becomes 0 too.
  for (float& square : squares) square = square * factor > cutOffExponent ? square * factor : -INFINITY;
  vecMath::exp.accurate(squares.data(), squares.data(), std::ssize(squares));
}

void fillSpatialWeights(std::span<float> weights, int radius, float variance) {
  auto next = weights.begin();
  if (radius <= 2) {
    // Radius 1 gives just 1; radius 2 gives 4, 2, 1, the order in which the run hands them to
    // ofRadius2.
    for (int square = radius * radius; square >= 1; square /= 2) *next++ = static_cast<float>(square);
  } else {
    // Rows from top to bottom and pixels from left to right, without gaps for the corners outside
    // the disc. The run finds a weight by this order alone, so both sides must take the reach from
    // halfWidthOfDisc.
    for (int dy = -radius; dy <= radius; ++dy) {
      const int reach = halfWidthOfDisc(radius, dy);
      for (int dx = -reach; dx <= reach; ++dx) *next++ = static_cast<float>(dx * dx + dy * dy);
    }
  }
  weigh(weights, variance);
}

// Expects weights that fall with the index, as everything behind the first small one is cleared
// unseen. This cuts earlier than the limit in weigh: an exponent of -24 still passes there, but
// e^-24 is about 4e-11 and ends as 0.
void cutNegligibleEnd(std::span<float> weights) {
  std::fill(std::find_if(weights.begin(), weights.end(), [](float w) { return w < 1e-10f; }), weights.end(), 0.0f);
}

void fillRangeWeights(std::span<float> weights, float variance) {
  // The index is the L1 distance itself. Three channels differ by 765 at most, so the last two of
  // their 768 entries are spare.
  for (size_t d = 0; d < weights.size(); ++d) weights[d] = static_cast<float>(d * d);
  weigh(weights, variance);
  cutNegligibleEnd(weights);
}

template <class Word>
kuvStatus init(const Request& request, float rangeSigmaSq, float spatialSigmaSq, uint8_t* pSpec) {
  if (kuvStatus error = firstError(pointers(pSpec), check(request))) return error;
  if (request.radius > largestRadius) return kuvStatusSizeTooLarge;

  using Spec = FilterBilateralBorderSpec<Word>;
  uint8_t* const spec = placeSpecBehindDistance(pSpec);
  const std::span range(reinterpret_cast<float*>(spec + sizeof(Spec)), rangeFloats(request.dataType, request.channels));
  // The spatial weights follow the range part directly, where the run looks for them by adding
  // rangeFloats to the start of the tables.
  const std::span spatial(range.data() + range.size(), spatialFloats(request.radius));
  // This has to come before the range part, which for bytes with radius 1 is multiplied by
  // spatial[0].
  fillSpatialWeights(spatial, request.radius, spatialSigmaSq);
  if (request.dataType == kuvDataType32f) {
    range[0] = exponentFactor(rangeSigmaSq);
  } else {
    fillRangeWeights(range, rangeSigmaSq);
    if (request.radius == 1) {
      // The four neighbours all have the same spatial weight, so the run can look up one product
      // for each and passes 1 as spatial weight. The centre takes its weight of 1 without the
      // table.
      for (float& weight : range) weight *= spatial[0];
      // The factor may push further weights below the limit: 1e-9 times 0.05 is 5e-11 and becomes
      // 0.
      cutNegligibleEnd(range);
    }
  }
  store(spec, Spec{kuvSpecIdFilterBilateralBorder, request.filterKind, request.distanceNorm, request.dataType,
                   request.channels, request.radius, rangeSigmaSq, spatialSigmaSq});
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::bilateral

using namespace kuvi;
using namespace kuvi::bilateral;

// L is empty or _L and selects the width of steps and sizes. reportSizes deduces Word from its
// pointers, but no parameter of init shows it, so it is given there.
#define KUVI_PREPARE(L)                                                                                              \
  kuvStatus kuviFilterBilateralBorderGetBufferSize##L(int32_t filterKind, Roi##L roiSize, int32_t radius,            \
      kuviDataType dataType, int32_t channels, kuviNormKind distanceNorm, Int##L* pSpecSize, Int##L* pBufferSize) {  \
    return reportSizes({filterKind, roiSize, radius, dataType, channels, distanceNorm}, pSpecSize, pBufferSize);     \
  }                                                                                                                  \
  kuvStatus kuviFilterBilateralBorderInit##L(int32_t filterKind, Roi##L roiSize, int32_t radius,                     \
      kuviDataType dataType, int32_t channels, kuviNormKind distanceNorm, float rangeSigmaSq, float spatialSigmaSq,  \
      uint8_t* pSpec) {                                                                                              \
    const Request request = {filterKind, roiSize, radius, dataType, channels, distanceNorm};                         \
    return init<Int##L>(request, rangeSigmaSq, spatialSigmaSq, pSpec);                                               \
  }
// clang-format off
KUVI_PREPARE()  KUVI_PREPARE(_L)
// clang-format on
#undef KUVI_PREPARE
