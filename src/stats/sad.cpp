// Sums of absolute differences between a template and every place of an image where it fits.
#include <array>

#include "frame/overlap.h"
#include "kuvi/similarity.h"
#include "stats/norm.h"

namespace kuvi {
namespace {

// --- Integers, compared at 16 places side by side. `add` takes some pixels of a row of the template, and the image's
// row from the first place on, of which it reads only what these pixels meet.

constexpr int places = 16;

// The processor compares four bytes of the template at eight places at once.
struct ByteSums {
  using Lane = uint16_t;
  static constexpr ptrdiff_t capacity = UINT16_MAX / UINT8_MAX;
  Lanes<Lane, places> lanes{};

  void add(const uint8_t* src, const uint8_t* tpl, ptrdiff_t pixels) {
    ptrdiff_t i = 0;
    for (; i + 4 <= pixels; i += 4) {
      const __m128i four = _mm_cvtsi32_si128(load<int32_t>(tpl + i));
      const __m128i left = load<__m128i>(src + i), right = _mm_srli_si128(load<__m128i>(src + i + 3), 5);
      lanes[0] += (u16x8)_mm_mpsadbw_epu8(left, four, 0);
      lanes[1] += (u16x8)_mm_mpsadbw_epu8(right, four, 0);
    }
    for (; i < pixels; ++i) {
      const auto differences = widen(magnitude(load<u8x16>(src + i), splat<u8x16>(tpl[i])));
      for (int r = 0; r < 2; ++r) lanes[r] += as<u16x8>(differences[r]);
    }
  }
};

template <class T>
struct WordSums {
  using Lane = uint32_t;
  static constexpr ptrdiff_t capacity = UINT32_MAX / UINT16_MAX;
  Lanes<Lane, places> lanes{};

  void add(const uint8_t* src, const uint8_t* tpl, ptrdiff_t pixels) {
    for (ptrdiff_t i = 0; i < pixels; ++i) {
      const auto pixel = splat<Vec<T>>(load<T>(tpl + i * sizeof(T)));
      for (int r = 0; r < 4; r += 2) {
        const auto differences = widen(magnitude(load<Vec<T>>(src + i * sizeof(T) + 8 * r), pixel));
        lanes[r] += as<u32x4>(differences[0]);
        lanes[r + 1] += as<u32x4>(differences[1]);
      }
    }
  }
};

// The sums at the first `count` places of the image, 16 at most.
template <class Total, class T>
std::array<Total, places> sumDifferences(const Source<T>& image, const Source<T>& tpl, Size tplSize,
                                            ptrdiff_t count) {
  using Sums = std::conditional_t<sizeof(T) == 1, ByteSums, WordSums<T>>;
  constexpr ptrdiff_t most = 256;  // pixels of the template that are added at once
  uint8_t copy[(most + places) * sizeof(T)];
  std::array<Total, places> totals{};
  Sums sums;
  ptrdiff_t room = Sums::capacity;
  const auto flush = [&] {
    typename Sums::Lane lanes[places];
    std::memcpy(lanes, &sums.lanes, sizeof lanes);
    for (int k = 0; k < places; ++k) totals[k] += lanes[k];
    sums = {};
    room = Sums::capacity;
  };
  for (ptrdiff_t y = 0; y < tplSize.height; ++y)
    for (ptrdiff_t x = 0; x < tplSize.width; x += most) {
      const ptrdiff_t pixels = std::min(most, tplSize.width - x);
      if (room < pixels) flush();
      room -= pixels;
      const uint8_t* src = image.row(y) + x * sizeof(T);
      // The row ends where the last place does.
      if (count < places) src = static_cast<uint8_t*>(std::memcpy(copy, src, (pixels + count - 1) * sizeof(T)));
      sums.add(src, tpl.row(y) + x * sizeof(T), pixels);
    }
  flush();
  return totals;
}

// Halves go to the even neighbour.
template <class Total>
int32_t scaled(Total sum, int shift) {
  if (shift > 0) sum = (sum + (Total(1) << (shift - 1)) - 1 + (sum >> shift & 1)) >> shift;
  return static_cast<int32_t>(std::min<Total>(sum, INT32_MAX));
}

template <class Total, class T>
void compareIntegers(const Source<T>& image, const Source<T>& tpl, Size tplSize, const Target<int32_t>& target,
                     Size size, int scaleFactor) {
  const ptrdiff_t count = std::min<ptrdiff_t>(places, size.width);
  for (ptrdiff_t y = 0; y < size.height; ++y)
    for (ptrdiff_t x = 0; x < size.width; x += count) {
      // The last places of a row are compared together with some before them.
      const ptrdiff_t first = std::min(x, size.width - count);
      const Source<T> from(image.row(y) + first * sizeof(T), image.step);
      const auto sums = sumDifferences<Total>(from, tpl, tplSize, count);
      int32_t results[places];
      for (int k = 0; k < places; ++k) results[k] = scaled(sums[k], scaleFactor % 32);
      std::memcpy(target.row(y) + first * sizeof(int32_t), results, count * sizeof(int32_t));
    }
}

// Most templates are so small that 32 bits hold their sums, which is faster.
template <class T>
void compare(const Source<T>& image, const Source<T>& tpl, Size tplSize, const Target<int32_t>& target, Size size,
             int scaleFactor) {
  const bool isSmall = tplSize.width * tplSize.height <= INT32_MAX >> 8 * sizeof(T);
  const auto compareAll = isSmall ? compareIntegers<uint32_t, T> : compareIntegers<uint64_t, T>;
  compareAll(image, tpl, tplSize, target, size, scaleFactor);
}

// --- Floats, compared at N places side by side. The order of the additions is part of the result. It depends on where
// the rows of the template lie.

template <int N>
f32x4 sumDifferences(const Source<float>& image, const Source<float>& tpl, Size tplSize) {
  f32x4 sum{};
  for (ptrdiff_t y = 0; y < tplSize.height; ++y) {
    const uint8_t *src = image.row(y), *row = tpl.row(y);
    const auto difference = [&](ptrdiff_t x) {
      return magnitude(loadFirst<N>(src + x * sizeof(float)) - load<float>(row + x * sizeof(float)));
    };
    const uintptr_t address = reinterpret_cast<uintptr_t>(row);
    const ptrdiff_t head = -address % 16 / 4;  // pixels before the first multiple of 16 bytes
    ptrdiff_t x = 0;
    if (address % 4 == 0 && tplSize.width >= head + 4) {
      while (x < head) sum += difference(x++);
      f32x4 second{}, third{}, fourth{};
      for (; x + 4 <= tplSize.width; x += 4) {
        sum += difference(x);
        second += difference(x + 1);
        third += difference(x + 2);
        fourth += difference(x + 3);
      }
      sum = (sum + third) + (second + fourth);
    }
    while (x < tplSize.width) sum += difference(x++);
  }
  return sum;
}

void compare(const Source<float>& image, const Source<float>& tpl, Size tplSize, const Target<float>& target,
             Size size) {
  for (ptrdiff_t y = 0; y < size.height; ++y) {
    const auto from = [&](ptrdiff_t x) { return Source<float>(image.row(y) + x * sizeof(float), image.step); };
    uint8_t* dst = target.row(y);
    ptrdiff_t x = 0;
    for (; x + 4 <= size.width; x += 4) store(dst + x * sizeof(float), sumDifferences<4>(from(x), tpl, tplSize));
    for (; x < size.width; ++x) store(dst + x * sizeof(float), sumDifferences<1>(from(x), tpl, tplSize)[0]);
  }
}

// --- All types.

template <class T>
Rows rows(const T* p, ptrdiff_t step, Size size) {
  return {p, step, size.width * static_cast<ptrdiff_t>(sizeof(T)), size.height};
}

template <class T, class D, class... Scale>
kuvStatus sad(const T* pSrc, ptrdiff_t srcStep, Size srcSize, const T* pTpl, ptrdiff_t tplStep, Size tplSize, D* pDst,
              ptrdiff_t dstStep, ConvAlgType method, Scale... scaleFactor) {
  const bool wholeElements = srcStep % sizeof(T) == 0 && tplStep % sizeof(T) == 0 && dstStep % sizeof(D) == 0;
  if (kuvStatus error = firstError(pointers(pSrc, pTpl, pDst), steps(srcStep, tplStep, dstStep),
                                   wholeElements ? kuvStatusOk : kuvStatusBadStep, size(srcSize), size(tplSize)))
    return error;
  if (method != kuvConvValid) return kuvStatusBadMode;
  const Size dstSize(srcSize.width - tplSize.width + 1, srcSize.height - tplSize.height + 1);
  // A destination without elements must lie elsewhere, too.
  const Size least(std::max<ptrdiff_t>(1, dstSize.width), std::max<ptrdiff_t>(1, dstSize.height));
  const Rows results = rows(pDst, dstStep, least);
  if (overlap(rows(pSrc, srcStep, srcSize), results) || overlap(rows(pTpl, tplStep, tplSize), results))
    return kuvStatusBadMode;
  if (((scaleFactor < 0) || ...)) return kuvStatusBadArgument;
  compare(Source<T>(pSrc, srcStep), Source<T>(pTpl, tplStep), tplSize, Target<D>(pDst, dstStep), dstSize,
          scaleFactor...);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

kuvStatus kuviSADGetBufferSize(kuviSize srcRoiSize, kuviSize tplRoiSize, kuviDataType dataType, int32_t numChannels,
                               ConvAlgType method, int32_t* pBufferSize) {
  if (kuvStatus error = firstError(pointers(pBufferSize), size(srcRoiSize), size(tplRoiSize))) return error;
  if (dataType != kuvDataType8u && dataType != kuvDataType16u && dataType != kuvDataType16s &&
      dataType != kuvDataType32f)
    return kuvStatusBadDataType;
  if (numChannels != 1 || method != kuvConvValid) return kuvStatusBadMode;
  *pBufferSize = 0;
  return kuvStatusOk;
}

// The last arguments are the scale factor of integers, `Sfs` in their names.
#define KUVI_SAD(NAME, T, D, ...)                                                                                 \
  kuvStatus kuviSAD_##NAME(const px_##T* pSrc, int32_t srcStep, kuviSize srcRoiSize, const px_##T* pTpl,          \
                           int32_t tplStep, kuviSize tplRoiSize, px_##D* pDst, int32_t dstStep,                   \
                           ConvAlgType method __VA_OPT__(, int32_t) __VA_ARGS__) {                                \
    return sad(pSrc, srcStep, srcRoiSize, pTpl, tplStep, tplRoiSize, pDst, dstStep,                               \
               method __VA_OPT__(, ) __VA_ARGS__);                                                                \
  }
KUVI_SAD(8u32s_C1RSfs, 8u, 32s, scaleFactor)
KUVI_SAD(16u32s_C1RSfs, 16u, 32s, scaleFactor)
KUVI_SAD(16s32s_C1RSfs, 16s, 32s, scaleFactor)
KUVI_SAD(32f_C1R, 32f, 32f)
