// Pixels whose values lie between two bounds.
#include "frame/fold.h"
#include "kuvi/extrema.h"

namespace kuvi {
namespace {

// Lanes as wide as the elements count down, since a mask that says yes is -1.
template <class T, class L>
struct Inside {
  using Lane = std::conditional_t<sizeof(T) == 1, uint8_t, uint32_t>;
  // Three registers for three channels make a group hold whole pixels, so element k of a group
  // belongs to channel k % channels in each group: 48 bytes are 16 pixels of C3, 12 floats are 4.
  static constexpr int registers = L::channels == 3 ? 3 : 4, n = 16 / sizeof(T);
  static constexpr int length = registers * n;
  static constexpr Rest rest = Rest::zeros;
  // The number of groups that the counts can take before flush has to empty them. A group adds at
  // most one to a lane, so a lane of one byte is full after 255.
  static constexpr ptrdiff_t capacity = sizeof(T) == 1 ? 255 : UINT32_MAX;

  uint32_t result[L::channels] = {};
  uint32_t pixels = 0;  // seen, also those of zeros that fill up rows
  Lanes<T, length> lower, upper;
  Wide<Vec<Lane>, registers> counts{};

  Inside(const T* low, const T* high) {
    for (int k = 0; k < length; ++k) {
      const int c = k % L::channels;
      // A channel beyond L::written gets zero for both bounds. Its lanes still count, but
      // countInRange doesn't read their sum.
      lower[k / n][k % n] = c < L::written ? low[c] : T{};
      upper[k / n][k % n] = c < L::written ? high[c] : T{};
    }
  }
  // Not below the lower bound, rather than at or above it: one that is no number bounds nothing.
  static Vec<Lane> inside(Vec<T> v, Vec<T> low, Vec<T> high) { return as<Vec<Lane>>(~(v < low) & (v <= high)); }

  void add(const Lanes<T, length>& group) {
    for (int r = 0; r < registers; ++r) counts[r] -= inside(group[r], lower[r], upper[r]);
    pixels += length / L::channels;
  }
  void flush() {
    for (int k = 0; k < length; ++k) result[k % L::channels] += counts[k / n][k % n];
    counts = {};
  }
};

template <class L, class T>
kuvStatus countInRange(const T* pSrc, ptrdiff_t srcStep, Size roiSize, uint32_t* pCounts, const T* lower,
                       const T* upper) {
  if (kuvStatus error = firstError(pointers(pSrc, pCounts, lower, upper), steps(srcStep), size(roiSize))) return error;
  // Equal bounds pass and count a single value. A comparison with NaN is false, so a NaN bound
  // passes too.
  for (int c = 0; c < L::written; ++c)
    if (lower[c] > upper[c]) return kuvStatusBadRange;
  const auto inside = foldImage(roiSize, Inside<T, L>(lower, upper), Source<T, L>(pSrc, srcStep));
  // One row of 70 bytes in C1 takes two groups of 64, so pixels is 128 and filling 58. Both terms
  // wrap alike at 32 bits, which keeps the difference right.
  const uint32_t filling = inside.pixels - static_cast<uint32_t>(roiSize.width * roiSize.height);
  // The pixels' own test tells whether those zeros were counted. The first register is enough,
  // since it has at least four lanes and its lane c holds the bounds of channel c.
  const auto zeroIsInside = Inside<T, L>::inside(Vec<T>{}, inside.lower[0], inside.upper[0]);
  for (int c = 0; c < L::written; ++c) pCounts[c] = inside.result[c] - (zeroIsInside[c] ? filling : 0);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_COUNT(T)                                                                                             \
  kuvStatus kuviCountInRange_##T##_C1R(const px_##T* pSrc, int32_t srcStep, kuviSize roiSize, uint32_t* pCount,   \
                                       px_##T lowerBound, px_##T upperBound) {                                    \
    return countInRange<C1>(pSrc, srcStep, roiSize, pCount, &lowerBound, &upperBound);                            \
  }                                                                                                               \
  KUVI_COUNT_CHANNELS(T, C3) KUVI_COUNT_CHANNELS(T, AC4)
// KUVI_COUNT can name this macro before its definition, because the expansion happens only at the
// uses below.
#define KUVI_COUNT_CHANNELS(T, LAYOUT)                                                                            \
  kuvStatus kuviCountInRange_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, kuviSize roiSize,             \
                                               uint32_t* pCounts, const px_##T lowerBound[3],                     \
                                               const px_##T upperBound[3]) {                                      \
    return countInRange<LAYOUT>(pSrc, srcStep, roiSize, pCounts, lowerBound, upperBound);                         \
  }
KUVI_COUNT(8u)
KUVI_COUNT(32f)
