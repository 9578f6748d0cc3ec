// Thumbnails: both axes of an image of integers reduced by the same whole number. All results then have the same
// weights, and these are symmetric, so that taps are added in pairs before they are weighed. The pass down comes first,
// where neighbouring elements fill a register, and only its sums are filtered across. Four destination rows go together,
// a lane for each.
#include "resize/antialias/passes.h"
#include "resize/floats.h"

namespace kuvi::resize::antialias {
namespace {

constexpr ptrdiff_t mostTaps = 96, mostSums = 1536;

// For the taps k and last - k. One in the middle is its own partner, and counts half.
class PairWeights {
 public:
  PairWeights(const uint8_t* weights, ptrdiff_t lastTap) : last(lastTap), count(lastTap / 2 + 1) {
    for (ptrdiff_t k = 0; k < count; ++k) w[k] = splat<f32x4>(load<float>(weights + 4 * k));
    if (last % 2 == 0) w[count - 1] *= 0.5f;
  }

  // pair(j, k) is the sum of the taps j and k.
  template <class Pair>
  [[gnu::always_inline]] auto sum(Pair pair) const {
    auto total = pair(0, last) * w[0];
    for (ptrdiff_t k = 1; k < count; ++k) total = total + pair(k, last - k) * w[k];
    return total;
  }

  const ptrdiff_t last;

 private:
  const ptrdiff_t count;
  f32x4 w[mostTaps / 2];
};

struct FourRows {
  const uint8_t* src[4];  // the first taps of the first column
  uint8_t* dst[4];
};

// The sixteen elements at a and those at b, added.
template <class T>
[[gnu::always_inline]] inline Wide<f32x4, 4> pairsAt(const uint8_t* a, const uint8_t* b) {
  if constexpr (sizeof(T) == 1) {
    const auto add = [](u16x8 pairs) { return as<u16x8>(multiplyPairs(as<u8x16>(pairs), splat<i8x16>(1))); };
    return floats(eachRegister(add, interleave(load<u8x16>(a), load<u8x16>(b))));
  } else {
    return floats(integers(load<Lanes<T, 16>>(a)) + integers(load<Lanes<T, 16>>(b)));
  }
}

// The sums of n elements, which begin `offset` bytes behind the first taps: a register for each, with all four rows.
template <class T>
[[gnu::noinline]] void sumDown(const FourRows& rows, ptrdiff_t offset, ptrdiff_t step, const PairWeights& weights,
                               ptrdiff_t n, uint8_t* sums) {
  const auto at = [&](int row, ptrdiff_t i) { return rows.src[row] + offset + i * sizeof(T); };
  if (n < 16) {
    for (ptrdiff_t i = 0; i < n; ++i) {
      store(sums + i * 16, weights.sum([&](ptrdiff_t j, ptrdiff_t k) {
        const auto pair = [&](int r) { return load<T>(at(r, i) + j * step) + load<T>(at(r, i) + k * step); };
        return toFloat(i32x4{pair(0), pair(1), pair(2), pair(3)});
      }));
    }
    return;
  }
  for (ptrdiff_t next = 0; next < n; next += 16) {
    const ptrdiff_t i = std::min(next, n - 16);
    Wide<f32x4, 4> row[4];
    for (int r = 0; r < 4; ++r) {
      const uint8_t* const src = at(r, i);
      row[r] = weights.sum([&](ptrdiff_t j, ptrdiff_t k) { return pairsAt<T>(src + j * step, src + k * step); });
    }
    for (int k = 0; k < 4; ++k)
      store(sums + (i + 4 * k) * 16, transposeWords(Wide<f32x4, 4>{{row[0][k], row[1][k], row[2][k], row[3][k]}}));
  }
}

// In place, since a result lies before the taps of the next one. One channel takes four columns at a time, and may
// write three too many.
template <int C>
[[gnu::noinline]] void sumAcross(uint8_t* sums, ptrdiff_t ratio, const PairWeights& weights, ptrdiff_t width) {
  constexpr int columns = C == 1 ? 4 : 1;
  for (ptrdiff_t x = 0; x < width; x += columns) {
    const auto tap = [&](int i, ptrdiff_t k) {
      return load<f32x4>(sums + (((x + i / C) * ratio + k) * C + i % C) * 16);
    };
    store(sums + x * C * 16, weights.sum([&](ptrdiff_t j, ptrdiff_t k) {
      Wide<f32x4, columns * C> pairs;
      for (int i = 0; i < columns * C; ++i) pairs[i] = tap(i, j) + tap(i, k);
      return pairs;
    }));
  }
}

// n elements of each row.
template <class T>
void writeRows(const uint8_t* sums, ptrdiff_t n, const FourRows& rows, ptrdiff_t offset) {
  for (ptrdiff_t next = 0; next < n; next += 16) {
    const ptrdiff_t i = std::max<ptrdiff_t>(std::min(next, n - 16), 0);
    Wide<f32x4, 4> row[4];
    for (int k = 0; k < 4; ++k) {
      const auto four = transposeWords(load<Wide<f32x4, 4>>(sums + (i + 4 * k) * 16));
      for (int r = 0; r < 4; ++r) row[r][k] = four[r];
    }
    for (int r = 0; r < 4; ++r) {
      const auto elements = roundedTo<T, Rounding::callers>(row[r]);
      uint8_t* const dst = rows.dst[r] + offset + i * sizeof(T);
      if (n < 16) std::memcpy(dst, &elements, n * sizeof(T));
      else store(dst, elements);
    }
  }
}

template <class T, int C>
void reduce(const Tile& tile) {
  constexpr ptrdiff_t pixelBytes = C * sizeof(T);
  const Piece piece = tile.piece(tile.interior());
  const Taps &columns = piece.columns, &rows = piece.rows;
  const ptrdiff_t ratio = tile.spec.axisY.srcLenReduced, taps = ptrdiff_t{2} * tile.spec.axisY.halfLen;
  // An odd ratio has a last weight of 0.
  const PairWeights weights(rows.weights, taps - 1 - ratio % 2);
  alignas(16) uint8_t sums[mostSums * 16];
  const ptrdiff_t longest = (mostSums / C - taps) / ratio - 3;
  for (ptrdiff_t next = 0; next < rows.count; next += 4) {
    // The last four overlap those before them. Fewer rows are repeated.
    const ptrdiff_t top = std::max<ptrdiff_t>(std::min(next, rows.count - 4), 0);
    FourRows four;
    for (int r = 0; r < 4; ++r) {
      const ptrdiff_t y = std::min(top + r, rows.count - 1);
      four.src[r] = piece.src.row(rows.firstTap(y, taps)) + columns.firstTap(0, taps) * pixelBytes;
      four.dst[r] = piece.dst.row(y);
    }
    eachPiece(columns.count, longest, [&](ptrdiff_t x, ptrdiff_t width) {
      const ptrdiff_t n = ((width - 1) * ratio + weights.last + 1) * C;
      sumDown<T>(four, x * ratio * pixelBytes, piece.src.step, weights, n, sums);
      sumAcross<C>(sums, ratio, weights, width);
      writeRows<T>(sums, width * C, four, x * pixelBytes);
    });
  }
}

// Linear results keep the bits of the other passes. In bytes no order of additions shows where the sums are exact, by 2,
// 4 and 8, nor where none comes near a half, by 3 and 5.
template <class T>
bool anyOrderWillDo(const ResizeSpec& spec, int ratio) {
  return spec.interpolation != kuvInterpLinear || (sizeof(T) == 1 && (ratio <= 5 || ratio == 8));
}

}  // namespace

template <class T, int C>
Reduce reduceFor(const ResizeSpec& spec) {
  if constexpr (std::is_integral_v<T>) {
    const ResizeAxisSpec &x = spec.axisX, &y = spec.axisY;
    const bool wholeRatio = x.dstLenReduced == 1 && y.dstLenReduced == 1 && x.srcLenReduced == y.srcLenReduced;
    if (wholeRatio && x.srcLenReduced > 1 && 2 * x.halfLen <= mostTaps && anyOrderWillDo<T>(spec, x.srcLenReduced))
      return reduce<T, C>;
  }
  return nullptr;
}

#define KUVI_REDUCE(T)                                \
  template Reduce reduceFor<T, 1>(const ResizeSpec&); \
  template Reduce reduceFor<T, 3>(const ResizeSpec&); \
  template Reduce reduceFor<T, 4>(const ResizeSpec&);
KUVI_REDUCE(px_8u)
KUVI_REDUCE(px_16u)
KUVI_REDUCE(px_16s)
KUVI_REDUCE(px_32f)
#undef KUVI_REDUCE
template Reduce reduceFor<px_64f, 1>(const ResizeSpec&);

}  // namespace kuvi::resize::antialias
