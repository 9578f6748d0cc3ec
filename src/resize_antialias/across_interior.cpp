// The pass across the interior, in floats. Up to six taps it is that of the plain resize. From eight taps on, a
// register holds neighbouring elements of the source, and each layout adds them in the order that suits it.
#include "interpolation/passes.h"
#include "resize_antialias/passes.h"

namespace kuvi::resize::antialias {
namespace {

// The taps of one column: elements of type T, counted from the first tap's first, and a weight for each pixel.
template <class T>
struct Window {
  const uint8_t *source, *weights;

  f32x4 fourElements(ptrdiff_t i) const { return loadFloats<T, 4>(source + i * sizeof(T)); }
  f32x4 fourWeights(ptrdiff_t k) const { return load<f32x4>(weights + k * sizeof(float)); }
};

template <int... Lanes>
f32x4 pick(f32x4 v) {
  const i32x4 bits = as<i32x4>(v);  // the integers' shuffle leaves its operand as it is
  return as<f32x4>(__builtin_shufflevector(bits, bits, Lanes...));
}

// One channel, four columns at once. Each has four sums by k mod 4, which eight taps enter as the pairs (k, k + 4); its
// result is (0 + 2) + (1 + 3).
template <class T>
[[gnu::always_inline]] inline f32x4 sumsOfOneChannel(const std::array<Window<T>, 4>& columns, ptrdiff_t taps) {
  const auto products = [&](ptrdiff_t k) {
    Wide<f32x4, 4> p;
    for (int i = 0; i < 4; ++i) p[i] = columns[i].fourElements(k) * columns[i].fourWeights(k);
    return p;
  };
  Wide<f32x4, 4> s = products(0) + products(4);
  ptrdiff_t k = 8;
  for (; k + 8 <= taps; k += 8) s = s + (products(k) + products(k + 4));
  if (taps & 4) s = s + products(k);
  if (taps & 2) {
    // The last two taps are the upper half of the last four, and go to the sums 0 and 1.
    const auto addLastTwo = [](f32x4 sums, f32x4 p) {
      return __builtin_shufflevector(sums + pick<2, 3, 2, 3>(p), sums, 0, 1, 6, 7);
    };
    s = eachRegister(addLastTwo, s, products(taps - 4));
  }
  const auto halved = [](f32x4 a, f32x4 b) {
    return __builtin_shufflevector(a, b, 0, 1, 4, 5) + __builtin_shufflevector(a, b, 2, 3, 6, 7);
  };
  const f32x4 left = halved(s[0], s[1]), right = halved(s[2], s[3]);
  return __builtin_shufflevector(left, right, 0, 2, 4, 6) + __builtin_shufflevector(left, right, 1, 3, 5, 7);
}

// Three channels: four sums by k mod 4, and then (0 + 2) + (1 + 3). Four pixels fill three registers, as do the sums.
template <class T>
[[gnu::always_inline]] inline f32x4 foursOfThreeChannels(Window<T> column, ptrdiff_t taps) {
  f32x4 a{}, b{}, c{};
  for (ptrdiff_t k = 0; k + 4 <= taps; k += 4) {
    const f32x4 w = column.fourWeights(k);
    a += column.fourElements(3 * k) * pick<0, 0, 0, 1>(w);
    b += column.fourElements(3 * k + 4) * pick<1, 1, 2, 2>(w);
    c += column.fourElements(3 * k + 8) * pick<2, 3, 3, 3>(w);
  }
  const f32x4 sum1 = __builtin_shufflevector(a, b, 3, 4, 5, 6), sum2 = __builtin_shufflevector(b, c, 2, 3, 4, 5);
  return (a + sum2) + (sum1 + pick<1, 2, 3, 3>(c));
}

// Four channels: one sum of the first pairs of all fours, and one of the second pairs.
template <class T>
[[gnu::always_inline]] inline f32x4 foursOfFourChannels(Window<T> column, ptrdiff_t taps) {
  f32x4 first{}, second{};
  for (ptrdiff_t k = 0; k + 4 <= taps; k += 4) {
    const f32x4 w = column.fourWeights(k);
    first += column.fourElements(4 * k) * inAllLanes<0>(w) + column.fourElements(4 * k + 4) * inAllLanes<1>(w);
    second += column.fourElements(4 * k + 8) * inAllLanes<2>(w) + column.fourElements(4 * k + 12) * inAllLanes<3>(w);
  }
  return first + second;
}

// Two taps that are left over from the fours are added singly.
template <class T, int C>
[[gnu::always_inline]] inline f32x4 sumOfChannels(Window<T> column, ptrdiff_t taps) {
  const f32x4 sum = C == 3 ? foursOfThreeChannels(column, taps) : foursOfFourChannels(column, taps);
  if (taps % 4 == 0) return sum;
  const f32x4 w = column.fourWeights(taps - 4), last = loadLastPixel<T, C>(column.source + (taps - 1) * C * sizeof(T));
  return sum + column.fourElements((taps - 2) * C) * inAllLanes<2>(w) + last * inAllLanes<3>(w);
}

template <class T, int C>
[[gnu::always_inline]] inline void sumColumns(const uint8_t* row, Taps columns, ptrdiff_t taps, uint8_t* line) {
  const auto window = [&](ptrdiff_t x) {
    return Window<T>{row + columns.firstTap(x, taps) * C * ptrdiff_t{sizeof(T)}, columns.weightsOf(x)};
  };
  if constexpr (C == 1) {
    ptrdiff_t x = 0;
    for (; x + 4 <= columns.count; x += 4)
      store(line + 4 * x, sumsOfOneChannel<T>({window(x), window(x + 1), window(x + 2), window(x + 3)}, taps));
    if (x == columns.count) return;
    // One to three columns are left. The last one fills the spare lanes, which go into the line's padding.
    const ptrdiff_t last = columns.count - 1;
    const Window<T> second = window(std::min(x + 1, last));
    store(line + 4 * x, sumsOfOneChannel<T>({window(x), second, window(last), window(last)}, taps));
  } else {
    for (ptrdiff_t x = 0; x < columns.count; ++x)
      storeBytes<4 * C>(line + 4 * C * x, sumOfChannels<T, C>(window(x), taps));
  }
}

// Straight from the source's elements. The commonest numbers of taps are too small to pay for a loop.
template <class T, int C>
[[gnu::noinline]] void manyTapsOfElements(const uint8_t* row, Taps columns, ptrdiff_t taps, uint8_t* line) {
  if (taps == 8) sumColumns<T, C>(row, columns, 8, line);
  else if (taps == 16) sumColumns<T, C>(row, columns, 16, line);
  else sumColumns<T, C>(row, columns, taps, line);
}

// Integers that are taps of three columns or more are turned into floats once, for as many columns at a time as there
// is room for. The linear filter uses each only twice.
template <class T, int C>
void manyTaps(const uint8_t* row, const Columns& columns, uint8_t* line) {
  const ptrdiff_t taps = columns.taps, batch = (mostConverted / C - taps) / columns.stride / 4 * 4;
  const auto pass = [taps]<class E>(E, const uint8_t* elements, Taps part, uint8_t* sums) {
    manyTapsOfElements<E, C>(elements, part, taps, sums);
  };
  if (std::is_same_v<T, float> || taps < 3 * columns.stride || batch < 4) pass(T{}, row, columns, line);
  else convertedInBatches<T, C>(row, columns, taps, batch, line, pass);
}

// As in the plain resize: two taps are blended by the second weight.
template <class T, int C, int N>
void fewTaps(const uint8_t* row, const Columns& columns, uint8_t* line) {
  if constexpr (N == 2) across<T, C, 2>(row, Taps(columns.indices, columns.fractions, 4, columns.count), line);
  else across<T, C, N>(row, columns, line);
}

}  // namespace

template <class T, int C>
Across acrossInterior(ptrdiff_t taps) {
  switch (taps) {
    case 2: return fewTaps<T, C, 2>;
    case 4: return fewTaps<T, C, 4>;
    case 6: return fewTaps<T, C, 6>;
    default: return manyTaps<T, C>;
  }
}

#define KUVI_ACROSS(T)                             \
  template Across acrossInterior<T, 1>(ptrdiff_t); \
  template Across acrossInterior<T, 3>(ptrdiff_t); \
  template Across acrossInterior<T, 4>(ptrdiff_t);
KUVI_ACROSS(px_8u)
KUVI_ACROSS(px_16u)
KUVI_ACROSS(px_16s)
KUVI_ACROSS(px_32f)
#undef KUVI_ACROSS

}  // namespace kuvi::resize::antialias
