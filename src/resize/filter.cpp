// The filter resize: one pass in integers, first down and then across, with bytes in between and the edges replicated.
// The lanes are 16 neighbouring lines. Down, these are columns as they lie in memory. Across, they are the rows of a
// strip that is transposed before the pass and after it.
#include "frame/overlap.h"
#include "kuvi/core.h"
#include "kuvi/reorder.h"
#include "resize/filter_state.h"

namespace kuvi::resize {
namespace {

constexpr ptrdiff_t lanes = 16;

// The taps of one destination position, in pairs.
struct Window {
  ptrdiff_t first, pairs;
  const uint8_t* weights;
};

// The windows of an axis, from its first position on.
class Windows {
 public:
  Windows(const uint8_t* filterState, const ResizeFilterAxis& filterAxis) : state(filterState), axis(filterAxis) {}

  Window next() {
    const ptrdiff_t table = position++ < axis.coarseCount ? axis.coarseWeights : axis.weights;
    const ptrdiff_t base = period + load<int32_t>(state + axis.baseIndex + 4 * phase);
    const uint8_t* const weights = state + table + phase * axis.phaseBytes();
    if (++phase == axis.dstPeriod) {
      phase = 0;
      period += axis.srcPeriod;
    }
    // The first tap shares its pair with a zero, and is nearly always one itself.
    if (load<int32_t>(weights) == 0) return {base - axis.radius + 1, axis.radius, weights + 4};
    return {base - axis.radius - 1, axis.radius + 1, weights};
  }

 private:
  const uint8_t* const state;
  const ResizeFilterAxis axis;
  ptrdiff_t position = 0, phase = 0, period = 0;
};

// tap(i) is the 16 bytes at position i.
template <class Tap>
[[gnu::always_inline]] inline u8x16 weigh(const Window& window, Tap tap) {
  const i32x4 half = splat<i32x4>(256);
  Wide<i32x4, 4> sums = {{half, half, half, half}};
  for (ptrdiff_t k = 0; k < window.pairs; ++k) {
    const i16x8 weights = as<i16x8>(splat<i32x4>(load<int32_t>(window.weights + 4 * k)));
    const auto sideBySide = interleave(tap(window.first + 2 * k), tap(window.first + 2 * k + 1));
    for (int h = 0; h < 2; ++h) {
      const auto pairs = widen(as<u8x16>(sideBySide[h]));
      sums[2 * h] += multiplyPairs(pairs[0], weights);
      sums[2 * h + 1] += multiplyPairs(pairs[1], weights);
    }
  }
  return narrow<u8x16>(narrow<i16x8>(sums[0] >> 9, sums[1] >> 9), narrow<i16x8>(sums[2] >> 9, sums[3] >> 9));
}

// The same for `count` lines of 16 bytes each, whose ends are replicated.
[[gnu::always_inline]] inline u8x16 weighLines(const Window& window, Source<uint8_t> lines, ptrdiff_t count) {
  if (window.first >= 0 && window.first + 2 * window.pairs <= count)
    return weigh(window, [&](ptrdiff_t i) { return load<u8x16>(lines.row(i)); });
  return weigh(window, [&](ptrdiff_t i) { return load<u8x16>(lines.row(std::clamp<ptrdiff_t>(i, 0, count - 1))); });
}

// One destination row, as wide as the source.
void filterDown(Source<uint8_t> src, Size size, Window window, uint8_t* dst) {
  if (size.width < lanes) {
    const u8x16 result = weigh(window, [&](ptrdiff_t y) {
      u8x16 padded{};
      std::memcpy(&padded, src.row(std::clamp<ptrdiff_t>(y, 0, size.height - 1)), size.width);
      return padded;
    });
    std::memcpy(dst, &result, size.width);
    return;
  }
  for (ptrdiff_t next = 0; next < size.width; next += lanes) {
    const ptrdiff_t x = std::min(next, size.width - lanes);
    store(dst + x, weighLines(window, {src.data + x, src.step}, size.height));
  }
}

void transpose(Source<uint8_t> from, Target<uint8_t> to, Size size) {
  kuviTranspose_8u_C1R(from.data, static_cast<int32_t>(from.step), to.data, static_cast<int32_t>(to.step), asRoi(size));
}

// A strip of at most 16 rows. `columns` has room for 16 bytes of each source column.
void filterAcross(Source<uint8_t> strip, ptrdiff_t rows, const ResizeFilterAxis& axis, Windows windows,
                  uint8_t* columns, Target<uint8_t> dst) {
  transpose(strip, {columns, lanes}, {axis.srcLen, rows});
  constexpr ptrdiff_t batch = 256;
  alignas(16) uint8_t results[batch * lanes];
  for (ptrdiff_t x = 0; x < axis.dstLen; x += batch) {
    const ptrdiff_t count = std::min(batch, axis.dstLen - x);
    for (ptrdiff_t i = 0; i < count; ++i)
      store(results + i * lanes, weighLines(windows.next(), {columns, lanes}, axis.srcLen));
    transpose({results, lanes}, {dst.data + x, dst.step}, {rows, count});
  }
}

// One call's two passes. The work area holds a transposed strip, and behind it the rows between the passes.
class Passes {
 public:
  Passes(const FilterHeader& header, uint8_t* filterState)
      : x(header.horizontal), y(header.vertical), state(filterState), columns(filterState + header.work) {}

  // Strip by strip, so that the rows between the passes stay in the cache.
  void inStrips(Source<uint8_t> src, Target<uint8_t> dst) const {
    Windows rows(state, y);
    for (ptrdiff_t top = 0; top < y.dstLen; top += lanes) {
      const ptrdiff_t count = std::min(lanes, y.dstLen - top);
      const Target<uint8_t> result(dst.row(top), dst.step);
      if (y.scaled()) down(src, rows, count, x.scaled() ? between() : result);
      if (x.scaled()) across(y.scaled() ? afterDown() : Source<uint8_t>(src.row(top), src.step), count, result);
    }
  }

  // Reads all of the source before it writes a pixel. An axis that isn't scaled has the weights of a copy.
  void oneAfterTheOther(Source<uint8_t> src, Target<uint8_t> dst) const {
    Windows rows(state, y);
    down(src, rows, y.dstLen, between());
    across(afterDown(), y.dstLen, dst);
  }

 private:
  Target<uint8_t> between() const { return {columns + x.srcLen * lanes, x.srcLen}; }
  Source<uint8_t> afterDown() const { return {between().data, between().step}; }

  void down(Source<uint8_t> src, Windows& rows, ptrdiff_t count, Target<uint8_t> dst) const {
    for (ptrdiff_t j = 0; j < count; ++j) filterDown(src, {x.srcLen, y.srcLen}, rows.next(), dst.row(j));
  }

  void across(Source<uint8_t> src, ptrdiff_t count, Target<uint8_t> dst) const {
    for (ptrdiff_t top = 0; top < count; top += lanes)
      filterAcross({src.row(top), src.step}, std::min(lanes, count - top), x, Windows(state, x), columns,
                   {dst.row(top), dst.step});
  }

  const ResizeFilterAxis x, y;
  const uint8_t* const state;
  uint8_t* const columns;
};

bool builtFor(const FilterHeader& header, Size src, Size dst) {
  return (header.id == kuvSpecIdResizeFilter0 || header.id == kuvSpecIdResizeFilter1) &&
         header.horizontal.srcLen == src.width && header.vertical.srcLen == src.height &&
         header.horizontal.dstLen == dst.width && header.vertical.dstLen == dst.height;
}

}  // namespace
}  // namespace kuvi::resize

using namespace kuvi;
using namespace kuvi::resize;

kuvStatus kuviResizeFilter_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize srcSize, uint8_t* pDst,
                                  int32_t dstStep, kuviSize dstSize, ResizeFilterState* pState) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst, pState), steps(srcStep), size(srcSize), steps(dstStep),
                                   size(dstSize)))
    return error;
  uint8_t* const state = specAtPointer(pState);
  const auto header = load<FilterHeader>(state);
  if (!builtFor(header, srcSize, dstSize)) return kuvStatusSpecMismatch;
  if (!header.horizontal.scaled() && !header.vertical.scaled())
    return kuviCopy_8u_C1R(pSrc, srcStep, pDst, dstStep, srcSize);
  const Passes passes(header, state);
  if (overlap({pSrc, srcStep, srcSize.width, srcSize.height}, {pDst, dstStep, dstSize.width, dstSize.height}))
    passes.oneAfterTheOther({pSrc, srcStep}, {pDst, dstStep});
  else passes.inStrips({pSrc, srcStep}, {pDst, dstStep});
  return kuvStatusOk;
}
