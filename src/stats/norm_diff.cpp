// Norms of the difference between two images.
#include "kuvi/stats.h"
#include "stats/norm.h"

namespace kuvi {
namespace {

template <class Norm, class L, class T>
kuvStatus normDifference(const T* pSrc1, ptrdiff_t src1Step, const T* pSrc2, ptrdiff_t src2Step, Size roiSize,
                         double* pValue, AccuracyHint hint = kuvHintNone) {
  // No pixel is read before these checks pass, and on an error pValue keeps its old contents.
  if (kuvStatus error = checkNorm<T>(pointers(pSrc1, pSrc2, pValue), steps(src1Step, src2Step), roiSize)) return error;
  const Source<T, L> first(pSrc1, src1Step), second(pSrc2, src2Step);
  // M is left at 1, so [0] is the only measure, with one double for each channel: pValue needs
  // room for three with C3. In one channel, differences of 3 and 4 give an L2 of 5.
  std::ranges::copy(norm<Norm>(hint, roiSize, first, second)[0], pValue);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// Without a last argument both __VA_OPT__ parts vanish, and the hint keeps its default.
#define KUVI_NORM_DIFF(NORM, T, LAYOUT, ...)                                                                      \
  kuvStatus kuviNormDiff_##NORM##_##T##_##LAYOUT##R(const px_##T* pSrc1, int32_t src1Step, const px_##T* pSrc2,   \
                                                    int32_t src2Step, kuviSize roiSize,                           \
                                                    double* pValue __VA_OPT__(, AccuracyHint) __VA_ARGS__) {      \
    return normDifference<NORM, LAYOUT>(pSrc1, src1Step, pSrc2, src2Step, roiSize,                                \
                                        pValue __VA_OPT__(, ) __VA_ARGS__);                                       \
  }
// Gives 36 functions; only the six for 32f with L1 or L2 take a hint.
KUVI_NORMS(KUVI_NORM_DIFF)
