// The extremes of each channel with the places where they are found first.
#include <tuple>

#include "kuvi/extrema.h"
#include "stats/extrema.h"

namespace kuvi {
namespace {

// The first pixel of a band of rows whose channel c equals `value`; the band's height as row if there is none.
template <class L, class T>
std::pair<ptrdiff_t, ptrdiff_t> find(const Source<T, L>& band, Size size, int c, T value) {
  constexpr int N = 16 / sizeof(T);
  const Vec<T> wanted = splat<Vec<T>>(value);
  const ptrdiff_t n = L::elements(size.width);
  for (ptrdiff_t y = 0; y < size.height; ++y) {
    const uint8_t* row = band.row(y);
    for (ptrdiff_t k = 0; k < n; k += N) {
      if (k + N <= n && !signBits(load<Vec<T>>(row + k * sizeof(T)) == wanted)) continue;
      for (ptrdiff_t i = k; i < std::min(k + N, n); ++i)
        if (i % L::channels == c && load<T>(row + i * sizeof(T)) == value) return {i / L::channels, y};
    }
  }
  return {0, size.height};
}

// Bands of rows that stay in the cache: only the one that brought the extreme is searched.
template <class Kind, class L, class T>
kuvStatus locate(const T* pSrc, ptrdiff_t srcStep, Size roiSize, T* pValue, int32_t* pIndexX, int32_t* pIndexY) {
  if (kuvStatus error = firstError(pointers(pSrc, pValue, pIndexX, pIndexY), size(roiSize))) return error;
  const Source<T, L> image(pSrc, srcStep);
  const ptrdiff_t rows = std::max<ptrdiff_t>(1, 16384 / (L::elements(roiSize.width) * sizeof(T)));
  const auto band = [&](ptrdiff_t y) { return Size(roiSize.width, std::min(rows, roiSize.height - y)); };

  T best[L::written];
  std::fill_n(best, L::written, Kind::template worst<T>);
  ptrdiff_t found[L::written] = {};
  for (ptrdiff_t y = 0; y < roiSize.height; y += rows) {
    const auto extreme = foldImage(band(y), Extreme<Kind, T, L>(), Source<T, L>(image.row(y), srcStep));
    for (int c = 0; c < L::written; ++c) {
      const T value = extreme.result[c];
      if (Kind::betterOf(value, best[c]) == best[c]) continue;
      best[c] = value;
      found[c] = y;
    }
  }
  for (int c = 0; c < L::written; ++c) {
    auto [x, y] = find(Source<T, L>(image.row(found[c]), srcStep), band(found[c]), c, best[c]);
    y += found[c];
    // An infinity behind a band of NaNs has not been noticed; a channel of NaNs has no extreme.
    if (y == found[c] + band(found[c]).height) std::tie(x, y) = find(image, roiSize, c, best[c]);
    if (y == roiSize.height) y = 0;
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
