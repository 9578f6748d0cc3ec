// Histograms: how many pixels of each channel lie between neighbouring levels.
#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>

#include "frame/block.h"
#include "histogram/histogram_spec.h"
#include "stats/count_values.h"

namespace kuvi {
namespace {

// A channel's levels in a specification.
template <class Level>
struct Levels {
  const uint8_t* p;
  int32_t count;
  Level operator[](ptrdiff_t k) const { return load<Level>(p + k * sizeof(Level)); }
  Level last() const { return (*this)[count - 1]; }
};

// --- Many pixels: count every value, and add up the values of each bin.

template <class T>
void addUpBins(const uint8_t* table, const Levels<int32_t>& levels, uint32_t* hist) {
  constexpr int32_t lowest = std::numeric_limits<T>::min(), end = std::numeric_limits<T>::max() + 1;
  const auto place = [&](int k) { return table + (std::clamp(levels[k], lowest, end) - lowest) * counterBytes; };
  for (int k = 0; k + 1 < levels.count; ++k) {
    uint32_t sum = 0;
    const uint8_t* const stop = place(k + 1);
    for (const uint8_t* counter = place(k); counter < stop; counter += counterBytes) sum += load<uint32_t>(counter);
    hist[k] = sum;
  }
}

// --- Few pixels, or floats: find the bin of each.

// Bins that are equally wide in whole numbers, whatever the levels between the first and the last.
class EqualBins {
 public:
  static bool exact(const Levels<int32_t>& levels) {
    return (int64_t{levels.last()} - levels[0]) % (levels.count - 1) == 0;
  }

  const int64_t first, end;
  EqualBins(const Levels<int32_t>& levels, ptrdiff_t)
      : first(levels[0]), end(levels.last()), perValue((levels.count - 1.0) / static_cast<double>(end - first)) {}
  // The half keeps quotients away from whole numbers, so that rounding never reaches the next bin.
  int32_t find(int64_t value) const {
    return static_cast<int32_t>((static_cast<double>(value - first) + 0.5) * perValue);
  }

 private:
  const double perValue;
};

// Bins between any levels. Equal cells from the second level to the last but one tell where to look: mostly there is
// one level to compare. (The outer bins are often endless.) There are no more cells than pixels, so that a small image
// doesn't wait for them. A level's distance from itself may be -0, if the caller rounds downwards.
template <class Level>
class AnyBins {
 public:
  const Level first, end;
  AnyBins(const Levels<Level>& l, ptrdiff_t pixels)
      : first(l[0]),
        end(l.last()),
        levels(l),
        lastCell(static_cast<float>(std::min(pixels, most) - 1)),
        origin(l[1]),
        perValue((lastCell + 1) / std::abs(l[l.count - 2] - origin)) {
    for (int32_t k = 1; k + 1 < levels.count; ++k) ++before[cell(levels[k]) + 1];
    std::partial_sum(before, before + static_cast<int>(lastCell) + 2, before);
  }
  int32_t find(Level value) const {
    const int at = cell(value);
    int32_t bin = before[at];
    const int32_t inside = before[at + 1] - bin;
    if (inside <= 1) return bin + (levels[bin + 1] <= value);
    for (int32_t left = inside + 1; left > 1; left -= left / 2)
      if (levels[bin + left / 2] <= value) bin += left / 2;
    return bin;
  }

 private:
  int cell(Level value) const {
    return truncate(min(max((splat<f32x4>(value) - origin) * perValue, f32x4{}), splat<f32x4>(lastCell)))[0];
  }

  static constexpr ptrdiff_t most = 1024;
  const Levels<Level> levels;
  const float lastCell, origin, perValue;
  int32_t before[most + 1]{};  // how many levels lie before each cell, not counting the first of all
};

template <class Bins, class T, class L, class Level>
void countInBins(const Source<T, L>& image, Size size, const Levels<Level>* levels, uint32_t* const* pHist) {
  for (int c = 0; c < L::channels; ++c) {
    const Bins bins(levels[c], size.width * size.height);
    uint32_t* const hist = pHist[c];
    std::fill_n(hist, levels[c].count - 1, 0);
    eachRow(size, [&](ptrdiff_t width, const uint8_t* row) {
#pragma GCC unroll 4  // so that its time doesn't depend on its address
      for (ptrdiff_t x = 0; x < width; ++x) {
        const T value = load<T>(row + (x * L::channels + c) * sizeof(T));
        if (bins.first <= value && value < bins.end) ++hist[bins.find(value)];
      }
    }, image);
  }
}

template <class T, class L, class... Buffer>
kuvStatus histogram(const T* pSrc, ptrdiff_t srcStep, Size roiSize, uint32_t* const* pHist, const HistogramSpec* pSpec,
                    Buffer*... pBuffer) {
  constexpr int C = L::channels;
  if (kuvStatus error = pointers(pSrc, pHist, pSpec, pBuffer...)) return error;
  if (std::count(pHist, pHist + C, nullptr) > 0) return kuvStatusNullPointer;
  if (kuvStatus error = size(roiSize)) return error;
  if (srcStep < roiSize.width * C * static_cast<ptrdiff_t>(sizeof(T))) return kuvStatusBadStep;
  const uint8_t* const block = specAtPointer(pSpec);
  const auto header = load<HistogramHeader>(block);
  if (header.tag != HistogramHeader::filled || header.channels < C) return kuvStatusBadArgument;

  const Source<T, L> image(pSrc, srcStep);
  using Level = std::conditional_t<std::is_same_v<T, float>, float, int32_t>;
  Levels<Level> levels[C];
  for (int c = 0; c < C; ++c) levels[c] = {block + header.place[c], header.count[c]};
  if constexpr (std::is_same_v<T, float>) {
    countInBins<AnyBins<float>>(image, roiSize, levels, pHist);
  } else {
    // It takes as long to clear a large table and to add it up as to look for the bins of some thousand pixels.
    constexpr bool largeTable = sizeof(T) == 2;
    const ptrdiff_t pixels = roiSize.width * roiSize.height;
    const auto few = [pixels](const Levels<int32_t>& l) { return pixels + l.count < 4096; };
    if (largeTable && pixels < 65536 && header.uniform && std::all_of(levels, levels + C, EqualBins::exact)) {
      countInBins<EqualBins>(image, roiSize, levels, pHist);
    } else if (largeTable && std::all_of(levels, levels + C, few)) {
      countInBins<AnyBins<int32_t>>(image, roiSize, levels, pHist);
    } else {
      fillTables(image, roiSize, pBuffer...);
      for (int c = 0; c < C; ++c) addUpBins<T>((pBuffer + ...) + c * tableBytes<T>, levels[c], pHist[c]);
    }
  }
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// The last argument is `pBuffer` for integers and missing for floats.
#define KUVI_HISTOGRAM(T, LAYOUT, PARAMETER, ARRAYS, ...)                                                         \
  kuvStatus kuviHistogram_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, kuviSize roiSize,                \
                                            uint32_t* PARAMETER,                                                  \
                                            const HistogramSpec* pSpec __VA_OPT__(, uint8_t*) __VA_ARGS__) {      \
    return histogram<px_##T, LAYOUT>(pSrc, srcStep, roiSize, ARRAYS, pSpec __VA_OPT__(, ) __VA_ARGS__);           \
  }
#define KUVI_HISTOGRAMS(T, ...)                                                                                   \
  KUVI_HISTOGRAM(T, C1, pHist, &pHist, __VA_ARGS__)                                                               \
  KUVI_HISTOGRAM(T, C3, const pHist[3], pHist, __VA_ARGS__)                                                       \
  KUVI_HISTOGRAM(T, C4, const pHist[4], pHist, __VA_ARGS__)

KUVI_HISTOGRAMS(8u, pBuffer)
KUVI_HISTOGRAMS(16u, pBuffer)
KUVI_HISTOGRAMS(16s, pBuffer)
KUVI_HISTOGRAMS(32f)
