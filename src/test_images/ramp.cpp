// Test images that rise or fall evenly.
#include <cmath>
#include <limits>

#include "frame/fill.h"
#include "kuvi/test_images.h"
#include "test_images/test_image.h"

namespace kuvi {
namespace {

template <class T> constexpr float lowest = std::numeric_limits<T>::lowest();
template <class T> constexpr float highest = std::numeric_limits<T>::max();

// Halves away from zero, saturated.
template <class T>
T rounded(float v) {
  if constexpr (std::is_same_v<T, float>) return v;
  else return static_cast<T>(std::max(lowest<T>, std::min(highest<T>, v + std::copysign(0.5f, v))));
}

template <class T>
void fill(uint8_t* dst, ptrdiff_t n, T value) {
  PixelRun<sizeof(T)>(&value, n * sizeof(T)).fill(dst, n * sizeof(T));
}

// n elements of offset + slope * x, not multiplied but added up: one by one as far as a 16-byte boundary, from there on
// in sixteen lanes, and one by one at the end. Each addition rounds, so their order is part of the result. Integers are
// rounded in the direction of the caller's control word.
template <class T>
void addUp(uint8_t* dst, ptrdiff_t n, float offset, float slope) {
  constexpr float bias = std::is_same_v<T, uint16_t> ? 32768 : 0;
  const auto put = [&](float sum) {
    if constexpr (std::is_same_v<T, float>) {
      store(dst, sum);
    } else {
      const float inRange = std::max(lowest<T> - bias, std::min(highest<T> - bias, sum));
      store(dst, static_cast<T>(std::nearbyint(inRange) + bias));
    }
    dst += sizeof(T);
    --n;
  };
  offset -= bias;
  float lanes[4] = {0 * slope, slope, 2 * slope, 3 * slope};
  while (n > 0 && reinterpret_cast<uintptr_t>(dst) % 16 != 0) {
    put(lanes[0] + offset);
    for (float& lane : lanes) lane += slope;
  }
  float sums[16];
  for (int k = 0; k < 16; ++k) {
    sums[k] = lanes[k % 4] + offset;
    lanes[k % 4] += 4 * slope;
  }
  while (n >= 16)
    for (float& sum : sums) {
      put(sum);
      sum += 16 * slope;
    }
  while (n > 0) {
    put(sums[0]);
    sums[0] += slope;
  }
}

// Integers beyond the range are filled in at both ends of the row; the sums start behind those at the beginning.
template <class T>
void rampRow(uint8_t* dst, ptrdiff_t n, float offset, float slope) {
  if constexpr (!std::is_same_v<T, float>) {
    if (slope == 0) return fill(dst, n, rounded<T>(offset));
    // The first element behind the one that reaches a limit.
    const float perUnit = 1 / slope;
    const auto behind = [&](float limit) {
      const float distance = limit - offset, steps = distance == 0 ? 0 : distance * perUnit;
      return steps >= 0 ? static_cast<ptrdiff_t>(std::min(steps + 1, 0x1p31f)) : 0;
    };
    const float first = slope > 0 ? lowest<T> : highest<T>, last = slope > 0 ? highest<T> : lowest<T>;
    if (const ptrdiff_t end = behind(last); end > 0 && end < n) {
      fill(dst + end * sizeof(T), n - end, static_cast<T>(last));
      n = end;
    }
    const ptrdiff_t begin = std::min(behind(first), n);
    fill(dst, begin, static_cast<T>(first));
    dst += begin * sizeof(T);
    n -= begin;
    offset += static_cast<float>(begin) * slope;
  }
  addUp<T>(dst, n, offset, slope);
}

// The first row of a horizontal ramp.
template <class T, class L>
void firstRow(uint8_t* row, ptrdiff_t width, float offset, float slope) {
  constexpr ptrdiff_t longest = 1024 / sizeof(T), pixel = L::channels * sizeof(T);
  alignas(16) T values[longest];
  if constexpr (L::written < L::channels) {
    // Pieces, each with an offset of its own.
    for (ptrdiff_t x = 0; x < width; x += longest) {
      const ptrdiff_t n = std::min(longest, width - x);
      rampRow<T>(reinterpret_cast<uint8_t*>(values), n, offset, slope);
      writeGrey<L>(values, row + x * pixel, n);
      offset += static_cast<float>(n) * slope;
    }
  } else {
    // The whole row at its beginning, then spread over its pixels from the end on.
    rampRow<T>(row, width, offset, slope);
    for (ptrdiff_t end = width, n; L::channels > 1 && end > 0; end -= n) {
      n = std::min(longest, end);
      std::memcpy(values, row + (end - n) * sizeof(T), n * sizeof(T));
      writeGrey<L>(values, row + (end - n) * pixel, n);
    }
  }
}

template <class L, class T>
kuvStatus rampImage(T* pDst, ptrdiff_t dstStep, Size roiSize, float offset, float slope, MirrorAxis axis) {
  if (kuvStatus error = firstError(pointers(pDst), steps(dstStep), size(roiSize))) return error;
  // Rows lie whole elements apart.
  const Target<T, L> image(pDst, dstStep - dstStep % static_cast<ptrdiff_t>(sizeof(T)));
  const auto [width, height] = roiSize;
  const auto same = [](Vec<T> v) { return v; };

  if (axis == kuvAxisHorizontal) {
    firstRow<T, L>(image.row(0), width, offset, slope);
    mapImage({width, height - 1}, same, Target<T, L>(image.row(1), image.step), Source<T, L>(image.row(0), 0));
  } else if (axis == kuvAxisVertical) {
    for (ptrdiff_t y = 0; y < height; ++y) {
      const T value = rounded<T>(static_cast<float>(y) * slope + offset), pixel[4] = {value, value, value, value};
      mapImage({width, 1}, same, Target<T, L>(image.row(y), 0), Constant<T, L>(pixel));
    }
  } else if (axis == kuvAxisBoth) {
    constexpr ptrdiff_t longest = 256;
    T values[longest];
    for (ptrdiff_t y = 0; y < height; ++y)
      for (ptrdiff_t x = 0; x < width; x += longest) {
        const int n = static_cast<int>(std::min(longest, width - x)), first = static_cast<int>(x);
        // Doubles hold the product of any two coordinates.
        for (int i = 0; i < n; ++i)
          values[i] = rounded<T>(static_cast<float>(static_cast<double>(first + i) * y) * slope + offset);
        writeGrey<L>(values, image.row(y) + x * L::channels * sizeof(T), n);
      }
  } else {
    return kuvStatusBadAxis;
  }
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_RAMP(T, LAYOUT)                                                                                      \
  kuvStatus kuviImageRamp_##T##_##LAYOUT##R(px_##T* pDst, int32_t dstStep, kuviSize roiSize, float offset,        \
                                            float slope, MirrorAxis axis) {                                       \
    return rampImage<LAYOUT>(pDst, dstStep, roiSize, offset, slope, axis);                                        \
  }
#define KUVI_RAMPS(T) KUVI_RAMP(T, C1) KUVI_RAMP(T, C3) KUVI_RAMP(T, C4) KUVI_RAMP(T, AC4)

KUVI_RAMPS(8u)
KUVI_RAMPS(16u)
KUVI_RAMPS(16s)
KUVI_RAMPS(32f)
