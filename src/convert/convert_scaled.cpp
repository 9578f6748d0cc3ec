// Conversions to integers with a scale factor: x * 2^-scaleFactor, rounded in the direction that the caller asks for,
// and saturated.
#include "convert/convert.h"
#include "frame/float_control.h"
#include "frame/to_integer.h"
#include "kuvi/convert.h"

namespace kuvi {
namespace {

// --- Integers, by shifts. Bytes are shifted in lanes of 16 bits.

template <class V, class Shift>
auto shifted(const V& v, Shift shift) {
  if constexpr (holds<V, u8x16>)
    return eachRegister(shift, splitRegisters([](u8x16 r) { return as<u16x8>(widen(r)); }, v));
  else return eachRegister(shift, v);
}

// By 1 to as many bits as a lane has. To the nearest it is what lies above the cut, and 1 more where the rest asks for
// it: to add half before the cut would take a bit more than the lane has.
template <class T, Rounding R>
struct ShiftDown {
  int shift;

  template <class V>
  auto operator()(const V& v) const {
    return saturated<T>(shifted(v, [shift = shift](auto x) {
      using Element = std::decay_t<decltype(x[0])>;
      using Rest = Vec<std::make_unsigned_t<Element>>;
      const uint64_t half = uint64_t{1} << (shift - 1), sign = uint64_t{1} << (8 * sizeof(Element) - 1);
      const Rest negative = std::is_signed_v<Element> ? as<Rest>(x < 0) : Rest{};
      if constexpr (R == Rounding::toZero) {
        // What is added to negative numbers lifts none beyond the next whole one. (A shift by all bits takes any to 0.)
        const Rest lift = negative & splat<Rest>(std::min(2 * half - 1, sign));
        return shiftRight(as<decltype(x)>(as<Rest>(x) + lift), shift);
      }
      const auto whole = shiftRight(x, shift);
      const Rest rest = as<Rest>(x) & splat<Rest>(2 * half - 1);
      const Rest lowest = splat<Rest>(half) + (R == Rounding::halfAway ? negative & 1 : ~as<Rest>(whole) & 1);
      return whole - as<decltype(x)>(max(rest, lowest) == rest);
    }));
  }
};

// What the shift takes out of range is limited before it, to the first values for which it does, and has room then.
template <class T>
struct ShiftUp {
  explicit ShiftUp(int scaleFactor) : shift(std::min(-std::max(scaleFactor, -32), std::numeric_limits<T>::digits)) {}

  template <class V>
  auto operator()(const V& v) const {
    return saturated<T>(shifted(v, [shift = shift](auto x) {
      using Limits = std::numeric_limits<T>;
      x = min(x, splat<decltype(x)>((Limits::max() >> shift) + 1));
      if constexpr (std::is_signed_v<std::decay_t<decltype(x[0])>>)
        x = max(x, splat<decltype(x)>((Limits::min() >> shift) - 1));
      return shiftLeft(x, shift);
    }));
  }

 private:
  int shift;
};

template <class S, class T>
void convertIntegers(Size roiSize, const Target<T>& target, const Source<S>& source, kuviRoundMode roundMode,
                     int scaleFactor) {
  constexpr int bits = 8 * std::max<int>(sizeof(S), 2);
  const auto map = [&](const auto& op) { mapOverlapping(roiSize, Light{op}, target, source); };
  if (scaleFactor == 0) map([](const auto& v) { return saturated<T>(v); });
  else if (scaleFactor < 0) map(ShiftUp<T>(scaleFactor));
  else if (scaleFactor > bits) map([](const auto& v) { return decltype(saturated<T>(v)){}; });
  else withRounding(roundMode, [&]<Rounding R>() { map(ShiftDown<T, R>{scaleFactor}); });
}

// --- Floats and doubles.

// The answer to a NaN where it depends on the factor.
template <class S, class T, Rounding R>
GivenNan<T> nanOf(int scaleFactor) {
  bool highest;
  if (std::is_same_v<S, double>) highest = std::is_same_v<T, int16_t> || (R == Rounding::halfAway && scaleFactor != 0);
  else if (scaleFactor == 0 || scaleFactor > 128) highest = true;
  else highest = scaleFactor >= -159 && R != Rounding::toZero;
  const T value = highest ? std::numeric_limits<T>::max() : 0;
  return {value, value};
}

template <class S, class T>
void convertFloats(Size roiSize, const Target<T>& target, const Source<S>& source, kuviRoundMode roundMode,
                   int scaleFactor) {
  // Factors that lift every normal float out of range lift the subnormal ones, too.
  if (std::is_same_v<T, uint32_t> && scaleFactor < -159) scaleFactor = INT32_MIN;
  // What becomes of a NaN is settled: the caller's flags don't tell of it.
  const FloatControl scope(0, 0, invalidFlag);
  withRounding(roundMode, [&]<Rounding R>() {
    if constexpr (std::is_same_v<S, double> || std::is_same_v<T, uint32_t>)
      mapOverlapping(roiSize, ToInteger<T, R, Nan::given>(scaleFactor, nanOf<S, T, R>(scaleFactor)), target, source);
    else mapOverlapping(roiSize, ToInteger<T, R>(scaleFactor), target, source);
  });
}

template <class S, class T>
kuvStatus convertScaled(const S* pSrc, ptrdiff_t srcStep, T* pDst, ptrdiff_t dstStep, Size roiSize,
                        kuviRoundMode roundMode, int scaleFactor) {
  if (kuvStatus error = checkImages<Check::noSteps>(pSrc, srcStep, pDst, dstStep, roiSize)) return error;
  const Target<T> target(pDst, dstStep);
  const Source<S> source(pSrc, srcStep);
  if constexpr (std::is_integral_v<S>) convertIntegers(roiSize, target, source, roundMode, scaleFactor);
  else convertFloats(roiSize, target, source, roundMode, scaleFactor);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_CONVERT(FROM, TO)                                                                                    \
  kuvStatus kuviConvert_##FROM##TO##_C1RSfs(const px_##FROM* pSrc, int32_t srcStep, px_##TO* pDst,                \
                                            int32_t dstStep, kuviSize roiSize, kuviRoundMode roundMode,           \
                                            int32_t scaleFactor) {                                                \
    return convertScaled(pSrc, srcStep, pDst, dstStep, roiSize, roundMode, scaleFactor);                          \
  }

KUVI_CONVERT(8u, 8s)
KUVI_CONVERT(16u, 8s)
KUVI_CONVERT(16u, 16s)
KUVI_CONVERT(16s, 8s)
KUVI_CONVERT(32u, 8u)
KUVI_CONVERT(32u, 8s)
KUVI_CONVERT(32u, 16u)
KUVI_CONVERT(32u, 16s)
KUVI_CONVERT(32u, 32s)
KUVI_CONVERT(32s, 16u)
KUVI_CONVERT(32s, 16s)
KUVI_CONVERT(32f, 8u)
KUVI_CONVERT(32f, 8s)
KUVI_CONVERT(32f, 16u)
KUVI_CONVERT(32f, 16s)
KUVI_CONVERT(32f, 32u)
KUVI_CONVERT(32f, 32s)
KUVI_CONVERT(64f, 8u)
KUVI_CONVERT(64f, 8s)
KUVI_CONVERT(64f, 16u)
KUVI_CONVERT(64f, 16s)

kuvStatus kuviConvert_32f32u_C1IRSfs(void* pSrcDst, int32_t srcDstStep, kuviSize roiSize, kuviRoundMode roundMode,
                                     int32_t scaleFactor) {
  return convertScaled(static_cast<const float*>(pSrcDst), srcDstStep, static_cast<uint32_t*>(pSrcDst), srcDstStep,
                       roiSize, roundMode, scaleFactor);
}
