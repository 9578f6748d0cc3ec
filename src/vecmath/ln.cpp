// The natural logarithm of floats: that of x = m 2^n is n ln 2 + ln m, with m between 2/3 and 4/3.
#include "vecmath/kernel.h"

namespace kuvi {
namespace {

template <class Value>
struct Ln {
  // All but the positive normal numbers, which the addition makes the lowest integers.
  static i32x4 isSpecial(f32x4 x) { return as<i32x4>(as<u32x4>(x) + 0x7F800000) > -0x01000001; }

  static f32x4 regular(f32x4 x) {
    const auto [m, n] = splitByPowerOfTwo<0x3F2AAAAB>(x);  // 2/3
    return Value{}(n, m - 1.0f);
  }

  static float special(kuvStatus& status, float x) {
    if (x != x || x == std::numeric_limits<float>::infinity()) return x * x;
    if (x == 0) return status = kuvStatusSingularityWarning, -std::numeric_limits<float>::infinity();
    if (x < 0) return status = kuvStatusDomainWarning, noNumber<float>;
    return static_cast<float>(std::log(static_cast<double>(x)));
  }
};

// ln(1 + f), from the coefficients behind f.
template <class... C>
f32x4 nearOne(f32x4 f, C... c) {
  return f + polynomial(f, c...) * f * f;
}

struct Plain {
  f32x4 operator()(f32x4 n, f32x4 f) const {
    return nearOne(f, -0.5f, 0.33336565f, -0.25004664f, 0.19822504f, -0.16462457f, 0.16964881f, -0.15177205f) +
           n * 0.6931472f;
  }
};

struct Accurate {
  f32x4 operator()(f32x4 n, f32x4 f) const {
    return nearOne(f, -0.5f, 0.33333215f, -0.24999797f, 0.20010406f, -0.16680488f, 0.1400587f, -0.12184261f,
                   0.13984437f, -0.12891686f) +
           n * 1.4286068e-06f + n * 0.69314575f;
  }
};

struct Fast {
  f32x4 operator()(f32x4 n, f32x4 f) const {
    return nearOne(f, -0.5f, 0.33289623f, -0.2674026f, 0.21988373f) + n * 0.6931472f;
  }
};

}  // namespace

const VecMathRecord<ArrayFunction<float>> vecMath::ln = {ofOneArray<Ln<Plain>>, ofOneArray<Ln<Accurate>>,
                                                         ofOneArray<Ln<Fast>>};

}  // namespace kuvi
