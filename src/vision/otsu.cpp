// Otsu's threshold: the grey level that parts a histogram into the two classes that lie furthest apart.
#include <algorithm>
#include <array>

#include "kuvi/vision.h"
#include "stats/count_values.h"

namespace kuvi {
namespace {

// A level stands for the centre of its bin. Rounding decides between nearly equal variances, so the operations and
// their order are part of the result.
uint8_t bestLevel(const std::array<int64_t, 256>& counts) {
  constexpr double negligible = 0x1p-23;
  double pixels = 0, sum = 0;
  for (int level = 0; level < 256; ++level) {
    pixels += counts[level];
    sum += (level + 0.5) * counts[level];
  }
  const double perPixel = 1 / pixels, mean = sum * perPixel;

  double lowerWeight = 0, lowerMoment = 0, bestVariance = 0;
  int best = 0;
  for (int level = 0; level < 256; ++level) {
    const double weight = perPixel * counts[level];
    lowerWeight += weight;
    lowerMoment += weight * (level + 0.5);
    const double upperWeight = 1 - lowerWeight;
    if (std::min(lowerWeight, upperWeight) < negligible || std::max(lowerWeight, upperWeight) > 1 - negligible)
      continue;
    const double distance = upperWeight * lowerMoment - (mean - lowerMoment) * lowerWeight;
    const double variance = distance * distance / (upperWeight * lowerWeight);
    if (variance > bestVariance) {
      bestVariance = variance;
      best = level;
    }
  }
  return static_cast<uint8_t>(best);
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

kuvStatus kuviComputeThreshold_Otsu_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize roiSize,
                                           uint8_t* pThreshold) {
  if (kuvStatus error = firstError(pointers(pSrc, pThreshold), size(roiSize))) return error;
  if (srcStep < roiSize.width) return kuvStatusBadStep;
  *pThreshold = bestLevel(countGreyLevels({pSrc, srcStep}, roiSize));
  return kuvStatusOk;
}
