// The smaller or the larger of two images, element by element.
#include "frame/map.h"
#include "kuvi/compare.h"

namespace kuvi {
namespace {

// Both operators work on whatever mapImage hands them, so one struct serves all element types.
// Here a comes from pSrc1 and b from pSrc2: with 3 and 7, Min gives 3 and Max gives 7.
struct Min {
  template <class V> V operator()(V a, V b) const { return min(a, b); }
};
struct Max {
  template <class V> V operator()(V a, V b) const { return max(a, b); }
};

// Floats that compare neither way, a NaN or two zeros, leave the second image's value.
template <class Op, class L, class T>
kuvStatus every(const T* pSrc1, ptrdiff_t src1Step, const T* pSrc2, ptrdiff_t src2Step, T* pDst, ptrdiff_t dstStep,
                Size roiSize) {
  // A failed check returns before the target is touched. The order of the groups decides which
  // status a call with several bad arguments gets.
  if (kuvStatus error = firstError(pointers(pSrc1, pSrc2, pDst), size(roiSize), steps(src1Step, src2Step, dstStep)))
    return error;
  // The sources reach Op in this order. Swapping them would change what a NaN or two zeros of
  // unlike sign leave in the target.
  mapImage(roiSize, Light{Op()}, Target<T, L>(pDst, dstStep), Source<T, L>(pSrc1, src1Step),
           Source<T, L>(pSrc2, src2Step));
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_TWO_SOURCES(OP, T)                                                                                   \
  kuvStatus kuvi##OP##Every_##T##_C1R(const px_##T* pSrc1, int32_t src1Step, const px_##T* pSrc2,                 \
                                      int32_t src2Step, px_##T* pDst, int32_t dstStep, kuviSize roiSize) {        \
    return every<OP, C1>(pSrc1, src1Step, pSrc2, src2Step, pDst, dstStep, roiSize);                               \
  }
// The target is also the second source, so where floats compare neither way, pSrcDst keeps the
// value it has.
#define KUVI_IN_PLACE(OP, T, LAYOUT)                                                                              \
  kuvStatus kuvi##OP##Every_##T##_##LAYOUT##IR(const px_##T* pSrc, int32_t srcStep, px_##T* pSrcDst,              \
                                               int32_t srcDstStep, kuviSize roiSize) {                            \
    return every<OP, LAYOUT>(pSrc, srcStep, pSrcDst, srcDstStep, pSrcDst, srcDstStep, roiSize);                   \
  }
#define KUVI_LAYOUTS(OP, T)                                                                                       \
  KUVI_IN_PLACE(OP, T, C1) KUVI_IN_PLACE(OP, T, C3) KUVI_IN_PLACE(OP, T, C4) KUVI_IN_PLACE(OP, T, AC4)
// 16s gets the in-place forms only. Each OP makes 16 in-place functions, four types in four
// layouts, and 3 with two sources.
#define KUVI_EVERY(OP)                                                                                            \
  KUVI_LAYOUTS(OP, 8u) KUVI_LAYOUTS(OP, 16u) KUVI_LAYOUTS(OP, 16s) KUVI_LAYOUTS(OP, 32f)                          \
  KUVI_TWO_SOURCES(OP, 8u) KUVI_TWO_SOURCES(OP, 16u) KUVI_TWO_SOURCES(OP, 32f)

KUVI_EVERY(Min)
KUVI_EVERY(Max)
