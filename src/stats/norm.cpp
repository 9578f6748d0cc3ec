// Norms of each channel: its largest magnitude, the sum of its magnitudes, the root of the sum of its squares.
#include "stats/norm.h"

#include "kuvi/stats.h"

namespace kuvi {
namespace {

template <class Norm, class L, class T>
kuvStatus normImage(const T* pSrc, ptrdiff_t srcStep, Size roiSize, double* pValue, AccuracyHint hint = kuvHintNone) {
  // This form looks at the step before everything.
  if (std::is_same_v<Norm, L1> && std::is_same_v<T, uint16_t> && srcStep < 1) return kuvStatusBadStep;
  if (kuvStatus error = checkNorm<T>(pointers(pSrc, pValue), steps(srcStep), roiSize)) return error;
  std::ranges::copy(norm<Norm>(hint, roiSize, Source<T, L>(pSrc, srcStep))[0], pValue);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_NORM(NORM, T, LAYOUT, ...)                                                                           \
  kuvStatus kuviNorm_##NORM##_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, kuviSize roiSize,            \
                                                double* pValue __VA_OPT__(, AccuracyHint) __VA_ARGS__) {          \
    return normImage<NORM, LAYOUT>(pSrc, srcStep, roiSize, pValue __VA_OPT__(, ) __VA_ARGS__);                    \
  }
KUVI_NORMS(KUVI_NORM)
