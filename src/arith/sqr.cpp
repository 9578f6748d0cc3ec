// Squares.
#include <limits>

#include "arith/one_image.h"
#include "kuvi/math.h"

namespace kuvi {
namespace {

// Squares of integers, exact in lanes twice as wide, are scaled by 2^-scaleFactor and left for `narrow`, which saturates.

// Halves go to the even neighbour, which for a square is always the lower one: it is a half only if it is an odd power of
// two times an odd square, and odd squares are 1 more than a multiple of 8. So all but a half is added, in a way that
// doesn't overflow.
struct ScaledDownSquare {
  int shift;
  template <class V> V operator()(V square) const {
    return shiftRight(shiftRight(max(square, splat<V>(1)) - 1, shift - 1) + 1, 1);
  }
};

// Squares whose result is out of range are cut first, to the least that is.
template <class T>
struct ScaledUpSquare {
  int shift;
  template <class V> V operator()(V square) const {
    return shiftLeft(min(square, splat<V>((std::numeric_limits<T>::max() >> shift) + 1)), shift);
  }
};

template <class L, class T>
kuvStatus sqrImage(const T* pSrc, ptrdiff_t srcStep, T* pDst, ptrdiff_t dstStep, Size roiSize, int scaleFactor) {
  const auto square = [&](auto scale) {
    return mapOneImage<L>(pSrc, srcStep, pDst, dstStep, roiSize, [scale](Vec<T> x) {
      const auto squares = product(x, x);
      using Signed = std::conditional_t<sizeof(T) == 1, i16x8, i32x4>;
      return narrow<Vec<T>>(as<Signed>(scale(squares[0])), as<Signed>(scale(squares[1])));
    });
  };
  if (scaleFactor > 0) return square(ScaledDownSquare{scaleFactor});
  constexpr int bits = 8 * sizeof(T);
  return square(ScaledUpSquare<T>{-std::max(scaleFactor, -bits)});
}

template <class L>
kuvStatus sqrImage(const float* pSrc, ptrdiff_t srcStep, float* pDst, ptrdiff_t dstStep, Size roiSize) {
  return mapOneImage<L>(pSrc, srcStep, pDst, dstStep, roiSize, [](f32x4 x) { return x * x; });
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_SQR(T, ...)                                                                                          \
  KUVI_ONE_IMAGE(Sqr, sqrImage, T, C1, __VA_ARGS__)                                                               \
  KUVI_ONE_IMAGE(Sqr, sqrImage, T, C3, __VA_ARGS__)                                                               \
  KUVI_ONE_IMAGE(Sqr, sqrImage, T, C4, __VA_ARGS__)                                                               \
  KUVI_ONE_IMAGE(Sqr, sqrImage, T, AC4, __VA_ARGS__)

KUVI_SQR(8u, Sfs)
KUVI_SQR(16u, Sfs)
KUVI_SQR(16s, Sfs)
KUVI_SQR(32f)
