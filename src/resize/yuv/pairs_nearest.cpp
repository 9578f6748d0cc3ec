// Nearest-neighbour resize of 4:2:2: which byte of a source row each byte of a pair takes.
#include "core/float_control.h"
#include "resize/picks.h"
#include "resize/yuv/pairs.h"

namespace kuvi::resize {
namespace {

// Bounds the arrays on the stack: at 4 bytes a pair, `from` has 4096 entries.
constexpr ptrdiff_t stripPairs = 1024;

void pickStrip(const PairResize& strip) {
  const SourceEdges luma = strip.lumaEdges(), chroma = strip.chromaEdges(), rows = strip.rowEdges();
  const ptrdiff_t n = 4 * strip.tile.width;
  uint32_t from[4 * stripPairs];
  // `k` counts pixels, two to a pair. Luma goes to the even bytes and chroma to the odd ones. The
  // second pixel of a pair takes byte 3 of the chosen source pair, the first one byte 1, so the
  // two kinds of chroma never change places.
  for (ptrdiff_t k = 0; k < n / 2; ++k) {
    const ptrdiff_t pixel = 2 * strip.tile.x + k;
    from[2 * k] = static_cast<uint32_t>(2 * luma(strip.luma.index(pixel)));
    from[2 * k + 1] = static_cast<uint32_t>(4 * chroma(strip.chroma.index(pixel / 2)) + 2 * (k % 2) + 1);
  }
  BytePicks<4 * stripPairs> picks;
  // The offsets are the same for every row, so they are laid out once. If `lay` declines, the loop
  // below copies byte by byte.
  const bool inRegisters = picks.lay(n, 8, [&](ptrdiff_t k) { return from[k]; });
  const auto rowOf = [&](ptrdiff_t y) { return rows(strip.rows.index(strip.tile.y + y)); };
  eachPickedRow(strip.src, strip.dst, {n, strip.tile.height}, rowOf, [&, n](const uint8_t* row, uint8_t* dst) {
    if (inRegisters) return picks(row, dst);
#pragma GCC unroll 4
    for (ptrdiff_t k = 0; k < n; ++k) dst[k] = row[from[k]];
  });
}

}  // namespace

void pickNearestPairs(const PairResize& job) {
  const NearestScope scope;
  job.eachStrip(stripPairs, pickStrip);
}

}  // namespace kuvi::resize
