// First and second derivatives of one channel: Sobel, Scharr, Prewitt and Roberts.
#include "fixed_filters/fixed.h"

namespace kuvi {
namespace {

using Rising = FixedTaps<-1, 0, 1>;
using Falling = FixedTaps<1, 0, -1>;
using Smooth = FixedTaps<1, 2, 1>;
using Smooth5 = FixedTaps<1, 4, 6, 4, 1>;

// A pixel minus its neighbour in the row above, dx to the right.
template <int dx>
struct Roberts {
  // Only two pixels count, but a centred window that holds the row above and the column at dx is 3
  // x 3. This has to agree with the mask size, from which applyMask takes the reach of the border.
  static constexpr int side = 3;

  // Bytes are subtracted in 16-bit lanes, where -255 to 255 fits. The difference of two 16s pixels
  // can need 17 bits, so it saturates at once instead of being widened: 32767 - (-1) stays 32767.
  // The lane width therefore differs from that of the other masks, whose 16s sums are 32 bits
  // wide.
  template <class At>
  auto operator()(const At& at) const {
    if constexpr (std::is_same_v<typename At::Element, uint8_t>) return weightedSum(at(0, 0), 1, at(dx, -1), -1);
    else if constexpr (std::is_same_v<typename At::Element, int16_t>) return subSaturated(at(0, 0), at(dx, -1));
    else return at(0, 0) - at(dx, -1);
  }
};

// Pairs the masks for the two sizes under one name. An operator that leaves out the second gets
// NoMask, and maskSize then refuses every size but 3 x 3.
template <class Mask3x3, class Mask5x5 = NoMask>
struct Operator {
  using Small = Mask3x3;
  using Large = Mask5x5;
};

// The taps across, then those down.
using SobelVert = Operator<Separable<Falling, Smooth>, ColumnsFirst<FixedTaps<1, 2, 0, -2, -1>, Smooth5>>;
using SobelNegVert = Operator<Separable<Rising, Smooth>, ColumnsFirst<FixedTaps<-1, -2, 0, 2, 1>, Smooth5>>;
using SobelHoriz = Operator<Separable<Smooth, Rising>, ColumnsFirst<Smooth5, FixedTaps<-1, -2, 0, 2, 1>>>;
using SobelVertSecond =
    Operator<Separable<FixedTaps<1, -2, 1>, Smooth>, ColumnsFirst<FixedTaps<1, 0, -2, 0, 1>, Smooth5>>;
using SobelHorizSecond =
    Operator<Separable<Smooth, FixedTaps<1, -2, 1>>, ColumnsFirst<Smooth5, FixedTaps<1, 0, -2, 0, 1>>>;
using ScharrVertMask = Operator<Separable<Rising, FixedTaps<3, 10, 3>>>;
using ScharrHorizMask = Operator<Separable<FixedTaps<3, 10, 3>, Rising>>;
using PrewittVert = Operator<Separable<Falling, FixedTaps<1, 1, 1>>>;
using PrewittHoriz = Operator<Separable<FixedTaps<1, 1, 1>, Rising>>;
using RobertsDown = Operator<Roberts<-1>>;
using RobertsUp = Operator<Roberts<1>>;

// Small and Large share one signature, so `mask` picks between them at run time. The border value
// is a copy in this call's frame, so its address holds only until the call returns.
template <class Op, class T, class D>
kuvStatus derivative(const T* pSrc, ptrdiff_t srcStep, D* pDst, ptrdiff_t dstStep, Size roiSize, kuviMaskSize mask,
                     kuviBorderType borderType, T borderValue, uint8_t* pBuffer) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst, pBuffer), size(roiSize), stepsAligned<T>(srcStep),
                                   stepsAligned<D>(dstStep), maskSize<typename Op::Large>(mask),
                                   borderWithMirror(borderType)))
    return error;
  // The types can differ, as with 8u to 16s, so the addresses are compared as void pointers. Only
  // images that begin at the same address count as in place; other overlaps are not noticed here.
  const InPlace inPlace{static_cast<const void*>(pSrc) == pDst};
  applyMask<typename Op::Small, typename Op::Large>(Source<T>(pSrc, srcStep), Target<D>(pDst, dstStep), roiSize, mask,
                                                    borderType, &borderValue, pBuffer, inPlace);
  return kuvStatusOk;
}

// For 3 x 3 bytes of 640 x 480 pixels the rows take 3 * 642 = 1926 bytes, which round up to 1952,
// and the margin makes it 1984. The other types add a rim and 2 * reach rows of four bytes per
// pixel: 32f with 5 x 5 needs 18048 + 17920 + 4 * 2560 + 32 = 46240.
ByteCount bufferBytes(Size roiSize, kuviMaskSize mask, kuviDataType srcType) {
  const int64_t reach = sideOf(mask) / 2, element = elementBytes(srcType);
  const ByteCount rows = (reach == 1 ? 3 : 7) * (std::max(roiSize.width, roiSize.height) + 2 * reach) * element;
  if (srcType == kuvDataType8u) return rows.roundedUp(32) + 32;
  const ByteCount rim = 2 * (roiSize.width + roiSize.height) * reach * element;
  return rows.roundedUp(32) + rim.roundedUp(32) + 2 * reach * roundedUp(4 * roiSize.width, 32) + 32;
}

// The mask of a 3 x 3 operator and a 16s source it doesn't take are refused before the pointer is
// looked at, so those errors win over a null pBufferSize. Callers can see this order in the status
// they get.
template <class Op>
kuvStatus bufferSize(Size roiSize, kuviMaskSize mask, kuviDataType srcType, kuviDataType dstType, int numChannels,
                     bool takes16s, int32_t* pBufferSize) {
  if (std::is_same_v<typename Op::Large, NoMask> && mask != kuvMaskSize3x3) return kuvStatusBadMaskSize;
  if (srcType == kuvDataType16s && !takes16s) return kuvStatusBadDataType;
  if (kuvStatus error = firstError(pointers(pBufferSize), size(roiSize), maskSize<typename Op::Large>(mask),
                                   dataTypeAmong<px_8u, px_16s, px_32f>(srcType)))
    return error;
  // Bytes must go to 16s, since derivatives have a sign; 16s and 32f keep their type.
  if (dstType != (srcType == kuvDataType8u ? kuvDataType16s : srcType)) return kuvStatusBadDataType;
  if (numChannels != 1) return kuvStatusBadChannelCount;
  return report(bufferBytes(roiSize, mask, srcType), pBufferSize);
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// OP is both the alias above and a part of the exported name, so renaming an alias renames its
// functions. TYPES is only the suffix, while T and D choose the pixel types.
#define KUVI_DERIVATIVE(OP, TYPES, T, D)                                                                          \
  kuvStatus kuviFilter##OP##Border_##TYPES##_C1R(const px_##T* pSrc, int32_t srcStep, px_##D* pDst,               \
                                                 int32_t dstStep, kuviSize roiSize, kuviMaskSize mask,            \
                                                 kuviBorderType borderType, px_##T borderValue,                   \
                                                 uint8_t* pBuffer) {                                              \
    return derivative<OP>(pSrc, srcStep, pDst, dstStep, roiSize, mask, borderType, borderValue, pBuffer);         \
  }
// TAKES_16S must say whether the operator also gets a 16s function, since the size query answers
// for that type accordingly. The two macros below keep both facts together.
#define KUVI_OPERATOR(OP, TAKES_16S)                                                                              \
  kuvStatus kuviFilter##OP##BorderGetBufferSize(kuviSize roiSize, kuviMaskSize mask, kuviDataType srcDataType,    \
                                                kuviDataType dstDataType, int32_t numChannels,                    \
                                                int32_t* pBufferSize) {                                           \
    return bufferSize<OP>(roiSize, mask, srcDataType, dstDataType, numChannels, TAKES_16S, pBufferSize);          \
  }                                                                                                               \
  KUVI_DERIVATIVE(OP, 8u16s, 8u, 16s) KUVI_DERIVATIVE(OP, 32f, 32f, 32f)
#define KUVI_WITHOUT_16S(OP) KUVI_OPERATOR(OP, false)
#define KUVI_WITH_16S(OP) KUVI_OPERATOR(OP, true) KUVI_DERIVATIVE(OP, 16s, 16s, 16s)

// Each line makes the size query and the 8u16s and 32f filters; those with 16S add a 16s filter,
// here kuviFilterSobelVertBorder_16s_C1R.
KUVI_WITH_16S(SobelVert)
KUVI_WITH_16S(SobelHoriz)
KUVI_WITHOUT_16S(SobelNegVert)
KUVI_WITHOUT_16S(SobelVertSecond)
KUVI_WITHOUT_16S(SobelHorizSecond)
KUVI_WITH_16S(ScharrVertMask)
KUVI_WITH_16S(ScharrHorizMask)
KUVI_WITH_16S(PrewittVert)
KUVI_WITH_16S(PrewittHoriz)
KUVI_WITH_16S(RobertsDown)
KUVI_WITH_16S(RobertsUp)
#undef KUVI_WITH_16S
#undef KUVI_WITHOUT_16S
#undef KUVI_OPERATOR
#undef KUVI_DERIVATIVE
