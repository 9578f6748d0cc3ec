// Shifts by one count for each channel.
#include <algorithm>
#include <array>
#include <cstring>
#include <utility>

#include "frame/map.h"
#include "kuvi/logic.h"

namespace kuvi {
namespace {

// `bits` are those that a shift can fill in a byte: bytes are shifted two by two, and take nothing from each other.
struct LShift {
  template <class V> static V shift(V x, int count) { return shiftLeft(x, count); }
  static uint8_t bits(int count) { return static_cast<uint8_t>(0xFFu << count); }
};
struct RShift {
  template <class V> static V shift(V x, int count) { return shiftRight(x, count); }
  static uint8_t bits(int count) { return static_cast<uint8_t>(0xFFu >> count); }
};

// Every count shifts the whole register, and a mask keeps from the result what belongs to the count's channel. Where
// all counts are equal, the first one serves all channels.
template <class Op, class L, class T>
kuvStatus shiftImage(const T* pSrc, ptrdiff_t srcStep, const uint32_t* pValue, T* pDst, ptrdiff_t dstStep,
                     Size roiSize) {
  if (kuvStatus error = firstError(pointers(pSrc, pValue, pDst), steps(srcStep, dstStep), size(roiSize))) return error;
  constexpr uint32_t width = 8 * sizeof(T);  // all that is shifted further is gone
  uint32_t counts[L::written];
  std::memcpy(counts, pValue, sizeof counts);
  for (uint32_t& count : counts) count = std::min(count, width);
  const bool equal = std::count(counts, counts + L::written, counts[0]) == L::written;

  // To the left, words need only a product with each channel's power of two.
  constexpr bool byProduct = std::is_same_v<Op, LShift> && sizeof(T) > 1 && L::written > 1;
  if constexpr (byProduct) {
    if (!equal) {
      using U = std::make_unsigned_t<T>;
      U powers[L::written];
      for (int c = 0; c < L::written; ++c) powers[c] = static_cast<U>(uint64_t{1} << counts[c]);
      mapImage(roiSize, Light{[](Vec<U> x, Vec<U> power) { return x * power; }}, Target<U, L>(pDst, dstStep),
               Source<U, L>(pSrc, srcStep), Constant<U, L>(powers));
      return kuvStatusOk;
    }
  }

  const auto mask = [&](int channel) {
    std::array<T, L::written> bits{};
    for (int c = 0; c < L::written; ++c)
      if (equal || c == channel) bits[c] = sizeof(T) == 1 ? Op::bits(counts[c]) : static_cast<T>(-1);
    return Constant<T, L>(bits.data());
  };
  const auto run = [&]<int... k>(std::integer_sequence<int, k...>) {
    using Register = std::conditional_t<sizeof(T) == 1, u16x8, Vec<T>>;
    mapImage(roiSize, Light{[=](Vec<T> x, auto... keep) {
      return ((as<Vec<T>>(Op::shift(as<Register>(x), counts[k])) & keep) | ...);
    }},
             Target<T, L>(pDst, dstStep), Source<T, L>(pSrc, srcStep), mask(k)...);
  };
  if (equal) run(std::make_integer_sequence<int, 1>());
  else if constexpr (!byProduct) run(std::make_integer_sequence<int, L::written>());
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// One channel takes its count as a value, several take a pointer.
#define KUVI_SHIFT(OP, T, LAYOUT, TYPE, VALUE, POINTER)                                                           \
  kuvStatus kuvi##OP##C_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, TYPE VALUE, px_##T* pDst,          \
                                          int32_t dstStep, kuviSize roiSize) {                                    \
    return shiftImage<OP, LAYOUT>(pSrc, srcStep, POINTER, pDst, dstStep, roiSize);                                \
  }                                                                                                               \
  kuvStatus kuvi##OP##C_##T##_##LAYOUT##IR(TYPE VALUE, px_##T* pSrcDst, int32_t srcDstStep, kuviSize roiSize) {   \
    return shiftImage<OP, LAYOUT>(pSrcDst, srcDstStep, POINTER, pSrcDst, srcDstStep, roiSize);                    \
  }
#define KUVI_LAYOUTS(OP, T)                                                                                       \
  KUVI_SHIFT(OP, T, C1, uint32_t, value, &value)                                                                  \
  KUVI_SHIFT(OP, T, C3, const uint32_t*, pValue, pValue)                                                          \
  KUVI_SHIFT(OP, T, C4, const uint32_t*, pValue, pValue)                                                          \
  KUVI_SHIFT(OP, T, AC4, const uint32_t*, pValue, pValue)

KUVI_LAYOUTS(LShift, 8u)
KUVI_LAYOUTS(LShift, 16u)
KUVI_LAYOUTS(LShift, 32s)
KUVI_LAYOUTS(RShift, 8u)
KUVI_LAYOUTS(RShift, 16u)
KUVI_LAYOUTS(RShift, 16s)
KUVI_LAYOUTS(RShift, 32s)
