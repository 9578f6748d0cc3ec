// The direct convolution of 32f images. A pass adds up to eight columns of one kernel row to one destination row, and
// each row gets all its passes while it is in the cache. The order of the additions is part of the contract.
//
// -0.0 changes no sum, not even a zero. It stands for a product that is left out, and for a sum that hasn't begun.
#include <array>

#include "filter/convolution/convolution.h"
#include "filter/general/groupings.h"
#include "frame/fill.h"

namespace kuvi::convolution {
namespace {

using general::addGroup;

// --- The orders. add<N>(d, p) is the old value `d` with the products p(0) to p(N - 1) added, of one element or four.

template <int Channels, bool Full, int MostTaps = 8>
struct Order {
  static constexpr int channels = Channels, direction = Full ? -1 : 1, mostTaps = MostTaps;

  // Whether pixel x of a pass over `width` pixels adds up its products first, and the old value last.
  static bool addsOldLast(int, ptrdiff_t x, ptrdiff_t width) { return Channels == 3 && x == width - 1 && width % 2; }
  // Whether tap j of a pass is multiplied by 0.0 where it has no pixel; else it is left out. That shows in the sign of
  // a zero, and with infinite taps. `past` counts the result from the image row's end, and is negative before it.
  static bool meetsZero(int /*j*/, ptrdiff_t /*past*/, int /*channel*/) { return false; }
};

template <int Channels>
struct FullOrder : Order<Channels, true> {
  template <int N>
  static auto add(auto d, auto p) {
    if constexpr (N <= 4) {
      return addGroup<N>(C3(), d, p);
    } else {
      auto fromFifth = p(4);
      for (int j = 5; j < N; ++j) fromFifth = fromFifth + p(j);
      return addGroup<4>(C3(), fromFifth + d, p);
    }
  }
};

struct FullC1 : FullOrder<1> {
  static bool addsOldLast(int taps, ptrdiff_t x, ptrdiff_t width) { return taps == 4 && x >= width; }
  static bool meetsZero(int j, ptrdiff_t past, int) { return past < 0 || (past <= 3 ? j >= 1 : j == 5); }
};

struct FullC3 : FullOrder<3> {
  static bool meetsZero(int j, ptrdiff_t past, int channel) { return past < 0 || (j == past && channel < past % 4); }
};

struct FullC4 : Order<4, true> {
  template <int N>
  static auto add(auto d, auto p) {
    for (int j = 0; j < N; ++j) d = d + p(j);
    return d;
  }
};

struct ValidC3 : Order<3, false> {
  template <int N>
  static auto add(auto d, auto p) {
    return addGroup<N>(C3(), d, p);
  }
};

struct ValidC4 : Order<4, false, 4> {
  template <int N>
  static auto add(auto d, auto p) {
    if constexpr (N == 1) return d + p(0);
    if constexpr (N == 2) return (d + p(1)) + p(0);
    if constexpr (N == 3) return (p(1) + p(0)) + (p(2) + d);
    if constexpr (N == 4) return ((p(2) + p(1)) + p(0)) + (p(3) + d);
  }
};

// --- One pass. Product j of pixel x is src[x + direction * j] * taps[-direction * j].

struct Pass {
  const uint8_t *src, *taps;
  uint8_t* dst;
  ptrdiff_t width;  // of the image in the full shape, of the destination in the valid one
};

template <class O>
float tapOf(const Pass& pass, int j, int channel) {
  return load<float>(pass.taps + 4 * (channel - O::direction * j * O::channels));
}

// Elements one by one, with the rules for the ends of a row.
template <class O, int N>
[[gnu::flatten]] void addToElements(const Pass pass, ptrdiff_t begin, ptrdiff_t end) {
  for (ptrdiff_t i = begin; i < end; ++i) {
    const ptrdiff_t x = i / O::channels;
    const int channel = static_cast<int>(i % O::channels);
    const auto product = [&](int j) {
      const float tap = tapOf<O>(pass, j, channel);
      if (O::direction > 0 || (j <= x && x - j < pass.width))
        return tap * load<float>(pass.src + 4 * (i + O::direction * j * O::channels));
      return N < 8 && O::meetsZero(j, x - pass.width, channel) ? tap * 0.0f : -0.0f;
    };
    const float old = load<float>(pass.dst + 4 * i);
    const bool oldLast = O::addsOldLast(N, x, pass.width);
    const float sum = O::template add<N>(oldLast ? -0.0f : old, product);
    store(pass.dst + 4 * i, oldLast ? sum + old : sum);
  }
}

// Three channels lie in a register in three ways, or phases. Each has a walk of its own, so that its taps stay in
// registers.
template <class O>
constexpr int phasesOf = O::channels == 3 ? 3 : 1;

// The registers of one phase, among the ordinary elements from `begin`, which is the first of a pixel, to `end`.
template <class O, int N>
[[gnu::flatten]] void addToRegisters(const Pass pass, int phase, ptrdiff_t begin, ptrdiff_t end) {
  constexpr int C = O::channels, stride = 4 * phasesOf<O>, turn = 4;
  f32x4 taps[N];
  for (int j = 0; j < N; ++j) {
    const auto lane = [&](int k) { return tapOf<O>(pass, j, (4 * phase + k) % C); };
    taps[j] = f32x4{lane(0), lane(1), lane(2), lane(3)};
  }
  const auto sumAt = [&](ptrdiff_t i) {
    const auto product = [&](int j) { return load<f32x4>(pass.src + 4 * (i + O::direction * j * C)) * taps[j]; };
    return O::template add<N>(load<f32x4>(pass.dst + 4 * i), product);
  };
  // With the stores held back, neighbouring sums share their loads.
  ptrdiff_t i = begin + 4 * phase;
  for (; i + (turn - 1) * stride < end; i += turn * stride) {
    const f32x4 sums[turn] = {sumAt(i), sumAt(i + stride), sumAt(i + 2 * stride), sumAt(i + 3 * stride)};
    for (int k = 0; k < turn; ++k) store(pass.dst + 4 * (i + k * stride), sums[k]);
  }
  for (; i < end; i += stride) store(pass.dst + 4 * i, sumAt(i));
}

template <class O, int N>
void runPass(const Pass& pass) {
  constexpr int C = O::channels, overhang = O::direction < 0 ? N - 1 : 0;
  const ptrdiff_t ordinary = pass.width - O::addsOldLast(N, pass.width - 1, pass.width);
  const ptrdiff_t begin = overhang * C, end = begin + (ordinary * C - begin) / 4 * 4;
  addToElements<O, N>(pass, 0, begin);
  for (int phase = 0; phase < phasesOf<O>; ++phase) addToRegisters<O, N>(pass, phase, begin, end);
  addToElements<O, N>(pass, end, (pass.width + overhang) * C);
}

// Entry n - 1 is the pass of n taps.
template <class O>
constexpr auto passes = []<int... n>(std::integer_sequence<int, n...>) {
  return std::array{&runPass<O, n + 1>...};
}(std::make_integer_sequence<int, O::mostTaps>());

// Adds the products `begin` to `end` - 1 of window row i to destination row y.
template <class O>
void addProducts(const Convolution& call, ptrdiff_t y, ptrdiff_t i, ptrdiff_t begin, ptrdiff_t end) {
  constexpr ptrdiff_t pixel = 4 * O::channels;
  const uint8_t* const src = call.image.row(call.imageRow(y, i));
  for (ptrdiff_t j = begin; j < end; j += O::mostTaps) {
    const uint8_t* const taps = call.taps(i) + call.tapColumn(j) * pixel;
    const Pass pass = call.full ? Pass{src, taps, call.dst.row(y) + j * pixel, call.image.size.width}
                                : Pass{src + j * pixel, taps, call.dst.row(y), call.dstSize.width};
    passes<O>[std::min<ptrdiff_t>(O::mostTaps, end - j) - 1](pass);
  }
}

// --- One destination row.

// One and three channels: first the blocks of eight columns of all window rows, then the other columns of all rows.
// What the first pass of the image's first row reaches, and every valid result, begins with its products, not with 0.
template <class O>
void convolveRowByBlocks(const Convolution& call, ptrdiff_t y) {
  constexpr ptrdiff_t pixel = 4 * O::channels;
  const ptrdiff_t width = call.kernel.size.width, blocks = width / 8 * 8;
  const ptrdiff_t first = call.firstWindowRow(y), end = call.endWindowRow(y);
  ptrdiff_t unbegun = call.dstSize.width;
  if (call.full) unbegun = call.imageRow(y, first) > 0 ? 0 : call.image.size.width + std::min<ptrdiff_t>(width, 8) - 1;
  const float nothing = -0.0f;
  PixelRun<4>(&nothing, unbegun * pixel).fill(call.dst.row(y), unbegun * pixel);
  std::memset(call.dst.row(y) + unbegun * pixel, 0, (call.dstSize.width - unbegun) * pixel);

  for (ptrdiff_t i = first; i < end; ++i) addProducts<O>(call, y, i, 0, blocks);
  for (ptrdiff_t i = first; i < end; ++i) addProducts<O>(call, y, i, blocks, width);
}

// Four channels, fewer than eight valid pixels: each window row has a sum of its own.
void addRowSums(const Convolution& call, ptrdiff_t y, ptrdiff_t i) {
  for (ptrdiff_t x = 0; x < call.dstSize.width; ++x) {
    f32x4 sum{};
    for (ptrdiff_t j = 0; j < call.kernel.size.width; ++j)
      sum += load<f32x4>(call.image.row(y + i) + 16 * (x + j)) * load<f32x4>(call.taps(i) + 16 * call.tapColumn(j));
    uint8_t* const result = call.dst.row(y) + 16 * x;
    store(result, sum + load<f32x4>(result));
  }
}

// Four channels: window row after window row; in the full shape from the bottom up.
void convolveRowOfFourChannels(const Convolution& call, ptrdiff_t y) {
  const ptrdiff_t width = call.kernel.size.width, first = call.firstWindowRow(y), end = call.endWindowRow(y);
  std::memset(call.dst.row(y), 0, 16 * call.dstSize.width);
  for (ptrdiff_t k = 0; k < end - first; ++k) {
    if (call.full) addProducts<FullC4>(call, y, end - 1 - k, 0, width);
    else if (call.dstSize.width >= 8) addProducts<ValidC4>(call, y, k, 0, width);
    else addRowSums(call, y, k);
  }
}

}  // namespace

void convolveFloats(const Convolution& call) {
  for (ptrdiff_t y = 0; y < call.dstSize.height; ++y) {
    if (call.channels == 4) convolveRowOfFourChannels(call, y);
    else if (call.channels == 1) convolveRowByBlocks<FullC1>(call, y);
    else if (call.full) convolveRowByBlocks<FullC3>(call, y);
    else convolveRowByBlocks<ValidC3>(call, y);
  }
}

}  // namespace kuvi::convolution
