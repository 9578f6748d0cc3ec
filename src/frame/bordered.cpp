// The pixels of an extended source, and the ring that keeps its rows.
#include "frame/bordered.h"
#include "frame/copy.h"

namespace kuvi {
namespace {

// Builds the rows that neighbourhood operations read. The source is first widened to the rectangle
// that is readable in the caller's memory, and pixels beyond it are made up by the border's kind.
// A request that stays inside the rectangle gets a pointer into the image. Otherwise rows are
// copied one by one into a packed block, or into a ring whose oldest row is replaced at each step.
Rect withSidesInMemory(Size size, Reach reach, kuviBorderType type) {
  const Reach real = {type & kuvBorderInMemLeft ? reach.left : 0, type & kuvBorderInMemTop ? reach.top : 0,
                      type & kuvBorderInMemRight ? reach.right : 0, type & kuvBorderInMemBottom ? reach.bottom : 0};
  return real.grow({0, 0, size.width, size.height});
}

template <int P>
void repeatPixel(const uint8_t* pixel, ptrdiff_t count, uint8_t* dst) {
  const auto repeated = load<Pixel<P>>(pixel);
  for (ptrdiff_t i = 0; i < count; ++i) store(dst + i * P, repeated);
}

}  // namespace

BorderedSource::BorderedSource(Source<uint8_t> bytes, ptrdiff_t bytesOfPixel, Size roiSize, Reach maskReach,
                               kuviBorderType borderType, const void* pValue, ptrdiff_t valueBytes)
    : size(roiSize),
      reach(maskReach),
      type(borderType),
      pixelBytes(bytesOfPixel),
      memory(withSidesInMemory(roiSize, maskReach, borderType)),
      image(bytes),
      copy(copyFor(bytesOfPixel)) {
  // Bytes past valueBytes stay zero, because a whole pixel is repeated later even if fewer
  // channels are written.
  if (kindOf(type) == kuvBorderConstant && pValue) std::memcpy(value, pValue, valueBytes);
}

template <int P>
void BorderedSource::copyOfSize(const BorderedSource& source, ptrdiff_t x, ptrdiff_t y, ptrdiff_t count, uint8_t* dst) {
  const Rect& memory = source.memory;
  const int kind = kindOf(source.type);
  if (kind == kuvBorderConstant && (y < memory.y || y >= memory.y + memory.height))
    return repeatPixel<P>(source.value, count, dst);

  // From here on, columns count from the first one in memory.
  const uint8_t* const row = source.from(memory.x, source.rowRead(y)).data;
  const ptrdiff_t first = x - memory.x, length = memory.width;
  // Fills dst pixels from..to, a run that lies wholly on one side of the memory, so its first
  // position decides which edge pixel is nearest.
  const auto outside = [&](ptrdiff_t from, ptrdiff_t to) {
    if (from == to) return;
    if (kind == kuvBorderMirror || kind == kuvBorderMirrorEdge) {
      for (ptrdiff_t i = from; i < to; ++i)
        std::memcpy(dst + i * P, row + borderPosition(kind, first + i, length) * P, P);
    } else {
      const uint8_t* const nearest = first + from < 0 ? row : row + (length - 1) * P;
      repeatPixel<P>(kind == kuvBorderConstant ? source.value : nearest, to - from, dst + from * P);
    }
  };
  // With 10 columns in memory, first = -2 and count = 14, begin is 2 and end 12: two pixels of
  // border, ten copied, two of border. A run entirely outside gives begin == end, and one call of
  // outside fills it.
  const ptrdiff_t begin = std::clamp<ptrdiff_t>(-first, 0, count), end = std::clamp(length - first, begin, count);
  outside(0, begin);
  if (begin < end) std::memcpy(dst + begin * P, row + (first + begin) * P, (end - begin) * P);
  outside(end, count);
}

// Chosen once, at construction, so that the copying loops work with a pixel size fixed at compile
// time.
BorderedSource::Copy BorderedSource::copyFor(ptrdiff_t pixelBytes) {
  Copy copy = nullptr;
  withPixelBytes(static_cast<int>(pixelBytes), [&]<int P>() { copy = copyOfSize<P>; });
  return copy;
}

bool BorderedSource::inMemory(Rect results) const {
  const Rect covered = reach.grow(results);
  return covered.x >= memory.x && covered.x + covered.width <= memory.x + memory.width && covered.y >= memory.y &&
         covered.y + covered.height <= memory.y + memory.height;
}

// The step of the result is the caller's or the packed one, so callers must take it from the
// returned source.
Source<uint8_t> BorderedSource::blockFor(Rect results, uint8_t* buffer) const {
  return inMemory(results) ? from(results.x - reach.left, results.y - reach.top) : copyBlockFor(results, buffer);
}

Source<uint8_t> BorderedSource::copyBlockFor(Rect results, uint8_t* buffer) const {
  const Rect covered = reach.grow(results);
  const ptrdiff_t step = rowBytes(results.width);
  for (ptrdiff_t i = 0; i < covered.height; ++i) copyPixels(covered.x, covered.y + i, covered.width, buffer + i * step);
  return {buffer, step};
}

RowRing::RowRing(const BorderedSource& bordered, Rect results, uint8_t* buffer, InPlace inPlace)
    : source(bordered),
      covered(source.reach.grow(results)),
      ring(buffer),
      copies(inPlace == InPlace::yes || !source.inMemory(results)),
      step(copies ? source.rowBytes(results.width) : source.from(0, 0).step),
      height(source.reach.mask().height),
      entering(covered.y) {
  // One row short of a full window, as next() brings in the last one. Without copies only the
  // counter moves, and next() subtracts the height again.
  if (copies)
    while (entering < covered.y + height - 1) enter();
  else entering += height - 1;
}

// The entering row takes the place of the oldest.
void RowRing::enter() {
  uint8_t* const place = ring + oldest * step;
  // A row below the source repeats one that the ring may still hold, and that a call in place has overwritten.
  const ptrdiff_t back = kindOf(source.type) == kuvBorderConstant ? 0 : entering - source.rowRead(entering);
  // The row entered `back` rows ago is rows[height - back]. With a mirror, 10 rows in memory and a
  // mask 5 high, row 10 repeats row 8, so back is 2 and rows[3] is taken. If back equals height,
  // that row is the very place being filled, hence memmove.
  if (back > 0 && back <= std::min(height, entering - covered.y))
    std::memmove(place, WindowRows{ring, step, height, oldest}[height - back], step);
  else source.copyPixels(covered.x, entering, covered.width, place);
  ++entering;
  if (++oldest == height) oldest = 0;
}

}  // namespace kuvi
