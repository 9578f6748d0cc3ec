// Quotients of two images: the second divided by the first.
#include "arith/divide.h"

#include "arith/large.h"
#include "arith/scale.h"
#include "frame/float_control.h"
#include "frame/map.h"
#include "frame/to_integer.h"
#include "kuvi/arith.h"

namespace kuvi {
namespace {

// Divides the second image by the first, element by element, for 8- and 16-bit integers with a
// scale factor and for floats. The functions made by the macros check their arguments, pack them
// into one struct and pass it to divide, or with a rounding mode to divideRounded. These choose an
// operation on blocks, which divideBy runs over the image while it collects zero divisors for the
// final warning. The in-place forms call the others with one image as both dividend and target.
template <class T>
struct Images {
  // The divisors come from here, the dividends from pSrc2. The operations take their arguments in
  // this order too, so swapping the two would invert the quotients.
  const T* pSrc1;
  ptrdiff_t src1Step;
  const T* pSrc2;
  ptrdiff_t src2Step;
  T* pDst;
  ptrdiff_t dstStep;
  Size roiSize;
};

// Computes op(divisor, dividend) for every element, and warns if a divisor was 0.
template <class L, class T, class Op>
kuvStatus divideBy(Op op, const Images<T>& images) {
  // Where all channels are written, a pixel is as good as several of one channel.
  constexpr bool masked = L::written < L::channels;
  using Walk = std::conditional_t<masked, L, C1>;
  // With every channel written, the image is walked as C1 with more columns: 10 pixels of C3
  // become 10 * 3 / 1 = 30 elements. For AC4 the factor is 4 / 4 and the width stays.
  const Size size(images.roiSize.width * L::channels / Walk::channels, images.roiSize.height);
  u8x16 zeros{};
  mapImage(size,
           [&](Vec<T> divisor, Vec<T> dividend) {
    // A comparison sets all bits of a lane, and the OR keeps them for the rest of the walk. The
    // divisor is recorded as it was read, alpha included, before op can replace it; so anyWritten
    // needs the layout as well as the mask.
    zeros |= as<u8x16>(divisor == 0);
    return op(divisor, dividend);
  }, Target<T, Walk>(images.pDst, images.dstStep), Source<T, Walk>(images.pSrc1, images.src1Step),
           Source<T, Walk>(images.pSrc2, images.src2Step));

  // A zero divisor is no error: by now the whole region has been written, and the status only
  // reports it.
  return anyWritten<L, T>(zeros) ? kuvStatusZeroDivisorWarning : kuvStatusOk;
}

template <class L, Rounding R, bool fixedPoint = false, class T>
kuvStatus divideRounded(const Images<T>& images, int scaleFactor) {
  // Set inside the callback. withQuotient calls that exactly once on each of its paths, so a value
  // is there to return.
  kuvStatus status;
  // The callback is generic because the type of the quotient depends on the element type and, for
  // 16 bits, on the scale factor at run time.
  withQuotient<T, R, fixedPoint>(scaleFactor, [&](auto quotient) { status = divideBy<L>(quotient, images); });
  return status;
}

template <class L, class T>
kuvStatus divide(const Images<T>& images, int scaleFactor) {
  // Only 16u AC4 cuts its quotients to 16 fraction bits before rounding. 32768 / 65535 is about
  // 0.5000076, less than 2^-16 above a half; cut, it counts as 0.5 and gives 0, while the exact
  // quotient of the other layouts gives 1.
  constexpr bool fixedPoint = std::is_same_v<T, uint16_t> && std::is_same_v<L, AC4>;
  // From 17 on, even the largest quotient lies below a half: 65535 / 1 * 2^-17 is about 0.499996.
  // At 16 it is still nearly 1. The sources are not passed on here, so a divisor of 0 brings no
  // warning.
  if (fixedPoint && scaleFactor > 16) {
    scaleToZero(images.roiSize, Target<T, L>(images.pDst, images.dstStep));
    return kuvStatusOk;
  }
  return divideRounded<L, Rounding::nearestEven, fixedPoint>(images, scaleFactor);
}

// x / 0 is infinite with the sign of x, whatever the sign of the zero; 0 / 0 and NaN / 0 are one certain NaN.
f32x4 divideByZeros(f32x4 divisor, f32x4 dividend) {
  // Keeps the sign bit of the dividend and sets the exponent bits of infinity: -3 becomes
  // 0xFF800000, which is minus infinity.
  const i32x4 infinite = (as<i32x4>(dividend) & INT32_MIN) | 0x7F800000;
  // Only a NaN differs from itself. The lanes are chosen as integers because this pattern is a
  // signaling NaN, which arithmetic on floats would turn into a quiet one.
  const i32x4 byZero = ((dividend == 0) | (dividend != dividend)) ? splat<i32x4>(0x7FBFFFFF) : infinite;
  // Lanes with a zero divisor are divided by 1 instead, so that the division itself raises no flag
  // for them; their results are then replaced by the prepared bits.
  return divisor == 0 ? as<f32x4>(byZero) : dividend / (divisor == 0 ? splat<f32x4>(1.0f) : divisor);
}

template <class L>
kuvStatus divide(const Images<float>& images) {
  // Must live until divideBy has returned, as it has to cover the whole walk.
  const FloatControl scope(0, 0, invalidFlag | divideByZeroFlag);
  return divideBy<L>([](f32x4 divisor, f32x4 dividend) {
    // Alpha is often 0; divided by 1, it holds nobody up.
    if (L::written < L::channels) divisor = i32x4{0, 0, 0, 1} ? splat<f32x4>(1) : divisor;
    // One zero, of either sign, sends the whole block of four through divideByZeros; its other
    // lanes still get their plain quotient there.
    if (signBits(divisor == 0)) [[unlikely]]
      return divideByZeros(divisor, dividend);
    return dividend / divisor;
  }, images);
}

template <class T, class L, class... Step>
kuvStatus check(kuvStatus images, Size roiSize, Step... step) {
  // 16u forms skip this line, so their steps are never checked. The other types report pointers
  // first, then the size, then the steps.
  if (!std::is_same_v<T, uint16_t>)
    return firstError(images, size(roiSize), stepsUnlessLarge(roiSize, L::channels * sizeof(T), step...));
  // Decides which error wins when several apply: with a null pointer and an empty region, 16u C3
  // and C4 report the size, C1 and AC4 the pointer.
  const bool sizeFirst = L::channels > 1 && L::written == L::channels;
  return sizeFirst ? firstError(size(roiSize), images) : firstError(images, size(roiSize));
}

// Accepts a range, so it relies on these two being the lowest and highest enumerators. It has to
// pass before withRounding turns the mode into a template argument.
kuvStatus roundMode(kuviRoundMode mode) {
  return mode < kuvRoundToZero || mode > kuvRoundHalfAway ? kuvStatusBadRoundMode : kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// The last argument is Sfs for integers, which have a scale factor, and missing for floats.
#define KUVI_DIV(T, LAYOUT, L, ...)                                                                               \
  kuvStatus kuviDiv_##T##_##LAYOUT##R##__VA_ARGS__##L(                                                            \
      const px_##T* pSrc1, Int##L src1Step, const px_##T* pSrc2, Int##L src2Step, px_##T* pDst, Int##L dstStep,   \
      Roi##L roiSize __VA_OPT__(, int32_t scaleFactor)) {                                                         \
    if (isEmptyAndLarge(roiSize, LAYOUT::channels * sizeof *pDst, src1Step, src2Step, dstStep))                   \
      return kuvStatusOk;                                                                                         \
    if (kuvStatus error = check<px_##T, LAYOUT>(pointers(pSrc1, pSrc2, pDst), roiSize, src1Step, src2Step,        \
                                                dstStep))                                                         \
      return error;                                                                                               \
    return divide<LAYOUT>(Images<px_##T>{pSrc1, src1Step, pSrc2, src2Step, pDst, dstStep, roiSize}                \
                          __VA_OPT__(, scaleFactor));                                                             \
  }                                                                                                               \
  kuvStatus kuviDiv_##T##_##LAYOUT##IR##__VA_ARGS__##L(const px_##T* pSrc, Int##L srcStep, px_##T* pSrcDst,       \
                                                       Int##L srcDstStep,                                         \
                                                       Roi##L roiSize __VA_OPT__(, int32_t scaleFactor)) {        \
    return kuviDiv_##T##_##LAYOUT##R##__VA_ARGS__##L(pSrc, srcStep, pSrcDst, srcDstStep, pSrcDst, srcDstStep,     \
                                                     roiSize __VA_OPT__(, scaleFactor));                          \
  }
// L is pasted onto Int and Roi as well as onto the function's name, so it selects the argument
// types too. An empty last argument removes scaleFactor from the signature and from the calls,
// which leads to the divide for floats.
#define KUVI_LAYOUTS(T, L, ...)                                                                                   \
  KUVI_DIV(T, C1, L, __VA_ARGS__)                                                                                 \
  KUVI_DIV(T, C3, L, __VA_ARGS__)                                                                                 \
  KUVI_DIV(T, C4, L, __VA_ARGS__)                                                                                 \
  KUVI_DIV(T, AC4, L, __VA_ARGS__)

KUVI_LAYOUTS(8u, , Sfs)
KUVI_LAYOUTS(16u, , Sfs)
KUVI_LAYOUTS(16s, , Sfs)
KUVI_LAYOUTS(32f, )
KUVI_LAYOUTS(8u, _L, Sfs)
KUVI_LAYOUTS(16u, _L, Sfs)
KUVI_LAYOUTS(16s, _L, Sfs)
KUVI_LAYOUTS(32f, _L)

#define KUVI_DIV_ROUND(T, LAYOUT)                                                                                 \
  kuvStatus kuviDiv_Round_##T##_##LAYOUT##RSfs(const px_##T* pSrc1, int32_t src1Step, const px_##T* pSrc2,        \
                                               int32_t src2Step, px_##T* pDst, int32_t dstStep, kuviSize roiSize, \
                                               kuviRoundMode mode, int32_t scaleFactor) {                         \
    if (kuvStatus error = firstError(pointers(pSrc1, pSrc2, pDst), size(roiSize),                                 \
                                     steps(src1Step, src2Step, dstStep), roundMode(mode)))                        \
      return error;                                                                                               \
    const NearestScope scope;                                                                                     \
    return withRounding(mode, [&]<Rounding R>() {                                                                 \
      return divideRounded<LAYOUT, R>(Images<px_##T>{pSrc1, src1Step, pSrc2, src2Step, pDst, dstStep, roiSize},   \
                                      scaleFactor);                                                               \
    });                                                                                                           \
  }                                                                                                               \
  kuvStatus kuviDiv_Round_##T##_##LAYOUT##IRSfs(const px_##T* pSrc, int32_t srcStep, px_##T* pSrcDst,             \
                                                int32_t srcDstStep, kuviSize roiSize, kuviRoundMode mode,         \
                                                int32_t scaleFactor) {                                            \
    return kuviDiv_Round_##T##_##LAYOUT##RSfs(pSrc, srcStep, pSrcDst, srcDstStep, pSrcDst, srcDstStep, roiSize,   \
                                              mode, scaleFactor);                                                 \
  }
#define KUVI_ROUNDED(T) \
  KUVI_DIV_ROUND(T, C1) KUVI_DIV_ROUND(T, C3) KUVI_DIV_ROUND(T, C4) KUVI_DIV_ROUND(T, AC4)

KUVI_ROUNDED(8u)
KUVI_ROUNDED(16u)
KUVI_ROUNDED(16s)
