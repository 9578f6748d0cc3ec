// The universal image quality index: the loss of correlation, the change of brightness and the change of contrast between
// two images, as one number for each channel.
#include <array>
#include <bit>
#include <cmath>

#include "kuvi/similarity.h"
#include "kuvi/stats.h"
#include "frame/image.h"

namespace kuvi {
namespace {

// --- Sums over a row of floats, in single precision. The order of the additions is part of the result.

template <int N>
f32x4 first(const float* p) { return loadFirst<N>(reinterpret_cast<const uint8_t*>(p)); }

float sumOfProducts(const float* a, const float* b, ptrdiff_t n) {
  f32x4 sums[4] = {};
  ptrdiff_t i = 0;
  for (; i + 16 <= n; i += 16)
    for (int r = 0; r < 4; ++r) sums[r] += first<4>(a + i + 4 * r) * first<4>(b + i + 4 * r);
  for (; i + 2 <= n; i += 2) sums[0] += first<2>(a + i) * first<2>(b + i);
  if (i < n) sums[0][n < 16 ? 1 : 0] += a[i] * b[i];
  const f32x4 sum = (sums[0] + sums[1]) + (sums[2] + sums[3]);
  return (sum[1] + sum[3]) + (sum[0] + sum[2]);
}

float sumOfSquares(const float* a, ptrdiff_t n) {
  f32x4 even{}, odd{};
  ptrdiff_t i = 0;
  const auto take = [&]<int N>(std::integral_constant<int, N>, f32x4& sums) {
    const f32x4 x = first<N>(a + i);
    sums += x * x;
    i += N;
  };
  constexpr std::integral_constant<int, 1> one;
  constexpr std::integral_constant<int, 2> two;
  constexpr std::integral_constant<int, 4> four;
  while (i + 8 <= n) take(four, even), take(four, odd);
  if (i + 4 <= n) take(four, even);
  if (i + 2 <= n) take(two, even);
  if (i < n) take(one, even);
  const f32x4 sum = even + odd;
  return (sum[1] + sum[3]) + (sum[0] + sum[2]);
}

// --- The index.

struct Deviations {
  float both = 0, first = 0, second = 0;

  void addRow(const float* a, const float* b, ptrdiff_t width) {
    // The norms of the rows are floats, too.
    const auto square = [&](const float* row) {
      const float norm = static_cast<float>(std::sqrt(double(sumOfSquares(row, width))));
      return norm * norm;
    };
    both += sumOfProducts(a, b, width);
    first += square(a);
    second += square(b);
  }
};

// The written channels of a row, one behind the other at `channels`, less their means.
template <class T, class L>
void centre(const uint8_t* row, ptrdiff_t width, const double* means, float* channels, ptrdiff_t room) {
  for (int c = 0; c < L::written; ++c) {
    const float mean = static_cast<float>(means[c]);
    for (ptrdiff_t x = 0; x < width; ++x)
      channels[c * room + x] = load<T>(row + (x * L::channels + c) * sizeof(T)) - mean;
  }
}

// Floats in a row of the buffer for one channel.
ptrdiff_t roomFor(ptrdiff_t width) { return (width + 15) / 16 * 16; }

// The means of AC4 are those of C4, of which one is not used.
template <class L, class T, class... Hint>
kuvStatus qualityIndex(kuvStatus (*mean)(const T*, int32_t, kuviSize, double*, Hint...), const T* pSrc1, int32_t src1Step,
                       const T* pSrc2, int32_t src2Step, kuviSize roiSize, float* pQualityIndex, uint8_t* pBuffer) {
  if (kuvStatus error = firstError(pointers(pSrc1, pSrc2, pQualityIndex, pBuffer), size(roiSize),
                                   steps(src1Step, src2Step)))
    return error;
  double means1[L::channels], means2[L::channels];
  mean(pSrc1, src1Step, roiSize, means1, Hint(kuvHintFast)...);
  mean(pSrc2, src2Step, roiSize, means2, Hint(kuvHintFast)...);

  const ptrdiff_t room = roomFor(roiSize.width);
  float* const first = reinterpret_cast<float*>((reinterpret_cast<uintptr_t>(pBuffer) + 63) / 64 * 64);
  float* const second = first + L::written * room;
  Deviations deviations[L::written];
  for (int y = 0; y < roiSize.height; ++y) {
    centre<T, L>(Source<T>(pSrc1, src1Step).row(y), roiSize.width, means1, first, room);
    centre<T, L>(Source<T>(pSrc2, src2Step).row(y), roiSize.width, means2, second, room);
    for (int c = 0; c < L::written; ++c) deviations[c].addRow(first + c * room, second + c * room, roiSize.width);
  }

  kuvStatus status = kuvStatusOk;
  for (int c = 0; c < L::written; ++c) {
    const Deviations& d = deviations[c];
    const double m1 = means1[c], m2 = means2[c];
    const double divisor = double(d.first + d.second) * (m1 * m1 + m2 * m2);
    if (divisor >= 0x1p-23) {
      // One channel rounds in another order than several.
      const double dividend = L::channels == 1 ? m1 * m2 * double(4 * d.both) : double(d.both) * 4 * m1 * m2;
      pQualityIndex[c] = static_cast<float>(dividend / divisor);
    } else {
      pQualityIndex[c] = std::bit_cast<float>(0xFFC00000);
      status = kuvStatusQualityUndefined;
    }
  }
  return status;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// Callers know these sizes, which have room for the channels of integers as well.
kuvStatus kuviQualityIndexGetBufferSize(kuviDataType dataType, kuviChannelCode channels, kuviSize roiSize,
                                        int32_t* pBufferSize) {
  if (kuvStatus error = firstError(pointers(pBufferSize), size(roiSize))) return error;
  const int elementSize = dataType == kuvDataType8u ? 1 : dataType == kuvDataType16u ? 2 : 0;
  if (elementSize == 0 && dataType != kuvDataType32f) return kuvStatusBadDataType;
  if (channels != kuvChannelsC1 && channels != kuvChannelsC3 && channels != kuvChannelsAC4) return kuvStatusBadChannel;
  const int bytesPerPixel = channels == kuvChannelsC1 ? 8 : 3 * (8 + elementSize);
  const int64_t bytes = bytesPerPixel * roomFor(roiSize.width) + 64;
  if (bytes > INT32_MAX) return kuvStatusBadSize;
  *pBufferSize = static_cast<int32_t>(bytes);
  return kuvStatusOk;
}

#define KUVI_QUALITY_INDEX(NAME, T, LAYOUT, MEAN)                                                                 \
  kuvStatus kuviQualityIndex_##NAME##_##LAYOUT##R(const px_##T* pSrc1, int32_t src1Step, const px_##T* pSrc2,     \
                                                  int32_t src2Step, kuviSize roiSize, float* pQualityIndex,       \
                                                  uint8_t* pBuffer) {                                             \
    return qualityIndex<LAYOUT>(MEAN, pSrc1, src1Step, pSrc2, src2Step, roiSize, pQualityIndex, pBuffer);         \
  }
KUVI_QUALITY_INDEX(8u32f, 8u, C1, kuviMean_8u_C1R)
KUVI_QUALITY_INDEX(8u32f, 8u, C3, kuviMean_8u_C3R)
KUVI_QUALITY_INDEX(8u32f, 8u, AC4, kuviMean_8u_C4R)
KUVI_QUALITY_INDEX(16u32f, 16u, C1, kuviMean_16u_C1R)
KUVI_QUALITY_INDEX(16u32f, 16u, C3, kuviMean_16u_C3R)
KUVI_QUALITY_INDEX(16u32f, 16u, AC4, kuviMean_16u_C4R)
KUVI_QUALITY_INDEX(32f, 32f, C1, kuviMean_32f_C1R)
KUVI_QUALITY_INDEX(32f, 32f, C3, kuviMean_32f_C3R)
KUVI_QUALITY_INDEX(32f, 32f, AC4, kuviMean_32f_C4R)
