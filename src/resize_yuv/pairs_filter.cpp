// Filters of 2, 4 and 6 taps on 4:2:2, across and then down. The lanes of a register are the four bytes of a
// destination pair, each with taps and weights of its own.
#include "frame/float_control.h"
#include "interpolation/cubic_kernels.h"
#include "interpolation/passes.h"
#include "interpolation/weights.h"
#include "resize_yuv/pairs.h"

namespace kuvi::resize {
namespace {

// The taps of one destination position.
template <int N>
struct Window {
  // Can be negative or run past the end; it goes through SourceEdges before a read unless the
  // window is known to lie inside.
  ptrdiff_t first;
  std::array<float, Weights<N>::count> weights;

  // Half of the taps lie at or before index(d), half behind it: with index 5, four taps are 4 to 7
  // and six are 3 to 8. At a scale of 2 from ofCentres, position 0 falls on 0.5, so four taps
  // begin at -1 with a fraction of 0.5.
  Window(kuviInterpolation interpolation, const Mapping& mapping, ptrdiff_t d) {
    // Lanczos goes no further before the source than the window of position -1.
    first = (N == 6 ? std::max<ptrdiff_t>(mapping.index(d), -1) : mapping.index(d)) - N / 2 + 1;
    if constexpr (N == 2) weights = {mapping.fraction(d)};
    else if constexpr (N == 4) weights = cubicWeights(interpolation, mapping.fraction(d));
    else weights = lanczosWeights<3>(mapping.fraction(d));
  }
};

// --- Across.

// The first taps of a destination pair, in pixels and in pairs.
struct FirstTaps {
  ptrdiff_t evenLuma, oddLuma, chroma;
};

// Where they lie, two taps of all four lanes from three loads.
template <int N>
[[gnu::always_inline]] inline PerTap<N> loadTaps(const uint8_t* row, FirstTaps first) {
  PerTap<N> taps;
  for (int k = 0; k < N; k += 2) {
    // Each luma load brings pixels k and k + 1 of one window, the high half pairs k and k + 1 of
    // the chroma. So bytes 0 and 4 are the luma of tap k, 9 and 11 its chroma; 2, 6, 13 and 15
    // belong to tap k + 1. The loads end with the last tap's own pixel or pair, so a window that
    // lies inside never reads beyond the row.
    const u32x4 luma{load<uint32_t>(row + 2 * (first.evenLuma + k)), load<uint32_t>(row + 2 * (first.oddLuma + k))};
    const u8x16 bytes = (u8x16)_mm_loadh_pi((__m128)luma, reinterpret_cast<const __m64*>(row + 4 * (first.chroma + k)));
    const auto both = rearrange<2>(bytes, [](int byte) {
      constexpr int from[2][4] = {{0, 9, 4, 11}, {2, 13, 6, 15}};
      return byte % 4 == 0 ? from[byte / 16][byte / 4 % 4] : -1;
    });
    taps[k] = toFloat(as<i32x4>(both[0]));
    taps[k + 1] = toFloat(as<i32x4>(both[1]));
  }
  return taps;
}

template <int N>
PerTap<N> loadTapsAtEdge(const uint8_t* row, FirstTaps first, SourceEdges luma, SourceEdges chroma) {
  PerTap<N> taps;
  for (int k = 0; k < N; ++k) {
    // Luma and chroma are bounded separately: a row of 5 pixels has a luma pixel 4, but no
    // complete pair after pair 1.
    const uint8_t* const pair = row + 4 * chroma(first.chroma + k);
    taps[k] = toFloat(i32x4{row[2 * luma(first.evenLuma + k)], pair[1], row[2 * luma(first.oddLuma + k)], pair[3]});
  }
  return taps;
}

template <int N>
f32x4 sumAcross(const PerTap<N>& p) {
  // The result of a float sum depends on the order of addition, so this grouping must stay as it
  // is.
  if constexpr (N == 6) return ((p[0] + p[1]) + p[4]) + ((p[2] + p[3]) + p[5]);
  else return inPairs(p);
}

// Bounds the stack tables: 320, 128 or 85 pairs for 2, 4 or 6 taps, so the lines in filterStrip
// take 10240, 8192 or 8160 bytes.
template <int N>
constexpr ptrdiff_t stripPairs = N == 2 ? 320 : 512 / N;

// The taps and weights of a strip's pairs.
template <int N>
class Columns {
 public:
  Columns(const PairResize& strip, kuviInterpolation interpolation)
      : luma(strip.lumaEdges()), chroma(strip.chromaEdges()), count(strip.tile.width) {
    const NearestScope scope;
    for (ptrdiff_t x = 0; x < count; ++x) {
      const ptrdiff_t pair = strip.tile.x + x;
      // Pair p holds pixels 2p and 2p + 1, each with a window of its own; the two chroma bytes
      // share one, hence its weights in lanes 1 and 3.
      const Window<N> left(interpolation, strip.luma, 2 * pair), right(interpolation, strip.luma, 2 * pair + 1);
      const Window<N> both(interpolation, strip.chroma, pair);
      first[x] = {left.first, right.first, both.first};
      for (int k = 0; k < Weights<N>::count; ++k)
        weights[x][k] = f32x4{left.weights[k], both.weights[k], right.weights[k], both.weights[k]};
    }
    // Taps move right with x, so the columns that lie inside form one run. If there is none,
    // insideBegin stops at count and across() treats the whole strip as edge.
    insideEnd = count;
    while (insideBegin < insideEnd && !liesInside(first[insideBegin])) ++insideBegin;
    while (insideBegin < insideEnd && !liesInside(first[insideEnd - 1])) --insideEnd;
  }

  // Leaves four unrounded floats, 16 bytes, per pair; rounding waits for the pass down.
  [[gnu::noinline]] void across(const uint8_t* row, uint8_t* __restrict line) const {
    const auto atEdge = [&](ptrdiff_t x) {
      store(line + 16 * x, sum(x, loadTapsAtEdge<N>(row, first[x], luma, chroma)));
    };
    for (ptrdiff_t x = 0; x < insideBegin; ++x) atEdge(x);
#pragma GCC unroll 2
    for (ptrdiff_t x = insideBegin; x < insideEnd; ++x) store(line + 16 * x, sum(x, loadTaps<N>(row, first[x])));
    for (ptrdiff_t x = insideEnd; x < count; ++x) atEdge(x);
  }

 private:
  bool liesInside(FirstTaps taps) const {
    const auto inside = [](SourceEdges edges, ptrdiff_t tap) {
      return edges(tap) == tap && edges(tap + N - 1) == tap + N - 1;
    };
    return inside(luma, taps.evenLuma) && inside(luma, taps.oddLuma) && inside(chroma, taps.chroma);
  }

  f32x4 sum(ptrdiff_t x, const PerTap<N>& taps) const { return weighted<sumAcross<N>>(taps, weights[x]); }

  const SourceEdges luma, chroma;
  const ptrdiff_t count;
  ptrdiff_t insideBegin = 0, insideEnd;
  FirstTaps first[stripPairs<N>];
  PerTap<Weights<N>::count> weights[stripPairs<N>];
};

// --- Down.

// One destination row of a strip, written from left to right in runs of pairs.
template <int N>
class Row {
 public:
  // Keeps a pointer into `window`, which must outlive the row.
  Row(Lines<N> taps, const Window<N>& window, Rect tile, uint8_t* row)
      : lines(taps),
        weights(reinterpret_cast<const uint8_t*>(window.weights.data())),
        dst(row),
        next(tile.x),
        end(tile.x + tile.width) {}

  template <auto Sum>
  void roundedUpTo(ptrdiff_t limit) {
    const ptrdiff_t pairs = pairsUpTo(limit);
    if (pairs > 0) down<px_8u, N, Sum>(lines, weights, 4 * pairs, dst);
    advance(pairs);
  }

  // A little more than a half is added, in doubles, and the sum truncated.
  void halvesUpTo(ptrdiff_t limit) {
    for (ptrdiff_t pairs = pairsUpTo(limit); pairs > 0; --pairs, advance(1)) {
      PerTap<N> taps;
      for (int k = 0; k < N; ++k) taps[k] = load<f32x4>(lines[k]);
      // Doubles keep the small excess that floats would lose, being about 0.0000076 apart near
      // 100. A sum of 2.5 becomes 3.0000001 and then 3; 2.4 becomes 2.
      const Wide<f64x2, 2> sums = widen(Weights<N>(weights).template apply<oneByOne<N>>(taps));
      const Wide<i32x4, 4> whole{{truncate(sums[0] + 0.5000001, sums[1] + 0.5000001)}};
      storeBytes<4>(dst, saturated<px_8u>(whole));
    }
  }

 private:
  // Limits count in pairs of the whole destination. One that is already passed gives 0, and one
  // behind the strip stops at its end.
  ptrdiff_t pairsUpTo(ptrdiff_t limit) const { return std::clamp(limit, next, end) - next; }
  void advance(ptrdiff_t pairs) {
    for (const uint8_t*& line : lines) line += 16 * pairs;
    dst += 4 * pairs;
    next += pairs;
  }

  Lines<N> lines;
  const uint8_t* const weights;
  uint8_t* dst;
  ptrdiff_t next;
  const ptrdiff_t end;
};

template <int N>
void filterStrip(const PairResize& strip, kuviInterpolation interpolation, Rect interior) {
  const Columns<N> columns(strip, interpolation);
  alignas(16) uint8_t memory[N * stripPairs<N> * 16];
  LineRing ring(memory, N, 16 * strip.tile.width);
  const SourceEdges edges = strip.rowEdges();
  const ptrdiff_t right = interior.x + interior.width;
  const auto windowOf = [&](ptrdiff_t y) {
    const NearestScope scope;
    return Window<N>(interpolation, strip.rows, y);
  };

  for (ptrdiff_t y = strip.tile.y; y < strip.tile.y + strip.tile.height; ++y) {
    const Window<N> window = windowOf(y);
    // Rows are bounded before the ring sees them. With four taps from row -1 and no border in
    // memory, it holds rows 0 to 2, and taps 0 and 1 share the line of row 0.
    ring.hold(edges(window.first), edges(window.first + N - 1),
              [&](ptrdiff_t sourceRow, uint8_t* line) { columns.across(strip.src.row(sourceRow), line); });
    Row<N> row(lines<N>([&](int k) { return ring.line(edges(window.first + k)); }), window, strip.tile,
               strip.dst.row(y - strip.tile.y));
    // Rows that cross the interior are written in runs from left to right; the others go whole to
    // the last call.
    if (!interior.empty() && y >= interior.y && y < interior.y + interior.height) {
      row.halvesUpTo(interior.x);
      // Six taps are added one by one, except in the last pair of an odd number.
      if constexpr (N == 6) row.template roundedUpTo<oneByOne<N>>(right - interior.width % 2);
      // With an interior from 2 that is 5 pairs wide, `right` is 7: six taps add pairs 2 to 5 one
      // by one and leave pair 6 to this call.
      row.template roundedUpTo<inPairs<std::max(N, 4)>>(right);
    }
    row.halvesUpTo(strip.tile.x + strip.tile.width);
  }
}

template <int N>
void filterStrips(const PairResize& job, kuviInterpolation interpolation, Rect interior) {
  job.eachStrip(stripPairs<N>, [&](const PairResize& strip) { filterStrip<N>(strip, interpolation, interior); });
}

}  // namespace

void filterPairs(const PairResize& job, kuviInterpolation interpolation, Rect interior) {
  if (interpolation == kuvInterpLinear) filterStrips<2>(job, interpolation, interior);
  else if (interpolation == kuvInterpLanczos) filterStrips<6>(job, interpolation, interior);
  else filterStrips<4>(job, interpolation, interior);
}

}  // namespace kuvi::resize
