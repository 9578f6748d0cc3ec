// Nearest-neighbour resize of 4:2:2: every destination byte is one byte of a source row.
#include <algorithm>
#include <span>

#include "resize/yuv/pairs.h"

namespace kuvi::resize {
namespace {

constexpr ptrdiff_t stripPairs = 1024;

// Which byte of a source row each byte of a strip takes.
class Picks {
 public:
  explicit Picks(const PairResize& strip) : count(4 * strip.tile.width) {
    const SourceEdges luma = strip.lumaEdges(), chroma = strip.chromaEdges();
    for (ptrdiff_t k = 0; k < count / 2; ++k) {
      const ptrdiff_t pixel = 2 * strip.tile.x + k;
      from[2 * k] = static_cast<uint32_t>(2 * luma(strip.luma.index(pixel)));
      from[2 * k + 1] = static_cast<uint32_t>(4 * chroma(strip.chroma.index(pixel / 2)) + 2 * (k % 2) + 1);
    }
    inEights = groupInEights();
  }

  void operator()(const uint8_t* row, uint8_t* dst) const {
    const ptrdiff_t n = count;
    if (!inEights) {
#pragma GCC unroll 4
      for (ptrdiff_t k = 0; k < n; ++k) dst[k] = row[from[k]];
      return;
    }
    const auto eight = [&](const Eight& e) {
      return as<u64x2>(shuffle(load<u8x16>(row + e.start), loadBytes<8>(e.picks)))[0];
    };
    const ptrdiff_t last = (n - 1) / 8;
#pragma GCC unroll 4
    for (ptrdiff_t g = 0; g < last; ++g) store(dst + 8 * g, eight(eights[g]));
    store(dst + n - 8, eight(eights[last]));
  }

 private:
  // Eight bytes from one load, if all lie that close together. No load passes the bytes that the strip takes.
  bool groupInEights() {
    const auto [lowest, highest] = std::ranges::minmax(std::span(from, count));
    if (count < 8 || highest - lowest < 15) return false;
    for (ptrdiff_t g = 0; 8 * g < count; ++g) {
      const std::span group(from + std::min(8 * g, count - 8), 8);
      eights[g].start = std::min(std::ranges::min(group), highest - 15);
      if (std::ranges::max(group) - eights[g].start > 15) return false;
      for (int i = 0; i < 8; ++i) eights[g].picks[i] = static_cast<uint8_t>(group[i] - eights[g].start);
    }
    return true;
  }

  struct Eight {
    uint32_t start;
    uint8_t picks[8];
  };
  const ptrdiff_t count;
  bool inEights;
  uint32_t from[4 * stripPairs];
  Eight eights[stripPairs / 2];
};

}  // namespace

void pickNearestPairs(const PairResize& job) {
  job.eachStrip(stripPairs, [](const PairResize& strip) {
    const Picks picks(strip);
    const SourceEdges rows = strip.rowEdges();
    for (ptrdiff_t y = 0; y < strip.tile.height; ++y)
      picks(strip.src.row(rows(strip.rows.index(strip.tile.y + y))), strip.dst.row(y));
  });
}

}  // namespace kuvi::resize
