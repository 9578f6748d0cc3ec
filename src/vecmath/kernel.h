// The frame of all elementary functions: whole blocks of vectors, and a second way for the few elements that the vector
// arithmetic doesn't cover.
#pragma once

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <limits>

#include "frame/map.h"
#include "vecmath/vecmath.h"

namespace kuvi {

// For a scope, arithmetic as IEEE 754 has it by default: rounded to the nearest, without flushing, without traps. A
// caller with other settings gets his control word back, flags included; any other finds no flag but that of inexact
// results.
class DefaultArithmetic {
 public:
  DefaultArithmetic();
  ~DefaultArithmetic();
  DefaultArithmetic(const DefaultArithmetic&) = delete;
  DefaultArithmetic& operator=(const DefaultArithmetic&) = delete;

 private:
  const uint32_t before;
};

// What processors answer to invalid operations.
template <class T>
constexpr T noNumber = -std::numeric_limits<T>::quiet_NaN();

// x = m * 2^n for normal x above 0, with m from the float of the pattern `Lowest` up to twice that.
struct Split {
  f32x4 m, n;
};
template <uint32_t Lowest>
Split splitByPowerOfTwo(f32x4 x) {
  const u32x4 distance = as<u32x4>(x) - Lowest;
  return {as<f32x4>((distance & 0x007FFFFF) + Lowest), toFloat(as<i32x4>(distance) >> 23)};
}

// c0 + x (c1 + x (c2 + ...)), for numbers and vectors.
template <class V, class C>
V polynomial(V, C c0) {
  return V{} + c0;
}
template <class V, class C, class... More>
V polynomial(V x, C c0, More... c) {
  return c0 + x * polynomial(x, c...);
}

template <class F, class V, int K, class... X>
[[gnu::noinline]] Wide<V, K> withSpecialElements(Wide<V, K> y, kuvStatus& status, X... x) {
  for (int k = 0; k < K; ++k) {
    const auto special = F::isSpecial(x[k]...);
    if constexpr (requires { F::allSpecial(status, y[k], x[k]...); })
      if (F::allSpecial(status, y[k], x[k]...)) continue;
    for (size_t lane = 0; lane < sizeof(V) / sizeof y[k][0]; ++lane)
      if (special[lane]) y[k][lane] = F::special(status, x[k][lane]...);
  }
  return y;
}

// A function F of one or two arguments has
//   V regular(V x...)                          its values for a vector of arguments;
//   mask isSpecial(V x...)                     the lanes for which these don't hold;
//   T special(kuvStatus& status, T x...)       the value for such an argument, which may leave a warning in `status`;
//   bool allSpecial(status, V& y, V x...)      if there is a shorter way for some: true if all of a vector had it.
template <class F, class T, class... X>
kuvStatus computeArray(ptrdiff_t n, T* dst, const X*... src) {
  if (kuvStatus error = firstError(size({n, 1}), pointers(src..., dst))) return error;
  const DefaultArithmetic scope;
  constexpr int registers = 4, length = registers * 16 / sizeof(T);
  constexpr T ordinary = 0.75;  // no function has anything special there
  kuvStatus status = kuvStatusOk;
  mapInOrder<length>(n, ordinary, [&status](const auto&... x) {
    Lanes<T, length> y;
    decltype(F::isSpecial(x[0]...)) special{};
    for (int k = 0; k < registers; ++k) {
      y[k] = F::regular(x[k]...);
      special |= F::isSpecial(x[k]...);
    }
    return signBits(special) ? withSpecialElements<F>(y, status, x...) : y;
  }, reinterpret_cast<uint8_t*>(dst), reinterpret_cast<const uint8_t*>(src)...);
  return status;
}

// The two call shapes of vecmath.h.
template <class F, class T>
kuvStatus ofOneArray(const T* src, T* dst, ptrdiff_t n) {
  return computeArray<F>(n, dst, src);
}
template <class F, class T>
kuvStatus ofTwoArrays(const T* src1, const T* src2, T* dst, ptrdiff_t n) {
  return computeArray<F>(n, dst, src1, src2);
}

}  // namespace kuvi
