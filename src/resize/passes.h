// The passes in floats, for 2, 4 and 6 taps: across a source row into a line of the ring, and down the ring's lines
// into a destination row. Two taps are blended by one fraction; more have a weight each, and an order from orders.h.
#pragma once

#include "resize/floats.h"
#include "resize/orders.h"
#include "resize/ring.h"

namespace kuvi::resize {

template <class V, class Fraction>
V blend(V a, V b, Fraction f) {
  return a + (b - a) * f;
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
    if constexpr (N == 2) return blend(taps[0], taps[1], w[0]);
    else return Sum(taps * w);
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

// One channel: the lanes are the four columns from x on.
template <class T, int N>
[[gnu::always_inline]] inline f32x4 fourColumns(const uint8_t* row, const Taps& columns, ptrdiff_t x) {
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
[[gnu::always_inline]] inline f32x4 oneColumn(const uint8_t* row, const Taps& columns, ptrdiff_t x) {
  constexpr ptrdiff_t pixelBytes = C * sizeof(T);
  const uint8_t* const first = row + columns.firstTap(x, N) * pixelBytes;
  PerTap<N> taps;
  for (int k = 0; k < N - 1; ++k) taps[k] = loadFloats<T, 4>(first + k * pixelBytes);
  // The last tap may have no neighbour behind it: its load ends with it.
  const f32x4 last = loadFloats<T, 4>(first + N * pixelBytes - 4 * sizeof(T));
  taps[N - 1] = __builtin_shufflevector(last, last, 4 - C, (5 - C) % 4, (6 - C) % 4, (7 - C) % 4);
  return Weights<N>(columns.weights + x * Weights<N>::bytes).template apply<Sum>(taps);
}

// Straight from the source's elements.
template <class T, int C, int N>
[[gnu::noinline]] void acrossElements(const uint8_t* row, Taps columns, uint8_t* line) {
  if constexpr (C == 1) {
    const ptrdiff_t rest = columns.count % 4, whole = columns.count - rest;
    for (ptrdiff_t x = 0; x < whole; x += 4) store(line + x * 4, fourColumns<T, N>(row, columns, x));
    acrossByTap<T, 1, N, lastColumnsAcross<N>>(row, columns.part(whole, rest), SourceEdges{}, line + whole * 4);
  } else {
    const auto column = [&](ptrdiff_t x) { return oneColumn<T, C, N, interiorAcross<C, N>>(row, columns, x); };
    const ptrdiff_t last = columns.count - 1;
#pragma GCC unroll 2
    for (ptrdiff_t x = 0; x < last; ++x) store(line + x * 4 * C, column(x));
    storeBytes<4 * C>(line + last * 4 * C, column(last));
  }
}

// The interior's pass. The positions' weights lie end to end. Where integers are taps of several columns each, they are
// turned into floats once, a batch of columns at a time.
template <class T, int C, int N>
void across(const uint8_t* row, Taps columns, uint8_t* line) {
  if constexpr (std::is_same_v<T, float>) {
    acrossElements<T, C, N>(row, columns, line);
  } else {
    constexpr ptrdiff_t batch = 512 / C / 4 * 4, room = 2048;
    alignas(16) uint8_t converted[room * sizeof(float)];
    for (ptrdiff_t x = 0; x < columns.count; x += batch) {
      Taps part = columns.part(x, std::min(batch, columns.count - x));
      const ptrdiff_t oneEnd = part.firstTap(0, N), otherEnd = part.firstTap(part.count - 1, N);
      const ptrdiff_t first = std::min(oneEnd, otherEnd), n = (std::abs(otherEnd - oneEnd) + N) * C;
      const bool usedTwice = 2 * n <= part.count * C * N;
      if (usedTwice && n >= 16 && n <= room) {
        convertElements<T>(row + first * C * ptrdiff_t{sizeof(T)}, n, converted);
        part.origin += first;
        acrossElements<float, C, N>(converted, part, line + x * 4 * C);
      } else {
        acrossElements<T, C, N>(row, part, line + x * 4 * C);
      }
    }
  }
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

}  // namespace kuvi::resize
