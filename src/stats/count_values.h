// How often each value of an 8- or 16-bit image occurs.
#pragma once

#include <algorithm>
#include <array>
#include <limits>

#include "frame/image.h"

namespace kuvi {

// A table has a 32-bit counter for every value of T.
constexpr ptrdiff_t counterBytes = sizeof(uint32_t);
template <class T>
constexpr ptrdiff_t tableBytes = counterBytes << (8 * sizeof(T));

// Element k of a row is counted in table k % Tables, at its distance from the type's lowest value.
template <int Tables, class T, class L>
void countValues(const Source<T, L>& image, Size size, uint8_t* tables) {
  std::memset(tables, 0, Tables * tableBytes<T>);
  const auto count = [tables](int table, const uint8_t* p) {
    const ptrdiff_t value = load<T>(p) - std::numeric_limits<T>::min();
    uint8_t* const counter = tables + table * tableBytes<T> + value * counterBytes;
    store(counter, load<uint32_t>(counter) + 1);
  };
  eachRow(size, [&](ptrdiff_t width, const uint8_t* row) {
    const ptrdiff_t n = L::elements(width), whole = n / Tables * Tables;
    for (ptrdiff_t k = 0; k < whole; k += Tables)
      for (int t = 0; t < Tables; ++t) count(t, row + (k + t) * sizeof(T));
    for (ptrdiff_t k = whole; k < n; ++k) count(static_cast<int>(k - whole), row + k * sizeof(T));
  }, image);
}

// One table for each channel. Bytes are counted in several: an increment of a counter waits for the one before it, and
// neighbours are often alike.
template <class T, class L>
void fillTables(const Source<T, L>& image, Size size, uint8_t* tables) {
  if constexpr (sizeof(T) == 1) {
    constexpr int channels = L::channels, several = channels == 3 ? 6 : 8;
    uint8_t counters[several * tableBytes<T>];
    countValues<several>(image, size, counters);
    for (ptrdiff_t i = 0; i < channels * tableBytes<T>; i += 16) {
      u32x4 sum{};
      for (int t = 0; t < several; t += channels) sum += load<u32x4>(counters + t * tableBytes<T> + i);
      store(tables + i, sum);
    }
  } else {
    countValues<L::channels>(image, size, tables);
  }
}

// The same for a grey image of any size: it is counted in bands of so few pixels that the counters hold them.
inline std::array<int64_t, 256> countGreyLevels(const Source<uint8_t>& image, Size size) {
  const ptrdiff_t bandRows = INT32_MAX / size.width;
  std::array<int64_t, 256> totals{};
  for (ptrdiff_t y = 0; y < size.height; y += bandRows) {
    uint32_t counts[256];
    const Source<uint8_t> band(image.row(y), image.step);
    fillTables(band, {size.width, std::min(bandRows, size.height - y)}, reinterpret_cast<uint8_t*>(counts));
    for (int level = 0; level < 256; ++level) totals[level] += counts[level];
  }
  return totals;
}

}  // namespace kuvi
