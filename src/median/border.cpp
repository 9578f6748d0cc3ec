// The median filters with a border, and the size of their work buffer.
#include "frame/block.h"
#include "frame/narrow.h"
#include "frame/parts.h"
#include "kuvi/median.h"
#include "median/column_histograms.h"
#include "median/float_rules.h"
#include "median/select.h"

using namespace kuvi;
using namespace kuvi::median;

namespace {

// --- The buffer's size. The filters need less than it has: the scratch of a kernel, and a ring of the mask's rows.

bool largerThanMask(Size roi, Size mask) { return roi.width > mask.width && roi.height > mask.height; }

// Sums up to three parts: pixels of the border's bands, counters or a kernel's scratch, and rows
// and columns if the region is larger than the mask. filterByHistograms measures its needs against
// the same sum, so a smaller result here also changes which filter runs.
ByteCount oneChannelBytes(Size roi, Size mask, int element) {
  const ptrdiff_t side = std::max(mask.width, mask.height);
  ByteCount bytes = (bandPixels(roi, mask, 1) * element).roundedUp(32);
  // The longer side decides. A 9x9 mask over 100 pixels gives (100 + 9) * 256 = 27904 bytes; from
  // a side of 17 each column counts 512, from 257 it counts 1024. Smaller masks and wider elements
  // get scratch by area instead, unless a network needs none.
  if (element == 1 && side > 6)
    bytes += ByteCount(roi.width + mask.width) * (side > 256 ? 1024 : side > 16 ? 512 : 256);
  else if (side > 1 && !hasNetwork(mask))
    bytes += (ByteCount(mask.width) * mask.height * (element == 2 ? 8 : 4)).roundedUp(32);
  // Both sides must be strictly larger: a region of 5x5 under a mask of 5x3 ends here.
  if (!largerThanMask(roi, mask)) return bytes;

  const ByteCount row = roi.width * element, column = roi.height * element;
  // For bytes, a region of 100x80 and a 3x3 mask: 128 * 3 for whole rows, 128 for half the mask's
  // height and 96 for half its width make 608, doubled 1216.
  return bytes + 2 * (row.roundedUp(32) * mask.height + (row * (mask.height / 2)).roundedUp(32) +
                      (column * (mask.width / 2)).roundedUp(32));
}

ByteCount colourBytes(Size roi, Size mask, int element, int channels) {
  const ByteCount area = mask.width * mask.height;
  // Only 16-bit elements need scratch, since the histogram that bytes fall back on keeps its
  // counts on the stack.
  const ByteCount scratch = element == 2 && area > 1 && !hasNetwork(mask) ? 8 * area : 0;
  return (bandPixels(roi, mask) * channels * element).roundedUp(32) + scratch;
}

// --- Three walks over a source.

template <class T, class L>
void filterByKernel(const BorderedSource& source, Target<T, L> dst, uint8_t* buffer, InPlace inPlace) {
  const Size mask = source.reach.mask();
  const Kernel kernel = kernelFor<T>(mask, L::channels);
  // The scratch comes first and the rows lie behind it, so a kernel can overwrite its scratch
  // without touching the pixels that its windows show.
  uint8_t *const scratch = buffer, *const rowBuffer = buffer + scratchBytes<T>(mask);
  const auto run = [&](const WindowRows& rows, ptrdiff_t count, uint8_t* results) {
    filterPixels<T, L>(kernel, {rows, mask.width, source.pixelBytes}, count, results, scratch);
  };
  if (L::channels == 1 || mask.height > 1) return filterByRows(source, dst, rowBuffer, inPlace, run);

  // For colours under a mask of one row, the buffer holds the ends of all rows, but not one whole row.
  for (const Rect& part : bandsAndInterior(source.size, source.reach, source.type)) {
    // Each part gets its block in the same `rowBuffer`, so its rows must be filtered before the
    // next block is made.
    const Source<uint8_t> block = source.blockFor(part, rowBuffer);
    for (ptrdiff_t y = 0; y < part.height; ++y)
      run({block.row(y), block.step, 1}, part.width, dst.row(part.y + y) + part.x * source.pixelBytes);
  }
}

// Like filterByKernel, but each row is corrected by the rules for floats while its windows are
// still at hand.
void filterFloats(const BorderedSource& source, Target<float> dst, uint8_t* buffer, InPlace inPlace) {
  const Size mask = source.reach.mask();
  const Kernel kernel = kernelFor<float>(mask, 1);
  RuleCheck rules(oneChannelRule(mask));
  RowRing ring(source, buffer + scratchBytes<float>(mask), inPlace);
  // Each `ring.next()` moves the windows down one row, so it is called once per row of results,
  // from the top. Kernel and correction share what it returned.
  for (ptrdiff_t y = 0; y < source.size.height; ++y) {
    const Windows windows{ring.next(), mask.width, sizeof(float)};
    kernel(windows, source.size.width, dst.row(y), buffer);
    rules.correct(windows, source.size.width, dst.row(y), buffer);
  }
}

// False, with nothing done, if the counters are too narrow for the mask or the buffer has no room for them.
template <class Count>
bool filterByHistograms(const BorderedSource& source, Target<uint8_t> dst, uint8_t* buffer, InPlace inPlace) {
  using Histograms = ColumnHistograms<Count>;
  const Size mask = source.reach.mask();
  const ptrdiff_t columns = source.rowBytes(source.size.width), ringBytes = columns * mask.height;
  // Tested before anything is written, so that the caller can go on to wider counters or to a
  // kernel. The limit is the size that the query reports, which is all that the caller's buffer is
  // sure to hold.
  if (!Histograms::canCount(mask) || ringBytes + Histograms::bytes(columns) > oneChannelBytes(source.size, mask, 1))
    return false;

  RowRing ring(source, buffer, inPlace);
  const Histograms histograms(buffer + ringBytes, columns);
  for (ptrdiff_t y = 0; y < source.size.height; ++y) {
    const WindowRows rows = ring.next();
    // The first row of results adds all rows of the mask, later ones only the newest. With a
    // height of 5, y = 0 adds rows 0 to 4 and y = 1 adds row 4 alone, as the row at the top was
    // removed in between. So the medians always see exactly `mask.height` rows.
    for (ptrdiff_t i = y == 0 ? 0 : mask.height - 1; i < mask.height; ++i) histograms.add(rows[i]);
    histograms.medians(mask, dst.row(y));
    // Must take out the same values that were added, or the counts drift for the rest of the
    // image.
    histograms.remove(rows[0]);
  }
  return true;
}

// The buffer of colours has no room for histograms. Those of a strip of one channel are on the stack, and each source
// row is copied once when it enters the windows and again when it leaves them. False, with nothing done, if it isn't
// worth it.
template <class L>
bool filterColoursByHistograms(const BorderedSource& source, Target<uint8_t, L> dst) {
  using Histograms = ColumnHistograms<uint8_t>;
  constexpr ptrdiff_t columns = 112;
  const Size mask = source.reach.mask();
  // Neighbouring results share columns, so a strip of 112 gives fewer results than it has columns:
  // 104 under a mask 9 wide.
  const ptrdiff_t longest = columns - (mask.width - 1), height = source.size.height;
  // Short strips are worth it only where windows can't be searched bit by bit, and few rows not under small masks.
  const ptrdiff_t area = mask.width * mask.height, fewest = area > mostValuesBitByBit<uint8_t> ? 4 : 32;
  // Too few rows don't pay for filling the histograms: under a 15x15 mask, 3 rows make 675 and are
  // refused, 4 make 900. Where `fewest` is 32, masks wider than 81 are refused as well.
  if (!Histograms::canCount(mask) || longest < fewest || area * height < 700) return false;

  uint8_t memory[Histograms::bytes(columns)], pixels[columns * L::channels], values[columns], results[columns];
  // Channels that the layout doesn't write are neither counted nor stored, so the target keeps
  // them.
  for (int channel = 0; channel < L::written; ++channel) {
    eachPiece(source.size.width, longest, [&](ptrdiff_t x, ptrdiff_t count) {
      // At most `longest + mask.width - 1`, which is 112, so a piece fits the arrays above.
      const ptrdiff_t covered = count + mask.width - 1;
      const Histograms histograms(memory, covered);
      // Returns the one array `values`, which the next call overwrites: use each result before
      // asking for another row.
      const auto valuesOf = [&](ptrdiff_t y) {
        source.copyPixels(x - source.reach.left, y, covered, pixels);
        for (ptrdiff_t i = 0; i < covered; ++i) values[i] = pixels[i * L::channels + channel];
        return values;
      };
      // All rows of the first window but its last, which the loop below adds. With a reach of 2 up
      // and down, these are rows -2 to 1; y = 0 then adds row 2 and removes row -2.
      for (ptrdiff_t y = -source.reach.top; y < source.reach.bottom; ++y) histograms.add(valuesOf(y));
      for (ptrdiff_t y = 0; y < height; ++y) {
        histograms.add(valuesOf(y + source.reach.bottom));
        histograms.medians(mask, results);
        histograms.remove(valuesOf(y - source.reach.top));
        // Results lie one after another, while the target has the other channels between them.
        uint8_t* const row = dst.row(y) + x * L::channels + channel;
        for (ptrdiff_t i = 0; i < count; ++i) row[i * L::channels] = results[i];
      }
    });
  }
  return true;
}

// Windows with fewer bytes than this are searched faster bit by bit.
constexpr ptrdiff_t histogramArea = 100;

// Tries the histograms first where they may pay, then falls back on a walk with a kernel. This
// works because a refused attempt has changed nothing.
template <class T, class L>
kuvStatus medianBorder(Source<T, L> src, Target<T, L> dst, Size roi, Size mask, kuviBorderType border, const T* pValue,
                       uint8_t* buffer) {
  if (kuvStatus error = firstError(pointers(src.data, dst.data, buffer), size(roi),
                                   L::channels == 1 ? stepsAligned<T>(src.step, dst.step) : kuvStatusOk, oddMask(mask),
                                   borderWithoutMirror(border), borderValue(border, pValue)))
    return error;
  // Nothing to sort and no border to read. The buffer and the border's arguments have been checked
  // all the same, so a null buffer fails even here.
  if (mask.width == 1 && mask.height == 1) {
    copyRegion(src, dst, roi);
    return kuvStatusOk;
  }

  const BorderedSource source(src, roi, Reach::of(mask), border, pValue);
  const InPlace inPlace{src.data == dst.data};
  if constexpr (std::is_same_v<T, uint8_t>) {
    // 9x11 has 99 values and stays with the kernels, 11x11 has 121 and tries the histograms.
    const bool many = mask.width * mask.height >= histogramArea;
    if constexpr (L::channels > 1) {
      // Not in place: the source is read again when a row leaves the windows, and once more for
      // the next channel, when results would already have replaced its pixels.
      if (many && inPlace == InPlace::no && filterColoursByHistograms(source, dst)) return kuvStatusOk;
    } else {
      // Narrow counters go first; 16-bit ones are tried only if those can't count the mask or
      // don't fit.
      if (many && (filterByHistograms<uint8_t>(source, dst, buffer, inPlace) ||
                   filterByHistograms<uint16_t>(source, dst, buffer, inPlace)))
        return kuvStatusOk;
    }
  }
  if constexpr (std::is_same_v<T, float>) filterFloats(source, dst, buffer, inPlace);
  else filterByKernel(source, dst, buffer, inPlace);
  return kuvStatusOk;
}

}  // namespace

kuvStatus kuviFilterMedianBorderGetBufferSize(kuviSize roiSize, kuviSize maskSize, kuviDataType dataType,
                                              int32_t numChannels, int32_t* pBufferSize) {
  // Floats are accepted with one channel only, as the exports below have them.
  const kuvStatus type = numChannels == 1 ? dataTypeAmong<uint8_t, uint16_t, int16_t, float>(dataType)
                                          : dataTypeAmong<uint8_t, uint16_t, int16_t>(dataType);
  if (kuvStatus error = firstError(pointers(pBufferSize), size(roiSize), oddMask(maskSize), channelCount(numChannels),
                                   type))
    return error;
  const int element = elementBytes(dataType);
  *pBufferSize = 0;
  return report(numChannels == 1 ? oneChannelBytes(roiSize, maskSize, element)
                                 : colourBytes(roiSize, maskSize, element, numChannels),
                pBufferSize);
}

// VALUE declares the parameter for the border's value and P_VALUE turns it into the pointer that
// medianBorder takes.
#define KUVI_MEDIAN_BORDER(T, LAYOUT, VALUE, P_VALUE)                                                             \
  kuvStatus kuviFilterMedianBorder_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, px_##T* pDst,           \
                                                     int32_t dstStep, kuviSize roiSize, kuviSize maskSize,        \
                                                     kuviBorderType borderType, VALUE, uint8_t* pBuffer) {        \
    return medianBorder<px_##T, LAYOUT>({pSrc, srcStep}, {pDst, dstStep}, roiSize, maskSize, borderType, P_VALUE, \
                                        pBuffer);                                                                 \
  }
// One channel takes its value directly; the address of the parameter holds for as long as the call
// runs.
#define KUVI_MEDIAN_BORDER_C1(T) KUVI_MEDIAN_BORDER(T, C1, px_##T value, &value)
// Colours take one value for each channel that the layout writes.
#define KUVI_MEDIAN_BORDER_COLOUR(T, LAYOUT) KUVI_MEDIAN_BORDER(T, LAYOUT, const px_##T pValue[LAYOUT::written], pValue)
KUVI_MEDIAN_BORDER_C1(8u)
KUVI_MEDIAN_BORDER_C1(16u)
KUVI_MEDIAN_BORDER_C1(16s)
KUVI_MEDIAN_BORDER_C1(32f)
KUVI_MEDIAN_BORDER_COLOUR(8u, C3)
KUVI_MEDIAN_BORDER_COLOUR(16u, C3)
KUVI_MEDIAN_BORDER_COLOUR(16s, C3)
KUVI_MEDIAN_BORDER_COLOUR(8u, C4)
KUVI_MEDIAN_BORDER_COLOUR(16u, C4)
KUVI_MEDIAN_BORDER_COLOUR(16s, C4)
KUVI_MEDIAN_BORDER_COLOUR(8u, AC4)
KUVI_MEDIAN_BORDER_COLOUR(16u, AC4)
KUVI_MEDIAN_BORDER_COLOUR(16s, AC4)
#undef KUVI_MEDIAN_BORDER_COLOUR
#undef KUVI_MEDIAN_BORDER_C1
#undef KUVI_MEDIAN_BORDER
