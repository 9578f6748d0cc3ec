// Dot products: of two images, and of the columns that lie below each other in several rows.
#include <cmath>

#include "frame/eight_sums.h"
#include "frame/lines.h"
#include "kuvi/similarity.h"
#include "stats/integer_totals.h"
#include "stats/ordered_sums.h"

namespace kuvi {
namespace {

// --- Two images. Products are added as doubles, pixel after pixel.

// Up to 2^53 every sum of integers is exact, so their order doesn't matter: as many rows as surely stay below are
// summed at once. Takes these rows off the images.
template <class T, class L>
std::array<double, L::channels> sumExactly(Size& size, Source<T, L>& first, Source<T, L>& second) {
  std::array<double, L::channels> sums{};
  while (size.height > 0) {
    double reached = 0;
    for (double sum : sums) reached = std::max(reached, std::fabs(sum));
    const int64_t room = (int64_t(1) << 53) - static_cast<int64_t>(reached);
    const int64_t largestOfRow = size.width << 16 * sizeof(T);
    const ptrdiff_t rows = std::min<ptrdiff_t>(size.height, room / largestOfRow);
    if (rows == 0) break;
    const auto part = foldImage({size.width, rows}, IntegerProducts<T, L>(), first, second);
    for (int c = 0; c < L::channels; ++c) sums[c] += part.result[c];
    first.data += rows * first.step;
    second.data += rows * second.step;
    size.height -= rows;
  }
  return sums;
}

template <class T, class L>
std::array<double, L::channels> sumProducts(Size size, Source<T, L> first, Source<T, L> second) {
  std::array<double, L::channels> sums{};
  if constexpr (sizeof(T) <= 2) sums = sumExactly(size, first, second);
  const auto products = [&](ptrdiff_t y) {
    return [a = first.row(y), b = second.row(y)](ptrdiff_t i) {
      return double(load<T>(a + i * sizeof(T))) * double(load<T>(b + i * sizeof(T)));
    };
  };
  return sumInTurn<L::channels>(size, products, sums);
}

template <class L, class T>
kuvStatus dotProduct(const T* pSrc1, ptrdiff_t src1Step, const T* pSrc2, ptrdiff_t src2Step, Size roiSize,
                     double* pDp) {
  const kuvStatus step = src1Step == 0 || src2Step == 0 ? kuvStatusBadSize : kuvStatusOk;
  if (kuvStatus error = firstError(pointers(pSrc1, pSrc2, pDp), size(roiSize), step)) return error;
  using All = Layout<L::channels>;
  const auto sums = sumProducts(roiSize, Source<T, All>(pSrc1, src1Step), Source<T, All>(pSrc2, src2Step));
  std::copy_n(sums.begin(), L::written, pDp);
  return kuvStatusOk;
}

// --- Columns of rows.

// `block(k)` is what some columns hold in row k. The order of the additions is part of the result. It depends on the
// number of rows, and on whether the destination is aligned to its elements.
template <class T, class Block>
auto weightedSum(const Block& block, const T* taps, int count, bool aligned) {
  using V = decltype(block(0));
  const auto tap = [taps](int k) { return load<T>(taps + k); };
  const auto term = [&](int k) { return block(k) * tap(k); };
  if (count < 3) {
    // A first row that counts once is only moved, and one that doesn't count leaves no NaN.
    const V first = tap(0) == 0 ? V{} : tap(0) == 1 ? block(0) : term(0);
    return count == 1 ? first : first + term(1);
  }
  if (aligned) {
    V sum = term(0) + term(1) + term(2);
    int k = 3;
    for (; k + 3 <= count; k += 3) sum = sum + (term(k) + term(k + 1) + term(k + 2));
    for (; k < count; ++k) sum = sum + term(k);
    return sum;
  }
  return sumInEights(V{}, count, term);
}

// Each block goes through all rows before it is written, so the destination may be one of them.
template <class T>
kuvStatus dotProductOfColumns(const T* const* ppSrc, const T* pTaps, int count, T* pDst, ptrdiff_t width) {
  if (kuvStatus error = firstError(pointers(ppSrc, pTaps, pDst), size({width, count}))) return error;
  for (int k = 0; k < count; ++k)
    if (ppSrc[k] == nullptr) return kuvStatusNullPointer;
  const bool aligned = reinterpret_cast<uintptr_t>(pDst) % sizeof(T) == 0;
  const auto sum = [=](const auto& block) { return weightedSum(block, pTaps, count, aligned); };
  mapRow<64 / sizeof(T)>(width, sum, RowWriter<T, C1>{reinterpret_cast<uint8_t*>(pDst)},
                         LinesReader<T, const T* const*>{ppSrc});
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_DOT_PROD(T, LAYOUT)                                                                                  \
  kuvStatus kuviDotProd_##T##64f_##LAYOUT##R(const px_##T* pSrc1, int32_t src1Step, const px_##T* pSrc2,          \
                                             int32_t src2Step, kuviSize roiSize, double* pDp) {                   \
    return dotProduct<LAYOUT>(pSrc1, src1Step, pSrc2, src2Step, roiSize, pDp);                                    \
  }
#define KUVI_DOT_PRODS(T)                                                                                         \
  KUVI_DOT_PROD(T, C1)                                                                                            \
  KUVI_DOT_PROD(T, C3)                                                                                            \
  KUVI_DOT_PROD(T, C4)                                                                                            \
  KUVI_DOT_PROD(T, AC4)

KUVI_DOT_PRODS(8u)
KUVI_DOT_PRODS(16u)
KUVI_DOT_PRODS(16s)
KUVI_DOT_PRODS(32u)
KUVI_DOT_PRODS(32s)
KUVI_DOT_PRODS(32f)

#define KUVI_DOT_PROD_COL(T)                                                                                      \
  kuvStatus kuviDotProdCol_##T##_L2(const px_##T* const* ppSrc, const px_##T* pTaps, int32_t tapsCount,           \
                                    px_##T* pDst, int32_t width) {                                                \
    return dotProductOfColumns(ppSrc, pTaps, tapsCount, pDst, width);                                             \
  }
KUVI_DOT_PROD_COL(32f)
KUVI_DOT_PROD_COL(64f)
