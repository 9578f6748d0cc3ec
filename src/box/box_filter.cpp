// Box filter with a border: the mean of the pixels under a mask.
#include <bit>

#include "box/float_sums.h"
#include "box/integer_sums.h"
#include "kuvi/box.h"

namespace kuvi::box {
namespace {

// --- Bytes under a small mask: in lanes of 16 bits, each column added directly.

// The quotient that the floats of Mean give, with as many bits behind the point as `shift` says: exact for areas from 3
// to 185, but for halves. An odd number of pixels gives none; Mean lifts all of them if its reciprocal isn't too small.
class SmallMean {
 public:
  static bool serves(int64_t area) {
    const auto halvesRise = [area] { return double{1.0f / static_cast<float>(area)} * static_cast<double>(area) >= 1; };
    return area >= 3 && area <= 185 && (area % 2 == 1 || halvesRise());
  }

  explicit SmallMean(int64_t area) {
    const int shift = static_cast<int>(std::bit_width(static_cast<uint64_t>(area - 1))) - 1;
    reciprocal = splat<u16x8>(((65536 << shift) + (area % 2 == 1 ? area / 2 : area - 1)) / area);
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

template <class L, int Columns>
[[gnu::flatten]] void writeSmallMeans(const SmallMean& mean, const uint8_t* columns, ptrdiff_t width,
                                      uint8_t* results) {
  [&]<int... X>(std::integer_sequence<int, X...>) {
    mapRow<16>(L::elements(width), Light{mean}, RowWriter<uint8_t, L>{results},
               RowReader<uint16_t>{columns + L::elements(X) * sizeof(uint16_t)}...);
  }(std::make_integer_sequence<int, Columns>());
}

// Entry n - 1 is for masks of n columns.
template <class L>
constexpr auto smallMeans = []<int... n>(std::integer_sequence<int, n...>) {
  return std::array{&writeSmallMeans<L, n + 1>...};
}(std::make_integer_sequence<int, 9>());

template <class L>
bool isSmallMean(Size mask) {
  return mask.width <= std::ssize(smallMeans<L>) && SmallMean::serves(mask.width * mask.height);
}

template <class L>
void meansOfFewBytes(const Call& call) {
  const SmallMean mean(call.area());
  const auto write = smallMeans<L>[call.mask().width - 1];
  eachRowOfColumns<uint8_t, L, uint16_t>(call, [&](ptrdiff_t, const uint8_t* columns, uint8_t* results) {
    write(mean, columns, call.source.size.width, results);
  });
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
  if constexpr (std::is_same_v<T, uint8_t>)
    if (isSmallMean<L>(call.mask())) return meansOfFewBytes<L>(call);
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

#define KUVI_BOX(T, LAYOUT)                                                                                           \
  kuvStatus kuviFilterBoxBorder_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, px_##T* pDst, int32_t dstStep, \
                                                  kuviSize roiSize, kuviSize maskSize, kuviBorderType borderType,     \
                                                  const px_##T* pBorderValue, uint8_t* pBuffer) {                     \
    return box::filterBox<px_##T, LAYOUT>({pSrc, srcStep}, {pDst, dstStep}, roiSize, maskSize, borderType,            \
                                          pBorderValue, pBuffer);                                                     \
  }
#define KUVI_LAYOUTS(T) KUVI_BOX(T, C1) KUVI_BOX(T, C3) KUVI_BOX(T, C4) KUVI_BOX(T, AC4)

KUVI_LAYOUTS(8u)
KUVI_LAYOUTS(16u)
KUVI_LAYOUTS(16s)
KUVI_LAYOUTS(32f)
#undef KUVI_LAYOUTS
#undef KUVI_BOX
