// A source with what lies around it, for operations that look at a pixel's neighbours.
//
// One rule serves them all. The region first grows, from the caller's memory, by the mask's reach on each side that is
// marked as in memory. That rectangle is then extended, axis by axis, as the border's kind says. So a corner is read
// only where both its sides are in memory, and nothing else is ever read.
//
// A kernel knows no border: it gets rows that are readable as far as its mask reaches. They come from
//   RowRing        one window of rows after the other, from the top down,
//   eachWindowRow  the same for a whole region, copying only its rim (and mapWindows of window.h for fixed masks),
//   blockFor       all rows of one part at once (parts.h lists parts).
// None of them needs an aligned buffer or padded rows.
#pragma once

#include <algorithm>

#include "frame/image.h"

namespace kuvi {

// --- Border types.

constexpr int kindOf(kuviBorderType type) { return type & 0x0F; }
constexpr int sidesInMemory(kuviBorderType type) { return type & kuvBorderInMem; }

// The check of a border type: kuvBorderInMem alone, or one of the family's kinds with any sides in memory.
template <int... Kinds>
kuvStatus borderAmong(kuviBorderType type) {
  const bool known = static_cast<uint32_t>(type) <= 0xFF && ((kindOf(type) == Kinds) || ...);
  return require(known || type == kuvBorderInMem, kuvStatusBadBorder);
}
inline kuvStatus borderWithMirror(kuviBorderType type) {
  return borderAmong<kuvBorderReplicate, kuvBorderMirror, kuvBorderConstant>(type);
}
inline kuvStatus borderWithoutMirror(kuviBorderType type) {
  return borderAmong<kuvBorderReplicate, kuvBorderConstant>(type);
}

// The constant kind needs its value, even with all sides in memory.
inline kuvStatus borderValue(kuviBorderType type, const void* pValue) {
  return kindOf(type) == kuvBorderConstant ? pointers(pValue) : kuvStatusOk;
}

// The position from 0 to length - 1 that is read for position i. Mirrors go back and forth as often as needed; all
// other kinds give the nearest position.
constexpr ptrdiff_t borderPosition(int kind, ptrdiff_t i, ptrdiff_t length) {
  if (i >= 0 && i < length) return i;
  if (length == 1 || (kind != kuvBorderMirror && kind != kuvBorderMirrorEdge)) return i < 0 ? 0 : length - 1;
  const ptrdiff_t repeated = kind == kuvBorderMirrorEdge, period = 2 * (length - 1 + repeated);
  if (i < 0) i = -i - repeated;
  if (i >= period) i %= period;
  return i < length ? i : period - repeated - i;
}

// --- Masks, and their checks: any sides from 1 on, odd ones, or one of the two codes.

inline kuvStatus maskSides(Size mask) { return require(size(mask) == kuvStatusOk, kuvStatusBadMaskSize); }
// A negative side leaves a remainder of -1, and so fails too.
inline kuvStatus oddMask(Size mask) {
  return require(mask.width % 2 == 1 && mask.height % 2 == 1, kuvStatusBadMaskSize);
}
inline kuvStatus maskSize3or5(kuviMaskSize mask) {
  return require(mask == kuvMaskSize3x3 || mask == kuvMaskSize5x5, kuvStatusBadMaskSize);
}

inline kuvStatus anchorInside(kuviPoint anchor, Size mask) {
  return require(anchor.x >= 0 && anchor.x < mask.width && anchor.y >= 0 && anchor.y < mask.height, kuvStatusBadAnchor);
}

// Of a code that has passed maskSize3or5.
constexpr int sideOf(kuviMaskSize mask) { return mask == kuvMaskSize5x5 ? 5 : 3; }

// How many pixels a mask covers on each side of its anchor.
struct Reach {
  ptrdiff_t left, top, right, bottom;

  // An even side reaches one further to the right, or down.
  static Reach of(Size mask) { return {(mask.width - 1) / 2, (mask.height - 1) / 2, mask.width / 2, mask.height / 2}; }
  static Reach around(ptrdiff_t radius) { return {radius, radius, radius, radius}; }
  Size mask() const { return {left + 1 + right, top + 1 + bottom}; }
  // The pixels that the masks of these results cover.
  Rect grow(Rect r) const { return {r.x - left, r.y - top, left + r.width + right, top + r.height + bottom}; }
};

// --- The extended source. Positions count from the region's first pixel. Pixels have 1, 2, 3, 4, 6, 8, 12, 16, 24 or
// 32 bytes and move as bits.
class BorderedSource {
 public:
  // `pValue` has a value for each written channel, which is taken now; null stands for zeros.
  template <class T, class L>
  BorderedSource(Source<T, L> image, Size roiSize, Reach maskReach, kuviBorderType borderType, const void* pValue)
      : BorderedSource({image.data, image.step}, L::channels * sizeof(T), roiSize, maskReach, borderType, pValue,
                       L::written * sizeof(T)) {}

  const Size size;
  const Reach reach;
  const kuviBorderType type;
  const ptrdiff_t pixelBytes;
  const Rect memory;  // the region with its sides in memory

  Rect region() const { return {0, 0, size.width, size.height}; }
  // Of one bordered row under `width` results.
  ptrdiff_t rowBytes(ptrdiff_t width) const { return (reach.left + width + reach.right) * pixelBytes; }
  // Whether all that the masks of these results cover lies in the caller's memory.
  bool inMemory(Rect results) const;

  // The row of `memory` that is read for row y; for the constant kind that holds only inside it.
  ptrdiff_t rowRead(ptrdiff_t y) const { return memory.y + borderPosition(kindOf(type), y - memory.y, memory.height); }
  // The caller's image from pixel (x, y) of `memory` on.
  Source<uint8_t> from(ptrdiff_t x, ptrdiff_t y) const { return {image.row(y) + x * pixelBytes, image.step}; }

  // Writes `count` pixels of row y from column x on; any positions will do.
  void copyPixels(ptrdiff_t x, ptrdiff_t y, ptrdiff_t count, uint8_t* dst) const { copy(*this, x, y, count, dst); }
  // Writes row y with its left and right borders: rowBytes(size.width) bytes.
  void copyRow(ptrdiff_t y, uint8_t* dst) const {
    copyPixels(-reach.left, y, reach.left + size.width + reach.right, dst);
  }

  // All that the masks of these results cover, from the first mask's top left corner on: where it lies if that is
  // possible, else as a packed copy of blockBytes in the buffer.
  Source<uint8_t> blockFor(Rect results, uint8_t* buffer) const;
  Source<uint8_t> copyBlockFor(Rect results, uint8_t* buffer) const;
  ptrdiff_t blockBytes(Rect results) const { return rowBytes(results.width) * reach.grow(results).height; }

 private:
  BorderedSource(Source<uint8_t> bytes, ptrdiff_t bytesOfPixel, Size roiSize, Reach maskReach,
                 kuviBorderType borderType, const void* pValue, ptrdiff_t valueBytes);

  using Copy = void (*)(const BorderedSource&, ptrdiff_t x, ptrdiff_t y, ptrdiff_t count, uint8_t* dst);
  template <int P>
  static void copyOfSize(const BorderedSource&, ptrdiff_t x, ptrdiff_t y, ptrdiff_t count, uint8_t* dst);
  static Copy copyFor(ptrdiff_t pixelBytes);

  const Source<uint8_t> image;
  const Copy copy;
  uint8_t value[32] = {};
};

// The rows under the masks of one row of results. rows[0] is the top one, from the first mask's left column on.
struct WindowRows {
  const uint8_t* base;
  ptrdiff_t step, height;
  ptrdiff_t oldest = 0;  // in a ring, the place of rows[0]

  const uint8_t* operator[](ptrdiff_t i) const {
    return base + (oldest + i < height ? oldest + i : oldest + i - height) * step;
  }
  // The same rows, begun some bytes further right.
  WindowRows from(ptrdiff_t bytes) const { return {base + bytes, step, height, oldest}; }
};

// A call in place overwrites its source, so all its rows are copied before their results are written.
enum class InPlace : bool { no, yes };

// The windows of a rectangle of results, from the top down. They point into the caller's image if it has all of them;
// the buffer then stays untouched and may be null. Otherwise each row is copied once, into a ring of as many rows as
// the mask has. In place, the rectangle is the whole region, and the mask reaches at most one row further down than up.
class RowRing {
 public:
  RowRing(const BorderedSource& source, Rect results, uint8_t* buffer, InPlace inPlace = InPlace::no);
  RowRing(const BorderedSource& source, uint8_t* buffer, InPlace inPlace = InPlace::no)
      : RowRing(source, source.region(), buffer, inPlace) {}

  // The window of the next row of results, valid until the next call.
  WindowRows next() {
    if (!copies) return {source.from(covered.x, ++entering - height).data, step, height};
    enter();
    return {ring, step, height, oldest};
  }
  // How much of the buffer the ring takes.
  ptrdiff_t bytes() const { return copies ? step * height : 0; }

 private:
  void enter();

  const BorderedSource& source;
  const Rect covered;
  uint8_t* const ring;
  const bool copies;
  const ptrdiff_t step, height;
  ptrdiff_t oldest = 0;  // its place in the ring
  ptrdiff_t entering;    // the row that the next window gains
};

// Calls kernel(rows, x, y, count) for runs of `count` results from (x, y) on, which together are the region. The
// interior is read where it lies; only the rim goes through the buffer, which needs the room of a RowRing of the whole
// region. Runs are whole rows, or at least `shortestRun` long; only in place do they come from the top down.
template <class Kernel>
void eachWindowRow(const BorderedSource& source, uint8_t* buffer, InPlace inPlace, Kernel&& kernel) {
  constexpr ptrdiff_t shortestRun = 16, highestBand = 32;
  const ptrdiff_t width = source.size.width, height = source.size.height, maskHeight = source.reach.mask().height;
  const auto wholeRows = [&](ptrdiff_t first, ptrdiff_t count) {
    if (count == 0) return;
    RowRing ring(source, {0, first, width, count}, buffer, inPlace);
    for (ptrdiff_t y = first; y < first + count; ++y) kernel(ring.next(), ptrdiff_t{0}, y, width);
  };
  const auto rectangle = [&](Rect part) {
    if (part.empty()) return;
    const Source<uint8_t> block = source.blockFor(part, buffer);
    for (ptrdiff_t y = 0; y < part.height; ++y)
      kernel(WindowRows{block.row(y), block.step, maskHeight}, part.x, part.y + y, part.width);
  };

  const Reach& reach = source.reach;
  const ptrdiff_t top = source.type & kuvBorderInMemTop ? 0 : reach.top;
  const ptrdiff_t bottom = source.type & kuvBorderInMemBottom ? 0 : reach.bottom;
  const ptrdiff_t left = source.type & kuvBorderInMemLeft ? 0 : std::max(reach.left, shortestRun);
  const ptrdiff_t right = source.type & kuvBorderInMemRight ? 0 : std::max(reach.right, shortestRun);
  const ptrdiff_t middle = width - left - right, end = height - bottom;
  // Rows that are short beside their ends are copied sooner than cut in three.
  if (inPlace == InPlace::yes || end <= top || middle < 4 * (left + right)) return wholeRows(0, height);

  // The ends of a band of rows are copied at once, as many as the buffer holds, while they are still in the cache.
  const ptrdiff_t room = maskHeight * source.rowBytes(width) / source.rowBytes(std::max({left, right, shortestRun}));
  const ptrdiff_t band = std::clamp<ptrdiff_t>(room - (maskHeight - 1), 1, highestBand);
  wholeRows(0, top);
  for (ptrdiff_t y = top; y < end; y += band) {
    const ptrdiff_t rows = std::min(band, end - y);
    for (const Rect& part : {Rect{left, y, middle, rows}, Rect{0, y, left, rows}, Rect{width - right, y, right, rows}})
      rectangle(part);
  }
  wholeRows(end, bottom);
}

}  // namespace kuvi
