// Sums of absolute differences between a template and every place of an image where it fits.
#include "frame/overlap.h"
#include "kuvi/similarity.h"
#include "stats/norm.h"

namespace kuvi {
namespace {

// --- Integers. Sums for 16 places side by side: `add` takes some pixels of the template's row at `tpl`, and the image's
// row at `src` from the first place on, of which it reads only what the places cover.

constexpr int places = 16;

// The processor compares four bytes of the template with eight places at once.
struct ByteSums {
  static constexpr ptrdiff_t capacity = UINT16_MAX / UINT8_MAX;
  Wide<u16x8, 2> lanes{};

  void add(const uint8_t* src, const uint8_t* tpl, ptrdiff_t pixels) {
    ptrdiff_t i = 0;
    for (; i + 4 <= pixels; i += 4) {
      const __m128i four = _mm_cvtsi32_si128(load<int32_t>(tpl + i));
      const __m128i left = load<__m128i>(src + i), right = _mm_srli_si128(load<__m128i>(src + i + 3), 5);
      lanes[0] += (u16x8)_mm_mpsadbw_epu8(left, four, 0);
      lanes[1] += (u16x8)_mm_mpsadbw_epu8(right, four, 0);
    }
    for (; i < pixels; ++i)
      lanes = lanes + eachRegister(as<u16x8, i16x8>, widen(magnitude(load<u8x16>(src + i), splat<u8x16>(tpl[i]))));
  }
};

template <class T>
struct WordSums {
  static constexpr ptrdiff_t capacity = UINT32_MAX / UINT16_MAX;
  Wide<u32x4, 4> lanes{};

  void add(const uint8_t* src, const uint8_t* tpl, ptrdiff_t pixels) {
    for (ptrdiff_t i = 0; i < pixels; ++i) {
      const auto pixel = splat<Vec<T>>(load<T>(tpl + i * sizeof(T)));
      for (int r = 0; r < 2; ++r) {
        const auto differences = widen(magnitude(load<Vec<T>>(src + i * sizeof(T) + 16 * r), pixel));
        for (int k = 0; k < 2; ++k) lanes[2 * r + k] += as<u32x4>(differences[k]);
      }
    }
  }
};

// Halves go to the even neighbour.
int32_t scaled(uint64_t sum, int shift) {
  if (shift > 0) sum = (sum + (uint64_t(1) << (shift - 1)) - 1 + (sum >> shift & 1)) >> shift;
  return static_cast<int32_t>(std::min<uint64_t>(sum, INT32_MAX));
}

template <class T>
void compare(const Source<T>& image, const Source<T>& tpl, Size tplSize, const Target<int32_t>& target, Size size,
             int scaleFactor) {
  using Sums = std::conditional_t<sizeof(T) == 1, ByteSums, WordSums<T>>;
  constexpr int most = 256;  // pixels of the template at once
  uint8_t copy[(most + places) * sizeof(T)] = {};
  for (ptrdiff_t y = 0; y < size.height; ++y)
    for (ptrdiff_t x = 0; x < size.width; x += places) {
      // The last places of a row are compared together with some before them.
      const ptrdiff_t first = std::max<ptrdiff_t>(0, std::min(x, size.width - places));
      uint64_t totals[places] = {};
      Sums sums;
      ptrdiff_t room = Sums::capacity;
      const auto flush = [&] {
        for (int k = 0; k < places; ++k) totals[k] += sums.lanes[k * sizeof sums.lanes[0][0] / 16][k % (16 / sizeof sums.lanes[0][0])];
        sums = {};
        room = Sums::capacity;
      };
      for (ptrdiff_t j = 0; j < tplSize.height; ++j)
        for (ptrdiff_t i = 0; i < tplSize.width; i += most) {
          const ptrdiff_t pixels = std::min<ptrdiff_t>(most, tplSize.width - i);
          if (room < pixels) flush();
          room -= pixels;
          const uint8_t* src = image.row(y + j) + (first + i) * sizeof(T);
          // Rows with fewer places end too early.
          if (size.width < places) src = static_cast<uint8_t*>(std::memcpy(copy, src, (size.width + pixels - 1) * sizeof(T)));
          sums.add(src, tpl.row(j) + i * sizeof(T), pixels);
        }
      flush();
      int32_t result[places];
      for (int k = 0; k < places; ++k) result[k] = scaled(totals[k], scaleFactor % 32);
      std::memcpy(target.row(y) + first * sizeof(int32_t), result, std::min<ptrdiff_t>(places, size.width) * sizeof(int32_t));
    }
}

// --- Floats. The order of the additions is part of the result. It depends on where the rows of the template lie.

// The sums for N places side by side.
template <int N>
f32x4 sumFloats(const Source<float>& image, const Source<float>& tpl, Size tplSize) {
  f32x4 sum{};
  for (ptrdiff_t j = 0; j < tplSize.height; ++j) {
    const uint8_t *src = image.row(j), *row = tpl.row(j);
    const auto difference = [&](ptrdiff_t i) {
      return magnitude(loadFirst<N>(src + i * sizeof(float)) - load<float>(row + i * sizeof(float)));
    };
    const uintptr_t address = reinterpret_cast<uintptr_t>(row);
    const ptrdiff_t head = -address % 16 / 4;
    ptrdiff_t i = 0;
    if (address % 4 == 0 && tplSize.width >= head + 4) {
      while (i < head) sum += difference(i++);
      f32x4 second{}, third{}, fourth{};
      for (; i + 4 <= tplSize.width; i += 4) {
        sum += difference(i);
        second += difference(i + 1);
        third += difference(i + 2);
        fourth += difference(i + 3);
      }
      sum = (sum + third) + (second + fourth);
    }
    while (i < tplSize.width) sum += difference(i++);
  }
  return sum;
}

void compare(const Source<float>& image, const Source<float>& tpl, Size tplSize, const Target<float>& target, Size size) {
  const auto from = [&](ptrdiff_t x, ptrdiff_t y) { return Source<float>(image.row(y) + x * sizeof(float), image.step); };
  for (ptrdiff_t y = 0; y < size.height; ++y) {
    uint8_t* dst = target.row(y);
    ptrdiff_t x = 0;
    for (; x + 4 <= size.width; x += 4) store(dst + x * sizeof(float), sumFloats<4>(from(x, y), tpl, tplSize));
    for (; x < size.width; ++x) store(dst + x * sizeof(float), sumFloats<1>(from(x, y), tpl, tplSize)[0]);
  }
}

// --- All types.

template <class D, class T, class... Scale>
kuvStatus sad(const T* pSrc, ptrdiff_t srcStep, Size srcSize, const T* pTpl, ptrdiff_t tplStep, Size tplSize, D* pDst,
              ptrdiff_t dstStep, ConvAlgType method, Scale... scaleFactor) {
  const auto whole = [](ptrdiff_t step, int elementSize) { return step % elementSize ? kuvStatusBadStep : kuvStatusOk; };
  if (kuvStatus error = firstError(pointers(pSrc, pTpl, pDst), steps(srcStep, tplStep, dstStep),
                                   whole(srcStep, sizeof(T)), whole(tplStep, sizeof(T)), whole(dstStep, sizeof(D)),
                                   size(srcSize), size(tplSize)))
    return error;
  const Size dstSize(srcSize.width - tplSize.width + 1, srcSize.height - tplSize.height + 1);
  // A destination without elements must still lie elsewhere.
  const Rows dst{pDst, dstStep, std::max<ptrdiff_t>(1, dstSize.width) * ptrdiff_t(sizeof(D)),
                 std::max<ptrdiff_t>(1, dstSize.height)};
  const auto rows = [](const T* p, ptrdiff_t step, Size s) { return Rows{p, step, s.width * ptrdiff_t(sizeof(T)), s.height}; };
  if (method != kuvConvValid || overlap(rows(pSrc, srcStep, srcSize), dst) || overlap(rows(pTpl, tplStep, tplSize), dst))
    return kuvStatusBadMode;
  if (((scaleFactor < 0) || ...)) return kuvStatusBadArgument;
  compare(Source<T>(pSrc, srcStep), Source<T>(pTpl, tplStep), tplSize, Target<D>(pDst, dstStep), dstSize, scaleFactor...);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

kuvStatus kuviSADGetBufferSize(kuviSize srcRoiSize, kuviSize tplRoiSize, kuviDataType dataType, int32_t numChannels,
                               ConvAlgType method, int32_t* pBufferSize) {
  if (kuvStatus error = firstError(pointers(pBufferSize), size(srcRoiSize), size(tplRoiSize))) return error;
  if (dataType != kuvDataType8u && dataType != kuvDataType16u && dataType != kuvDataType16s && dataType != kuvDataType32f)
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
