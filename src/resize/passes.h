// The passes in floats, for 2, 4 and 6 taps: across a source row into a line of the ring, and down the ring's lines into
// a destination row. Two taps are blended by one fraction; more have a weight each, and an order from orders.h.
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
    const f32x4 head = loadFirst<std::min(count, 4)>(p);
    for (int k = 0; k < count; ++k) w[k] = splat<f32x4>(k < 4 ? head[k] : load<float>(p + 4 * k));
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
    Wide<u8x16, 4> perColumn;
    for (int i = 0; i < 4; ++i) perColumn[i] = as<u8x16>(loadFloats<T, 4>(taps(i)) * load<f32x4>(weights(i)));
    const auto firstFour = transposeWords(perColumn);
    PerTap<N> products;
    for (int k = 0; k < 4; ++k) products[k] = as<f32x4>(firstFour[k]);
    if constexpr (N == 6) {
      const auto lastTwo = gatherPairs<T>([&](int i) { return taps(i) + 4 * elementBytes; }) *
                           gatherPairs<float>([&](int i) { return weights(i) + 4 * sizeof(float); });
      products[4] = lastTwo[0];
      products[5] = lastTwo[1];
    }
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

// The interior's pass. The positions' weights lie end to end.
template <class T, int C, int N>
[[gnu::noinline]] void across(const uint8_t* row, Taps columns, uint8_t* line) {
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
