// The copies of narrow regions, to the long rows and back.
#include "frame/narrow.h"

namespace kuvi {
namespace {

// Calling memcpy for a few bytes would take longer than to copy them from both ends, and so would loadFew and storeFew,
// which put them together in a register.
void copyRow(const uint8_t* src, uint8_t* dst, ptrdiff_t bytes) {
  const auto copyEnds = [=]<class Part>(Part first) {
    const Part last = load<Part>(src + bytes - sizeof(Part));
    store(dst, first);
    store(dst + bytes - sizeof(Part), last);
  };
  if (bytes >= 16) std::memcpy(dst, src, bytes);
  else if (bytes >= 8) copyEnds(load<uint64_t>(src));
  else if (bytes >= 4) copyEnds(load<uint32_t>(src));
  else if (bytes >= 2) copyEnds(load<uint16_t>(src));
  else *dst = *src;
}

}  // namespace

SideBySide::SideBySide(ptrdiff_t blockLength, Size regionSize, Size reachOfWindows, ptrdiff_t bytesOfSource,
                       ptrdiff_t bytesOfResult)
    : block(blockLength),
      region(regionSize),
      reach(reachOfWindows),
      sourceBytes(bytesOfSource),
      resultBytes(bytesOfResult),
      pitch(region.width + reach.width) {
  constexpr ptrdiff_t sparsest = 8;  // places in the long rows for each result
  if (std::max(block, region.height * pitch) > sparsest * region.width * region.height) return;
  const ptrdiff_t both = sourceBytes + resultBytes, around = reach.height * pitch * sourceBytes;
  const ptrdiff_t most = (room - around - (block + reach.width) * both) / (pitch * both);
  rowsAtOnce = std::clamp<ptrdiff_t>(most, 0, region.height);
  resultRoom = (block + rowsAtOnce * pitch) * resultBytes;
  // Behind fewer rows than fill a block.
  if (rowsAtOnce > 0 && rowsAtOnce * pitch < block + reach.width) std::memset(memory, 0, room - resultRoom);
}

// Calls read(first row, rows) for those under the next windows.
template <class Read>
bool SideBySide::next(Target<uint8_t> target, Read read) {
  const ptrdiff_t last = top, written = rows;
  top += rows;
  rows = std::min(rowsAtOnce, region.height - top);
  if (rows > 0) read(top, rows + reach.height);
  for (ptrdiff_t y = 0; y < written; ++y)
    copyRow(results() + y * pitch * resultBytes, target.row(last + y), region.width * resultBytes);
  return rows > 0;
}

bool SideBySide::next(Source<uint8_t> source, Target<uint8_t> target) {
  return next(target, [&](ptrdiff_t y, ptrdiff_t count) {
    // A source whose rows lie side by side already stays where it is, if it fills a block.
    const bool joined = source.step == pitch * sourceBytes && rows * pitch >= block + reach.width;
    first = joined ? source.row(y) : memory;
    for (ptrdiff_t i = 0; i < count && !joined; ++i)
      copyRow(source.row(y + i), memory + i * pitch * sourceBytes, pitch * sourceBytes);
  });
}

bool SideBySide::next(const WindowRows& source, Target<uint8_t> target) {
  return next(target, [&](ptrdiff_t y, ptrdiff_t count) {
    for (ptrdiff_t i = 0; i < count; ++i) copyRow(source[y + i], memory + i * pitch * sourceBytes, pitch * sourceBytes);
  });
}

bool SideBySide::next(const BorderedSource& source, Target<uint8_t> target) {
  return next(target, [&](ptrdiff_t y, ptrdiff_t count) {
    for (ptrdiff_t i = 0; i < count; ++i)
      source.copyPixels(-source.reach.left, y + i - source.reach.top, pitch * sourceBytes / source.pixelBytes,
                        memory + i * pitch * sourceBytes);
  });
}

}  // namespace kuvi
