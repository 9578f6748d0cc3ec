// Images divided by a constant for each channel.
#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>

#include "arith/divide.h"
#include "arith/large.h"
#include "frame/map.h"
#include "kuvi/arith.h"

namespace kuvi {
namespace {

// One 16s constant turns into its reciprocal, whose rounding decides the side of a half: 91 / 14 gives 7.
struct ReciprocalProduct {
  // Holds 2^-scaleFactor / constant, so one multiplication both scales and divides. A true
  // division in its place would change results at halves.
  float reciprocal;
  i16x8 operator()(i16x8 x) const {
    const auto wide = widen(x);
    return narrow<i16x8>(product(wide[0]), product(wide[1]));
  }
  // The limit keeps large products within the range of a 32-bit integer. 30000 / 1 with a scale
  // factor of -20 is about 3.1e10, which would convert to the smallest integer and end up
  // negative; cut to 65536, it saturates to 32767. Products far below zero need no limit, as the
  // smallest integer is right for them.
  i32x4 product(i32x4 x) const { return toInteger(min(toFloat(x) * reciprocal, splat<f32x4>(65536))); }
};

// One constant for each written channel. They may lie in the image, at any address.
template <class L, class T>
struct Divisors : std::array<T, L::written> {
  // The copy is complete before any pixel is written, so an in-place division that overwrites its
  // own constants still uses the old ones. Copying bytes also allows addresses not aligned for T.
  // For AC4 no value is read for alpha.
  explicit Divisors(const T* pValue) { std::memcpy(this->data(), pValue, sizeof *this); }
};

template <class L, class T>
void divide(const T* pSrc, ptrdiff_t srcStep, const Divisors<L, T>& value, T* pDst, ptrdiff_t dstStep, Size roiSize,
            int scaleFactor) {
  const Source<T, L> source(pSrc, srcStep);
  const Target<T, L> target(pDst, dstStep);
  // The constant goes first and the image second, since the quotients expect the divisor before
  // the dividend.
  const auto divideBy = [&](auto quotient) {
    mapImage(roiSize, quotient, target, Constant<T, L>(value.data()), source);
  };
  // Needs a constant other than 0, which check has ensured. Only C1 comes here: 16s images of
  // several channels go on to the quotients below, where 91 / 14 = 6.5 goes to the even 6 instead
  // of 7.
  if constexpr (std::is_same_v<T, int16_t> && std::is_same_v<L, C1>)
    return mapImage(roiSize, ReciprocalProduct{std::ldexp(1.0f, exponentOf(scaleFactor)) / value[0]}, target, source);
  // 16u pixels are divided in fixed point, unless one constant serves all channels.
  if constexpr (std::is_same_v<T, uint16_t> && L::channels > 1) {
    // AC4 never counts as one constant, even if its three values are equal. For C3, {65535, 65535,
    // 65535} divides 32768 exactly and gives 1; with {65535, 65535, 7} all channels use fixed
    // point, and the first gives 0.
    const bool one = L::written == L::channels && std::count(value.begin(), value.end(), value[0]) == L::written;
    if (!one) return withQuotient<T, Rounding::nearestEven, true>(scaleFactor, divideBy);
  }
  withQuotient<T, Rounding::nearestEven>(scaleFactor, divideBy);
}

// Floats are multiplied by the reciprocal; only where that is infinite are they divided.
template <class L>
void divide(const float* pSrc, ptrdiff_t srcStep, const Divisors<L, float>& value, float* pDst, ptrdiff_t dstStep,
            Size roiSize) {
  const Source<float, L> source(pSrc, srcStep);
  const Target<float, L> target(pDst, dstStep);
  float reciprocal[L::written];
  bool finite = true;
  for (int c = 0; c < L::written; ++c) {
    // Overflows for tiny constants: 1 / 1e-39 exceeds the largest float. Zeros have been refused
    // by check, so they are not the cause of an infinity here.
    reciprocal[c] = 1 / value[c];
    finite &= !std::isinf(reciprocal[c]);
  }
  const Constant<float, L> factor(reciprocal);
  if (finite) {
    // The reciprocal is already rounded, so the product may differ from x / v in the last bit.
    mapImage(roiSize, [](f32x4 x, f32x4 r) { return x * r; }, target, source, factor);
  } else {
    // The choice is made per lane, so a channel with a finite reciprocal gets the same product as
    // in the branch above, whatever the other constants are.
    mapImage(roiSize, [](f32x4 x, f32x4 r, f32x4 v) { return r == INFINITY || r == -INFINITY ? x / v : x * r; }, target,
             source, factor, Constant<float, L>(value.data()));
  }
}

template <class L, class T, class... Step>
kuvStatus check(kuvStatus images, const T* pValue, Size roiSize, Step... step) {
  // 16u accepts any step; the other types do so only in large calls.
  const kuvStatus badStep = std::is_same_v<T, uint16_t> ? kuvStatusOk
                                                        : stepsUnlessLarge(roiSize, L::channels * sizeof(T), step...);
  if (kuvStatus error = firstError(images, pointers(pValue), size(roiSize), badStep)) return error;
  // The constants may be read only now that their pointer has passed the test for null.
  const Divisors<L, T> value(pValue);
  // A single 0 among the constants, -0 included for floats, refuses the call before anything is
  // written. Division by an image only warns.
  return std::count(value.begin(), value.end(), T(0)) ? kuvStatusDivideByZero : kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// One channel takes its constant as a value, several take a pointer. The last argument is Sfs for integers, which have
// a scale factor, and missing for floats.
#define KUVI_DIVC(T, LAYOUT, L, TYPE, VALUE, POINTER, ...)                                                        \
  kuvStatus kuviDivC_##T##_##LAYOUT##R##__VA_ARGS__##L(const px_##T* pSrc, Int##L srcStep, TYPE VALUE,            \
                                                       px_##T* pDst, Int##L dstStep,                              \
                                                       Roi##L roiSize __VA_OPT__(, int32_t scaleFactor)) {        \
    if (isEmptyAndLarge(roiSize, LAYOUT::channels * sizeof *pDst, srcStep, dstStep)) return kuvStatusOk;          \
    if (kuvStatus error = check<LAYOUT>(pointers(pSrc, pDst), POINTER, roiSize, srcStep, dstStep)) return error;  \
    divide(pSrc, srcStep, Divisors<LAYOUT, px_##T>(POINTER), pDst, dstStep, roiSize __VA_OPT__(, scaleFactor));   \
    return kuvStatusOk;                                                                                           \
  }                                                                                                               \
  kuvStatus kuviDivC_##T##_##LAYOUT##IR##__VA_ARGS__##L(TYPE VALUE, px_##T* pSrcDst, Int##L srcDstStep,           \
                                                        Roi##L roiSize __VA_OPT__(, int32_t scaleFactor)) {       \
    return kuviDivC_##T##_##LAYOUT##R##__VA_ARGS__##L(pSrcDst, srcDstStep, VALUE, pSrcDst, srcDstStep,            \
                                                      roiSize __VA_OPT__(, scaleFactor));                         \
  }
// C1 hands over the address of its own parameter, so one value and an array of them take the same
// path through check and Divisors.
#define KUVI_LAYOUTS(T, L, ...)                                                                                   \
  KUVI_DIVC(T, C1, L, px_##T, value, &value, __VA_ARGS__)                                                         \
  KUVI_DIVC(T, C3, L, const px_##T*, pValue, pValue, __VA_ARGS__)                                                 \
  KUVI_DIVC(T, C4, L, const px_##T*, pValue, pValue, __VA_ARGS__)                                                 \
  KUVI_DIVC(T, AC4, L, const px_##T*, pValue, pValue, __VA_ARGS__)

KUVI_LAYOUTS(8u, , Sfs)
KUVI_LAYOUTS(16u, , Sfs)
KUVI_LAYOUTS(16s, , Sfs)
KUVI_LAYOUTS(32f, )
KUVI_LAYOUTS(8u, _L, Sfs)
KUVI_LAYOUTS(16u, _L, Sfs)
KUVI_LAYOUTS(16s, _L, Sfs)
KUVI_LAYOUTS(32f, _L)
