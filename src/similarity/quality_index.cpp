// The universal image quality index: the loss of correlation, the change of brightness and the change of contrast
// between two images, as one number for each channel.
#include <bit>
#include <cmath>

#include "frame/block.h"
#include "frame/elements.h"
#include "frame/fold.h"
#include "kuvi/similarity.h"
#include "kuvi/stats.h"

namespace kuvi {
namespace {

// A row's deviations from the means, multiplied and squared, in single precision. The order of the additions is part of
// the result: sixteen pixels in turn go to sums of their own, squares to those of eight pixels.
template <class T, class L>
struct RowSums : Unlimited {
  static constexpr int C = L::channels, length = 16 * C;
  static constexpr Rest rest = Rest::zerosBehind;
  static constexpr int repeated = C == 3 ? 3 : 1;  // registers that begin with another channel
  using Means = Wide<f32x4, repeated>;
  using Group = Lanes<T, length>;

  Means means1, means2;
  Wide<f32x4, 4 * C> products{};
  Wide<f32x4, 2 * C> squares1{}, squares2{};

  static auto deviations(const Group& group, const Means& means) {
    auto x = floats(group);
    for (int r = 0; r < 4 * C; ++r) x[r] -= means[r % repeated];
    return x;
  }
  void add(const Group& first, const Group& second) {
    const auto a = deviations(first, means1), b = deviations(second, means2);
    for (int r = 0; r < 4 * C; ++r) {
      const f32x4 x = settled(a[r]), y = settled(b[r]);  // one pair after the other: the sums fill the registers
      products[r] += x * y;
      squares1[r % (2 * C)] += x * x;
      squares2[r % (2 * C)] += y * y;
    }
  }

  // The pixels behind the last sixteen: products go to the first two sums by turns, squares to the first ones in runs
  // of eight, four, two and one.
  void addRest(const Group& first, const Group& second, int pixels, bool isWholeRow) {
    const auto a = deviations(first, means1), b = deviations(second, means2);
    const auto add = [](auto& sums, int to, const auto& x, const auto& y, int from) {
      for (int c = 0; c < C; ++c, ++to, ++from) sums[to / 4][to % 4] += x[from / 4][from % 4] * y[from / 4][from % 4];
    };
    for (int i = 0; i < pixels; ++i) {
      // A last one without a partner joins the second sum if the row has no sixteen pixels.
      const bool toSecond = i % 2 == 1 || (isWholeRow && i + 1 == pixels);
      add(products, toSecond ? C : 0, a, b, i * C);
    }
    int i = 0;
    for (int run : {8, 4, 2, 1})
      for (int k = 0; k < (pixels & run); ++k, ++i) {
        add(squares1, k * C, a, a, i * C);
        add(squares2, k * C, b, b, i * C);
      }
  }
};

template <class T, class L>
RowSums<T, L> sumRow(const RowSums<T, L>& noSums, const uint8_t* first, const uint8_t* second, int width) {
  const int rest = width % 16, whole = width - rest;
  RowSums<T, L> sums = foldImage({whole, 1}, noSums, Source<T, L>(first, 0), Source<T, L>(second, 0));
  const auto last = [&](const uint8_t* row) {
    return lastGroup<T, sums.length, Rest::zerosBehind>(row, L::elements(width));
  };
  if (rest > 0) sums.addRest(last(first), last(second), rest, whole == 0);
  return sums;
}

// The sum of channel c over the eight or sixteen pixels in `sums`.
template <int C, int K>
float joined(const Wide<f32x4, K>& sums, int c) {
  const auto sum = [&](int pixel) { return sums[(pixel * C + c) / 4][(pixel * C + c) % 4]; };
  const auto everyFourth = [&](int pixel) {
    if constexpr (K == 2 * C) return sum(pixel) + sum(pixel + 4);
    else return (sum(pixel) + sum(pixel + 4)) + (sum(pixel + 8) + sum(pixel + 12));
  };
  return (everyFourth(1) + everyFourth(3)) + (everyFourth(0) + everyFourth(2));
}

// The means of AC4 are those of C4, of which one is not used. Nor is the buffer: a row's deviations need no room.
//
// Fast means of floats are off by some millionths, in endless rows by thousandths, which would give even constant
// images an index. So images of little contrast get accurate ones.
template <class L, class T, class... Hint>
kuvStatus qualityIndex(kuvStatus (*mean)(const T*, int32_t, kuviSize, double*, Hint...), const T* pSrc1,
                       int32_t src1Step, const T* pSrc2, int32_t src2Step, kuviSize roiSize, float* pQualityIndex,
                       const uint8_t* pBuffer, AccuracyHint hint = kuvHintFast) {
  if (kuvStatus error = firstError(pointers(pSrc1, pSrc2, pQualityIndex, pBuffer), size(roiSize),
                                   steps(src1Step, src2Step)))
    return error;
  constexpr int C = L::channels;
  double means1[C], means2[C];
  mean(pSrc1, src1Step, roiSize, means1, Hint(hint)...);
  mean(pSrc2, src2Step, roiSize, means2, Hint(hint)...);
  RowSums<T, L> noSums;
  for (int k = 0; k < 4 * noSums.repeated; ++k) {
    noSums.means1[k / 4][k % 4] = static_cast<float>(means1[k % C]);
    noSums.means2[k / 4][k % 4] = static_cast<float>(means2[k % C]);
  }

  float products[L::written] = {}, squares1[L::written] = {}, squares2[L::written] = {};
  for (int y = 0; y < roiSize.height; ++y) {
    const auto row = sumRow(noSums, Source<T>(pSrc1, src1Step).row(y), Source<T>(pSrc2, src2Step).row(y),
                            roiSize.width);
    for (int c = 0; c < L::written; ++c) {
      // A row's squares count as the square of their root, which is rounded.
      const auto square = [&](const auto& squares) {
        const float root = static_cast<float>(std::sqrt(double(joined<C>(squares, c))));
        return root * root;
      };
      products[c] += joined<C>(row.products, c);
      squares1[c] += square(row.squares1);
      squares2[c] += square(row.squares2);
    }
  }

  kuvStatus status = kuvStatusOk;
  for (int c = 0; c < L::written; ++c) {
    const double m1 = means1[c], m2 = means2[c], squares = squares1[c] + squares2[c], energy = m1 * m1 + m2 * m2;
    if (std::is_same_v<T, float> && hint == kuvHintFast && squares < 0x1p-14 * energy * roiSize.width * roiSize.height)
      return qualityIndex<L>(mean, pSrc1, src1Step, pSrc2, src2Step, roiSize, pQualityIndex, pBuffer, kuvHintAccurate);
    const double divisor = squares * energy;
    if (divisor >= 0x1p-23) {
      // One channel rounds in another order than several.
      const double dividend = C == 1 ? m1 * m2 * double(4 * products[c]) : double(products[c]) * 4 * m1 * m2;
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

// Callers know these sizes: two rows of floats for each channel and, of integers, one of their own type.
kuvStatus kuviQualityIndexGetBufferSize(kuviDataType dataType, kuviChannelCode channels, kuviSize roiSize,
                                        int32_t* pBufferSize) {
  if (kuvStatus error = firstError(pointers(pBufferSize), size(roiSize))) return error;
  const int elementSize = dataType == kuvDataType8u ? 1 : dataType == kuvDataType16u ? 2 : 0;
  if (elementSize == 0 && dataType != kuvDataType32f) return kuvStatusBadDataType;
  if (channels != kuvChannelsC1 && channels != kuvChannelsC3 && channels != kuvChannelsAC4) return kuvStatusBadChannel;
  const int bytesPerPixel = channels == kuvChannelsC1 ? 8 : 3 * (8 + elementSize);
  return report(bytesPerPixel * roundedUp(roiSize.width, 16) + cacheLine, pBufferSize, kuvStatusBadSize);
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
