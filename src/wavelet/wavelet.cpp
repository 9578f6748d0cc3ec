// One level of a wavelet transform with the caller's filters: columns into two rows of the work buffer, and these along
// their length. The rows hold a strip of the image, so the buffer does not grow with it.
#include <array>

#include "fourier/line.h"
#include "frame/block.h"
#include "kuvi/wavelet.h"
#include "wavelet/wavelet_filters.h"

namespace kuvi::fourier {
namespace {

// Works in three steps that share only the caller's two memory blocks: a size query, an init that
// stores both filters with their taps in the specification, and runs that read them there. The
// query and the init go through the same checks, and a run refuses a specification whose id is not
// its own. The forward run filters columns into one row and halves that row with each filter; the
// inverse run fills one row per filter and merges the two into a row of twice the length. The
// strips of a row are worked one after another and overwrite the same buffer.
constexpr ptrdiff_t stripWidth = 256;  // in pixels of the four small images

// Samples that a filter needs before a line's first and behind its last.
struct Reach {
  // May be -1: with anchor 0, a forward filter never reaches the last sample of a line.
  ptrdiff_t before, after;
  ptrdiff_t around(ptrdiff_t n) const { return before + n + after; }
};

// The arithmetic below holds only for length >= 2 and 0 <= anchor < length, which measure() checks
// before it asks for a reach.
struct Filter {
  int32_t length, anchor;

  // Result 0 starts at sample anchor - (length - 1), and the last of N results ends at 2N - 2 +
  // anchor, where the line itself ends at 2N - 1. With 4 taps and anchor 2 that is one sample on
  // either side.
  Reach forwardReach() const { return {length - 1 - anchor, anchor - 1}; }
  // The even results reach furthest back and the odd ones furthest ahead, so these two bounds
  // serve both phases.
  Reach inverseReach() const { return {(length - 1 - anchor) / 2, (anchor + 1) / 2}; }

  // Result n is the sum of tap k times sample 2n + anchor - k.
  Taps forwardTaps(const uint8_t* taps) const { return {taps + 4 * (length - 1), -4, length, anchor - (length - 1)}; }

  // Result 2n + phase is the sum of tap (anchor + phase - 2d) times sample n + d.
  Taps inverseTaps(const uint8_t* taps, int phase) const {
    // The shift rounds down where a division would round towards zero. With length 4, anchor 3 and
    // phase 1, centre is 4 and -1 >> 1 is -1, so first is 1 and the taps are 2 and 0; a division
    // would give first 0 and start at tap 4, behind the last.
    const ptrdiff_t centre = anchor + phase, first = -((length - 1 - centre) >> 1);
    // One sample further on means two taps back, hence the stride of -8 bytes.
    return {taps + 4 * (centre - 2 * first), -8, centre / 2 - first + 1, first};
  }
};

// The specification lies at any address. The taps of the two filters follow it.
struct WaveletSpec {
  uint32_t id;
  Filter low, high;

  // Gives 50 to 53, one id for each pair of direction and channel count, so that a run can tell a
  // specification made for another.
  static uint32_t idOf(Direction direction, int channels) {
    return (direction == Direction::forward ? 50 : 51) + (channels == 3 ? 2 : 0);
  }
  template <class Byte> Byte* lowTaps(Byte* spec) const { return spec + sizeof(WaveletSpec); }
  // Depends on low.length, so the struct must be filled in or loaded before the high taps can be
  // found.
  template <class Byte> Byte* highTaps(Byte* spec) const { return lowTaps(spec) + 4 * ptrdiff_t{low.length}; }

  // The forward transform filters the same columns for both.
  Reach forwardReach() const {
    const Reach a = low.forwardReach(), b = high.forwardReach();
    return {std::max(a.before, b.before), std::max(a.after, b.after)};
  }
};

// --- Sizes and Init.

struct WaveletSizes {
  // In 64 bits, so that sizes beyond int32_t can be computed first and refused afterwards.
  int64_t spec, buffer;
};

WaveletSizes forwardSizes(const WaveletSpec& spec, int channels) {
  const auto tables = [=](int64_t n) {
    return 16 * n + 16 + (channels == 1 ? roundedUp(4 * n, 16) + 32 + (n + 1) / 2 * 16 : roundedUp(12 * n, 16) + 16);
  };
  // The source strip is twice as wide as that of the results. With 4 taps and anchor 2 in both
  // filters and one channel, a row takes (1 + 512 + 1) * 4 = 2056 bytes, and the buffer 2080 +
  // 2056 + 16 = 4152.
  const int64_t row = spec.forwardReach().around(2 * stripWidth) * 4 * channels;
  return {tables(spec.low.length) + tables(spec.high.length) + 128, roundedUp(row, 32) + row + 16};
}

WaveletSizes inverseSizes(const WaveletSpec& spec, int channels) {
  const auto tables = [=](int64_t n) {
    const int64_t even = (n + 1) / 2, odd = n / 2;
    return 16 * n + 32 + roundedUp(4 * n, 16) +
           (channels == 1 ? 32 + 32 * even : 48 + roundedUp(4 * even, 16) + roundedUp(4 * odd, 16));
  };
  // Each filter has a row of its own length here, since the inverse run keeps both at once. With 4
  // taps, anchor 1 and one channel, each takes 258 * 4 = 1032 bytes, and the buffer 1056 + 1032 +
  // 16 = 2104.
  const auto row = [=](Filter filter) { return filter.inverseReach().around(stripWidth) * 4 * channels; };
  return {tables(spec.low.length) + tables(spec.high.length) + (channels == 1 ? 224 : 240),
          roundedUp(row(spec.low), 32) + row(spec.high) + 16};
}

kuvStatus measure(Direction direction, const WaveletSpec& spec, int channels, WaveletSizes& sizes) {
  // Both lengths are judged before either anchor, so a bad length wins over a bad anchor.
  if (spec.low.length < 2 || spec.high.length < 2) return kuvStatusBadSize;
  for (Filter filter : {spec.low, spec.high})
    if (filter.anchor < 0 || filter.anchor >= filter.length) return kuvStatusBadAnchor;
  sizes = direction == Direction::forward ? forwardSizes(spec, channels) : inverseSizes(spec, channels);
  return require(std::max(sizes.spec, sizes.buffer) <= INT32_MAX, kuvStatusBadSize);
}

kuvStatus getSize(Direction direction, int channels, Filter low, Filter high, int32_t* pSpecSize, int32_t* pBufSize) {
  if (kuvStatus error = pointers(pSpecSize, pBufSize)) return error;
  if (kuvStatus error = oneOrThreeChannels(channels)) return error;
  WaveletSizes sizes;
  // The id may be 0, as measure() does not read it. The results are written only after every check
  // has passed.
  if (kuvStatus error = measure(direction, {0, low, high}, channels, sizes)) return error;
  *pSpecSize = static_cast<int32_t>(sizes.spec);
  *pBufSize = static_cast<int32_t>(sizes.buffer);
  return kuvStatusOk;
}

kuvStatus init(Direction direction, int channels, WTSpec* pSpec, const float* pTapsLow, Filter low,
               const float* pTapsHigh, Filter high) {
  const WaveletSpec spec{WaveletSpec::idOf(direction, channels), low, high};
  WaveletSizes sizes;
  // measure() looks at the numbers alone, so it may run even if a pointer is null.
  if (kuvStatus error = firstError(pointers(pSpec, pTapsLow, pTapsHigh), measure(direction, spec, channels, sizes)))
    return error;
  uint8_t* const block = specAtPointer(pSpec);
  // The offsets come from the local struct, not from the block, which gets its copy of the struct
  // last.
  std::memcpy(spec.lowTaps(block), pTapsLow, 4 * size_t(low.length));
  std::memcpy(spec.highTaps(block), pTapsHigh, 4 * size_t(high.length));
  store(block, spec);
  return kuvStatusOk;
}

// --- The runs. The four small images are, in this order: low down the columns and low along the rows, high and low,
// low and high, high and high.

template <class Large, class Small>
kuvStatus checkRun(uint32_t id, const WTSpec* pSpec, const uint8_t* pBuffer, Large large, const std::array<Small, 4>& s,
                   kuviSize roiSize) {
  const kuvStatus images = pointers(large.data, s[0].data, s[1].data, s[2].data, s[3].data);
  // Only the one-channel forward run reports a null image before a foreign specification; the
  // other three report the specification first.
  const bool imagesFirst = id == WaveletSpec::idOf(Direction::forward, 1);
  if (kuvStatus error = firstError(pointers(pSpec, pBuffer), imagesFirst ? images : kuvStatusOk)) return error;
  // The id is read only once pSpec is known not to be null.
  if (load<uint32_t>(specAtPointer(pSpec)) != id) return kuvStatusSpecMismatch;
  return firstError(images, size(roiSize), steps(large.step, s[0].step, s[1].step, s[2].step, s[3].step));
}

// Sources are read in bursts, which the processor does not foresee: each strip asks for what it will need a row later.
void prefetch(const uint8_t* first, ptrdiff_t bytes) {
  // A prefetch of an address outside the image does not fault, so the rows asked for need no
  // check.
  for (ptrdiff_t i = 0; i < bytes; i += cacheLine) __builtin_prefetch(first + i, 0, 2);
}

// Calls work(y, first column, columns) for the strips of the small images' rows.
template <class Work>
void eachStripOfRow(kuviSize size, Work work) {
  // A row 600 wide gives strips of 256, 256 and 88 columns.
  for (ptrdiff_t y = 0; y < size.height; ++y)
    for (ptrdiff_t x = 0; x < size.width; x += stripWidth) work(y, x, std::min(stripWidth, size.width - x));
}

template <int C>
kuvStatus forward(Source<float> src, std::array<Target<float>, 4> dst, kuviSize size, const WTSpec* pSpec,
                  uint8_t* pBuffer) {
  if (kuvStatus error = checkRun(WaveletSpec::idOf(Direction::forward, C), pSpec, pBuffer, src, dst, size))
    return error;
  constexpr int pixel = 4 * C;
  const uint8_t* const block = specAtPointer(pSpec);
  const auto spec = load<WaveletSpec>(block);
  const Taps taps[] = {spec.low.forwardTaps(spec.lowTaps(block)), spec.high.forwardTaps(spec.highTaps(block))};
  const Reach reach = spec.forwardReach();
  uint8_t* const row = alignedUp(pBuffer, cacheLine);

  eachStripOfRow(size, [&](ptrdiff_t y, ptrdiff_t x, ptrdiff_t n) {
    for (int down = 0; down < 2; ++down) {
      // Going from y to y + 1 moves the filters down by two source rows, and these are the two
      // that come into reach. With anchor 2, y = 0 reads up to row 2, and rows 3 and 4 are
      // requested.
      if (y + 1 < size.height) prefetch(src.row(2 * y + 2 + reach.after + down) + 2 * x * pixel, 2 * n * pixel);
      // Starts left of the strip, and for x = 0 left of the image; the taps likewise reach above
      // and below it. The source therefore needs readable pixels around its region.
      const ColumnTerm columns{src.row(2 * y) + (2 * x - reach.before) * pixel, src.step, taps[down]};
      // Both filters along the row read this one result, so its margins are the larger of their
      // two reaches.
      filterColumns(row, reach.around(2 * n) * C, columns);
      for (int along = 0; along < 2; ++along)
        decimateRow<C>(row + reach.before * pixel, dst[down + 2 * along].row(y) + x * pixel, n, taps[along]);
    }
  });
  return kuvStatusOk;
}

template <int C>
kuvStatus inverse(std::array<Source<float>, 4> src, kuviSize size, Target<float> dst, const WTSpec* pSpec,
                  uint8_t* pBuffer) {
  if (kuvStatus error = checkRun(WaveletSpec::idOf(Direction::inverse, C), pSpec, pBuffer, dst, src, size))
    return error;
  constexpr int pixel = 4 * C;
  const uint8_t* const block = specAtPointer(pSpec);
  const auto spec = load<WaveletSpec>(block);
  const Reach reaches[] = {spec.low.inverseReach(), spec.high.inverseReach()};
  Carver buffer(pBuffer);
  // Row 0 is for the low filter along the row and row 1 for the high one, each with that filter's
  // own margins.
  uint8_t* const rows[] = {buffer.bytes(reaches[0].around(stripWidth) * pixel, sizeof(f32x4)),
                           buffer.bytes(reaches[1].around(stripWidth) * pixel, sizeof(f32x4))};
  const auto termOf = [&](int index, Filter filter, const uint8_t* taps) {
    return RowTerm{rows[index] + reaches[index].before * pixel,
                   {filter.inverseTaps(taps, 0), filter.inverseTaps(taps, 1)}};
  };
  // These point at the rows before anything is in them. Their taps serve twice, down the columns
  // and along the rows.
  const RowTerm low = termOf(0, spec.low, spec.lowTaps(block)), high = termOf(1, spec.high, spec.highTaps(block));

  eachStripOfRow(size, [&](ptrdiff_t y, ptrdiff_t x, ptrdiff_t n) {
    for (int phase = 0; phase < 2; ++phase) {
      for (int along = 0; along < 2; ++along) {
        // Here phase selects an image, not a result row: image 2 * along + phase is filtered down
        // by the low filter for 0 and the high one for 1, whose reach applies. The four rounds
        // thus ask for each image once.
        if (y + 1 < size.height)
          prefetch(src[2 * along + phase].row(y + 1 + reaches[phase].after) + x * pixel, n * pixel);
        const auto columnsOf = [&](Source<float> image, const RowTerm& down) {
          // The left margin belongs to the filter that follows along the row, the taps to the one
          // down the column.
          return ColumnTerm{image.row(y) + (x - reaches[along].before) * pixel, image.step, down.phases[phase]};
        };
        filterColumns(rows[along], reaches[along].around(n) * C, columnsOf(src[2 * along], low),
                      columnsOf(src[2 * along + 1], high));
      }
      // Needs both rows finished for this phase, and the next phase overwrites them.
      upsampleRows<C>(low, high, dst.row(2 * y + phase) + 2 * x * pixel, n);
    }
  });
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::fourier

using namespace kuvi::fourier;

// The channel count is an argument here, but part of the name in the init and run functions.
#define KUVI_WAVELET_SIZE(WAY, DIRECTION)                                                                     \
  kuvStatus kuviWT##WAY##GetSize_32f(int32_t numChannels, int32_t lenLow, int32_t anchorLow, int32_t lenHigh, \
                                     int32_t anchorHigh, int32_t* pSpecSize, int32_t* pBufSize) {             \
    return getSize(Direction::DIRECTION, numChannels, {lenLow, anchorLow}, {lenHigh, anchorHigh}, pSpecSize,  \
                   pBufSize);                                                                                 \
  }
#define KUVI_WAVELET_INIT(WAY, DIRECTION, C)                                                                       \
  kuvStatus kuviWT##WAY##Init_32f_C##C##R(WTSpec* pSpec, const float* pTapsLow, int32_t lenLow, int32_t anchorLow, \
                                          const float* pTapsHigh, int32_t lenHigh, int32_t anchorHigh) {           \
    return init(Direction::DIRECTION, C, pSpec, pTapsLow, {lenLow, anchorLow}, pTapsHigh, {lenHigh, anchorHigh});  \
  }
// Both runs take the size of the small images; the large one is twice as wide and high.
#define KUVI_WAVELET(C)                                                                                            \
  KUVI_WAVELET_INIT(Fwd, forward, C)                                                                               \
  KUVI_WAVELET_INIT(Inv, inverse, C)                                                                               \
  kuvStatus kuviWTFwd_32f_C##C##R(const float* pSrc, int32_t srcStep, float* p0, int32_t step0, float* p1,         \
                                  int32_t step1, float* p2, int32_t step2, float* p3, int32_t step3,               \
                                  kuviSize dstRoiSize, const WTSpec* pSpec, uint8_t* pBuffer) {                    \
    return forward<C>({pSrc, srcStep}, {{{p0, step0}, {p1, step1}, {p2, step2}, {p3, step3}}}, dstRoiSize, pSpec,  \
                      pBuffer);                                                                                    \
  }                                                                                                                \
  kuvStatus kuviWTInv_32f_C##C##R(const float* p0, int32_t step0, const float* p1, int32_t step1, const float* p2, \
                                  int32_t step2, const float* p3, int32_t step3, kuviSize srcRoiSize, float* pDst, \
                                  int32_t dstStep, const WTSpec* pSpec, uint8_t* pBuffer) {                        \
    return inverse<C>({{{p0, step0}, {p1, step1}, {p2, step2}, {p3, step3}}}, srcRoiSize, {pDst, dstStep}, pSpec,  \
                      pBuffer);                                                                                    \
  }
// Kept out of KUVI_WAVELET, which is expanded for each channel count and would define these
// functions twice.
KUVI_WAVELET_SIZE(Fwd, forward)
KUVI_WAVELET_SIZE(Inv, inverse)
KUVI_WAVELET(1)
KUVI_WAVELET(3)
#undef KUVI_WAVELET
#undef KUVI_WAVELET_INIT
#undef KUVI_WAVELET_SIZE
