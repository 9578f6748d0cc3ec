// The Wiener filter: each value moves toward the mean of its neighbourhood, by the share that noise has in the
// neighbourhood's variance. A `power` here is a variance times the number of pixels under the mask.
#include <array>
#include <cmath>

#include "filter/wiener_sums.h"
#include "frame/block.h"
#include "frame/bordered.h"
#include "frame/elements.h"
#include "frame/to_integer.h"
#include "kuvi/core.h"
#include "kuvi/extrema.h"
#include "kuvi/filter.h"
#include "kuvi/stats.h"
#include "vecmath/array.h"

namespace kuvi::wiener {
namespace {

// Noise levels and powers below this count as none. Powers of floats that span less than 1 are compared with this times
// their squared range.
constexpr float negligible = 0x1p-23f;

// The sums of 8u are exact up to this many pixels: their squares fit 31 bits.
constexpr ptrdiff_t largestExactMask = 33025;

using PerChannel = std::array<float, 4>;

// Elements of each of the buffer's four rows.
ptrdiff_t rowLength(ptrdiff_t width, ptrdiff_t maskWidth, int channels) {
  // The size query and the filter must both use this length, or the rows would outgrow the buffer.
  // Width 10 with a mask width of 3 gives 16 for one channel and 36 for three.
  return roundedUp((channels == 1 ? width + maskWidth : width * channels) + 3, 4);
}

kuvStatus maskSize(Size mask) { return mask.width < 2 || mask.height < 2 ? kuvStatusBadMaskSize : kuvStatusOk; }

// --- The mean of a row of powers.

// Sixteen sums in floats, which begin afresh after every 32768 elements.
float meanOfOneChannel(const float* row, ptrdiff_t n) {
  // A long float sum loses the low bits of small addends. Each stretch is therefore summed in
  // floats and then added to a double. The order of the additions decides the last bits of the
  // mean, and so of the noise level that the caller gets.
  constexpr ptrdiff_t longest = 32768;
  double even = 0, odd = 0;
  for (ptrdiff_t first = 0; first < n; first += longest) {
    const uint8_t* p = reinterpret_cast<const uint8_t*>(row + first);
    ptrdiff_t left = std::min(longest, n - first);
    Lanes<float, 16> lanes{};
    for (; left >= 16; left -= 16, p += 64) lanes = lanes + load<Lanes<float, 16>>(p);
    f32x4 sum = (lanes[0] + lanes[2]) + (lanes[1] + lanes[3]);
    // The rest is taken in steps of 4, 2 and 1: 23 elements are 16 + 4 + 2 + 1.
    for (; left >= 4; left -= 4, p += 16) sum += load<f32x4>(p);
    if (left & 2) sum += loadFloats<float, 2>(p), p += 8;
    if (left & 1) sum += loadFloats<float, 1>(p);
    even += sum[0] + sum[2];
    odd += sum[1] + sum[3];
  }
  return static_cast<float>(static_cast<float>(even + odd) / static_cast<double>(n));
}

// The step of 1 is never used to reach another row, since the image has a height of 1.
template <int C>
std::array<double, 4> meanOfRow(const float* row, ptrdiff_t width) {
  std::array<double, 4> mean{};
  if constexpr (C == 1) mean[0] = meanOfOneChannel(row, width);
  else (C == 3 ? kuviMean_32f_C3R : kuviMean_32f_C4R)(row, 1, {int32_t(width), 1}, mean.data(), kuvHintFast);
  return mean;
}

// --- One call, with sums of type Sum.

template <class T, class L, class Sum>
class Filter {
  static constexpr int C = L::channels;
  // The values of 16s span -32768 to 32767, so their range is 65535, too.
  static constexpr double squaredRangeOfType = sizeof(T) == 1 ? 255.0 * 255 : 65535.0 * 65535;  // 8u and 16s

 public:
  // The anchor counts from the lower right corner of the mask: with (0, 0) a 3x3 window begins two
  // rows above and two pixels left of its pixel, with (1, 1) one of each. The caller must have
  // these pixels in memory, as no border is made here.
  Filter(Source<T, L> src, Size size, Size mask, kuviPoint anchor, uint8_t* buffer)
      : src(src),
        area(src.row(anchor.y - (mask.height - 1)) + (anchor.x - (mask.width - 1)) * C * ptrdiff_t{sizeof(T)},
             src.step),
        size(size),
        mask(mask),
        perPixel(1 / static_cast<float>(mask.width * mask.height)),
        rows(carve(buffer, rowLength(size.width, mask.width, C))),
        sums(area, size.width, mask, rows) {}

  // The powers that the caller's levels stand for. If one of them is 0, all are estimated and written to `pNoise`.
  // Channels without noise have the power 0.
  PerChannel noisePowers(PerChannel levels, float* pNoise) const {
    const float squaredRange = squaredRangeOfValues();
    PerChannel powers{};
    // A level is a variance as a share of the squared range. For 8u and a 3x3 mask, 0.01 stands
    // for the power 0.01 * 9 * 65025 = 5852.25. A single negligible level makes the given ones be
    // replaced as well.
    if (*std::min_element(levels.begin(), levels.begin() + L::written) >= negligible) {
      for (int c = 0; c < L::written; ++c)
        powers[c] = levels[c] * float(mask.width) * float(mask.height) * squaredRange;
    } else {
      powers = meanPowers();
      for (int c = 0; c < L::written; ++c) {
        // The level is taken before the power may be set to 0, so the caller gets the measured
        // value even for a channel that is then treated as free of noise.
        levels[c] = level(powers[c], squaredRange);
        if (squaredRange == 0 || powers[c] < negligible * std::min(squaredRange, 1.0f)) powers[c] = 0;
      }
      std::memcpy(pNoise, levels.data(), L::written * sizeof(float));
    }
    if (L::written < C) powers[3] = powers[2];  // alpha is computed along with the colours, and dropped
    return powers;
  }

  void apply(const PerChannel& noisePowers, Target<T, L> dst) const {
    constexpr int N = sizeof(T) == 1 ? 16 : 8;
    const auto filtered = [perPixel = perPixel](const auto& pixels, const auto& values, const auto& squares,
                                                const auto& noise) {
      const auto results = eachRegister([=](f32x4 v, f32x4 value, f32x4 square, f32x4 noisePower) {
        // Raising the power to at least that of the noise keeps the factor between 0 and 1. Where
        // the variance is no more than the noise, the result is the mean. With v = 20, a mean of
        // 10, a power of 500 and noise of 200, it is 10 + 10 * 300 / 500 = 16.
        const f32x4 mean = perPixel * value, power = max(powerOf(value, square, perPixel), noisePower);
        return mean + (v - mean) * ((power - noisePower) / power);
      }, floats(pixels), floats(values), floats(squares), noise);
      return roundedTo<T, Rounding::nearestEven>(results);
    };
    const Constant<float, Layout<C>, N> noise(noisePowers.data());
    for (ptrdiff_t y = 0; y < size.height; ++y) {
      // The rows of sums must be moved to y before they are read. The walk begins at row 0 again,
      // even if meanPowers() has been through the image.
      sums.moveTo(y);
      mapRow<N>(size.width * C, filtered, writer(dst, y), reader(src, y), readerOf(rows.values), readerOf(rows.squares),
                noise);
    }
  }

 private:
  // Sum is int32_t or float, 4 bytes either way, so four rows take 16 bytes per element of length.
  // The alignment to 16 costs up to 15 more, which the size query adds.
  static Rows<Sum> carve(uint8_t* buffer, ptrdiff_t length) {
    Sum* const first = Carver(buffer).array<Sum>(4 * length, 16);
    return {first, first + length, first + 2 * length, first + 3 * length};
  }
  static RowReader<Sum> readerOf(const Sum* row) { return {reinterpret_cast<const uint8_t*>(row)}; }

  // The sum of squares less the squared sum over n is n times the variance. For 1, 2, 3, 4 under a
  // 2x2 mask: 30 - 100 / 4 = 5, which is 4 * 1.25.
  static f32x4 powerOf(f32x4 value, f32x4 square, float perPixel) { return square - (value * value) * perPixel; }

  // Of the type; for floats, of all that the masks cover.
  float squaredRangeOfValues() const {
    if constexpr (std::is_same_v<T, float>) {
      const float* const first = reinterpret_cast<const float*>(area.data);
      const int32_t width = int32_t(size.width + mask.width - 1), height = int32_t(size.height + mask.height - 1);
      float lowest[3] = {}, highest[3] = {};
      // With AC4 the alpha channel must not widen the range. Other layouts are read as one channel
      // of C times the width, so all channels share one range.
      if constexpr (L::written < C) kuviMinMax_32f_AC4R(first, int32_t(area.step), {width, height}, lowest, highest);
      else kuviMinMax_32f_C1R(first, int32_t(area.step), {int32_t(ptrdiff_t{width} * C), height}, lowest, highest);
      constexpr int count = L::written < C ? 3 : 1;
      const float range = *std::max_element(highest, highest + count) - *std::min_element(lowest, lowest + count);
      return range * range;
    }
    return static_cast<float>(squaredRangeOfType);
  }

  // The inverse of the product in noisePowers(). Floats that are all equal have no range to divide
  // by, and their level is 0.
  float level(float power, float squaredRange) const {
    if constexpr (!std::is_same_v<T, float>) return (static_cast<float>(1 / squaredRangeOfType) * perPixel) * power;
    return squaredRange == 0 ? 0 : (perPixel * power) / squaredRange;
  }

  PerChannel meanPowers() const {
    // The row valueChanges is borrowed for the powers once the sums stand at y. Its elements are
    // as large as a float, and it is long enough for width * C of them.
    float* const powers = reinterpret_cast<float*>(rows.valueChanges);
    const auto power = [perPixel = perPixel](auto values, auto squares) {
      // A variance can't be negative, but rounding in the float sums can bring the difference
      // below 0.
      return max(powerOf(floats(values), floats(squares), perPixel), f32x4{});
    };
    double total[C] = {};
    for (ptrdiff_t y = 0; y < size.height; ++y) {
      sums.moveTo(y);
      mapArray(powers, size.width * C, power, rows.values, rows.squares);
      const auto mean = meanOfRow<C>(powers, size.width);
      for (int c = 0; c < C; ++c) total[c] += mean[c];
    }
    PerChannel means{};
    // All rows are equally long, so the mean of their means is that of the whole image.
    for (int c = 0; c < C; ++c) means[c] = static_cast<float>(total[c] / static_cast<double>(size.height));
    return means;
  }

  // Members are initialized in this order, and `sums` is built from `rows`, so it must stay behind
  // it.
  const Source<T, L> src;
  const Source<T> area;  // from the first window on
  const Size size, mask;
  const float perPixel;
  const Rows<Sum> rows;
  const WindowSums<T, C, Sum> sums;
};

template <class T>
using CopyChannel = kuvStatus(const T*, int32_t, T*, int32_t, kuviSize);

template <class T, class L>
kuvStatus denoise(CopyChannel<T>* copyChannel, const T* pSrc, int32_t srcStep, T* pDst, int32_t dstStep,
                  kuviSize roiSize, Size mask, kuviPoint anchor, float* pNoise, uint8_t* pBuffer) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst, pNoise, pBuffer), size(roiSize), maskSize(mask),
                                   anchorInside(anchor, mask), steps(srcStep, dstStep)))
    return error;
  PerChannel levels{};
  std::memcpy(levels.data(), pNoise, L::written * sizeof(float));
  // The entries beyond the written channels are 0 and pass. A NaN fails both comparisons and is
  // refused.
  if (!std::ranges::all_of(levels, [](float level) { return level >= 0 && level < 1; })) return kuvStatusBadNoiseLevel;

  const auto run = [&]<class Sum>() {
    const Filter<T, L, Sum> filter({pSrc, srcStep}, roiSize, mask, anchor, pBuffer);
    const PerChannel powers = filter.noisePowers(levels, pNoise);
    // Unused entries stay 0, so the filter is skipped only if no channel has noise.
    if (powers != PerChannel{}) filter.apply(powers, {pDst, dstStep});
    // The copy must follow apply(), which writes these channels too and divides 0 by 0 where their
    // neighbourhood is flat. With AC4 the loop ends before alpha.
    for (int c = 0; c < L::written; ++c)
      if (powers[c] == 0) copyChannel(pSrc + c, srcStep, pDst + c, dstStep, roiSize);
    return kuvStatusOk;
  };
  // 33025 pixels of 255 have squares that sum to 2147450625, just below 2^31. One pixel more would
  // overflow int32_t, so larger masks use floats.
  if constexpr (sizeof(T) == 1)
    if (mask.width * mask.height <= largestExactMask) return run.template operator()<int32_t>();
  return run.template operator()<float>();
}

}  // namespace
}  // namespace kuvi::wiener

using namespace kuvi;

kuvStatus kuviFilterWienerGetBufferSize(kuviSize dstRoiSize, kuviSize maskSize, int32_t nChannels,
                                        int32_t* pBufferSize) {
  if (kuvStatus error = firstError(pointers(pBufferSize), size(dstRoiSize), channelCount(nChannels),
                                   wiener::maskSize(maskSize)))
    return error;
  // Width 10, a mask width of 3 and one channel give 16 * 16 + 15 = 271 bytes. The heights don't
  // matter, as only rows of sums are kept.
  return report(16 * wiener::rowLength(dstRoiSize.width, maskSize.width, nChannels) + 15, pBufferSize);
}

#define KUVI_WIENER(T, LAYOUT, COPY) \
  kuvStatus kuviFilterWiener_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, px_##T* pDst, int32_t dstStep, \
      kuviSize dstRoiSize, kuviSize maskSize, kuviPoint anchor, float* pNoise, uint8_t* pBuffer) { \
    return wiener::denoise<px_##T, LAYOUT>(kuviCopy_##T##_##COPY, pSrc, srcStep, pDst, dstStep, dstRoiSize, maskSize, \
        anchor, pNoise, pBuffer); \
  }
#define KUVI_LAYOUTS(T) \
  KUVI_WIENER(T, C1, C1R) KUVI_WIENER(T, C3, C3CR) KUVI_WIENER(T, C4, C4CR) KUVI_WIENER(T, AC4, C4CR)

KUVI_LAYOUTS(8u)
KUVI_LAYOUTS(16s)
KUVI_LAYOUTS(32f)
