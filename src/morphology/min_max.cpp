// Minimum and maximum filters. Each source row is folded across the mask's width into a ring with the mask's height;
// the ring is then folded downwards. Two roads do that: one value after the other, or in fewer steps for large masks.
#include "frame/block.h"
#include "frame/copy.h"
#include "frame/parts.h"
#include "frame/unordered.h"
#include "kuvi/morphology.h"

using namespace kuvi;

namespace {

// --- The row kernel: the extremum of a few rows, element by element.

// The running value comes first: of floats, the next one is taken unless the running one beats it.
struct Min {
  template <class V>
  V operator()(V running, V next) const {
    return min(running, next);
  }
};
struct Max {
  template <class V>
  V operator()(V running, V next) const {
    return max(running, next);
  }
};

constexpr ptrdiff_t mostTerms = 4;

// Rows to be folded in their order. If there are two or more, they may begin at the destination or further on in it.
struct Terms {
  const uint8_t* rows[mostTerms];
  ptrdiff_t count;
};
Terms both(const uint8_t* a, const uint8_t* b) { return {{a, b}, 2}; }

using Fold = void (*)(const Terms& terms, ptrdiff_t bytes, uint8_t* dst);

// L is C1 wherever all elements are written.
template <class T, class L, class Op>
void foldTerms(const Terms& terms, ptrdiff_t bytes, uint8_t* dst) {
  const ptrdiff_t n = bytes / sizeof(T);
  const auto fold = [&](auto... rows) {
    constexpr Light extremum{[](auto running, auto... more) {
      ((running = Op()(running, more)), ...);
      return running;
    }};
    mapRow<blockLength<T>>(n, extremum, RowWriter<T, L>{dst}, RowReader<T>{rows}...);
  };
  const auto& rows = terms.rows;
  switch (terms.count) {
    case 1: return copyPixels<sizeof(T), L>(n / L::channels, rows[0], dst);
    case 2: return fold(rows[0], rows[1]);
    case 3: return fold(rows[0], rows[1], rows[2]);
    default: return fold(rows[0], rows[1], rows[2], rows[3]);
  }
}

// --- One call. Types and layouts end here: the roads count in bytes.

class Filter {
 public:
  // `fold` writes to the buffer, `finish` to the destination.
  Filter(const BorderedSource& source, Target<uint8_t> dst, Fold fold, Fold finish, uint8_t* buffer)
      : source(source),
        mask(source.reach.mask()),
        dst(dst),
        fold(fold),
        finish(finish),
        rowBytes(source.size.width * source.pixelBytes),
        slotBytes(roundedUp(rowBytes, 16)) {
    Carver carver(buffer);
    if (mask.height > 1) ring = carver.bytes(mask.height * slotBytes, 16);
    line = carver.bytes(source.rowBytes(source.size.width), 16);
    if (mask.height > mostTerms) running = carver.bytes(rowBytes, 16);
  }

  // How the rows of results are made: `count` of them from `first` on, where the first one's window is that of row
  // `centre`. Two last columns taken as they lie are the window of the pixel before the last, whose result is repeated.
  using Rows = void (Filter::*)(ptrdiff_t first, ptrdiff_t count, ptrdiff_t centre, bool repeatLastPixel) const;

  // The order of the values is that of the contract, which shows in floats: the bands along the top and the bottom and
  // the rows between them each begin a ring of their own. A mirrored side of 2 takes the last two lines as they lie.
  void runInOrder(Rows rows) const {
    const Reach& reach = source.reach;
    const Reach band = isOnePart(source.size, reach, source.type) ? Reach{} : borderBands(reach, source.type);
    const bool lastRowsAsTheyLie = band.bottom > reach.bottom, lastColumnsAsTheyLie = band.right > reach.right;
    const ptrdiff_t bottom = std::min(band.bottom, reach.bottom), end = source.size.height - bottom;
    (this->*rows)(0, band.top, 0, false);
    (this->*rows)(band.top, end - band.top, band.top, lastColumnsAsTheyLie);
    (this->*rows)(end, bottom, lastRowsAsTheyLie ? end - 1 : end, false);
  }
  void run(Rows rows) const { (this->*rows)(0, source.size.height, 0, false); }

  // Value after value, as a NaN demands.
  void oneByOne(ptrdiff_t first, ptrdiff_t count, ptrdiff_t centre, bool repeatLastPixel) const {
    if (count == 0) return;
    for (ptrdiff_t i = 0; i < count + mask.height - 1; ++i) {
      const ptrdiff_t y = first + i - (mask.height - 1);
      source.copyRow(centre - source.reach.top + i, line);
      if (mask.height == 1) foldInOrder(finish, line, source.pixelBytes, mask.width, dst.row(y));
      else foldInOrder(fold, line, source.pixelBytes, mask.width, slot(i % mask.height));
      if (y < first) continue;
      if (mask.height > 1) foldInOrder(finish, ring, slotBytes, mask.height, dst.row(y));
      if (repeatLastPixel) repeatLast(dst.row(y));
    }
  }

  // The source rows form blocks of the mask's height. A window is the end of one block and the beginning of the next.
  // So the ring holds the extrema from each row of the last block down to its end, and `running` that of the new block.
  // The new block comes first in the contract's order, where of two zeros the last one counts. Without them, to read it
  // last is quicker by a fifteenth.
  template <bool ZerosCount>
  void inBlocks(ptrdiff_t first, ptrdiff_t count, ptrdiff_t centre, bool repeatLastPixel) const {
    if (count == 0) return;
    for (ptrdiff_t i = 0; i < count + mask.height - 1; ++i) {
      const ptrdiff_t y = first + i - (mask.height - 1), k = i % mask.height;
      acrossInSpans(centre - source.reach.top + i, mask.height == 1 ? finish : fold,
                    mask.height == 1 ? dst.row(y) : slot(k));
      if (y < first) continue;
      if (mask.height > mostTerms) {
        if (k == mask.height - 1) {
          for (ptrdiff_t above = k - 1; above > 0; --above)
            fold(both(slot(above), slot(above + 1)), rowBytes, slot(above));
          finish(both(slot(0), slot(1)), rowBytes, dst.row(y));
        } else {
          if (k > 0) fold(both(k == 1 ? slot(0) : running, slot(k)), rowBytes, running);
          const uint8_t *const begun = k == 0 ? slot(0) : running, *const ended = slot(k + 1);
          finish(ZerosCount ? both(begun, ended) : both(ended, begun), rowBytes, dst.row(y));
        }
      } else if (mask.height > 1) {
        foldInOrder(finish, ring, slotBytes, mask.height, dst.row(y));
      }
      if (repeatLastPixel) repeatLast(dst.row(y));
    }
  }

 private:
  uint8_t* slot(ptrdiff_t k) const { return ring + k * slotBytes; }

  // Folds `count` rows that lie `distance` bytes apart. What does not fit into one pass goes on from `out`.
  void foldInOrder(Fold write, const uint8_t* first, ptrdiff_t distance, ptrdiff_t count, uint8_t* out) const {
    Terms terms{};
    for (ptrdiff_t k = 0; k < count; ++k) {
      terms.rows[terms.count++] = first + k * distance;
      if (terms.count < mostTerms && k + 1 < count) continue;
      write(terms, rowBytes, out);
      terms = {{out}, 1};
    }
  }

  void repeatLast(uint8_t* row) const {
    const ptrdiff_t pixel = source.pixelBytes;
    finish({{row + rowBytes - 2 * pixel}, 1}, pixel, row + rowBytes - pixel);
  }

  // The extrema across source row y. Each pass makes those of spans four times as wide; the last one's spans overlap.
  void acrossInSpans(ptrdiff_t y, Fold write, uint8_t* out) const {
    source.copyRow(y, line);
    const auto spansThatCover = [&](ptrdiff_t width, ptrdiff_t span) {
      Terms terms{};
      for (ptrdiff_t x = 0; x < width; x += span)
        terms.rows[terms.count++] = line + std::min(x, width - span) * source.pixelBytes;
      return terms;
    };
    ptrdiff_t span = 1;
    for (; span * mostTerms < mask.width; span *= mostTerms) {
      const ptrdiff_t wider = span * mostTerms;
      fold(spansThatCover(wider, span), rowBytes + (mask.width - wider) * source.pixelBytes, line);
    }
    write(spansThatCover(mask.width, span), rowBytes, out);
  }

  const BorderedSource& source;
  const Size mask;
  const Target<uint8_t> dst;
  const Fold fold, finish;
  const ptrdiff_t rowBytes, slotBytes;
  uint8_t *ring = nullptr, *line, *running = nullptr;
};

// What the windows hold, as far as the order of the comparisons depends on it.
Unordered<float> unorderedIn(const BorderedSource& source) {
  const Rect& memory = source.memory;
  const ptrdiff_t channels = source.pixelBytes / sizeof(float);
  Unordered<float> seen;
  uint8_t outside[4 * sizeof(float)];  // the border's constant, if it has one
  source.copyPixels(memory.x - 1, memory.y, 1, outside);
  seen.look(outside, channels);
  for (ptrdiff_t y = memory.y; y < memory.y + memory.height && !seen.nan(); ++y)
    seen.look(source.from(memory.x, y).data, memory.width * channels);
  return seen;
}

template <class T, class L, class Op>
kuvStatus filterExtremum(Source<T, L> src, Target<uint8_t> dst, Size roi, Size mask, kuviBorderType border,
                         const T* pValue, uint8_t* buffer) {
  if (kuvStatus error = firstError(pointers(src.data, dst.data, buffer), size(roi), maskSides(mask),
                                   borderWithMirror(border), borderValue(border, pValue)))
    return error;
  if (mask.width == 1 && mask.height == 1) {
    copyRegion(src, Target<T, L>(dst.data, dst.step), roi);
    return kuvStatusOk;
  }
  using Written = std::conditional_t<L::written == L::channels, C1, L>;
  const BorderedSource source(src, roi, Reach::of(mask), border, pValue);
  const Filter filter(source, dst, foldTerms<T, C1, Op>, foldTerms<T, Written, Op>, buffer);
  if (mask.width <= mostTerms && mask.height <= mostTerms) {
    filter.runInOrder(&Filter::oneByOne);
    return kuvStatusOk;
  }
  if constexpr (std::is_same_v<T, float>) {
    const Unordered<float> seen = unorderedIn(source);
    if (seen.nan() || seen.bothZeros()) {
      filter.runInOrder(seen.nan() ? &Filter::oneByOne : &Filter::inBlocks<true>);
      return kuvStatusOk;
    }
  }
  filter.run(&Filter::inBlocks<false>);
  return kuvStatusOk;
}

}  // namespace

kuvStatus kuviFilterMaxBorderGetBufferSize(kuviSize roiSize, kuviSize maskSize, kuviDataType dataType,
                                           int32_t numChannels, int32_t* pBufferSize) {
  if (kuvStatus error = firstError(pointers(pBufferSize), size(roiSize), maskSides(maskSize), channelCount(numChannels),
                                   dataTypeAmong<uint8_t, uint16_t, int16_t, float>(dataType)))
    return error;
  const auto bytesOf = [&](ByteCount pixels) { return (pixels * numChannels * elementBytes(dataType)).roundedUp(32); };
  const ByteCount ring = bytesOf(roiSize.width) * maskSize.height, margin = dataType == kuvDataType32f ? 96 : 32;
  return report(bytesOf(bandPixels(roiSize, maskSize)) + ring + bytesOf(maskSize.width) + margin, pBufferSize);
}

kuvStatus kuviFilterMinBorderGetBufferSize(kuviSize roiSize, kuviSize maskSize, kuviDataType dataType,
                                           int32_t numChannels, int32_t* pBufferSize) {
  return kuviFilterMaxBorderGetBufferSize(roiSize, maskSize, dataType, numChannels, pBufferSize);
}

#define KUVI_EXTREMUM(OP, T, LAYOUT, VALUE, P_VALUE)                                                           \
  kuvStatus kuviFilter##OP##Border_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, px_##T* pDst,        \
                                                     int32_t dstStep, kuviSize roiSize, kuviSize maskSize,     \
                                                     kuviBorderType borderType, VALUE, uint8_t* pBuffer) {     \
    return filterExtremum<px_##T, LAYOUT, OP>({pSrc, srcStep}, {pDst, dstStep}, roiSize, maskSize, borderType, \
                                              P_VALUE, pBuffer);                                               \
  }
#define KUVI_EXTREMUM_LAYOUTS(OP, T) \
  KUVI_EXTREMUM(OP, T, C1, px_##T value, &value) \
  KUVI_EXTREMUM(OP, T, C3, const px_##T pValue[3], pValue) \
  KUVI_EXTREMUM(OP, T, C4, const px_##T pValue[4], pValue) \
  KUVI_EXTREMUM(OP, T, AC4, const px_##T pValue[3], pValue)
KUVI_EXTREMUM_LAYOUTS(Min, 8u)
KUVI_EXTREMUM_LAYOUTS(Min, 16u)
KUVI_EXTREMUM_LAYOUTS(Min, 16s)
KUVI_EXTREMUM_LAYOUTS(Min, 32f)
KUVI_EXTREMUM_LAYOUTS(Max, 8u)
KUVI_EXTREMUM_LAYOUTS(Max, 16u)
KUVI_EXTREMUM_LAYOUTS(Max, 16s)
KUVI_EXTREMUM_LAYOUTS(Max, 32f)
#undef KUVI_EXTREMUM_LAYOUTS
#undef KUVI_EXTREMUM
