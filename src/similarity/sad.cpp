// Sums of absolute differences between a template and every place of an image where it fits.
#include <array>

#include "frame/block.h"
#include "frame/elements.h"
#include "frame/overlap.h"
#include "kuvi/similarity.h"
#include "stats/integer_totals.h"

namespace kuvi {
namespace {

// A sum is formed for N places side by side at once, which share what is loaded of the template; the first N that still
// fits. Calls sum(image from the first of them on, N), whose result begins with N elements of the destination.
template <int... N, class T, class D, class Sum>
void sumEverywhere(const Source<T>& image, const Target<D>& target, Size size, Sum sum) {
  for (ptrdiff_t y = 0; y < size.height; ++y) {
    ptrdiff_t x = 0;
    const auto places = [&](auto n) {
      for (; x + n <= size.width; x += n) {
        const auto results = sum(Source<T>(image.row(y) + x * sizeof(T), image.step), n);
        std::memcpy(target.row(y) + x * sizeof(D), &results, n * sizeof(D));
      }
    };
    (places(std::integral_constant<int, N>()), ...);
  }
}

// --- Integers, whose sums are exact. Their lanes take `capacity` registers.

template <class T>
struct Distances {
  static constexpr ptrdiff_t capacity = 65536;
  u32x4 pairs{}, high{};  // of two neighbours, as in IntegerSums

  void add(u8x16 a, u8x16 b) {
    const Vec<T> x = as<Vec<T>>(a), y = as<Vec<T>>(b);
    const u32x4 two = as<u32x4>(as<u16x8>(max(x, y)) - as<u16x8>(min(x, y)));
    pairs += two;
    high += two >> 16;
  }
  u64x2 total() const {
    const u64x2 even = as<u64x2>(pairs - (high << 16)), odd = as<u64x2>(high);
    return (even & UINT32_MAX) + (even >> 32) + (odd & UINT32_MAX) + (odd >> 32);
  }
};

template <>
struct Distances<uint8_t> {
  static constexpr ptrdiff_t capacity = INT32_MAX;
  u64x2 sums{};

  void add(u8x16 a, u8x16 b) { sums += distanceOfEights(a, b); }
  u64x2 total() const { return sums; }
};

// The template is compared in strips of 16 bytes. These load a row's n bytes behind the last strip, with zeros
// beside them, and nothing beyond the row.
struct EndOfLongRow {
  ptrdiff_t n;
  u8x16 mask = (u8x16)(u8x16{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15} >= splat<u8x16>(16 - n));
  u8x16 operator()(const uint8_t* p) const { return load<u8x16>(p + n - 16) & mask; }
};
template <class Word>
struct RowOf {
  u8x16 operator()(const uint8_t* p) const { return (u8x16)u64x2{load<Word>(p), 0}; }
};

// Halves go to the even neighbour.
int32_t scaled(uint64_t sum, int shift) {
  if (shift > 0) sum = (sum + (uint64_t(1) << (shift - 1)) - 1 + (sum >> shift & 1)) >> shift;
  return static_cast<int32_t>(std::min<uint64_t>(sum, INT32_MAX));
}

template <class T>
void compare(const Source<T>& image, const Source<T>& tpl, Size tplSize, const Target<int32_t>& target, Size size,
             int scaleFactor) {
  const ptrdiff_t bytes = tplSize.width * sizeof(T), rest = bytes % 16, whole = bytes - rest;
  const auto compareWith = [&](auto loadRest) {
    const auto sum = [=]<int N>(const Source<T>& from, std::integral_constant<int, N>) {
      u64x2 totals[N] = {};
      const auto addStrip = [&](ptrdiff_t i, auto load) {
        for (ptrdiff_t top = 0; top < tplSize.height; top += Distances<T>::capacity) {
          Distances<T> sums[N];
          for (ptrdiff_t y = top; y < std::min(top + Distances<T>::capacity, tplSize.height); ++y) {
            const u8x16 pixels = load(tpl.row(y) + i);
            for (int k = 0; k < N; ++k) sums[k].add(load(from.row(y) + i + k * sizeof(T)), pixels);
          }
          for (int k = 0; k < N; ++k) totals[k] += sums[k].total();
        }
      };
      for (ptrdiff_t i = 0; i < whole; i += 16) addStrip(i, [](const uint8_t* p) { return load<u8x16>(p); });
      if (rest > 0) addStrip(whole, loadRest);
      std::array<int32_t, N> results;
      for (int k = 0; k < N; ++k) results[k] = scaled(totals[k][0] + totals[k][1], scaleFactor % 32);
      return results;
    };
    if constexpr (sizeof(T) == 1) sumEverywhere<8, 4, 1>(image, target, size, sum);
    else sumEverywhere<4, 1>(image, target, size, sum);
  };
  if (whole > 0) compareWith(EndOfLongRow{rest});
  else if (rest == 8) compareWith(RowOf<uint64_t>());
  else if (rest == 4) compareWith(RowOf<uint32_t>());
  else compareWith([rest](const uint8_t* p) { return loadFew(p, rest); });
}

// --- Floats. The order of the additions is part of the result. It depends on where the rows of the template lie.

void compare(const Source<float>& image, const Source<float>& tpl, Size tplSize, const Target<float>& target,
             Size size) {
  sumEverywhere<4, 1>(image, target, size, [=]<int N>(const Source<float>& from, std::integral_constant<int, N>) {
    f32x4 sum{};
    for (ptrdiff_t y = 0; y < tplSize.height; ++y) {
      const uint8_t *src = from.row(y), *row = tpl.row(y);
      const auto difference = [&](ptrdiff_t x) {
        return magnitude(loadFloats<float, N>(src + x * sizeof(float)) - load<float>(row + x * sizeof(float)));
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
  });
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
                                   require(wholeElements, kuvStatusBadStep), size(srcSize), size(tplSize)))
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
  if (kuvStatus error = firstError(pointers(pBufferSize), size(srcRoiSize), size(tplRoiSize),
                                   dataTypeAmong<px_8u, px_16u, px_16s, px_32f>(dataType)))
    return error;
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
