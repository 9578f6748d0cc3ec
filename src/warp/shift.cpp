// Pixels that only move: the fill with a constant border, and warps that copy whole pixels.
#include "frame/copy.h"
#include "frame/fill.h"
#include "warp/call.h"
#include "warp/dispatch.h"

namespace kuvi::warp {
namespace {

// keptIn(y) gives the columns of the tile that stay as they are in row y.
template <class KeptIn>
void fillAround(const Call& call, KeptIn keptIn) {
  withPixelBytes(call.pixelBytes, [&]<int P>() {
    const Box tile = call.tile;
    const Target<uint8_t> dst = call.dst;
    const PixelRun<P> run(call.borderPixel, (ByteCount(tile.width()) * tile.height() * P).value());
    // Runs that lie end to end are filled as one.
    uint8_t *begin = dst.data, *end = begin;
    const auto fill = [&](uint8_t* from, uint8_t* to) {
      if (from == to) return;
      if (from != end) {
        run.fill(begin, end - begin);
        begin = from;
      }
      end = to;
    };
    for (int64_t y = tile.y0; y <= tile.y1; ++y) {
      const auto at = [&](int64_t x) { return dst.row(y - tile.y0) + (x - tile.x0) * P; };
      const Span kept = keptIn(y);
      fill(at(tile.x0), at(kept.empty() ? tile.x1 + 1 : kept.first));
      if (!kept.empty()) fill(at(kept.last + 1), at(tile.x1 + 1));
    }
    run.fill(begin, end - begin);
  });
}

// Every pixel of the tile from the nearest one of the shifted source.
void shiftReplicated(const Call& call, const Box& shifted) {
  const Box& tile = call.tile;
  const int64_t left = std::clamp<int64_t>(shifted.x0 - tile.x0, 0, tile.width());
  const int64_t right = std::clamp<int64_t>(tile.x1 - shifted.x1, 0, tile.width());
  const int64_t middle = tile.width() - left - right;
  withPixelBytes(call.pixelBytes, [&]<int P>() {
    for (int64_t y = tile.y0; y <= tile.y1; ++y) {
      const uint8_t* const from = call.src.row(std::clamp(y, shifted.y0, shifted.y1) - shifted.y0);
      uint8_t* const to = call.at(tile.x0, y);
      if (left > 0) PixelRun<P>(from, left * P).fill(to, left * P);
      if (middle > 0) std::memcpy(to + left * P, from + (tile.x0 + left - shifted.x0) * P, middle * P);
      if (right > 0) PixelRun<P>(from + (shifted.width() - 1) * P, right * P).fill(to + (left + middle) * P, right * P);
    }
  });
}

}  // namespace

void setBorderValue(const Call& call, const Box& kept) {
  const Box inTile = overlap(kept, call.tile);
  fillAround(call, [&](int64_t y) { return inTile.holds(inTile.x0, y) ? columnsOf(inTile) : Span{}; });
}

void setBorderValue(const Call& call, const SpanTable& kept) {
  fillAround(call, [&](int64_t y) { return call.span(kept, y, call.tile); });
}

void copyTurned(const ExactCopy& copy, Source<uint8_t> src, Target<uint8_t> dst, const Box& part, int pixelBytes) {
  // How far the source address moves for one destination column, and for one row.
  const ptrdiff_t sign = copy.angleCode == 360 || copy.angleCode == 90 ? 1 : -1;
  const bool upright = copy.angleCode % 180 == 0;
  const ptrdiff_t across = sign * (upright ? pixelBytes : src.step), down = sign * (upright ? src.step : -pixelBytes);
  const uint8_t* const first = src.data + ((part.x0 - copy.x) * across + (part.y0 - copy.y) * down);

  if (copy.angleCode == 360) {
    const auto copyRow = [](ptrdiff_t bytes, const uint8_t* from, uint8_t* to) { std::memcpy(to, from, bytes); };
    return eachRow({part.width() * pixelBytes, part.height()}, copyRow, Source<uint8_t>(first, src.step), dst);
  }
  // A quarter turn reads only so many source rows on its way down.
  constexpr int64_t blockColumns = 32;
  withPixelBytes(pixelBytes, [&]<int P>() {
    for (int64_t block = 0; block < part.width(); block += blockColumns)
      for (int64_t y = 0; y < part.height(); ++y)
        for (int64_t x = block; x < std::min(block + blockColumns, part.width()); ++x)
          std::memcpy(dst.row(y) + x * P, first + (x * across + y * down), P);
  });
}

bool shiftTile(const Call& call) {
  const SpecHeader& spec = call.spec;
  const Box shifted = shiftedImage(spec.srcSize, spec.exactCopy), copied = overlap(shifted, call.tile);
  const bool extends = extendsAllSides(spec.borderType);
  if (extends && kindOf(spec.borderType) == kuvBorderReplicate && copied != call.tile) {
    shiftReplicated(call, shifted);
    return true;
  }
  if (!copied.empty())
    copyTurned(spec.exactCopy, call.src, {call.at(copied.x0, copied.y0), call.dst.step}, copied, call.pixelBytes);
  if (extends && copied != call.tile) setBorderValue(call, copied);
  return extends || !copied.empty();
}

}  // namespace kuvi::warp
