// The smallest and largest values of each channel.
#include "stats/extrema.h"

#include "frame/elements.h"
#include "kuvi/extrema.h"

namespace kuvi {
namespace {

// --- Floats with NaNs, or with zeros of both signs, show in which order values are compared. It is part of the result.

template <class Kind, class L>
class FloatExtreme {
  // Twelve lanes are the fewest that make whole registers of whole three-channel pixels: lane k,
  // counted over all registers, belongs to channel k % 3. With four channels it is k % 4.
  static constexpr int registers = L::channels == 3 ? 3 : 2;
  static constexpr float filler = Kind::template worstFinite<float>;
  Wide<f32x4, registers> lanes;

 public:
  FloatExtreme() {
    // A lane that never meets an element hands this filler on to write().
    lanes = eachRegister([](f32x4) { return splat<f32x4>(filler); }, lanes);
  }

  void addRow(const uint8_t* p, ptrdiff_t n) {
    // K elements go to the first lanes of register r. The others take the filler.
    const auto take = [&]<int K>(std::integral_constant<int, K>, int r) {
      const f32x4 others = {0, K < 2 ? filler : 0, K < 3 ? filler : 0, K < 4 ? filler : 0};
      // The OR needs zeros in each lane that the other operand fills. For K = 3, `others` is {0,
      // 0, 0, filler}.
      const u8x16 v = as<u8x16>(loadFloats<float, K>(p)) | as<u8x16>(others);
      // The old value stays the first argument: swapping the two could change the result where
      // NaNs or zeros of both signs meet.
      lanes[r] = Kind::better(lanes[r], as<f32x4>(v));
      p += K * sizeof(float);
      n -= K;
    };
    constexpr std::integral_constant<int, 1> one;
    constexpr std::integral_constant<int, 2> two;
    constexpr std::integral_constant<int, 3> three;
    constexpr std::integral_constant<int, 4> four;

    // Up to three elements before the first multiple of 16 bytes go ahead.
    const uintptr_t address = reinterpret_cast<uintptr_t>(p);
    // With address % 16 == 4, the unsigned -address % 16 is 12, so head is 3. Whole floats never
    // lead from an address off the multiples of 4 to a multiple of 16, and with several channels a
    // head would shift them to other lanes.
    const int head = L::channels > 1 || address % 4 ? 0 : -address % 16 / 4;
    // In a shorter row the head could reach past the end, so the last steps below take all of it.
    if (n > head) {
      if (head & 2) take(two, 0);
      if (head & 1) take(one, 0);
    }
#pragma GCC unroll 2
    while (n >= 4 * registers)
      for (int r = 0; r < registers; ++r) take(four, r);
    if constexpr (L::channels == 3) {
      // Whole pixels leave 0, 3, 6 or 9 elements, and each case brings n to 0, so no second one
      // follows. The last of 9 goes to lane 8, of channel 2.
      if (n == 9) take(four, 0), take(four, 1), take(one, 2);
      if (n == 6) take(four, 0), take(two, 1);
      if (n == 3) take(three, 0);
    } else {
      // 7 elements go as 4, 2 and 1, all into register 0. With four channels n is 0 or 4 here.
      if (n >= 4) take(four, 0);
      if (n >= 2) take(two, 0);
      if (n >= 1) take(one, 0);
    }
  }

  void write(float* result) const {
    const auto lane = [this](int k) { return lanes[k / 4][k % 4]; };
    const auto better = Kind::template betterOf<float>;
    if constexpr (L::channels == 1) {
      const f32x4 v = Kind::better(lanes[0], lanes[1]);
      *result = better(better(v[1], v[3]), better(v[0], v[2]));
    } else if constexpr (L::channels == 3) {
      // Row c lists the four lanes with k % 3 == c. Lane 7, for one, is lane 3 of register 1 and
      // holds channel 1.
      constexpr int order[3][4] = {{3, 9, 6, 0}, {7, 1, 10, 4}, {11, 5, 2, 8}};
      for (const auto& k : order) *result++ = better(better(lane(k[0]), lane(k[1])), better(lane(k[2]), lane(k[3])));
    } else {
      // Channels from L::written on are gathered in the lanes but not written.
      for (int c = 0; c < L::written; ++c) result[c] = better(lane(c), lane(4 + c));
    }
  }
};

// --- One kind, and both: `extreme` works out what the exports write.

template <class Kind, class L>
void extreme(const Source<float, L>& image, Size size, float* result) {
  FloatExtreme<Kind, L> all;
  for (ptrdiff_t y = 0; y < size.height; ++y) all.addRow(image.row(y), L::elements(size.width));
  all.write(result);
}
// Floats go to the overload above, which is more specialized, so this one serves the integers.
template <class Kind, class L, class T>
void extreme(const Source<T, L>& image, Size size, T* result) {
  std::ranges::copy(foldImage(size, Extreme<Kind, T, L>(), image).result, result);
}

template <class L>
void extremes(const Source<float, L>& image, Size size, float* lowest, float* highest) {
  FloatExtreme<Smallest, L> low;
  FloatExtreme<Largest, L> high;
  // Each object takes the same steps in the same order as in `extreme`, so both values match those
  // of the separate calls.
  for (ptrdiff_t y = 0; y < size.height; ++y) {
    low.addRow(image.row(y), L::elements(size.width));
    high.addRow(image.row(y), L::elements(size.width));
  }
  low.write(lowest);
  high.write(highest);
}
template <class L, class T>
void extremes(const Source<T, L>& image, Size size, T* lowest, T* highest) {
  const auto all = foldImage(size, BothExtremes<T, L>(), image);
  std::ranges::copy(all.low.result, lowest);
  std::ranges::copy(all.high.result, highest);
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// Min, Smallest, 8u and C1 give kuviMin_8u_C1R. A failed check returns before pResult is written.
#define KUVI_EXTREME(KIND, ORDER, T, LAYOUT)                                                                      \
  kuvStatus kuvi##KIND##_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, kuviSize roiSize,                 \
                                           px_##T* pResult) {                                                     \
    if (kuvStatus error = firstError(pointers(pSrc, pResult), size(roiSize))) return error;                       \
    extreme<ORDER>(Source<px_##T, LAYOUT>(pSrc, srcStep), roiSize, pResult);                                      \
    return kuvStatusOk;                                                                                           \
  }
#define KUVI_EXTREMA(T, LAYOUT)                                                                                   \
  KUVI_EXTREME(Min, Smallest, T, LAYOUT)                                                                          \
  KUVI_EXTREME(Max, Largest, T, LAYOUT)                                                                           \
  kuvStatus kuviMinMax_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, kuviSize roiSize, px_##T* pMin,     \
                                         px_##T* pMax) {                                                          \
    if (kuvStatus error = firstError(pointers(pSrc, pMin, pMax), size(roiSize))) return error;                    \
    extremes(Source<px_##T, LAYOUT>(pSrc, srcStep), roiSize, pMin, pMax);                                         \
    return kuvStatusOk;                                                                                           \
  }
// Three functions for each of four layouts make 12 per type, and 48 for the four types below.
#define KUVI_LAYOUTS(T) KUVI_EXTREMA(T, C1) KUVI_EXTREMA(T, C3) KUVI_EXTREMA(T, C4) KUVI_EXTREMA(T, AC4)

KUVI_LAYOUTS(8u)
KUVI_LAYOUTS(16u)
KUVI_LAYOUTS(16s)
KUVI_LAYOUTS(32f)
