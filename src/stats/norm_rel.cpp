// Relative norms: that of the difference between two images, divided by that of the second.
#include <bit>

#include "kuvi/stats.h"
#include "stats/norm.h"

namespace kuvi {
namespace {

// The two norms of every channel, or for an L2 their squares, which are divided before the root is taken.
template <class L>
struct Relation {
  Measures<2, L> norms;
  bool squares = false;
};

template <class Norm, class T, class L>
Relation<L> relate(AccuracyHint hint, Size size, const Source<T, L>& first, const Source<T, L>& second) {
  if constexpr (L::channels == 1) return {measure<Norm, 2>(size, first, second), std::is_same_v<Norm, L2>};
  else return {norm<Norm, 2>(hint, size, first, second)};
}

template <class Norm, class L>
Relation<L> relate(AccuracyHint hint, Size size, const Source<float, L>& first, const Source<float, L>& second) {
  constexpr bool isL2 = std::is_same_v<Norm, L2>;
  constexpr int C = L::channels;
  if constexpr (!std::is_same_v<Norm, Inf>)
    if (hint == kuvHintAccurate) {
      const Measures<2, L> sums = {sumInTurn<C>(size, termsOf<Norm>(first, second)),
                                   sumInTurn<C>(size, termsOf<Norm>(second))};
      return C == 1 ? Relation<L>{sums, isL2} : Relation<L>{finished<Norm>(sums)};
    }
  // Three channels can't be measured together: where the images lie changes the order of their difference only.
  if constexpr (C == 3) return {{norm<Norm>(hint, size, first, second)[0], norm<Norm>(hint, size, second)[0]}};
  else return {measure<Norm, 2>(size, first, second), isL2};
}

template <class Norm, class L, class T>
kuvStatus normRelation(const T* pSrc1, ptrdiff_t src1Step, const T* pSrc2, ptrdiff_t src2Step, Size roiSize,
                       double* pValue, AccuracyHint hint = kuvHintNone) {
  if (kuvStatus error = checkNorm<T>(pointers(pSrc1, pSrc2, pValue), steps(src1Step, src2Step), roiSize)) return error;
  const auto [norms, squares] = relate<Norm>(hint, roiSize, Source<T, L>(pSrc1, src1Step),
                                             Source<T, L>(pSrc2, src2Step));

  const double smallest = std::numeric_limits<double>::min(), noNumber = std::bit_cast<double>(0xFFF8000000000000);
  // A divisor that is no number counts as 0, except in the Inf of one channel.
  constexpr bool dividesByNaN = std::is_same_v<Norm, Inf> && L::channels == 1;
  kuvStatus status = kuvStatusOk;
  for (int c = 0; c < L::channels; ++c) {
    const double difference = norms[0][c], second = norms[1][c];
    if (second >= smallest || (dividesByNaN && std::isnan(second))) {
      pValue[c] = squares ? std::sqrt(difference / second) : difference / second;
    } else {
      pValue[c] = difference < smallest ? noNumber : std::numeric_limits<double>::infinity();
      status = kuvStatusZeroDivisorWarning;
    }
  }
  return status;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_NORM_REL(NORM, T, LAYOUT, ...)                                                                       \
  kuvStatus kuviNormRel_##NORM##_##T##_##LAYOUT##R(const px_##T* pSrc1, int32_t src1Step, const px_##T* pSrc2,    \
                                                   int32_t src2Step, kuviSize roiSize,                            \
                                                   double* pValue __VA_OPT__(, AccuracyHint) __VA_ARGS__) {       \
    return normRelation<NORM, LAYOUT>(pSrc1, src1Step, pSrc2, src2Step, roiSize,                                  \
                                      pValue __VA_OPT__(, ) __VA_ARGS__);                                         \
  }
KUVI_NORMS(KUVI_NORM_REL)
