// Sums and differences of two images, and of an image and a constant. A difference is the second operand without the
// first, which is the constant where there is one.
#include "arith/combine.h"

namespace kuvi {
namespace {

struct Sum {
  static constexpr bool isSum = true;
  template <class V> static auto exact(V first, V second, int sign) {
    if constexpr (!std::is_same_v<V, u16x8>) return weightedSum(first, sign, second, 1);
    else {
      const auto a = widen(first), b = widen(second);
      return sign > 0 ? Wide<i32x4, 2>{{b[0] + a[0], b[1] + a[1]}} : Wide<i32x4, 2>{{b[0] - a[0], b[1] - a[1]}};
    }
  }
};

struct Add : Sum {
  template <class T> static constexpr int zeroFrom = std::is_signed_v<T> ? 17 : sizeof(T) == 1 ? 10 : 18;
  template <class V> static V apply(V first, V second) { return addSaturated(second, first); }
  static f32x4 apply(f32x4 first, f32x4 second) { return second + first; }
  template <class V> static auto exact(V first, V second) { return Sum::exact(first, second, 1); }
};

struct Sub : Sum {
  template <class T> static constexpr int zeroFrom = sizeof(T) == 1 ? 9 : 17;
  template <class V> static V apply(V first, V second) { return subSaturated(second, first); }
  static f32x4 apply(f32x4 first, f32x4 second) { return second - first; }
  template <class V> static auto exact(V first, V second) { return Sum::exact(first, second, -1); }
};

}  // namespace
}  // namespace kuvi

using namespace kuvi;

KUVI_COMBINE(Add)
KUVI_COMBINE(Sub)
