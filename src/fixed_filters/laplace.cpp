// Laplace, high-pass and sharpening filters: a pixel set against its neighbours.
#include "fixed_filters/fixed.h"
#include "frame/parts.h"

namespace kuvi {
namespace {

// Factor x the centre, minus the sum of the window. Floats add each column from the top down.
template <int Side, int Factor>
struct AgainstWindow {
  // Having `columnSums` at all is what sends a mask through the two passes of applyToRow; 1 asks
  // for a single row of column sums.
  static constexpr int side = Side, radius = Side / 2, columnSums = 1;
  using Ones = std::conditional_t<Side == 3, FixedTaps<1, 1, 1>, FixedTaps<1, 1, 1, 1, 1>>;

  // Only the column at dx = 0 is read, as the first pass calls this once for each column of the
  // piece, including the side - 1 extra ones. Integer order doesn't matter, so exactSum may pair
  // the taps.
  template <int, class At>
  static auto down(const At& at) {
    if constexpr (std::is_same_v<typename At::Element, float>) return inTurn([&](int dy) { return at(0, dy); });
    else return exactSum<Ones::column>(at);
  }
  // The window includes the centre, so Factor is one more than the centre's weight in the mask: 9
  // gives 8 against eight neighbours. A flat area of 10 gives 9 * 10 - 90 = 0.
  static auto across(const auto& sums, auto centre) {
    return exactProduct<Factor>(centre) - inTurn([&](int dx) { return sums(dx, 0); });
  }

 private:
  // Starts with the first term rather than with 0 and goes strictly from -radius to radius.
  // Regrouping the additions would change the rounding of floats.
  static auto inTurn(const auto& term) {
    auto sum = term(-radius);
    for (int i = 1 - radius; i <= radius; ++i) sum = sum + term(i);
    return sum;
  }
};

using Laplace3x3 = AgainstWindow<3, 9>;
using Hipass5x5 = AgainstWindow<5, 25>;

// 17 x the centre minus the window leaves 16 x the centre minus its eight neighbours, whose
// weights add up to 8. After the division a flat area keeps its value: (170 - 90) / 8 = 10 for
// pixels of 10.
struct Sharpen3x3 : AgainstWindow<3, 17> {
  // Hides the inherited `across` but calls it for the undivided result; `down` is used as
  // inherited. The lane type picks the overload of `eighth`: bytes arrive as 16-bit lanes from
  // -2040 to 4080, 16s pixels as 32-bit lanes. In the latter 12, or 1.5, becomes 16 >> 3 = 2, and
  // 20, or 2.5, becomes 23 >> 3 = 2 as well.
  static auto across(const auto& sums, auto centre) {
    return eachRegister([](auto y) { return eighth(y); }, AgainstWindow::across(sums, centre));
  }

 private:
  static f32x4 eighth(f32x4 y) { return y * 0.125f; }
  // Ties go to the even side: bit 3 is the quotient's last, and a half lifts only an odd one.
  static i32x4 eighth(i32x4 y) { return (y + 3 + (y >> 3 & 1)) >> 3; }
  // For sums from 0 to 4095, a little less than an eighth rounds as (y + 3) >> 3 does; negative ones saturate anyway.
  static i16x8 eighth(i16x8 y) { return multiplyRounded(y + (y >> 3 & 1), splat<i16x8>(32768 / 8 - 1)); }
};

// Floats add the rows of this mask from the top down.
struct Laplace5x5ByRows {
  // There is no `columnSums` here, so applyToRow hands whole windows to operator(). The rows add
  // up to -12, 0, 24, 0 and -12, hence a flat area gives 0.
  static constexpr int side = 5;
  using Outer = FixedTaps<-1, -3, -4, -3, -1>;
  using Inner = FixedTaps<-3, 0, 6, 0, -3>;
  using Middle = FixedTaps<-4, 6, 20, 6, -4>;

  f32x4 operator()(const auto& at) const {
    const auto row = [&](int dy) { return [&at, dy](int dx) { return at(dx, dy); }; };
    // C++ groups these additions from the left, and within a row FixedTaps::sum goes from the
    // outside in. Both orders are part of the float result.
    return Outer::sum(row(-2)) + Inner::sum(row(-1)) + Middle::sum(row(0)) + Inner::sum(row(1)) + Outer::sum(row(2));
  }
};

// For integers the same mask is the sum of two separable ones.
struct Laplace5x5ByColumns {
  // Two rows of column sums, k = 0 and k = 1, which `down` fills and `across` joins. The weights
  // must multiply out to those of Laplace5x5ByRows: the centre is 2 * 6 + 2 * 4 = 20, the pixel
  // beside it 1 * 6 + 0 * 4 = 6, and a corner 0 * -3 + -1 * 1 = -1. With bytes the result stays
  // within 44 * 255 = 11220 either way, so 16-bit lanes hold it.
  static constexpr int side = 5, columnSums = 2;

  template <int k>
  static auto down(const auto& at) {
    return exactSum<std::conditional_t<k == 0, FixedTaps<-3, 0, 6, 0, -3>, FixedTaps<1, 3, 4, 3, 1>>::column>(at);
  }
  static auto across(const auto& sums, auto) {
    return FixedTaps<1, 2, 1>::sum([&](int dx) { return sums(dx, 0); }) +
           FixedTaps<-1, 0, 2, 0, -1>::sum([&](int dx) { return sums(dx, 1); });
  }
};

// Exact integer sums come out the same by either route, but float sums don't, so swapping the form
// for float would change results.
template <class T>
using Laplace5x5 = std::conditional_t<std::is_same_v<T, float>, Laplace5x5ByRows, Laplace5x5ByColumns>;

template <class Small, class Large, class L, class T>
kuvStatus filter(const T* pSrc, ptrdiff_t srcStep, T* pDst, ptrdiff_t dstStep, Size roiSize, kuviMaskSize mask,
                 kuviBorderType borderType, const T* pValue, uint8_t* pBuffer) {
  // With all sides in memory no border value is needed. It is then neither checked nor passed on,
  // so callers may give a null pointer.
  const bool extends = sidesInMemory(borderType) != kuvBorderInMem;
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

// Sums of bytes take two bytes and all others four, like the Sum type of mapColumnsFirst. A row of
// 642 pixels with three channels of bytes needs 3852 bytes, rounded up to 3872.
ByteCount sumRowBytes(ptrdiff_t width, int channels, int element) {
  return (ByteCount(width) * channels * (element == 1 ? 2 : 4)).roundedUp(32);
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

kuvStatus kuviFilterLaplaceBorderGetBufferSize(kuviSize roiSize, kuviMaskSize mask, kuviDataType srcDataType,
                                               kuviDataType dstDataType, int32_t numChannels, int32_t* pBufferSize) {
  if (kuvStatus error = firstError(
          pointers(pBufferSize), size(roiSize), maskSize3or5(mask), dataTypeAmong<px_8u, px_16s, px_32f>(srcDataType),
          require(dstDataType == srcDataType, kuvStatusBadDataType), channelCount(numChannels)))
    return error;
  const int element = elementBytes(dstDataType);
  // The 3 x 3 size counts one row of sums with a further column on either side, the 5 x 5 size
  // twelve rows of the plain width. For 640 bytes across that is 1312 against 12 * 1280 = 15360.
  const ByteCount sums = mask == kuvMaskSize3x3 ? sumRowBytes(ptrdiff_t{roiSize.width} + 2, numChannels, element)
                                                : 12 * sumRowBytes(roiSize.width, numChannels, element);
  return report(borderedBytes(roiSize, sideOf(mask), numChannels * element) + sums + 32, pBufferSize);
}

kuvStatus kuviFilterSharpenBorderGetBufferSize(kuviSize roiSize, kuviMaskSize mask, kuviDataType srcDataType,
                                               kuviDataType dstDataType, int32_t numChannels, int32_t* pBufferSize) {
  // Asked first, so a wrong mask size is reported even when pBufferSize is null. What passes is 3
  // x 3, which gets the same size as Laplace.
  if (kuvStatus error = maskSize<NoMask>(mask)) return error;
  return kuviFilterLaplaceBorderGetBufferSize(roiSize, mask, srcDataType, dstDataType, numChannels, pBufferSize);
}

kuvStatus kuviFilterHipassBorderGetBufferSize(kuviSize roiSize, kuviMaskSize mask, kuviDataType srcDataType,
                                              kuviDataType dstDataType, int32_t numChannels, int32_t* pBufferSize) {
  // Every other mask size goes to Sharpen's query, which answers for 3 x 3 and refuses the rest.
  if (mask != kuvMaskSize5x5)
    return kuviFilterSharpenBorderGetBufferSize(roiSize, mask, srcDataType, dstDataType, numChannels, pBufferSize);
  if (kuvStatus error = pointers(pBufferSize)) return error;
  if (roiSize.width < 0 || roiSize.height < 0) return kuvStatusBadSize;
  if (numChannels < 1) return kuvStatusBadChannelCount;
  // The 5 x 5 size depends on the destination type alone. Whatever isn't 16s or 32f counts as one
  // byte.
  const int element = dstDataType == kuvDataType16s ? 2 : dstDataType == kuvDataType32f ? 4 : 1;
  const ByteCount sums = sumRowBytes(ptrdiff_t{roiSize.width} + 4, numChannels, element);
  return report(borderedBytes(roiSize, 5, ByteCount(numChannels) * element) + sums + 32, pBufferSize);
}

// ARGUMENT is a whole parameter declaration and VALUE the expression that turns it into a pointer,
// so one body serves both ways of passing the border value.
#define KUVI_FILTER(NAME, SMALL, LARGE, T, LAYOUT, ARGUMENT, VALUE)                                               \
  kuvStatus kuviFilter##NAME##Border_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, px_##T* pDst,         \
                                                       int32_t dstStep, kuviSize roiSize, kuviMaskSize mask,      \
                                                       kuviBorderType borderType, ARGUMENT, uint8_t* pBuffer) {   \
    return filter<SMALL, LARGE, LAYOUT>(pSrc, srcStep, pDst, dstStep, roiSize, mask, borderType, VALUE, pBuffer); \
  }
// Hipass takes Laplace3x3 as its small mask, so a change to that one alters both filters.
#define KUVI_FILTERS(T, LAYOUT, ARGUMENT, VALUE)                                                                  \
  KUVI_FILTER(Laplace, Laplace3x3, Laplace5x5<px_##T>, T, LAYOUT, ARGUMENT, VALUE)                                \
  KUVI_FILTER(Hipass, Laplace3x3, Hipass5x5, T, LAYOUT, ARGUMENT, VALUE)                                          \
  KUVI_FILTER(Sharpen, Sharpen3x3, NoMask, T, LAYOUT, ARGUMENT, VALUE)
// One channel takes its border value by value, the other layouts through a pointer.
#define KUVI_LAYOUTS(T)                                                                                           \
  KUVI_FILTERS(T, C1, px_##T borderValue, &borderValue)                                                           \
  KUVI_FILTERS(T, C3, const px_##T* pBorderValue, pBorderValue)                                                   \
  KUVI_FILTERS(T, C4, const px_##T* pBorderValue, pBorderValue)                                                   \
  KUVI_FILTERS(T, AC4, const px_##T* pBorderValue, pBorderValue)

// Each line defines twelve functions, three filters in four layouts, such as
// kuviFilterLaplaceBorder_8u_C1R.
KUVI_LAYOUTS(8u)
KUVI_LAYOUTS(16s)
KUVI_LAYOUTS(32f)
#undef KUVI_LAYOUTS
#undef KUVI_FILTERS
#undef KUVI_FILTER
