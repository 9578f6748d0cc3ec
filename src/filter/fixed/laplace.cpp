// Laplace, high-pass and sharpening filters: a pixel set against its neighbours.
#include "filter/fixed/fixed.h"
#include "frame/parts.h"

namespace kuvi {
namespace {

// Factor x the centre, minus the sum of the window. Floats add each column from the top down.
template <int Side, int Factor>
struct AgainstWindow : InTwoPasses {
  // applyMask sends each mask derived from InTwoPasses to mapColumnsFirst, which reads `side` and
  // calls down and across as static functions.
  static constexpr int side = Side, radius = Side / 2;

  // Sums one column of the window. The integer results are as wide as the Sum that mapColumnsFirst
  // stores: 16 bits for 8u, 32 bits for 16s.
  static auto down(const auto& at) {
    return inTurn([&](int dy) { return widened(at(0, dy)); });
  }
  // With Factor = side * side the weights add up to 0, so a flat area gives 0: nine pixels of 10
  // give 9 * 10 - 90. For 8u neither part exceeds 25 * 255 = 6375, which fits 16 bits.
  static auto across(const auto& sums, auto centre) {
    return times<Factor>(widened(centre)) - inTurn([&](int dx) { return sums(dx, 0); });
  }

 private:
  template <class V>
  static auto widened(V v) {
    if constexpr (std::is_same_v<V, f32x4>) return v;
    else return widen(v);
  }
  // Starts from the first term and adds strictly in order. For floats that order decides the
  // rounding, so regrouping would change results.
  static auto inTurn(const auto& term) {
    auto sum = term(-radius);
    for (int i = 1 - radius; i <= radius; ++i) sum = sum + term(i);
    return sum;
  }
};

using Laplace3x3 = AgainstWindow<3, 9>;
using Hipass5x5 = AgainstWindow<5, 25>;

// Hides the inherited across and keeps down. The weights add up to 17 - 9 = 8, so after the
// division by 8 a flat area keeps its value: (17 * 10 - 90) / 8 = 10.
struct Sharpen3x3 : AgainstWindow<3, 17> {
  template <class V>
  static auto across(const auto& sums, V centre) {
    const auto eightfold = AgainstWindow::across(sums, centre);
    // Integers round to nearest with halves to even: 12 (1.5) becomes (12 + 3 + 1) >> 3 = 2, and
    // 20 (2.5) becomes (20 + 3 + 0) >> 3 = 2.
    if constexpr (std::is_same_v<V, f32x4>) return eightfold * 0.125f;
    // Bit 3 is the quotient's last: a half lifts only an odd one.
    else return eachRegister([](auto y) { return (y + 3 + (y >> 3 & 1)) >> 3; }, eightfold);
  }
};

// Not marked InTwoPasses, so applyMask calls it on the whole window. Its weights add up to 0.
struct Laplace5x5 {
  static constexpr int side = 5;
  // clang-format off
  static constexpr Coefficients<5> mask = {{-1, -3, -4, -3, -1,
                                            -3,  0,  6,  0, -3,
                                            -4,  6, 20,  6, -4,
                                            -3,  0,  6,  0, -3,
                                            -1, -3, -4, -3, -1}};
  // clang-format on

  template <class At>
  auto operator()(const At& at) const {
    // Float rows are added from the top down, each from its outer taps inward. Integer sums are
    // exact, so exactSum may pair taps freely; the 21 that aren't 0 take eleven pairs.
    if constexpr (std::is_same_v<typename At::Element, float>)
      return row<-2>(at) + row<-1>(at) + row<0>(at) + row<1>(at) + row<2>(at);
    else return exactSum<mask>(at);
  }

 private:
  template <int dy, class At>
  static f32x4 row(const At& at) {
    // Points at the five weights of row dy: dy = 0 starts at index 10, giving -4, 6, 20, 6, -4. It
    // must be constexpr, since the weights become template arguments.
    constexpr const int* w = mask.weight + (dy + 2) * side;
    return Taps<w[0], w[1], w[2], w[3], w[4]>::sum([&](int dx) { return at(dx, dy); });
  }
};

template <class Small, class Large, class L, class T>
kuvStatus filter(const T* pSrc, ptrdiff_t srcStep, T* pDst, ptrdiff_t dstStep, Size roiSize, kuviMaskSize mask,
                 kuviBorderType borderType, const T* pValue, uint8_t* pBuffer) {
  // False if the border type has every side in memory. Then pValue is neither checked nor passed
  // on.
  const bool extends = sidesInMemory(borderType) != kuvBorderInMem;
  // The mask has to be checked before applyMask, which with NoMask applies Small whatever `mask`
  // says.
  if (kuvStatus error = firstError(pointers(pSrc, pDst, pBuffer), size(roiSize), maskSize<Large>(mask),
                                   borderWithoutMirror(borderType),
                                   extends ? borderValue(borderType, pValue) : kuvStatusOk))
    return error;
  applyMask<Small, Large>(Source<T, L>(pSrc, srcStep), Target<T, L>(pDst, dstStep), roiSize, mask, borderType,
                          extends ? pValue : nullptr, pBuffer);
  return kuvStatusOk;
}

// --- The sizes that callers are told: bordered pixels, rows of sums, and a margin.

ByteCount borderedBytes(Size roiSize, int side, ByteCount pixelBytes) {
  return (bandPixels(roiSize, {side, side}) * pixelBytes).roundedUp(32);
}

// Sums take 2 bytes for elements of one byte and 4 for others, like Sum in mapColumnsFirst. 102
// pixels of three 8u channels take 612 bytes, rounded up to 640.
ByteCount sumRowBytes(ptrdiff_t width, int channels, int element) {
  return (ByteCount(width) * channels * (element == 1 ? 2 : 4)).roundedUp(32);
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

kuvStatus kuviFilterLaplaceBorderGetBufferSize(kuviSize roiSize, kuviMaskSize mask, kuviDataType srcDataType,
                                               kuviDataType dstDataType, int32_t numChannels, int32_t* pBufferSize) {
  if (kuvStatus error = firstError(pointers(pBufferSize), size(roiSize), maskSize<Laplace5x5>(mask),
                                   dataTypeAmong<px_8u, px_16s, px_32f>(srcDataType),
                                   dstDataType == srcDataType ? kuvStatusOk : kuvStatusBadDataType,
                                   channelCount(numChannels)))
    return error;
  const int element = elementBytes(dstDataType);
  // The 3 x 3 mask counts one row, a pixel longer at either end; 5 x 5 counts twelve rows of the
  // plain width. For 100 pixels of 8u C1 that is 224 or 12 * 224 = 2688 bytes. Widening to
  // ptrdiff_t first keeps the + 2 from overflowing.
  const ByteCount sums = mask == kuvMaskSize3x3 ? sumRowBytes(ptrdiff_t{roiSize.width} + 2, numChannels, element)
                                                : 12 * sumRowBytes(roiSize.width, numChannels, element);
  return report(borderedBytes(roiSize, sideOf(mask), numChannels * element) + sums + 32, pBufferSize);
}

kuvStatus kuviFilterSharpenBorderGetBufferSize(kuviSize roiSize, kuviMaskSize mask, kuviDataType srcDataType,
                                               kuviDataType dstDataType, int32_t numChannels, int32_t* pBufferSize) {
  // Checked first, so a bad mask is reported even when pBufferSize is null.
  if (kuvStatus error = maskSize<NoMask>(mask)) return error;
  return kuviFilterLaplaceBorderGetBufferSize(roiSize, mask, srcDataType, dstDataType, numChannels, pBufferSize);
}

kuvStatus kuviFilterHipassBorderGetBufferSize(kuviSize roiSize, kuviMaskSize mask, kuviDataType srcDataType,
                                              kuviDataType dstDataType, int32_t numChannels, int32_t* pBufferSize) {
  // Invalid masks go this way too, and are refused there.
  if (mask != kuvMaskSize5x5)
    return kuviFilterSharpenBorderGetBufferSize(roiSize, mask, srcDataType, dstDataType, numChannels, pBufferSize);
  if (kuvStatus error = pointers(pBufferSize)) return error;
  if (roiSize.width < 0 || roiSize.height < 0) return kuvStatusBadSize;
  if (numChannels < 1) return kuvStatusBadChannelCount;
  // For 5 x 5 the destination type alone sets the element size.
  const int element = dstDataType == kuvDataType16s ? 2 : dstDataType == kuvDataType32f ? 4 : 1;
  // One row, two pixels longer at either end, as this mask works on column sums, unlike
  // Laplace5x5.
  const ByteCount sums = sumRowBytes(ptrdiff_t{roiSize.width} + 4, numChannels, element);
  // numChannels has no upper limit here, so the product is formed as a ByteCount, not as an int.
  return report(borderedBytes(roiSize, 5, ByteCount(numChannels) * element) + sums + 32, pBufferSize);
}

// VALUE is an expression evaluated inside the generated function, so it can name the parameter
// that ARGUMENT declares.
#define KUVI_FILTER(NAME, SMALL, LARGE, T, LAYOUT, ARGUMENT, VALUE)                                               \
  kuvStatus kuviFilter##NAME##Border_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, px_##T* pDst,         \
                                                       int32_t dstStep, kuviSize roiSize, kuviMaskSize mask,      \
                                                       kuviBorderType borderType, ARGUMENT, uint8_t* pBuffer) {   \
    return filter<SMALL, LARGE, LAYOUT>(pSrc, srcStep, pDst, dstStep, roiSize, mask, borderType, VALUE, pBuffer); \
  }
// Laplace and Hipass share their 3 x 3 mask and differ only at 5 x 5.
#define KUVI_FILTERS(T, LAYOUT, ARGUMENT, VALUE)                                                                  \
  KUVI_FILTER(Laplace, Laplace3x3, Laplace5x5, T, LAYOUT, ARGUMENT, VALUE)                                        \
  KUVI_FILTER(Hipass, Laplace3x3, Hipass5x5, T, LAYOUT, ARGUMENT, VALUE)                                          \
  KUVI_FILTER(Sharpen, Sharpen3x3, NoMask, T, LAYOUT, ARGUMENT, VALUE)
// C1 takes its border value by value and passes the address of that parameter, which lasts for the
// call. The other layouts take a pointer.
#define KUVI_LAYOUTS(T)                                                                                           \
  KUVI_FILTERS(T, C1, px_##T borderValue, &borderValue)                                                           \
  KUVI_FILTERS(T, C3, const px_##T* pBorderValue, pBorderValue)                                                   \
  KUVI_FILTERS(T, C4, const px_##T* pBorderValue, pBorderValue)                                                   \
  KUVI_FILTERS(T, AC4, const px_##T* pBorderValue, pBorderValue)

KUVI_LAYOUTS(8u)
KUVI_LAYOUTS(16s)
KUVI_LAYOUTS(32f)
