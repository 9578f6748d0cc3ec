// Grey images and images of one bit a pixel. Bits go from a byte's lowest to its highest; a row may begin at any.
#include "compare/lanes.h"
#include "frame/rearrange.h"
#include "kuvi/compare.h"

namespace kuvi {
namespace {

// For example 8 for uint8_t, 16 for 16-bit pixels and 32 for float, which is also the number of
// registers that 128 pixels fill.
template <class T>
constexpr int P = 8 * sizeof(T);  // bytes of the eight pixels that share a byte

// A negative offset must not get through, because alongBits takes it modulo 8 and would shift by a
// negative count. Offsets of 8 or more pass, and 9 acts like 1.
kuvStatus check(const void* pSrc, ptrdiff_t srcStep, const void* pDst, ptrdiff_t dstStep, int bitOffset, Size roiSize) {
  return firstError(pointers(pSrc, pDst), size(roiSize), steps(srcStep, dstStep),
                    bitOffset < 0 ? kuvStatusBadSize : kuvStatusOk);
}

// Walks a grey image beside its bits: whole(pixels, byte, bytes) gets what fills bytes, part(pixels, byte, bit, n) the
// n pixels at either end of a row that share their byte with others.
template <class Grey, class Bits, class Whole, class Part>
void alongBits(Size roiSize, int bitOffset, const Grey& grey, const Bits& bits, Whole whole, Part part) {
  constexpr int E = sizeof(typename Grey::Element);
  for (ptrdiff_t y = 0; y < roiSize.height; ++y) {
    auto* pixels = grey.row(y);
    auto* byte = bits.row(y);
    ptrdiff_t left = roiSize.width;
    // With offset 3 and width 20, the first part takes 5 pixels for bits 3 to 7, whole gets one
    // byte for 8 more, and the last part puts 7 into bits 0 to 6. With width 2 the minimum stops
    // the first part at bit 4, and nothing else runs.
    if (const int bit = bitOffset % 8) {
      const int n = static_cast<int>(std::min<ptrdiff_t>(8 - bit, left));
      part(pixels, byte++, bit, n);
      pixels += n * E;
      left -= n;
    }
    const ptrdiff_t bytes = left / 8;
    if (bytes > 0) whole(pixels, byte, bytes);
    if (left % 8 > 0) part(pixels + 8 * bytes * E, byte + bytes, 0, static_cast<int>(left % 8));
  }
}

// A bit is set only where the pixel is strictly greater than the threshold, so an equal pixel
// gives 0, and so does a NaN.
template <class T>
kuvStatus toBits(const T* pSrc, ptrdiff_t srcStep, uint8_t* pDst, ptrdiff_t dstStep, int bitOffset, Size roiSize,
                 T threshold) {
  if (kuvStatus error = check(pSrc, srcStep, pDst, dstStep, bitOffset, roiSize)) return error;
  // Makes 16 bytes of bits from 128 pixels. Each round narrows the comparisons of 16 pixels to
  // bytes and gathers their sign bits into one 16-bit lane, which is two bytes of the result.
  const auto above = [threshold](const auto& pixels) {
    u16x8 bits;
    for (int k = 0; k < 8; ++k) bits[k] = signBits(toBytes<sizeof(T)>([&](int j) { return pixels[j] > threshold; }, k));
    return (u8x16)bits;
  };
  // To mapRow one element is a byte of bits on one side and its eight pixels on the other, so it
  // counts bytes, not pixels.
  const auto pack = [&](const uint8_t* pixels, uint8_t* byte, ptrdiff_t bytes) {
    mapRow<16>(bytes, above, RowWriter<uint8_t, C1>{byte}, LaneReader<T, P<T>>{pixels});
  };
  alongBits(roiSize, bitOffset, Source<T>(pSrc, srcStep), Target<uint8_t>(pDst, dstStep), pack,
            [&](const uint8_t* pixels, uint8_t* byte, int bit, int n) {
    // Changes one bit at a time, since the other bits of the byte may belong to pixels outside the
    // row. A byte of 0xFF whose pixel for bit 3 is not above the threshold becomes 0xF7.
    for (int k = 0; k < n; ++k, ++bit)
      *byte = (*byte & ~(1 << bit)) | (load<T>(pixels + k * sizeof(T)) > threshold) << bit;
  });
  return kuvStatusOk;
}

// For every byte of eight pixels, repeated, the bit that its pixel has in their byte.
template <int E>
constexpr auto bitOfPixel = [] {
  std::array<uint8_t, 32> bits{};
  // Division and remainder come before the shift. With E = 2, bytes 0 and 1 get 1, bytes 2 and 3
  // get 2, and bytes 14 and 15 get 128. With E = 4 the pattern needs all 32 bytes before it
  // repeats.
  for (int k = 0; k < 32; ++k) bits[k] = 1 << k / E % 8;
  return bits;
}();

template <class T>
kuvStatus fromBits(const uint8_t* pSrc, ptrdiff_t srcStep, int bitOffset, T* pDst, ptrdiff_t dstStep, Size roiSize,
                   T zeroValue, T oneValue) {
  if (kuvStatus error = check(pSrc, srcStep, pDst, dstStep, bitOffset, roiSize)) return error;
  const u8x16 zero = (u8x16)splat<Vec<T>>(zeroValue), one = (u8x16)splat<Vec<T>>(oneValue);
  const auto values = [zero, one](u8x16 bits) {
    // Repeats each byte of bits P times, once for every byte of its eight pixels, so 16 bytes
    // spread over P registers.
    auto pixels = rearrange<P<T>>(bits, [](int k) { return k / P<T>; });
    for (int k = 0; k < P<T>; ++k) {
      // Even registers use the first half of the table and odd ones the second. For floats these
      // hold pixels 0 to 3 and 4 to 7; for smaller types the halves are equal. All bytes of a
      // pixel test the same bit, so select takes its value whole.
      const u8x16 own = pixels[k] & load<u8x16>(&bitOfPixel<sizeof(T)>[16 * k % 32]);
      pixels[k] = select((u8x16)(own != 0), one, zero);
    }
    return pixels;
  };
  const auto unpack = [&](uint8_t* pixels, const uint8_t* byte, ptrdiff_t bytes) {
    mapRow<16>(bytes, values, RowWriter<Pixel<P<T>>, C1>{pixels}, RowReader<uint8_t>{byte});
  };
  alongBits(roiSize, bitOffset, Target<T>(pDst, dstStep), Source<uint8_t>(pSrc, srcStep), unpack,
            [&](uint8_t* pixels, const uint8_t* byte, int bit, int n) {
    // The shift binds before the mask. From a byte of 0x28, bit 3 and n = 3 give oneValue,
    // zeroValue, oneValue.
    for (int k = 0; k < n; ++k) store(pixels + k * sizeof(T), *byte >> (bit + k) & 1 ? oneValue : zeroValue);
  });
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_BITS(T)                                                                                              \
  kuvStatus kuviGrayToBin_##T##1u_C1R(const px_##T* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,        \
                                      int32_t dstBitOffset, kuviSize roiSize, px_##T threshold) {                 \
    return toBits(pSrc, srcStep, pDst, dstStep, dstBitOffset, roiSize, threshold);                                \
  }                                                                                                               \
  kuvStatus kuviBinToGray_1u##T##_C1R(const uint8_t* pSrc, int32_t srcStep, int32_t srcBitOffset, px_##T* pDst,   \
                                      int32_t dstStep, kuviSize roiSize, px_##T zeroValue, px_##T oneValue) {     \
    return fromBits(pSrc, srcStep, srcBitOffset, pDst, dstStep, roiSize, zeroValue, oneValue);                    \
  }

KUVI_BITS(8u)
KUVI_BITS(16u)
KUVI_BITS(16s)
KUVI_BITS(32f)
