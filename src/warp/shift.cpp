// Pixels that only move: the fill with a constant border, and warps that copy whole pixels.
#include "frame/copy.h"
#include "frame/fill.h"
#include "warp/call.h"

namespace kuvi::warp {
namespace {

// keptIn(y) gives the columns of the tile that stay as they are in each of `rows`; in the other rows none does.
template <class KeptIn>
void fillAround(const Call& call, Span rows, KeptIn keptIn) {
  withPixelBytes(call.pixelBytes, [&]<int P>() {
    const Box tile = call.tile;
    const PixelRun<P> run(call.borderPixel, (ByteCount(tile.width()) * tile.height() * P).value());
    const auto fill = [&](int64_t x0, int64_t y0, int64_t x1, int64_t y1) {
      if (x0 > x1 || y0 > y1) return;
      eachRow({x1 - x0 + 1, y1 - y0 + 1}, [&](ptrdiff_t width, uint8_t* row) { run.fill(row, width * P); },
              Target<Pixel<P>>(call.at(x0, y0), call.dst.step));
    };
    if (rows.empty()) return fill(tile.x0, tile.y0, tile.x1, tile.y1);
    fill(tile.x0, tile.y0, tile.x1, rows.first - 1);
    for (int64_t y = rows.first; y <= rows.last; ++y) {
      const Span kept = keptIn(y);
      fill(tile.x0, y, kept.empty() ? tile.x1 : kept.first - 1, y);
      if (!kept.empty()) fill(kept.last + 1, y, tile.x1, y);
    }
    fill(tile.x0, rows.last + 1, tile.x1, tile.y1);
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
  fillAround(call, inTile.empty() ? Span{} : rowsOf(inTile), [&](int64_t) { return columnsOf(inTile); });
}

void setBorderValue(const Call& call, const SpanTable& kept) {
  fillAround(call, overlap(kept.rows, rowsOf(call.tile)), [&](int64_t y) { return call.span(kept, y, call.tile); });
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
