// Sums and differences of two images, and of an image and a constant. A difference is the second operand without the
// first, which is the constant where there is one.
#include "arith/combine.h"

namespace kuvi {
namespace {

struct Add {
  static constexpr bool isSum = true;
  template <class T> static constexpr int zeroFrom = std::is_signed_v<T> ? 17 : sizeof(T) == 1 ? 10 : 18;

  template <class V> static V apply(V first, V second) { return addSaturated(second, first); }
  static f32x4 apply(f32x4 first, f32x4 second) { return second + first; }

  template <class V> static auto exact(V first, V second) { return weightedSum(first, 1, second, 1); }
  static Wide<i32x4, 2> exact(u16x8 first, u16x8 second) { return widen(first) + widen(second); }

  // Half a sum needs no wider lanes. An odd sum has been rounded up, or down if it is signed; where that gave an odd
  // result, its even neighbour is on the other side.
  template <class V> static V half(V first, V second) {
    const V rounded = average(first, second);
    return rounded - ((first ^ second) & rounded & 1);
  }
  static i16x8 half(i16x8 first, i16x8 second) {
    const i16x8 rounded = (first & second) + ((first ^ second) >> 1);
    return rounded + ((first ^ second) & rounded & 1);
  }
};

struct Sub {
  static constexpr bool isSum = true;
  template <class T> static constexpr int zeroFrom = sizeof(T) == 1 ? 9 : 17;

  template <class V> static V apply(V first, V second) { return subSaturated(second, first); }
  static f32x4 apply(f32x4 first, f32x4 second) { return second - first; }

  // Unsigned results are not below 0, whatever the factor.
  static Wide<i16x8, 2> exact(u8x16 first, u8x16 second) { return widen(subSaturated(second, first)); }
  static u16x8 exact(u16x8 first, u16x8 second) { return subSaturated(second, first); }
  static Wide<i32x4, 2> exact(i16x8 first, i16x8 second) { return weightedSum(first, -1, second, 1); }
};

}  // namespace
}  // namespace kuvi

using namespace kuvi;

KUVI_COMBINE(Add)
KUVI_COMBINE(Sub)
