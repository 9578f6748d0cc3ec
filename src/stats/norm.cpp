// Norms of each channel: its largest magnitude, the sum of its magnitudes, the root of the sum of its squares.
#include "stats/norm.h"

#include "kuvi/stats.h"

namespace kuvi {
namespace {

template <class Norm, class L, class T>
kuvStatus normImage(const T* pSrc, ptrdiff_t srcStep, Size roiSize, double* pValue, AccuracyHint hint = kuvHintNone) {
  constexpr bool stepFirst = std::is_same_v<Norm, L1> && std::is_same_v<T, uint16_t>;
  if (kuvStatus error = stepFirst ? steps(srcStep) : kuvStatusOk) return error;
  if (kuvStatus error = checkNorm<T>(pointers(pSrc, pValue), steps(srcStep), roiSize)) return error;
  return writeNorm<Norm>(pValue, hint, roiSize, Source<T, L>(pSrc, srcStep));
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
