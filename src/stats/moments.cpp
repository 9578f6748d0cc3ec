// The moments of an image: sums of value * x^i * y^j up to order 3, for each channel.
#include <array>

#include "stats/moments.h"

namespace kuvi {
namespace {

// The sums of value * x^i over one channel of a row. Their order is part of the result: even and odd columns apart, but
// what is left after whole fours all with the even.
template <class T, int Channels>
std::array<double, 4> rowMoments(const uint8_t* row, ptrdiff_t width) {
  // Lane 0 takes the even columns and lane 1 the odd ones; x holds the column number of each lane.
  f64x2 sums[4]{}, x{0, 1};
  const auto value = [row](ptrdiff_t i) { return static_cast<double>(load<T>(row + i * Channels * sizeof(T))); };
  const auto add = [&](f64x2 term) {
    // On entering turn k, term is value * x^k, so one pass feeds all four powers: a 5 in column 3
    // adds 5, 15, 45 and 135.
    for (f64x2& sum : sums) {
      sum += term;
      term *= x;
    }
  };
  ptrdiff_t i = 0;
  // The two steps of 2 in the body cancel out, so x is {i, i + 1} at the top of each turn.
  for (; i + 4 <= width; i += 4, x += 4) {
    add(f64x2{value(i), value(i + 1)});
    x += 2;
    add(f64x2{value(i + 2), value(i + 3)});
    x -= 2;
  }
  // x[0] equals i here, and lane 1 gets only zeros. With a width of 7, columns 4, 5 and 6 all go
  // to lane 0.
  for (; i < width; ++i, x += 1) add(f64x2{value(i), 0});
  return {sums[0][0] + sums[0][1], sums[1][0] + sums[1][1], sums[2][0] + sums[2][1], sums[3][0] + sums[3][1]};
}

template <class T, class L>
kuvStatus moments(const T* pSrc, ptrdiff_t srcStep, Size roiSize, MomentState* pState) {
  if (kuvStatus error = pointers(pSrc, pState)) return error;
  uint8_t* const block = reinterpret_cast<uint8_t*>(pState);
  auto state = load<MomentData>(block);
  // A state that kuviMomentInit_64f hasn't marked is refused before the step and the size are
  // looked at.
  if (state.id != MomentData::ready) return kuvStatusSpecMismatch;
  if (kuvStatus error = firstError(steps(srcStep), size(roiSize))) return error;
  // The whole row counts, also channels that aren't written: 10 pixels of 16u C3 need a step of at
  // least 60.
  if (roiSize.width * L::channels * static_cast<ptrdiff_t>(sizeof(T)) > srcStep) return kuvStatusStepTooSmall;

  const Source<T, L> image(pSrc, srcStep);
  state.channels = L::written;
  for (ChannelMoments& channel : state.channel) channel = {};
  for (ptrdiff_t y = 0; y < roiSize.height; ++y)
    for (int c = 0; c < L::written; ++c) {
      auto row = rowMoments<T, L::channels>(image.row(y) + c * sizeof(T), roiSize.width);
      for (int j = 0; j <= 3; ++j)
        for (int i = 0; i + j <= 3; ++i) {
          // By now row[i] has been multiplied by y j times. In row 2, a row[1] of 7 adds 7 to
          // m[0][1], 14 to m[1][1] and 28 to m[2][1].
          state.channel[c].m[j][i] += row[i];
          row[i] *= static_cast<double>(y);
        }
    }
  // The caller's state changes only here; a call that fails leaves it alone.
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
  uint8_t* const block = reinterpret_cast<uint8_t*>(pState);
  auto state = load<MomentData>(block);
  state.id = MomentData::ready;
  state.hint = hint;
  // Stays -1 until moments has stored the sums of an image.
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
