// The passes in floats, for 2, 4 and 6 taps: across a source row into a line of the ring, and down the ring's lines
// into a destination row. Two taps are blended by one fraction; more have a weight each, and an order from orders.h.
#pragma once

#include "interpolation/floats.h"
#include "interpolation/orders.h"
#include "interpolation/ring.h"

namespace kuvi {

template <class V, class Fraction>
V blend(V a, V b, Fraction f) {
  return a + (b - a) * f;
}

// Lane by lane.
template <auto Sum, int N, int WeightCount>
f32x4 weighted(const PerTap<N>& taps, const PerTap<WeightCount>& weights) {
  if constexpr (N == 2) return blend(taps[0], taps[1], weights[0]);
  else return Sum(taps * weights);
}

// The weights of one position, each in all lanes.
template <int N>
class Weights {
 public:
  static constexpr int count = N == 2 ? 1 : N;
  static constexpr ptrdiff_t bytes = count * sizeof(float);

  explicit Weights(const uint8_t* p) {
    if constexpr (N == 2) {
      w[0] = splat<f32x4>(load<float>(p));
    } else {
      const f32x4 head = load<f32x4>(p), tail = load<f32x4>(p + bytes - 16);
      w[0] = inAllLanes<0>(head);
      w[1] = inAllLanes<1>(head);
      w[2] = inAllLanes<2>(head);
      w[3] = inAllLanes<3>(head);
      w[N - 2] = inAllLanes<2>(tail);
      w[N - 1] = inAllLanes<3>(tail);
    }
  }

  template <auto Sum>
  f32x4 apply(const PerTap<N>& taps) const {
    return weighted<Sum>(taps, w);
  }

 private:
  PerTap<count> w;
};

// --- Across.

// Pixel by pixel and tap by tap, wherever the taps lie: for zones, and for the last columns of one channel.
template <class T, int C, int N, auto Sum>
void acrossByTap(const uint8_t* row, Taps columns, SourceEdges edges, uint8_t* line) {
  constexpr ptrdiff_t pixelBytes = C * sizeof(T);
  for (ptrdiff_t x = 0; x < columns.count; ++x) {
    const ptrdiff_t first = columns.firstTap(x, N);
    PerTap<N> taps;
    for (int k = 0; k < N; ++k) taps[k] = loadFloats<T, C>(row + edges(first + k) * pixelBytes);
    storeBytes<4 * C>(line + x * 4 * C, Weights<N>(columns.weightsOf(x)).template apply<Sum>(taps));
  }
}

// One channel: the columns that are left over from the fours.
template <class T, int N>
void acrossLastColumns(const uint8_t* row, const Taps& columns, uint8_t* line) {
  const ptrdiff_t rest = columns.count % 4, whole = columns.count - rest;
  acrossByTap<T, 1, N, lastColumnsAcross<N>>(row, columns.part(whole, rest), SourceEdges{}, line + whole * 4);
}

// One channel: the lanes are the four columns from x on.
template <class T, int N>
f32x4 fourColumns(const uint8_t* row, const Taps& columns, ptrdiff_t x) {
  constexpr ptrdiff_t elementBytes = sizeof(T);
  const auto taps = [&](int i) { return row + columns.firstTap(x + i, N) * elementBytes; };
  const auto weights = [&](int i) { return columns.weights + (x + i) * Weights<N>::bytes; };
  if constexpr (N == 2) {
    const auto pairs = gatherPairs<T>(taps);
    return blend(pairs[0], pairs[1], load<f32x4>(weights(0)));
  } else {
    // The products of the four taps from `tap` on: column by column, and then turned.
    const auto fourProducts = [&](int tap) {
      Wide<f32x4, 4> perColumn;
      for (int i = 0; i < 4; ++i)
        perColumn[i] = loadFloats<T, 4>(taps(i) + tap * elementBytes) * load<f32x4>(weights(i) + tap * 4);
      return transposeWords(perColumn);
    };
    const auto head = fourProducts(0), tail = fourProducts(N - 4);
    PerTap<N> products;
    for (int k = 0; k < N; ++k) products[k] = k < 4 ? head[k] : tail[k + 4 - N];
    return interiorAcross<1>(products);
  }
}

// Several channels: the lanes are those of column x. Lanes without a channel hold something of the neighbour.
template <class T, int C, int N, auto Sum>
f32x4 oneColumn(const uint8_t* row, const Taps& columns, ptrdiff_t x) {
  constexpr ptrdiff_t pixelBytes = C * sizeof(T);
  const uint8_t* const first = row + columns.firstTap(x, N) * pixelBytes;
  PerTap<N> taps;
  for (int k = 0; k < N - 1; ++k) taps[k] = loadFloats<T, 4>(first + k * pixelBytes);
  taps[N - 1] = loadLastPixel<T, C>(first + (N - 1) * pixelBytes);
  return Weights<N>(columns.weights + x * Weights<N>::bytes).template apply<Sum>(taps);
}

// Straight from the source's elements.
template <class T, int C, int N>
[[gnu::noinline, gnu::flatten]] void acrossElements(const uint8_t* row, Taps columns, uint8_t* line) {
  if constexpr (C == 1) {
    for (ptrdiff_t x = 0; x + 4 <= columns.count; x += 4) store(line + x * 4, fourColumns<T, N>(row, columns, x));
    acrossLastColumns<T, N>(row, columns, line);
  } else {
    const auto column = [&](ptrdiff_t x) { return oneColumn<T, C, N, interiorAcross<C, N>>(row, columns, x); };
    const ptrdiff_t last = columns.count - 1;
#pragma GCC unroll 2
    for (ptrdiff_t x = 0; x < last; ++x) store(line + x * 4 * C, column(x));
    storeBytes<4 * C>(line + last * 4 * C, column(last));
  }
}

// Where integers are taps of several columns each, they are turned into floats once, `batch` columns at a time. Calls
// pass(element, row, part, line) for each batch, where `element` is a float or a T, whichever `row` holds. Out of
// line, so that its floats never lie on the stack beneath a strip of close taps.
constexpr ptrdiff_t mostConverted = 4096;

template <class T, int C, class Pass>
[[gnu::noinline]] void convertedInBatches(const uint8_t* row, Taps columns, ptrdiff_t taps, ptrdiff_t batch,
                                          uint8_t* line, Pass pass) {
  alignas(16) uint8_t converted[mostConverted * sizeof(float)];
  for (ptrdiff_t x = 0; x < columns.count; x += batch) {
    Taps part = columns.part(x, std::min(batch, columns.count - x));
    const ptrdiff_t oneEnd = part.firstTap(0, taps), otherEnd = part.firstTap(part.count - 1, taps);
    const ptrdiff_t first = std::min(oneEnd, otherEnd), n = (std::abs(otherEnd - oneEnd) + taps) * C;
    const bool usedTwice = 2 * n <= part.count * C * taps;
    if (usedTwice && n >= 16 && n <= mostConverted) {
      convertElements<T>(row + first * C * ptrdiff_t{sizeof(T)}, n, converted);
      part.origin += first;
      pass(float{}, converted, part, line + x * 4 * C);
    } else {
      pass(T{}, row, part, line + x * 4 * C);
    }
  }
}

// The interior's pass. The positions' weights lie end to end.
template <class T, int C, int N>
void across(const uint8_t* row, Taps columns, uint8_t* line) {
  if constexpr (std::is_same_v<T, float>) acrossElements<T, C, N>(row, columns, line);
  else
    convertedInBatches<T, C>(row, columns, N, 512 / C / 4 * 4, line,
                             []<class E>(E, auto... arguments) { acrossElements<E, C, N>(arguments...); });
}

// --- Down: n elements of a destination row, whatever their channels.

template <class T, int N, auto Sum>
[[gnu::noinline]] void down(Lines<N> lines, const uint8_t* rowWeights, ptrdiff_t n, uint8_t* dst) {
  const Weights<N> weights(rowWeights);
  writeElements<T>(n, dst, [&](ptrdiff_t i) {
    PerTap<N> taps;
    for (int k = 0; k < N; ++k) taps[k] = load<f32x4>(lines[k] + i * 4);
    return weights.template apply<Sum>(taps);
  });
}

}  // namespace kuvi
