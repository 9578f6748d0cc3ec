// Box filter with a border: the mean of the pixels under a mask.
#include <bit>

#include "filter/box/float_sums.h"
#include "filter/box/integer_sums.h"
#include "frame/narrow.h"
#include "kuvi/box.h"

namespace kuvi::box {
namespace {

// --- Bytes under a small mask with odd sides: in lanes of 16 bits, each column added directly.

// The mean of an odd number of pixels is at least 1 / (2 * area) from one half, so the floats of Mean give the rounded
// quotient. For areas from 3 to 127, a product with as many bits behind the point as `shift` says errs by less.
class SmallMean {
 public:
  static bool serves(int64_t area) { return area % 2 == 1 && area >= 3 && area <= 127; }

  explicit SmallMean(int64_t area) {
    const int shift = static_cast<int>(std::bit_width(static_cast<uint64_t>(area))) - 1;
    reciprocal = splat<u16x8>(((65536 << shift) + area / 2) / area);
    lastBit = splat<i16x8>(32768 >> shift);
  }

  template <class... Columns>
  u8x16 operator()(const Columns&... columns) const {
    const auto mean = [this](u16x8 sum) { return multiplyRounded(as<i16x8>(multiplyHigh(sum, reciprocal)), lastBit); };
    return saturated<uint8_t>(eachRegister(mean, (... + columns)));
  }

 private:
  u16x8 reciprocal;
  i16x8 lastBit;  // what the product's is worth, in 32768ths
};

template <class L, int... X>
void meansOfFewBytes(const Call& call, std::integer_sequence<int, X...>) {
  const SmallMean mean(call.area());
  eachRowOfColumns<uint8_t, L, uint16_t>(call, [&](ptrdiff_t, const uint8_t* columns, uint8_t* results) {
    mapRow<16>(L::elements(call.source.size.width), Light{mean}, RowWriter<uint8_t, L>{results},
               RowReader<uint16_t>{columns + L::elements(X) * sizeof(uint16_t)}...);
  });
}

// A region narrower than a block goes as strips, each a region of its own with its border in memory.
template <class L, int Columns>
void meansOfFewBytes(const Call& call) {
  constexpr auto columns = std::make_integer_sequence<int, Columns>{};
  constexpr int C = L::channels, blockPixels = (15 + C) / C;
  const Size size = call.source.size;
  if (L::written == C && size.width < blockPixels) {
    const Reach& reach = call.source.reach;
    SideBySide strips(blockPixels * C, {size.width * C, size.height}, {(Columns - 1) * C, reach.top + reach.bottom}, 1,
                      1);
    if (strips.serve(InPlace{call.inPlace})) {
      uint8_t buffer[(blockPixels + Columns) * C * sizeof(uint16_t) + 16];
      while (strips.next(call.source, call.results)) {
        const Source<uint8_t> windows = strips.windows();
        const Source<uint8_t, L> first(windows.row(reach.top) + reach.left * C, windows.step);
        const Size block{blockPixels, strips.size().height};
        meansOfFewBytes<L>({{first, block, reach, kuvBorderInMem, nullptr}, strips.results(), buffer, false}, columns);
      }
      return;
    }
  }
  meansOfFewBytes<L>(call, columns);
}

// --- Any integers.

// Where a call cuts its means towards zero.
template <class T, class L>
Rect truncatedPart(const Call& call) {
  constexpr bool truncates = std::is_same_v<T, int16_t> || (std::is_same_v<T, uint16_t> && L::written == 3);
  const bool allInMemory = sidesInMemory(call.source.type) == kuvBorderInMem;
  const bool some = truncates && call.inPlace && (allInMemory || !isSmall(call.source.size, call.mask()));
  return some ? *call.parts().begin() : Rect{};
}

template <class T, class L>
void meansOfIntegers(const Call& call) {
  if constexpr (std::is_same_v<T, uint8_t>) {
    const ptrdiff_t fewColumns = SmallMean::serves(call.area()) ? call.mask().width : 0;
    if (fewColumns == 3) return meansOfFewBytes<L, 3>(call);
    if (fewColumns == 5) return meansOfFewBytes<L, 5>(call);
    if (fewColumns == 7) return meansOfFewBytes<L, 7>(call);
  }
  using Finish = Mean<T, std::is_signed_v<T> && L::channels == 4>;
  const Finish rounded(call.area(), Fraction::rounded), truncated(call.area(), Fraction::cut);
  const Rect cut = truncatedPart<T, L>(call);
  const ptrdiff_t width = call.source.size.width, behindCut = cut.x + cut.width;
  sumIntegers<T, L, Finish>(call, [&](ptrdiff_t y, auto write) {
    if (y < cut.y || y >= cut.y + cut.height) return write(0, width, rounded);
    write(0, cut.x, rounded);
    write(cut.x, cut.width, truncated);
    write(behindCut, width - behindCut, rounded);
  });
}

template <class T, class L>
kuvStatus filterBox(Source<T, L> src, Target<uint8_t> dst, Size roi, Size mask, kuviBorderType type, const T* pValue,
                    uint8_t* pBuffer) {
  if (kuvStatus error = checkCall(src, dst, roi, mask, type, pValue, pBuffer)) return error;
  const bool inPlace = src.data == dst.data;
  if (inPlace) src.step = dst.step;
  const Call call{{src, roi, Reach::of(mask), type, pValue}, dst, pBuffer, inPlace};
  if constexpr (std::is_same_v<T, float>) sumFloats<L>(call, Outcome::mean);
  else meansOfIntegers<T, L>(call);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::box

using namespace kuvi;

#define KUVI_BOX(T, L)                                                                                              \
  kuvStatus kuviFilterBoxBorder_##T##_##L##R(const px_##T* pSrc, int32_t srcStep, px_##T* pDst, int32_t dstStep,    \
                                             kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType,        \
                                             const px_##T* pBorderValue, uint8_t* pBuffer) {                        \
    return box::filterBox<px_##T, L>({pSrc, srcStep}, {pDst, dstStep}, roiSize, maskSize, borderType, pBorderValue, \
                                     pBuffer);                                                                      \
  }
#define KUVI_LAYOUTS(T) KUVI_BOX(T, C1) KUVI_BOX(T, C3) KUVI_BOX(T, C4) KUVI_BOX(T, AC4)

KUVI_LAYOUTS(8u)
KUVI_LAYOUTS(16u)
KUVI_LAYOUTS(16s)
KUVI_LAYOUTS(32f)
#undef KUVI_LAYOUTS
#undef KUVI_BOX
