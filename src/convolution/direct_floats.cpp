// The direct convolution of 32f images. A pass adds up to eight columns of some kernel rows to one destination row, and
// each row gets all its passes while it is in the cache. The order of the additions is part of the contract.
#include <array>
#include <optional>

#include "convolution/convolution.h"
#include "filter/groupings.h"
#include "frame/elements.h"
#include "frame/float_control.h"
#include "frame/prefetch.h"

namespace kuvi::convolution {
namespace {

using filter::addGroup;

constexpr int mostTaps = 8, mostRows = 8;  // of a pass

// --- The orders. add<N>(d, p) is the old value `d` with the products p(0) to p(N - 1) added, lane by lane.

template <int Channels, bool Full>
struct Order {
  static constexpr int channels = Channels, direction = Full ? -1 : 1;
  static constexpr bool upward = false;  // the window rows are added from the bottom up

  // Whether pixel x of a pass over `width` pixels adds up its products first, and the old value last.
  static bool addsOldLast(int, ptrdiff_t x, ptrdiff_t width) { return Channels == 3 && x == width - 1 && width % 2; }
  // In how many channels tap j of a pass is multiplied by 0.0 where it has no pixel; in the others it is left out. That
  // shows in the sign of a zero, and with infinite taps. `past` counts the result from the image row's end, and is
  // negative before it.
  static int meetsZero(int /*j*/, ptrdiff_t /*past*/) { return 0; }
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
  static int meetsZero(int j, ptrdiff_t past) { return past < 0 || (past <= 3 ? j >= 1 : j == 5); }
};

struct FullC3 : FullOrder<3> {
  static int meetsZero(int j, ptrdiff_t past) { return past < 0 ? 3 : j == past ? j % 4 : 0; }
};

struct FullC4 : Order<4, true> {
  static constexpr bool upward = true;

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

// In groups of four products.
struct ValidC4 : Order<4, false> {
  template <int N>
  static auto add(auto d, auto p) {
    if constexpr (N == 1) return d + p(0);
    if constexpr (N == 2) return (d + p(1)) + p(0);
    if constexpr (N == 3) return (p(1) + p(0)) + (p(2) + d);
    if constexpr (N == 4) return ((p(2) + p(1)) + p(0)) + (p(3) + d);
    if constexpr (N > 4) return add<N - 4>(add<4>(d, p), [&](int j) { return p(4 + j); });
  }
};

// --- One pass. In each of its rows, product j of pixel x is src[x + direction * j] * taps[-direction * j].

struct Pass {
  Source<float> src, taps;
  ptrdiff_t rows;
  uint8_t* dst;
  ptrdiff_t width;             // of the image in the full shape, of the destination in the valid one
  std::optional<float> start;  // the old value of all elements, if the destination holds none yet
};

// A channel in each lane.
template <class O>
f32x4 pixelAt(const uint8_t* row, ptrdiff_t x) {
  return loadFloats<float, O::channels>(row + 4 * O::channels * x);
}

// Pixels one by one, with the rules for the ends of a row.
template <class O, int N>
[[gnu::flatten, gnu::noinline]] void addToPixels(const Pass& pass, ptrdiff_t begin, ptrdiff_t end) {
  const f32x4 nothing = splat<f32x4>(neutralZero());
  for (ptrdiff_t x = begin; x < end; ++x) {
    const bool oldLast = O::addsOldLast(N, x, pass.width);
    f32x4 sum = pass.start ? splat<f32x4>(*pass.start) : pixelAt<O>(pass.dst, x);
    for (ptrdiff_t row = 0; row < pass.rows; ++row) {
      const uint8_t *const src = pass.src.row(row), *const taps = pass.taps.row(row);
      const auto product = [&](int j) {
        const f32x4 tap = pixelAt<O>(taps, -O::direction * j);
        if (O::direction > 0 || (j <= x && x - j < pass.width)) return tap * pixelAt<O>(src, x + O::direction * j);
        const int zeros = N < 8 ? O::meetsZero(j, x - pass.width) : 0;
        return zeros == 0 ? nothing : i32x4{0, 1, 2, 3} < zeros ? tap * 0.0f : nothing;
      };
      const f32x4 added = O::template add<N>(oldLast ? nothing : sum, product);
      sum = oldLast ? settled(added + sum) : added;  // or the compiler adds a -0.0 of its own in the second case
    }
    storeBytes<4 * O::channels>(pass.dst + 4 * O::channels * x, sum);
  }
}

// Three channels lie in a register in three ways, or phases, each with taps of its own.
template <class O>
constexpr int phasesOf = O::channels == 3 ? 3 : 1;

// K registers of one phase, from element i on. Their sums stay where they are through all rows.
template <class O, int N, int K>
void addToRegisters(const Pass& pass, const f32x4 (*taps)[N], ptrdiff_t i) {
  constexpr int stride = 16 * phasesOf<O>, next = 4 * O::direction * O::channels;
  f32x4 sums[K];
  for (int k = 0; k < K; ++k)
    sums[k] = pass.start ? splat<f32x4>(*pass.start) : load<f32x4>(pass.dst + 4 * i + k * stride);
  for (ptrdiff_t row = 0; row < pass.rows; ++row) {
    const uint8_t* const src = pass.src.row(row) + 4 * i;
#pragma GCC unroll 8
    for (int k = 0; k < K; ++k)
      sums[k] = O::template add<N>(sums[k],
                                   [&](int j) { return load<f32x4>(src + k * stride + j * next) * taps[row][j]; });
  }
  for (int k = 0; k < K; ++k) store(pass.dst + 4 * i + k * stride, sums[k]);
}

// The pixels from `begin` on that have all their products, as far as they fill registers. Returns where they end.
template <class O, int N>
[[gnu::flatten]] ptrdiff_t addToOrdinary(const Pass& shared, ptrdiff_t begin) {
  constexpr int C = O::channels, phases = phasesOf<O>, pixels = 4 * phases / C;  // in a register of each phase
  const Pass pass = shared;                                                      // out of reach of the stores
  f32x4 taps[phases][mostRows][N];
  for (ptrdiff_t row = 0; row < pass.rows; ++row)
    for (int j = 0; j < N; ++j) {
      const f32x4 tap = pixelAt<O>(pass.taps.row(row), -O::direction * j);
      for (int k = 0; k < phases; ++k)
        taps[k][row][j] = f32x4{tap[k % C], tap[(k + 1) % C], tap[(k + 2) % C], tap[(k + 3) % C]};
    }
  const ptrdiff_t end = pass.width - O::addsOldLast(N, pass.width - 1, pass.width);
  const uint8_t* const lowestRow = pass.src.row(O::upward ? 0 : pass.rows - 1);
  ptrdiff_t x = begin;
  const auto inBlocksOf = [&]<int K>() {
    for (; x + K * pixels <= end; x += K * pixels) {
      if (K > 1 && pass.start)
        for (const uint8_t* row : {lowestRow, static_cast<const uint8_t*>(pass.dst)})
          prefetch(row + 4 * C * x, 16 * K * phases);
#pragma GCC unroll 1
      for (int phase = 0; phase < phases; ++phase) addToRegisters<O, N, K>(pass, taps[phase], x * C + 4 * phase);
    }
  };
  inBlocksOf.template operator()<8>();
  inBlocksOf.template operator()<1>();
  return x;
}

template <class O, int N>
void runPass(const Pass& pass) {
  constexpr int overhang = O::direction < 0 ? N - 1 : 0;
  addToPixels<O, N>(pass, 0, overhang);
  addToPixels<O, N>(pass, addToOrdinary<O, N>(pass, overhang), pass.width + overhang);
}

// Entry n - 1 is the pass of n taps.
template <class O>
constexpr auto passes = []<int... n>(std::integer_sequence<int, n...>) {
  return std::array{&runPass<O, n + 1>...};
}(std::make_integer_sequence<int, mostTaps>());

// --- One destination row.

// Adds the products `begin` to `end` - 1 of all window rows to destination row y, row after row. The very first
// products meet `start`.
template <class O>
void addProducts(const Convolution& call, ptrdiff_t y, ptrdiff_t begin, ptrdiff_t end, float start) {
  constexpr ptrdiff_t pixel = 4 * O::channels, down = O::upward ? -1 : 1;
  const ptrdiff_t first = call.firstWindowRow(y), rows = call.endWindowRow(y) - first;
  // Rows that need several passes can't share one.
  const ptrdiff_t atOnce = end - begin <= mostTaps ? mostRows : 1;
  for (ptrdiff_t done = 0; done < rows; done += atOnce) {
    const ptrdiff_t i = first + (O::upward ? rows - 1 - done : done);
    for (ptrdiff_t j = begin; j < end; j += mostTaps) {
      passes<O>[std::min<ptrdiff_t>(mostTaps, end - j) - 1](
          {.src = {call.image.row(call.imageRow(y, i)) + (call.full ? 0 : j * pixel), down * call.image.step},
           .taps = {call.taps(i) + call.tapColumn(j) * pixel, -down * call.kernel.step},
           .rows = std::min(atOnce, rows - done),
           .dst = call.dst.row(y) + (call.full ? j * pixel : 0),
           .width = call.full ? call.image.size.width : call.dstSize.width,
           .start = done == 0 && j == 0 ? std::optional(start) : std::nullopt});
    }
  }
}

template <class O>
void convolveRow(const Convolution& call, ptrdiff_t y) {
  constexpr ptrdiff_t pixel = 4 * O::channels;
  const ptrdiff_t width = call.kernel.size.width;
  // What the first pass doesn't reach begins with 0.
  if (call.full && width > mostTaps)
    std::memset(call.dst.row(y) + (call.image.size.width + mostTaps - 1) * pixel, 0, (width - mostTaps) * pixel);
  if (O::channels == 4) return addProducts<O>(call, y, 0, width, 0);

  // First the blocks of eight columns of all window rows, then the other columns of all rows. Valid results, and those
  // that the image's first row reaches, begin with their products, not with 0.
  const float start = call.full && call.imageRow(y, call.firstWindowRow(y)) > 0 ? 0.0f : neutralZero();
  addProducts<O>(call, y, 0, width / mostTaps * mostTaps, start);
  addProducts<O>(call, y, width / mostTaps * mostTaps, width, start);
}

// Four channels, fewer than eight valid pixels: each window row has a sum of its own.
void convolveNarrowRow(const Convolution& call, ptrdiff_t y) {
  for (ptrdiff_t x = 0; x < call.dstSize.width; ++x) {
    f32x4 total{};
    for (ptrdiff_t i = 0; i < call.kernel.size.height; ++i) {
      f32x4 sum{};
      for (ptrdiff_t j = 0; j < call.kernel.size.width; ++j)
        sum += load<f32x4>(call.image.row(y + i) + 16 * (x + j)) * load<f32x4>(call.taps(i) + 16 * call.tapColumn(j));
      total = sum + total;
    }
    store(call.dst.row(y) + 16 * x, total);
  }
}

}  // namespace

void convolveFloats(const Convolution& call) {
  for (ptrdiff_t y = 0; y < call.dstSize.height; ++y) {
    if (call.channels == 1) convolveRow<FullC1>(call, y);
    else if (call.channels == 3) (call.full ? convolveRow<FullC3> : convolveRow<ValidC3>)(call, y);
    else if (call.full) convolveRow<FullC4>(call, y);
    else (call.dstSize.width >= 8 ? convolveRow<ValidC4> : convolveNarrowRow)(call, y);
  }
}

}  // namespace kuvi::convolution
