// The passes of the fast mode. Weights are in 16384ths and come in pairs, which the processor multiplies and adds at
// once. Across, a sum s is kept as the low 16 bits of (s + 128) >> 8: in 64ths of a level. Down, a sum t gives
// (t + 2^19) >> 20, saturated. Sums are exact, so their order is free.
//
// The weights of two taps add up to 1, so 16 bits are enough for them: one tap, and a part of its distance to the
// other. Factors for a part are negative, since the largest would not fit otherwise.
#include "resize/fixed_point.h"

#include "frame/map.h"
#include "interpolation/close_taps.h"
#include "interpolation/floats.h"
#include "interpolation/ring.h"

namespace kuvi::resize {
namespace {

// Taps with one table of weights for each pair of them.
struct PairedTaps : Taps {
  ptrdiff_t tableStep;

  PairedTaps part(ptrdiff_t first, ptrdiff_t n) const { return {Taps::part(first, n), tableStep}; }
  const uint8_t* pair(ptrdiff_t position, int k) const { return weights + k * tableStep + position * 4; }
  i16x8 pairInAllLanes(ptrdiff_t position, int k) const {
    return as<i16x8>(splat<i32x4>(load<int32_t>(pair(position, k))));
  }
};

// --- Across.

// The lower half holds the four sums in 64ths: their second and third bytes.
inline uint64_t toLine(i32x4 sums) {
  return as<u64x2>(rearrange<1>(as<u8x16>(sums + 128), [](int k) { return k < 8 ? k / 2 * 4 + k % 2 + 1 : -1; }))[0];
}

// Element by element and tap by tap, wherever the taps lie.
template <int C, int N>
[[gnu::noinline]] void acrossByTap(const uint8_t* row, PairedTaps columns, SourceEdges edges, uint8_t* line) {
  for (ptrdiff_t x = 0; x < columns.count; ++x) {
    int32_t sums[C] = {};
    for (int k = 0; k < N; ++k) {
      const uint8_t* const tap = row + edges(columns.firstTap(x, N) + k) * C;
      const int32_t weight = load<int16_t>(columns.pair(x, k / 2) + k % 2 * 2);
      for (int c = 0; c < C; ++c) sums[c] += weight * tap[c];
    }
    for (int c = 0; c < C; ++c) store(line + (x * C + c) * 2, static_cast<int16_t>((sums[c] + 128) >> 8));
  }
}

// Taps 2K and 2K + 1 of a pixel whose N taps begin at `first`, side by side for each channel. The load ends with the
// last tap at the latest.
template <int C, int N, int K>
i16x8 pairOfPixels(const uint8_t* first) {
  constexpr int bytes = std::min(8, N * C), start = std::min(2 * K * C, N * C - bytes);
  return as<i16x8>(rearrange<1>(loadBytes<bytes>(first + start), [](int k) {
    const int channel = k / 4, tap = 2 * K + k / 2 % 2;
    return k % 2 == 0 && channel < C ? tap * C + channel - start : -1;
  }));
}

// Several channels: the lanes are those of one column.
template <int C, int N>
[[gnu::noinline]] void acrossPixels(const uint8_t* row, PairedTaps columns, uint8_t* line) {
  const auto column = [&]<int... K>(ptrdiff_t x, std::integer_sequence<int, K...>) {
    const uint8_t* const first = row + columns.firstTap(x, N) * C;
    return toLine((multiplyPairs(pairOfPixels<C, N, K>(first), columns.pairInAllLanes(x, K)) + ...));
  };
  constexpr std::make_integer_sequence<int, N / 2> pairs;
  const ptrdiff_t last = columns.count - 1;
#pragma GCC unroll 4
  for (ptrdiff_t x = 0; x < last; ++x) store(line + x * 2 * C, column(x, pairs));
  if (last >= 0) storeBytes<2 * C>(line + last * 2 * C, column(last, pairs));
}

template <int C, int N, class Word = uint32_t>
using Close = CloseTaps<uint8_t, C, N, 2, N / 2, Word>;

// It may write three elements too many.
template <int C, int N>
[[gnu::noinline]] void acrossClose(const uint8_t* row, const Close<C, N>& strip, uint8_t* __restrict line) {
#pragma GCC unroll 4
  for (const auto& group : strip) {
    i32x4 sums{};
    for (int k = 0; k < N / 2; ++k)
      sums += multiplyPairs(as<i16x8>(group.taps(row, 2 * k)), as<i16x8>(group.weights[k]));
    store(line, toLine(sums));
    line += 8;
  }
}

// Two taps. The strip has the second one's weight times -2. The line's last register is written whole.
template <int C>
[[gnu::noinline]] void acrossClose(const uint8_t* row, const Close<C, 2, uint16_t>& strip, uint8_t* __restrict line) {
  const i8x16 first = as<i8x16>(splat<i16x8>(64)), distance = as<i8x16>(splat<i16x8>(64 - 64 * 256));
#pragma GCC unroll 4
  for (const auto& group : strip) {
    const u8x16 pairs = as<u8x16>(group.taps(row, 0));
    const i16x8 part = multiplyRounded(multiplyPairs(pairs, distance), as<i16x8>(group.weights[0]));
    store(line, multiplyPairs(pairs, first) + part);
    line += 16;
  }
}

// One channel, four columns or more whose taps aren't close, as in strong reductions: a load for each two taps.
template <int N>
[[gnu::noinline]] void acrossApart(const uint8_t* row, PairedTaps columns, uint8_t* line) {
  for (ptrdiff_t next = 0; next < columns.count; next += 4) {
    const ptrdiff_t x = std::min(next, columns.count - 4);
    i32x4 sums{};
    for (int k = 0; k < N / 2; ++k) {
      const auto pair = [&](int i) { return load<uint16_t>(row + columns.firstTap(x + i, N) + 2 * k); };
      const i16x8 pairs = widen(as<u8x16>(u16x8{pair(0), pair(1), pair(2), pair(3)}))[0];
      sums += multiplyPairs(pairs, load<i16x8>(columns.pair(x, k)));
    }
    store(line + x * 2, toLine(sums));
  }
}

// --- Down.

// n elements of destination row j.
template <int N>
[[gnu::noinline]] void down(Lines<N> lines, const PairedTaps& rows, ptrdiff_t j, ptrdiff_t n, uint8_t* dst) {
  Wide<i16x8, N / 2> weights;
  for (int k = 0; k < N / 2; ++k) weights[k] = rows.pairInAllLanes(j, k);
  const auto eight = [&](ptrdiff_t i) {
    // Unsigned: with absurd weights the sums wrap.
    u32x4 low = splat<u32x4>(1 << 19), high = low;
    for (int k = 0; k < N / 2; ++k) {
      const auto pairs = interleave(load<u16x8>(lines[2 * k] + i * 2), load<u16x8>(lines[2 * k + 1] + i * 2));
      low += as<u32x4>(multiplyPairs(as<i16x8>(pairs[0]), weights[k]));
      high += as<u32x4>(multiplyPairs(as<i16x8>(pairs[1]), weights[k]));
    }
    return narrow<i16x8>(as<i32x4>(low) >> 20, as<i32x4>(high) >> 20);
  };
  if (n < 16) {
    const u8x16 bytes = narrow<u8x16>(eight(0), n > 8 ? eight(8) : i16x8{});
    std::memcpy(dst, &bytes, n);
    return;
  }
  for (ptrdiff_t next = 0; next < n; next += 16) {
    const ptrdiff_t i = std::min(next, n - 16);
    store(dst + i, narrow<u8x16>(eight(i), eight(i + 8)));
  }
}

// The part is that of the smaller weight: with 1/2 at most, it can be taken four times.
template <>
[[gnu::noinline]] void down<2>(Lines<2> lines, const PairedTaps& rows, ptrdiff_t j, ptrdiff_t n, uint8_t* dst) {
  auto [larger, smaller] = load<std::array<int16_t, 2>>(rows.pair(j, 0));
  if (larger < smaller) {
    std::swap(larger, smaller);
    std::swap(lines[0], lines[1]);
  }
  const i16x8 part = splat<i16x8>(-4 * smaller);
  const auto bytes = [part](const Wide<i16x8, 2>& a, const Wide<i16x8, 2>& b) {
    const auto sums = eachRegister([part](i16x8 x, i16x8 y) { return x + multiplyHigh(x - y, part); }, a, b);
    return narrow<u8x16>(multiplyRounded(sums[0], splat<i16x8>(512)), multiplyRounded(sums[1], splat<i16x8>(512)));
  };
  mapRow<16>(n, Light{bytes}, RowWriter<uint8_t, C1>{dst}, RowReader<int16_t>{lines[0]}, RowReader<int16_t>{lines[1]});
}

// --- The walk.

PairedTaps columnsOf(const Tile& tile, Rect part) {
  return {tile.piece(part).columns, ptrdiff_t{4} * tile.spec.axisX.dstLen};
}

// Zones have the interior's arithmetic, so one walk serves them all. acrossInterior(row, line) filters the columns of
// `part` that lie between the side zones.
template <int C, int N, class Across>
void acrossAndDown(const Tile& tile, Rect part, uint8_t* buffer, Across acrossInterior) {
  const Piece piece = tile.piece(part);
  const PairedTaps columns = columnsOf(tile, part), rows{piece.rows, ptrdiff_t{4} * tile.spec.axisY.dstLen};
  const Rect inner = tile.interior();
  const ptrdiff_t left = std::max<ptrdiff_t>(inner.x - part.x, 0), right = inner.x + inner.width - part.x;
  const auto acrossRow = [&](ptrdiff_t y, uint8_t* line) {
    const uint8_t* const row = piece.src.row(y);
    const auto zone = [&](ptrdiff_t first, ptrdiff_t end) {
      if (first < end) acrossByTap<C, N>(row, columns.part(first, end - first), tile.edgesX, line + first * C * 2);
    };
    zone(0, left);
    acrossInterior(row, line + left * C * 2);
    zone(right, part.width);
  };
  // The buffer is sized for lines of floats, so there is room for three elements too many.
  LineRing ring(buffer, N, (part.width * C + 3) * 2);
  throughRing(rows, tile.edgesY, ring, acrossRow,
              [&](ptrdiff_t j, auto line) { down<N>(lines<N>(line), rows, j, part.width * C, piece.dst.row(j)); });
}

// The side zones go with the first and the last strip.
template <int C, int N, class Word = uint32_t>
[[gnu::noinline]] void inCloseStrips(const Tile& tile, Rect part, const PairedTaps& inner, uint8_t* buffer) {
  const auto weight = [&](ptrdiff_t x, int k) -> Word {
    if constexpr (sizeof(Word) == 2) return -2 * load<int16_t>(inner.pair(x, k) + 2);
    else return load<Word>(inner.pair(x, k));
  };
  const ptrdiff_t width = Close<C, N, Word>::stripWidth(inner.count), step = tile.piece(part).src.step;
  for (ptrdiff_t x = 0, left = part.x; x < inner.count; x += width) {
    const ptrdiff_t right = x + width < inner.count ? tile.interior().x + x + width : part.x + part.width;
    const Close<C, N, Word> strip(inner, x, std::min(width, inner.count - x), weight);
    acrossAndDown<C, N>(tile, {left, part.y, right - left, part.height}, buffer,
                        [&](const uint8_t* row, uint8_t* line) {
      strip.prefetch(row + 2 * step);
      if constexpr (sizeof(Word) == 2) acrossClose<C>(row, strip, line);
      else acrossClose<C, N>(row, strip, line);
    });
    left = right;
  }
}

}  // namespace

template <int C, int N>
void resizeInFixedPoint(const Tile& tile, Rect part, uint8_t* buffer) {
  const PairedTaps inner = columnsOf(tile, tile.interior());
  if constexpr (N == 2)
    if (Close<C, N, uint16_t>::suit(inner, tile.piece(part).rows))
      return inCloseStrips<C, N, uint16_t>(tile, part, inner, buffer);
  if constexpr (Close<C, N>::possible)
    if (Close<C, N>::suit(inner, tile.piece(part).rows)) return inCloseStrips<C, N>(tile, part, inner, buffer);
  acrossAndDown<C, N>(tile, part, buffer, [&](const uint8_t* row, uint8_t* line) {
    if constexpr (C > 1) acrossPixels<C, N>(row, inner, line);
    else if (inner.count >= 4) acrossApart<N>(row, inner, line);
    else acrossByTap<C, N>(row, inner, SourceEdges{}, line);
  });
}

#define KUVI_FIXED_POINT(N) \
  template void resizeInFixedPoint<1, N>(const Tile&, Rect, uint8_t*); \
  template void resizeInFixedPoint<3, N>(const Tile&, Rect, uint8_t*); \
  template void resizeInFixedPoint<4, N>(const Tile&, Rect, uint8_t*);
KUVI_FIXED_POINT(2)
KUVI_FIXED_POINT(4)
KUVI_FIXED_POINT(6)
#undef KUVI_FIXED_POINT

}  // namespace kuvi::resize
