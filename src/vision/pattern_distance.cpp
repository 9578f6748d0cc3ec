// The distance of two images of patterns: the bits in which their codes differ, added up over 5 x 5 pixels.
#include "frame/block.h"
#include "frame/map.h"
#include "frame/runs.h"
#include "kuvi/vision.h"

namespace kuvi {
namespace {

constexpr ptrdiff_t radius = 2, side = 5;
// The columns that are worked on at once, with those that their windows add, fit rows of this length.
constexpr ptrdiff_t rowLength = 2048;

u8x16 bitCounts(u8x16 v) {
  const u8x16 ofNibble = {0, 1, 1, 2, 1, 2, 2, 3, 1, 2, 2, 3, 2, 3, 3, 4};
  return shuffle(ofNibble, v & 15) + shuffle(ofNibble, as<u8x16>(as<u16x8>(v) >> 4) & 15);
}

// In how many bits each of 16 codes differs from its partner.
struct DifferingBits {
  u8x16 operator()(u8x16 a, u8x16 b) const { return bitCounts(a ^ b); }
  u8x16 operator()(const Wide<u16x8, 2>& a, const Wide<u16x8, 2>& b) const {
    const auto ofBothBytes = [](u16x8 v) { return multiplyPairs(bitCounts(as<u8x16>(v)), splat<i8x16>(1)); };
    return narrow<u8x16>(ofBothBytes(a[0] ^ b[0]), ofBothBytes(a[1] ^ b[1]));
  }
};

// Five counts, or five sums of five. A byte holds fifteen counts of 16 bits, but not twenty-five.
template <class T>
struct SumOfFive {
  auto operator()(u8x16 a, u8x16 b, u8x16 c, u8x16 d, u8x16 e) const {
    if constexpr (sizeof(T) == 1) return a + b + c + d + e;
    else return as<u16x8>(weightedSum(a + b + c, 1, d + e, 1));
  }
};

// The two images, the second one shifted.
struct CodeImages {
  BorderedSource first, second;
  ptrdiff_t shift;
};

// The counts of n pixels from (x, y) on. The ends, where an image's memory stops, are taken apart from the middle, so
// that only they are copied; they are whole registers long.
template <class T>
void countRow(const CodeImages& images, ptrdiff_t x, ptrdiff_t y, ptrdiff_t n, uint8_t* counts) {
  const Rect &first = images.first.memory, &second = images.second.memory;
  const ptrdiff_t missingLeft = std::max(first.x, second.x - images.shift) - x;
  const ptrdiff_t missingRight = x + n - std::min(first.x + first.width, second.x + second.width - images.shift);
  const ptrdiff_t left = std::clamp<ptrdiff_t>(roundedUp(missingLeft, 16), 0, n);
  const ptrdiff_t right = std::clamp<ptrdiff_t>(roundedUp(missingRight, 16), 0, n - left);

  uint8_t copies[2][rowLength * sizeof(T)];
  ptrdiff_t i = 0;
  for (const ptrdiff_t count : {left, n - left - right, right}) {
    if (count == 0) continue;
    mapRow<16>(count, DifferingBits{}, RowWriter<uint8_t, C1>{counts + i},
               RowReader<T>{runOf(images.first, x + i, y, count, copies[0])},
               RowReader<T>{runOf(images.second, x + i + images.shift, y, count, copies[1])});
    i += count;
  }
}

// Columns x to x + width - 1, from the top down. The counts of the last five rows are kept, in any order.
template <class T>
void distanceStrip(const CodeImages& images, const Target<T>& dst, ptrdiff_t x, ptrdiff_t width) {
  alignas(64) uint8_t counts[side][rowLength], columns[rowLength];
  using Bytes = RowReader<uint8_t>;
  const ptrdiff_t n = width + 2 * radius;
  for (ptrdiff_t entering = -radius; entering < images.first.size.height + radius; ++entering) {
    countRow<T>(images, x - radius, entering, n, counts[(entering + radius) % side]);
    if (entering < radius) continue;
    mapRow<16>(n, SumOfFive<uint8_t>{}, RowWriter<uint8_t, C1>{columns}, Bytes{counts[0]}, Bytes{counts[1]},
               Bytes{counts[2]}, Bytes{counts[3]}, Bytes{counts[4]});
    mapRow<16>(width, SumOfFive<T>{}, RowWriter<T, C1>{dst.row(entering - radius) + x * sizeof(T)}, Bytes{columns},
               Bytes{columns + 1}, Bytes{columns + 2}, Bytes{columns + 3}, Bytes{columns + 4});
  }
}

template <class T>
kuvStatus distance(const T* pSrc1, ptrdiff_t src1Step, const T* pSrc2, ptrdiff_t src2Step, T* pDst, ptrdiff_t dstStep,
                   Size roiSize, ptrdiff_t shift, kuviBorderType borderType) {
  if (kuvStatus error = firstError(pointers(pSrc1, pSrc2, pDst), size(roiSize))) return error;
  shift = std::clamp(shift, -roiSize.width, roiSize.width);
  const Reach shifted = {std::max(radius - shift, radius), radius, std::max(radius + shift, radius), radius};
  const CodeImages images = {{Source<T>(pSrc1, src1Step), roiSize, Reach::around(radius), replicated(borderType),
                              nullptr},
                             {Source<T>(pSrc2, src2Step), roiSize, shifted, replicated(borderType), nullptr},
                             shift};
  eachPiece(roiSize.width, rowLength - 2 * radius,
            [&](ptrdiff_t x, ptrdiff_t width) { distanceStrip(images, Target<T>(pDst, dstStep), x, width); });
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_DISTANCE(T)                                                                                       \
  kuvStatus kuviLBPImageHorizCorr_##T##_C1R(const px_##T* pSrc1, int32_t src1Step, const px_##T* pSrc2,        \
                                            int32_t src2Step, px_##T* pDst, int32_t dstStep, kuviSize roiSize, \
                                            int32_t shift, kuviBorderType borderType) {                        \
    return distance(pSrc1, src1Step, pSrc2, src2Step, pDst, dstStep, roiSize, shift, borderType);              \
  }
KUVI_DISTANCE(8u)
KUVI_DISTANCE(16u)
#undef KUVI_DISTANCE
