// The moments of an image: sums of value * x^i * y^j up to order 3, for each channel.
#include <array>
#include <limits>

#include "frame/block.h"
#include "frame/fold.h"
#include "frame/rearrange.h"
#include "moments/moments.h"

namespace kuvi {
namespace {

// The sums of value * x^i over a row, for each channel.
template <class L>
using RowMoments = std::array<std::array<double, 4>, L::written>;

// The order of the additions is part of the result: even and odd columns apart, but what is left after whole fours all
// with the even.
template <class T, class L>
RowMoments<L> orderedMoments(const uint8_t* row, ptrdiff_t width) {
  RowMoments<L> result;
  for (int c = 0; c < L::written; ++c) {
    f64x2 sums[4]{}, x{0, 1};
    const auto value = [&](ptrdiff_t column) -> double {
      return load<T>(row + (column * L::channels + c) * sizeof(T));
    };
    const auto add = [&](f64x2 term) {
      for (f64x2& sum : sums) {
        sum += term;
        term *= x;
      }
    };
    ptrdiff_t i = 0;
    for (; i < width / 4 * 4; i += 2, x += 2) add(f64x2{value(i), value(i + 1)});
    for (; i < width; ++i, x += 1) add(f64x2{value(i), 0});
    for (int k = 0; k < 4; ++k) result[c][k] = sums[k][0] + sums[k][1];
  }
  return result;
}

// Integers in rows so short that doubles hold every sum exactly, in whatever order. 128 columns at a time are summed by
// their distance from the middle, which keeps the products within 16 and 32 bits. A value of 16 bits is two bytes.
template <class T, class L>
class ExactMoments {
 public:
  static constexpr int length = 16 / sizeof(T) * L::channels;
  static constexpr Rest rest = Rest::zerosBehind;
  static constexpr ptrdiff_t capacity = 8 * sizeof(T);

  static bool hold(ptrdiff_t width) {
    const double sum = static_cast<double>(width) * (width - 1) / 2;  // of all x; its square is the sum of their cubes
    return std::numeric_limits<T>::max() * sum * sum < 0x1p53;
  }

  void add(const Lanes<T, length>& group) {
    Wide<u8x16, L::channels> channels;
    if constexpr (L::channels == 1) channels[0] = as<u8x16>(group);
    else channels = split<sizeof(T)>(as<u8x16>(group));
    for (int c = 0; c < L::written; ++c) {
      if constexpr (sizeof(T) == 1) {
        const auto columns = widen(channels[c]);
        add(sums[c][0], columns[0], distance);
        add(sums[c][0], columns[1], distance + 8);
      } else {
        add(sums[c][0], as<i16x8>(channels[c]) & 0xFF, distance);
        add(sums[c][1], as<i16x8>(shiftRight(as<u16x8>(channels[c]), 8)), distance);
      }
    }
    distance += int16_t{16 / sizeof(T)};
  }

  void flush() {
    for (int c = 0; c < L::written; ++c)
      for (size_t byte = 0; byte < sizeof(T); ++byte) {
        int64_t s[4];
        for (int i = 0; i < 4; ++i) {
          const i32x4 lanes = sums[c][byte][i];
          s[i] = (int64_t{lanes[0]} + lanes[1] + lanes[2] + lanes[3]) << 8 * byte;
          sums[c][byte][i] = i32x4{};
        }
        // (middle + distance)^i, multiplied out
        result[c][0] += s[0];
        result[c][1] += middle * s[0] + s[1];
        result[c][2] += middle * (middle * s[0] + 2 * s[1]) + s[2];
        result[c][3] += middle * (middle * (middle * s[0] + 3 * s[1]) + 3 * s[2]) + s[3];
      }
    middle += 128;
    distance = firstDistance;
  }

  RowMoments<L> result{};

 private:
  static void add(i32x4 (&sum)[4], i16x8 value, i16x8 d) {
    const i16x8 product = value * d;
    sum[0] += multiplyPairs(value, splat<i16x8>(1));
    sum[1] += multiplyPairs(product, splat<i16x8>(1));
    sum[2] += multiplyPairs(product, d);
    sum[3] += multiplyPairs(product, d * d);
  }

  static constexpr i16x8 firstDistance{-64, -63, -62, -61, -60, -59, -58, -57};
  i32x4 sums[L::written][sizeof(T)][4]{};  // for each byte of a value
  i16x8 distance = firstDistance;
  int64_t middle = 64;
};

template <class T, class L>
RowMoments<L> rowMoments(const uint8_t* row, ptrdiff_t width) {
  if constexpr (std::is_integral_v<T>)
    if (ExactMoments<T, L>::hold(width))
      return foldImage({width, 1}, ExactMoments<T, L>(), Source<T, L>(row, 0)).result;
  return orderedMoments<T, L>(row, width);
}

template <class T, class L>
kuvStatus moments(const T* pSrc, ptrdiff_t srcStep, Size roiSize, MomentState* pState) {
  if (kuvStatus error = pointers(pSrc, pState)) return error;
  uint8_t* const block = specAtPointer(pState);
  auto state = load<MomentData>(block);
  if (state.id != MomentData::ready) return kuvStatusSpecMismatch;
  if (kuvStatus error = firstError(steps(srcStep), size(roiSize))) return error;
  if (roiSize.width * L::channels * static_cast<ptrdiff_t>(sizeof(T)) > srcStep) return kuvStatusStepTooSmall;

  const Source<T, L> image(pSrc, srcStep);
  state.channels = L::written;
  for (ChannelMoments& channel : state.channel) channel = {};
  for (ptrdiff_t y = 0; y < roiSize.height; ++y) {
    auto row = rowMoments<T, L>(image.row(y), roiSize.width);
    for (int c = 0; c < L::written; ++c)
      for (int j = 0; j <= 3; ++j)
        for (int i = 0; i + j <= 3; ++i) {
          state.channel[c].m[j][i] += row[c][i];
          row[c][i] *= static_cast<double>(y);
        }
  }
  store(block, state);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

kuvStatus kuviMomentGetStateSize_64f(AccuracyHint, int32_t* pSize) {
  if (kuvStatus error = pointers(pSize)) return error;
  *pSize = sizeof(MomentData);
  return kuvStatusOk;
}

kuvStatus kuviMomentInit_64f(MomentState* pState, AccuracyHint hint) {
  if (kuvStatus error = pointers(pState)) return error;
  uint8_t* const block = specAtPointer(pState);
  auto state = load<MomentData>(block);
  state.id = MomentData::ready;
  state.hint = hint;
  state.channels = -1;
  store(block, state);
  return kuvStatusOk;
}

#define KUVI_MOMENTS(T, LAYOUT)                                                                                   \
  kuvStatus kuviMoments64f_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, kuviSize roiSize,               \
                                             MomentState* pState) {                                               \
    return moments<px_##T, LAYOUT>(pSrc, srcStep, roiSize, pState);                                               \
  }
#define KUVI_ALL_MOMENTS(T) KUVI_MOMENTS(T, C1) KUVI_MOMENTS(T, C3) KUVI_MOMENTS(T, AC4)

KUVI_ALL_MOMENTS(8u)
KUVI_ALL_MOMENTS(16u)
KUVI_ALL_MOMENTS(32f)
