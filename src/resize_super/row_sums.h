// The first step of super-sampling: the source rows under a destination row, weighted and added into a line of floats.
#pragma once

#include <array>

#include "interpolation/floats.h"
#include "resize_super/period.h"

namespace kuvi::resize {

using Sixteen = Wide<f32x4, 4>;

// A strip takes so little of each row that the processor doesn't see the next rows coming.
inline const uint8_t* withPrefetch(const uint8_t* p, ptrdiff_t step) {
  __builtin_prefetch(p + 2 * step);
  return p;
}

template <class T>
Sixteen loadSixteen(const uint8_t* p) {
  Sixteen v;
  for (int i = 0; i < 4; ++i) v[i] = loadFloats<T, 4>(p + 4 * i * sizeof(T));
  return v;
}

// The rows from the top down; row(y) loads one element or several. Floats begin with a zero, which turns -0 into 0.
template <class T, class Row>
[[gnu::always_inline]] inline auto addRowsInOrder(Cover rows, Row row) {
  auto sum = row(0) * rows.firstShare;
  if constexpr (std::is_floating_point_v<T>) sum = sum + decltype(sum){};
  for (ptrdiff_t y = 1; y < rows.count - 1; ++y) sum = sum + row(y);
  return rows.count > 1 ? sum + row(rows.count - 1) * rows.lastShare : sum;
}

// Bytes may be added in any order: the rows that are covered whole go into integers of 16 bits.
constexpr ptrdiff_t mostByteRows = 0xFFFF / 0xFF;
inline bool suitsIntegers(Cover rows) { return rows.whole() >= 2 && rows.whole() <= mostByteRows; }
// More rows may be added in parts, as long as floats hold the sum.
inline bool suitsParts(Cover rows) {
  return rows.count > mostByteRows && rows.count <= 0xFFFFFF / 0xFF && rows.whole() == rows.count;
}

// G registers of each row. Many rows are worth a whole cache line each.
template <int G>
[[gnu::always_inline]] inline void addByteRows(Cover rows, const uint8_t* top, ptrdiff_t step, uint8_t* line) {
  const ptrdiff_t begin = rows.firstShare == 1 ? 0 : 1, end = rows.lastShare == 1 ? rows.count : rows.count - 1;
  const auto row = [&](ptrdiff_t y) { return withPrefetch(top + y * step, step); };
  const auto words = [](const uint8_t* p) { return as<u16x8>(widen(load<u8x16>(p))); };
  Wide<u16x8, 2> whole[G];
  const uint8_t *const first = row(begin), *const second = row(begin + 1);
  for (int i = 0; i < G; ++i) whole[i] = words(first + 16 * i) + words(second + 16 * i);
  for (ptrdiff_t y = begin + 2; y < end; ++y) {
    const uint8_t* const next = row(y);
    for (int i = 0; i < G; ++i) whole[i] = whole[i] + words(next + 16 * i);
  }
  for (int i = 0; i < G; ++i) {
    Sixteen sum = floats(whole[i]);
    if (begin > 0) sum = sum + loadSixteen<uint8_t>(row(0) + 16 * i) * rows.firstShare;
    if (end < rows.count) sum = sum + loadSixteen<uint8_t>(row(end) + 16 * i) * rows.lastShare;
    store(line + 64 * i, sum);
  }
}

// Calls add(k) for the beginnings of blocks that cover n elements. The last block ends with them.
template <class Add>
[[gnu::always_inline]] inline void eachBlock(ptrdiff_t n, ptrdiff_t block, Add add) {
  for (ptrdiff_t k = 0; k < n - block; k += block) add(k);
  add(n - block);
}

// n elements from the column at which `src` stands.
template <class T>
[[gnu::noinline, gnu::flatten]] void sumRows(Source<T> src, const Cover& rows, ptrdiff_t n, uint8_t* __restrict line) {
  const uint8_t* const top = src.row(rows.first);
  const auto addInOrder = [&](ptrdiff_t block, auto loadAt) {
    eachBlock(n, block, [&](ptrdiff_t k) {
      const auto row = [&](ptrdiff_t y) { return loadAt(withPrefetch(top + y * src.step + k * sizeof(T), src.step)); };
      store(line + 4 * k, addRowsInOrder<T>(rows, row));
    });
  };
  if (n < 4) {
    addInOrder(1, [](const uint8_t* p) { return static_cast<float>(load<T>(p)); });
  } else if (n < 16) {
    addInOrder(4, [](const uint8_t* p) { return loadFloats<T, 4>(p); });
  } else if (sizeof(T) > 1 || !suitsIntegers(rows)) {
    addInOrder(16, [](const uint8_t* p) { return loadSixteen<T>(p); });
  } else if (n >= 64 && rows.count > 12) {
    eachBlock(n, 64, [&](ptrdiff_t k) { addByteRows<4>(rows, top + k, src.step, line + 4 * k); });
  } else {
    eachBlock(n, 16, [&](ptrdiff_t k) { addByteRows<1>(rows, top + k, src.step, line + 4 * k); });
  }
}

// Slight reductions add four destination rows side by side. With more source rows they would push each other out of the
// first cache, if the step is a power of two.
inline bool suitsSideBySide(Cover rows) { return rows.whole() < 2; }

// n elements, at least 16, of four such rows, which are turned into lanes on their way. A source row that two of them
// share becomes floats only once.
template <class T>
[[gnu::noinline, gnu::flatten]] void sumSideBySide(Source<T> src, const std::array<Cover, 4> rows, ptrdiff_t n,
                                                   f32x4* __restrict turned) {
  for (ptrdiff_t next = 0; next < n; next += 16) {
    const ptrdiff_t k = std::min(next, n - 16);
    Sixteen latest{};
    const auto sum = [&](int r) {
      const bool shared = r > 0 && rows[r].first == rows[r - 1].end() - 1;
      return addRowsInOrder<T>(rows[r], [&](ptrdiff_t y) {
        if (y > 0 || !shared)
          latest = loadSixteen<T>(withPrefetch(src.row(rows[r].first + y) + k * sizeof(T), 3 * src.step));
        return latest;
      });
    };
    const Sixteen a = sum(0), b = sum(1), c = sum(2), d = sum(3);
    for (int i = 0; i < 4; ++i) store(turned + k + 4 * i, transposeWords(Sixteen{{a[i], b[i], c[i], d[i]}}));
  }
}

}  // namespace kuvi::resize
