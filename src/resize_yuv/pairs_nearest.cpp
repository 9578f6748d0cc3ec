// Nearest-neighbour resize of 4:2:2: which byte of a source row each byte of a pair takes.
#include "frame/float_control.h"
#include "resize/picks.h"
#include "resize_yuv/pairs.h"

namespace kuvi::resize {
namespace {

constexpr ptrdiff_t stripPairs = 1024;

void pickStrip(const PairResize& strip) {
  const SourceEdges luma = strip.lumaEdges(), chroma = strip.chromaEdges(), rows = strip.rowEdges();
  const ptrdiff_t n = 4 * strip.tile.width;
  // The source byte for each destination byte. The offsets are the same for all rows, so they are
  // filled once per strip.
  uint32_t from[4 * stripPairs];
  for (ptrdiff_t x = 0; x < strip.tile.width; ++x) {
    const ptrdiff_t pair = strip.tile.x + x;
    // Both chroma bytes come from one pair: pair 3 begins at byte 12, so they are bytes 13 and 15.
    // Luma pixel 3 is byte 6.
    const auto both = static_cast<uint32_t>(4 * chroma(strip.chroma.index(pair)));
    from[4 * x] = static_cast<uint32_t>(2 * luma(strip.luma.index(2 * pair)));
    from[4 * x + 1] = both + 1;
    from[4 * x + 2] = static_cast<uint32_t>(2 * luma(strip.luma.index(2 * pair + 1)));
    from[4 * x + 3] = both + 3;
  }
  BytePicks<4 * stripPairs> picks;
  // Shuffles pay only where they serve several rows.
  const bool inRegisters = strip.tile.height > 3 && picks.lay(n, 8, [&](ptrdiff_t k) { return from[k]; });
  const auto rowOf = [&](ptrdiff_t y) { return rows(strip.rows.index(strip.tile.y + y)); };
  eachPickedRow(strip.src, strip.dst, {n, strip.tile.height}, rowOf, [&, n](const uint8_t* row, uint8_t* dst) {
    if (inRegisters) return picks(row, dst);
#pragma GCC unroll 4
    // The way for tiles of up to 3 rows, and for taller ones where lay() returns false.
    for (ptrdiff_t k = 0; k < n; ++k) dst[k] = row[from[k]];
  });
}

}  // namespace

void pickNearestPairs(const PairResize& job) {
  const NearestScope scope;
  job.eachStrip(stripPairs, pickStrip);
}

}  // namespace kuvi::resize
