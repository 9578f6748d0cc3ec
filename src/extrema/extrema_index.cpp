// The extremes of each channel with the places where they are found first.
#include <bit>

#include "kuvi/core.h"
#include "kuvi/extrema.h"
#include "stats/extrema.h"

namespace kuvi {
namespace {

// The first pixel whose channel c equals `value`, by its number from the top down and from left to right; that of all
// pixels if there is none.
template <class L, class T>
ptrdiff_t find(const Source<T, L>& image, Size size, int c, T value) {
  constexpr int E = sizeof(T), N = 16 / E, C = L::channels;
  // Ones for the bytes of every element whose number is a multiple of C.
  constexpr unsigned firstChannel = [] {
    unsigned bits = 0;
    for (int k = 0; k < 32; ++k) bits |= unsigned{k / E % C == 0} << k;
    return bits;
  }();
  const Vec<T> wanted = splat<Vec<T>>(value);
  if (image.joined(size.width)) size = {size.width * size.height, 1};
  const ptrdiff_t n = L::elements(size.width);
  for (ptrdiff_t y = 0; y < size.height; ++y) {
    const uint8_t* row = image.row(y);
    const auto compared = [&](ptrdiff_t k) { return load<Vec<T>>(row + k * E) == wanted; };
    for (ptrdiff_t k = 0; k < n; k += N) {
      while (k + 4 * N <= n && !signBits(compared(k) | compared(k + N) | compared(k + 2 * N) | compared(k + 3 * N)))
        k += 4 * N;
      const ptrdiff_t first = std::max<ptrdiff_t>(0, std::min(k, n - N));
      unsigned equal = signBits(n < N ? RowReader<T>{row}.template loadShort<N>(n) == wanted : compared(first));
      equal &= firstChannel >> (first + C - c) % C * E;  // those of channel c: a register may begin with any
      if (equal != 0) return y * size.width + (first + std::countr_zero(equal) / E) / C;
    }
  }
  return size.width * size.height;
}

// Bands of rows that stay in the cache: only the one that brought the extreme is searched.
template <class Kind, class L, class T>
kuvStatus locate(const T* pSrc, ptrdiff_t srcStep, Size roiSize, T* pValue, int32_t* pIndexX, int32_t* pIndexY) {
  if (kuvStatus error = firstError(pointers(pSrc, pValue, pIndexX, pIndexY), size(roiSize))) return error;
  constexpr ptrdiff_t room = 16384, shortRow = 128;
  const Source<T, L> image(pSrc, srcStep);
  const ptrdiff_t rowBytes = L::elements(roiSize.width) * sizeof(T), rows = std::max<ptrdiff_t>(1, room / rowBytes);
  const auto bandSize = [&](ptrdiff_t y) { return Size(roiSize.width, std::min(rows, roiSize.height - y)); };
  // Short rows are laid end to end first, so that they fill registers.
  uint8_t joined[room];
  ptrdiff_t held = -1;  // the band in there
  const auto band = [&](ptrdiff_t y) {
    const uint8_t* const top = image.row(y);
    if (rowBytes >= shortRow) return Source<T, L>(top, srcStep);
    if (held != y) kuviCopy_8u_C1R_L(top, srcStep, joined, rowBytes, {rowBytes, bandSize(y).height});
    held = y;
    return Source<T, L>(joined, rowBytes);
  };

  T best[L::written];
  std::fill_n(best, L::written, Kind::template worst<T>);
  ptrdiff_t found[L::written];
  std::fill_n(found, L::written, -1);
  for (ptrdiff_t y = 0; y < roiSize.height; y += rows) {
    const auto extreme = foldImage(bandSize(y), Extreme<Kind, T, L>(), band(y));
    for (int c = 0; c < L::written; ++c) {
      const T value = extreme.result[c];
      if (Kind::betterOf(value, best[c]) == best[c]) continue;
      best[c] = value;
      found[c] = y;
    }
  }
  // Where nothing was better than the worst value, that one may stand anywhere; among NaNs it is mostly nowhere.
  const Size elements(L::elements(roiSize.width), roiSize.height);
  const bool worstOccurs = std::count(found, found + L::written, -1) > 0 &&
                           find(Source<T>(pSrc, srcStep), elements, 0, Kind::template worst<T>) <
                               elements.width * elements.height;
  for (int c = 0; c < L::written; ++c) {
    const ptrdiff_t y0 = found[c];
    ptrdiff_t pixel = 0;
    if (y0 >= 0) pixel = find(band(y0), bandSize(y0), c, best[c]) + y0 * roiSize.width;
    else if (worstOccurs) pixel = find(image, roiSize, c, best[c]) % (roiSize.width * roiSize.height);
    const ptrdiff_t x = pixel % roiSize.width, y = pixel / roiSize.width;
    pIndexX[c] = static_cast<int32_t>(x);
    pIndexY[c] = static_cast<int32_t>(y);
    pValue[c] = load<T>(image.row(y) + (x * L::channels + c) * sizeof(T));
  }
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_LOCATE(KIND, ORDER, T, LAYOUT)                                                                       \
  kuvStatus kuvi##KIND##Indx_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, kuviSize roiSize,             \
                                               px_##T* pValue, int32_t* pIndexX, int32_t* pIndexY) {              \
    return locate<ORDER, LAYOUT>(pSrc, srcStep, roiSize, pValue, pIndexX, pIndexY);                               \
  }
#define KUVI_LAYOUTS(T)                                                                                           \
  KUVI_LOCATE(Min, Smallest, T, C1) KUVI_LOCATE(Max, Largest, T, C1)                                              \
  KUVI_LOCATE(Min, Smallest, T, C3) KUVI_LOCATE(Max, Largest, T, C3)                                              \
  KUVI_LOCATE(Min, Smallest, T, C4) KUVI_LOCATE(Max, Largest, T, C4)                                              \
  KUVI_LOCATE(Min, Smallest, T, AC4) KUVI_LOCATE(Max, Largest, T, AC4)

KUVI_LAYOUTS(8u)
KUVI_LAYOUTS(16u)
KUVI_LAYOUTS(16s)
KUVI_LAYOUTS(32f)
