// Natural logarithms of images.
#include <bit>
#include <limits>

#include "frame/float_control.h"
#include "kuvi/math.h"
#include "math/one_image.h"
#include "vecmath/kernel.h"

namespace kuvi {
namespace {

// ln(x) * 2^-scaleFactor for whole numbers above 0. Next to a half it may take the farther neighbour.
class ScaledLn {
 public:
  // 2^6 leaves 0 of every logarithm, and 2^-17 saturates all but that of 1.
  explicit ScaledLn(int scaleFactor) : scale(std::ldexp(1.0f, -std::clamp(scaleFactor, -17, 6))) {}

  i32x4 operator()(i32x4 x) const {
    const auto [m, n] = splitByPowerOfTwo<0x3F3504F2>(toFloat(x));  // the square root of a half
    const f32x4 s = (m - 1.0f) / (m + 1.0f);
    const f32x4 p = polynomial(s * s, 2.0f, 0.6666666269302368f, 0.400005966424942f, 0.2852538228034973f,
                               0.23762455582618713f);
    return toInteger(p * (s * scale) + n * (scale * 0.6931471824645996f));
  }
  i16x8 operator()(i16x8 x) const { return both<i16x8>(widen(x)); }
  u16x8 operator()(u16x8 x) const { return both<u16x8>(widen(x)); }
  u8x16 operator()(u8x16 x) const { return both<u8x16>(widen(x)); }

 private:
  template <class V, class Half>
  V both(const Wide<Half, 2>& x) const {
    return narrow<V>((*this)(x[0]), (*this)(x[1]));
  }

  float scale;
};

// Bytes have few logarithms: all are worked out before the first is needed.
class ScaledLnOfBytes {
 public:
  explicit ScaledLnOfBytes(int scaleFactor) {
    const ScaledLn ln(scaleFactor);
    for (int x = 0; x < 256; x += 16)
      store(table + x, ln(u8x16{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15} + static_cast<uint8_t>(x)));
  }
  u8x16 operator()(u8x16 x) const {
    uint8_t bytes[16];
    store(bytes, x);
    for (uint8_t& byte : bytes) byte = table[byte];
    return load<u8x16>(bytes);
  }

 private:
  uint8_t table[256];
};

// The first element of a block that has no logarithm tells what kind of warning it is.
template <class V>
[[gnu::noinline]] kuvStatus firstWarning(V x) {
  const int element = std::countr_zero(static_cast<unsigned>(signBits(x <= 0))) / sizeof x[0];
  return x[element] == 0 ? kuvStatusLogZeroWarning : kuvStatusLogNegativeWarning;
}

// Whether results are rounded in the direction that the caller's control word asks for: in 16-bit images at the factors
// that leave them many values. All others go to the nearest.
template <class T>
bool roundsLikeCaller(int scaleFactor) {
  constexpr int first = std::is_signed_v<T> ? -13 : -14;
  return sizeof(T) == 2 && scaleFactor >= first && scaleFactor <= first + 12;
}

template <class L, class T>
kuvStatus lnImage(const T* pSrc, ptrdiff_t srcStep, T* pDst, ptrdiff_t dstStep, Size roiSize, int scaleFactor) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst), size(roiSize), steps(srcStep, dstStep))) return error;
  const uint32_t toNearest = roundsLikeCaller<T>(scaleFactor) ? 0 : uint32_t{roundingField};
  const FloatControl scope(0, toNearest, toNearest);
  const std::conditional_t<sizeof(T) == 1, ScaledLnOfBytes, ScaledLn> ln(scaleFactor);
  kuvStatus status = kuvStatusOk;
  eachRow(roiSize, [&](ptrdiff_t width, uint8_t* dst, const uint8_t* src) {
    mapInOrder<blockLength<T>>(L::elements(width), T{1}, [&](Vec<T> x) {
      const auto none = x <= 0;
      if (!status && signBits(none)) status = firstWarning(x);
      return none ? splat<Vec<T>>(std::numeric_limits<T>::min()) : ln(x);
    }, dst, src);
  }, Target<T, L>(pDst, dstStep), Source<T, L>(pSrc, srcStep));
  return status;
}

template <class L>
kuvStatus lnImage(const float* pSrc, ptrdiff_t srcStep, float* pDst, ptrdiff_t dstStep, Size roiSize) {
  const kuvStatus status = mapRowsOfImage<L>(pSrc, srcStep, pDst, dstStep, roiSize, vecMath::ln.plain);
  return status == kuvStatusSingularityWarning ? kuvStatusLogZeroWarning
         : status == kuvStatusDomainWarning    ? kuvStatusLogNegativeWarning
                                               : status;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_LN(T, ...)                           \
  KUVI_ONE_IMAGE(Ln, lnImage, T, C1, __VA_ARGS__) \
  KUVI_ONE_IMAGE(Ln, lnImage, T, C3, __VA_ARGS__)

KUVI_LN(8u, Sfs)
KUVI_LN(16u, Sfs)
KUVI_LN(16s, Sfs)
KUVI_LN(32f)
