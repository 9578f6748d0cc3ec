// The formulas of composition. A and B are colours of the first and the second image, a and b their alphas. Results are
// fixed to the last bit: each operation rounds on its own, in the grouping written here.
#pragma once

#include <utility>

#include "alpha/numbers.h"
#include "frame/map.h"

namespace kuvi {

// Where the alphas come from. It decides how some products are grouped.
enum class Alphas { inPixels, inPlanes, constant };

constexpr bool isPremultiplied(int type) { return type >= kuvAlphaOverPremul; }
constexpr int premultiplied(int type) { return type % kuvAlphaOverPremul + kuvAlphaOverPremul; }

// Whether the formula is one of whole numbers.
constexpr bool isWhole(int type) {
  return isPremultiplied(type) && type != kuvAlphaAtopPremul && type != kuvAlphaXorPremul;
}

// In and Out look at nothing of the second image but its alpha.
constexpr bool readsSecondColour(int type) {
  return premultiplied(type) != kuvAlphaInPremul && premultiplied(type) != kuvAlphaOutPremul;
}

// Between premultiplied images, alpha is a channel like the others. Signed integers follow this only above 0.
template <class T, int type>
constexpr bool alphaIsLikeColour =
    type == kuvAlphaPlusPremul ||
    (isPremultiplied(type) && type != kuvAlphaAtopPremul && (std::is_unsigned_v<T> || std::is_floating_point_v<T>));

namespace detail {

template <class T, int type, Alphas from, class V>
V realColour(V A, V a, V B, V b) {
  constexpr RealNumber<T> one = maximum<T>;
  const V notA = one - a, notB = one - b;
  if constexpr (type == kuvAlphaOver) {
    V second;
    if constexpr (from == Alphas::inPixels) second = B * perMaximum<T> * notA * b;
    else if constexpr (from == Alphas::inPlanes) second = notA * perMaximum<T> * B * b;
    else second = B * (notA * perMaximum<T> * b);
    return (A * a + second) * perMaximum<T>;
  } else if constexpr (type == kuvAlphaIn || type == kuvAlphaOut) {
    const V part = type == kuvAlphaIn ? b : notB;
    if constexpr (from == Alphas::constant) return A * (a * perSquare<T> * part);
    else return A * perSquare<T> * a * part;
  } else if constexpr (type == kuvAlphaAtop) {
    if constexpr (from == Alphas::constant) return (A * (a * b) + B * (notA * b)) * perSquare<T>;
    else return (A * a + B * notA) * b * perSquare<T>;
  } else if constexpr (type == kuvAlphaXor) {
    return (A * (notB * a) + B * (notA * b)) * perSquare<T>;
  } else if constexpr (type == kuvAlphaPlus) {
    return (A * a + B * b) * perMaximum<T>;
  } else if constexpr (type == kuvAlphaAtopPremul) {
    return (A * b + B * notA) * perMaximum<T>;
  } else {
    static_assert(type == kuvAlphaXorPremul);
    return (A * notB + B * notA) * perMaximum<T>;
  }
}

template <class T, int type, class V>
V wholeColour(V A, V a, V B, V b) {
  constexpr WholeNumber<T> one = std::numeric_limits<T>::max();
  if constexpr (type == kuvAlphaOverPremul) return A + share<T, V>(B * (one - a));
  else if constexpr (type == kuvAlphaInPremul) return share<T, V>(A * b);
  else if constexpr (type == kuvAlphaOutPremul) return share<T, V>(A * (one - b));
  else return A + B;
}

// The same without wider lanes. What 1 - a leaves of B is B less its product with a.
template <int type, class V, class F>
V elementColour(V A, F a, V B, F b) {
  if constexpr (type == kuvAlphaOverPremul) return addSaturated(A, B - multiplied(B, a));
  else if constexpr (type == kuvAlphaInPremul) return multiplied(A, b);
  else return A - multiplied(A, b);
}

// Bytes: the sum of two products is exact before it becomes a float, and the processor has it in one.
constexpr bool isSumOfProducts(int type) {
  return type == kuvAlphaPlus || type == kuvAlphaAtopPremul || type == kuvAlphaXorPremul;
}
template <int type>
u8x16 sumOfProducts(u8x16 A, u8x16 a, u8x16 B, u8x16 b) {
  const u8x16 partOfA = type == kuvAlphaPlus ? a : type == kuvAlphaAtopPremul ? b : ~b;
  const u8x16 partOfB = type == kuvAlphaPlus ? b : ~a;
  const auto pairs = [](u8x16 x, u8x16 y) {
    return splitRegisters([](u16x8 v) { return widen(as<u8x16>(v)); }, interleave(x, y));
  };
  const auto sums = eachRegister([](i16x8 x, i16x8 y) { return toFloat(multiplyPairs(x, y)); }, pairs(A, B),
                                 pairs(partOfA, partOfB));
  return toElements<uint8_t, Beyond::saturates>(sums * perMaximum<uint8_t>);
}

template <class T, int type, Alphas from, Beyond beyond, class V, class F>
V colour(V A, F a, V B, F b) {
  constexpr bool inElements = std::is_unsigned_v<T> && sizeof(T) < 4 && std::is_same_v<V, Vec<T>>;
  if constexpr (type == kuvAlphaPlusPremul && requires { addSaturated(A, B); }) return addSaturated(A, B);
  else if constexpr (isSumOfProducts(type) && std::is_same_v<V, u8x16>) return sumOfProducts<type>(A, a, B, b);
  else if constexpr (isWhole(type) && inElements) return elementColour<type>(A, a, B, b);
  else if constexpr (isWhole(type))
    return toElements<T, beyond>(eachRegister([](auto... x) { return wholeColour<T, type>(x...); }, toWhole(A),
                                              toWhole(a), toWhole(B), toWhole(b)));
  else
    return toElements<T, beyond>(eachRegister([](auto... x) { return realColour<T, type, from>(x...); }, toReal(A),
                                              toReal(a), toReal(B), toReal(b)));
}

// Floats: full opacity is 1, and nothing ends a result. Some steps are taken in doubles.
template <int type>
f32x4 floatColour(f32x4 A, f32x4 a, f32x4 B, f32x4 b) {
  const auto rest = [](f32x4 x) { return eachRegister([](f64x2 y) { return 1.0 - y; }, widen(x)); };
  const auto rounded = [](const Wide<f64x2, 2>& x) { return narrow(x[0], x[1]); };
  if constexpr (type == kuvAlphaOver) return rounded(widen(A * a) + widen(B * b) * rest(a));
  else if constexpr (type == kuvAlphaIn) return A * (a * b);
  else if constexpr (type == kuvAlphaOut) return rounded(widen(A * a) * rest(b));
  else if constexpr (type == kuvAlphaAtop) return rounded(widen(A * (a * b)) + widen(B * b) * rest(a));
  else if constexpr (type == kuvAlphaXor) return rounded(widen(A * a) * rest(b) + widen(B * b) * rest(a));
  else if constexpr (type == kuvAlphaPlus) return A * a + B * b;
  else if constexpr (type == kuvAlphaOverPremul) return rounded(widen(A) + widen(B) * rest(a));
  else if constexpr (type == kuvAlphaInPremul) return A * b;
  else if constexpr (type == kuvAlphaOutPremul) return rounded(widen(A) * rest(b));
  else if constexpr (type == kuvAlphaAtopPremul) return rounded(widen(A * b) + widen(B) * rest(a));
  else if constexpr (type == kuvAlphaXorPremul) return rounded(widen(A) * rest(b) + widen(B) * rest(a));
  else return A + B;
}

// Where signed alphas pass through real numbers, one half is added before they are whole again.
template <class T, int type, class V>
V signedAlpha(V a, V b) {
  constexpr RealNumber<T> one = maximum<T>, lift = half<T>;
  if constexpr (type == kuvAlphaOverPremul) return a + realQuotient<T>((one - a) * b + lift);
  else if constexpr (type == kuvAlphaInPremul) return realQuotient<T>(a * b + lift);
  else if constexpr (type == kuvAlphaOutPremul) return realQuotient<T>(a * (one - b) + lift);
  else return realQuotient<T>((one - b) * a + lift + (one - a) * b);
}

}  // namespace detail

template <class T, int type, Alphas from, class V, class F>
V composeColour(V A, F a, V B, F b) {
  constexpr bool saturates = type == kuvAlphaPlus || type == kuvAlphaOverPremul || type >= kuvAlphaAtopPremul;
  constexpr bool isLowest = std::is_same_v<T, int32_t> && from == Alphas::inPixels && type != kuvAlphaAtop;
  constexpr Beyond beyond = saturates ? Beyond::saturates : isLowest ? Beyond::isLowest : Beyond::wraps;
  if constexpr (std::is_same_v<T, float>) return detail::floatColour<type>(A, a, B, b);
  else return detail::colour<T, type, from, beyond>(A, a, B, b);
}

template <class T, int type, Alphas from, class V>
V composeAlpha(V a, V b) {
  constexpr int like = premultiplied(type);
  if constexpr (like == kuvAlphaAtopPremul) {
    return b;
  } else if constexpr (alphaIsLikeColour<T, like>) {
    return composeColour<T, like, from>(a, a, b, b);
  } else {
    constexpr Beyond beyond = std::is_same_v<T, int32_t> ? Beyond::isLowest : Beyond::wraps;
    constexpr bool isXor = like == kuvAlphaXorPremul;
    // Signed integers take signedAlpha for Over, In and Out between pixels, and for Xor where an image is all alpha.
    if constexpr (from == Alphas::inPixels ? !isPremultiplied(type) && !isXor : isXor)
      return toElements<T, beyond>(
          eachRegister([](auto x, auto y) { return detail::signedAlpha<T, like>(x, y); }, toReal(a), toReal(b)));
    else return detail::colour<T, like, from, beyond>(a, a, b, b);
  }
}

// The check for a composition type, of which the first `types` are allowed.
inline kuvStatus alphaType(kuviAlphaType code, uint32_t types = 12) {
  return require(static_cast<uint32_t>(code) < types, kuvStatusBadAlphaType);
}

// Calls work.operator()<type>() with the type as a constant.
template <int types = 12, class Work>
void withAlphaType(kuviAlphaType code, Work work) {
  [&]<int... known>(std::integer_sequence<int, known...>) {
    ((code == known ? work.template operator()<known>() : void()), ...);
  }(std::make_integer_sequence<int, types>());
}

}  // namespace kuvi
