// The threshold against a Gaussian mean: one pass down the columns and one along the rows.
//
// Which of them comes first shows in the rounding, and so in pixels next to their threshold. Columns come first, except
// in the interior of a call in place.
#include <cmath>

#include "frame/lines.h"
#include "frame/parts.h"
#include "vision/adaptive.h"
#include "vision/gauss_sums.h"

namespace kuvi {
namespace {

// --- The specification: this header, and at `tapsPlace` a float for each pixel of the mask's side.

struct GaussHeader {
  static constexpr uint32_t kuvSpecIdThresholdAdaptiveGauss = 0x4B61738E;
  static constexpr ptrdiff_t tapsPlace = 32;

  uint32_t id;
  kuviDataType dataType;
  int32_t nChannel, maskSize;
  float sigma;

  bool filled() const {
    return id == kuvSpecIdThresholdAdaptiveGauss && dataType == kuvDataType8u && nChannel == 1 &&
           oddSquare({maskSize, maskSize}) == kuvStatusOk;
  }
};

void fillTaps(ptrdiff_t side, float sigma, uint8_t* taps) {
  const auto unscaled = [=](ptrdiff_t i) {
    const auto distance = static_cast<float>(i - side / 2);
    // Through a double, so that every standard library gives the same float.
    return static_cast<float>(std::exp(double{-(distance * distance) / (sigma * (sigma + sigma))}));
  };
  float sum = 0;
  for (ptrdiff_t i = 0; i < side; ++i) sum += unscaled(i);
  for (ptrdiff_t i = 0; i < side; ++i) store(taps + i * sizeof(float), unscaled(i) * (1 / sum));
}

// --- The run.

using FloatWriter = RowWriter<float, C1>;

// Lines in the buffer. Numbers follow even the shortest for a whole block, so none needs a padded copy.
template <class Lines>
struct FloatLines : LinesReader<float, Lines> {
  template <int N> auto loadShort(ptrdiff_t) const { return this->template load<N>(0, 0); }
};

// The pixels whose rows come first: in place, those whose masks need no border.
Rect rowsFirstPart(const AdaptiveThreshold& call) {
  const Size size = call.size;
  const bool fewPixels = call.side > size.width || call.side > size.height;
  if (call.inPlace() == InPlace::no || (fewPixels && sidesInMemory(call.borderType) != kuvBorderInMem)) return {};
  const Reach band = borderBands(Reach::around(call.side / 2), call.borderType);
  return {band.left, band.top, size.width - band.left - band.right, size.height - band.top - band.bottom};
}

template <int R>
class GaussThreshold {
 public:
  GaussThreshold(const AdaptiveThreshold& threshold, const uint8_t* taps, Carver& carver)
      : call(threshold),
        radius(call.side / 2),
        sums(taps, radius, call.delta),
        interior(rowsFirstPart(call)),
        floatStep(roundedUp(interior.width * sizeof(float), 16)),
        filteredRows(carver.bytes(floatStep * call.side, 16)),
        floatRow(carver.bytes((std::max<ptrdiff_t>(call.size.width, block) + 2 * radius) * sizeof(float))),
        shifts{floatRow, sizeof(float)} {
    std::fill(filteredRows, carver.bytes(0), 0);
  }

  // Rows come from the top down.
  void row(const WindowRows& rows, ptrdiff_t y) const {
    const ptrdiff_t width = call.size.width;
    if (y < interior.y || y >= interior.y + interior.height) return columnsFirst(rows, 0, y, width);
    // A whole block is done sooner than a part of one; the interior overwrites what is too much.
    const ptrdiff_t rim = std::min(std::max<ptrdiff_t>(radius, block), width);
    if (interior.x > 0) columnsFirst(rows, 0, y, rim);
    if (interior.x + interior.width < width) columnsFirst(rows, width - rim, y, rim);
    rowsFirst(rows, y);
  }

 private:
  // Of the passes over floats: a loop over taps needs more pixels to pay for its turns.
  static constexpr int block = R ? 16 : 32;

  // Both orders have their passes inlined: handing a pass its taps would cost more than a short row.
  [[gnu::noinline, gnu::flatten]] void columnsFirst(const WindowRows& window, ptrdiff_t x, ptrdiff_t y,
                                                    ptrdiff_t count) const {
    const WindowRows rows = window.from(x);
    mapRow<16>(count + 2 * radius, [s = sums](const auto& line) { return s.firstDown(line); }, FloatWriter{floatRow},
               LinesReader<uint8_t, WindowRows>{rows});
    decide(count, rows[radius] + radius, shifts, call.dst.row(y) + x,
           [s = sums](const auto& line) { return s.thenAlong(line); });
  }

  // Each source row is filtered once, when it enters the window, into a ring of its own.
  [[gnu::noinline, gnu::flatten]] void rowsFirst(const WindowRows& window, ptrdiff_t y) const {
    const WindowRows rows = window.from(interior.x);
    const ptrdiff_t done = y - interior.y;
    for (ptrdiff_t i = done == 0 ? 0 : call.side - 1; i < call.side; ++i)
      filterRow(rows[i], FloatWriter{filteredRows + (done + i) % call.side * floatStep});
    decide(interior.width, rows[radius] + radius, WindowRows{filteredRows, floatStep, call.side, done % call.side},
           call.dst.row(y) + interior.x, [s = sums](const auto& line) { return s.thenDown(line); });
  }

  // Small masks add their pairs as bytes; large ones take each pixel alone, which is converted once for all taps.
  void filterRow(const uint8_t* pixels, FloatWriter out) const {
    const auto pass = [s = sums](const auto& line) { return s.firstAlong(line); };
    if constexpr (R != 0) {
      mapRow<block>(interior.width, pass, out, LinesReader<uint8_t, Shifts>{{pixels, 1}});
    } else {
      const auto convert = [](u8x16 bytes) { return floats(bytes); };
      mapRow<16>(interior.width + 2 * radius, convert, FloatWriter{floatRow}, RowReader<uint8_t>{pixels});
      mapRow<block>(interior.width, pass, out, FloatLines<Shifts>{{shifts}});
    }
  }

  // The second pass gives the thresholds.
  template <class Lines, class Pass>
  void decide(ptrdiff_t count, const uint8_t* pixels, Lines lines, uint8_t* dst, Pass thresholds) const {
    const auto judge = [thresholds, verdict = Verdict(call)](const auto& pixel, const auto& line) {
      return verdict(eachRegister([](f32x4 threshold, f32x4 value) { return value > threshold; }, thresholds(line),
                                  floats(pixel)));
    };
    mapRow<block>(count, judge, RowWriter<uint8_t, C1>{dst}, RowReader<uint8_t>{pixels}, FloatLines<Lines>{{lines}});
  }

  const AdaptiveThreshold& call;
  const ptrdiff_t radius;
  const GaussSums<R> sums;
  const Rect interior;
  const ptrdiff_t floatStep;
  uint8_t* const filteredRows;
  uint8_t* const floatRow;
  const Shifts shifts;
};

template <int R>
void thresholdByGauss(const AdaptiveThreshold& call, const uint8_t* taps, uint8_t* buffer) {
  const BorderedSource source = call.bordered();
  Carver carver(buffer);
  const GaussThreshold<R> threshold(call, taps, carver);
  RowRing ring(source, carver.bytes(source.rowBytes(call.size.width) * call.side), call.inPlace());
  for (ptrdiff_t y = 0; y < call.size.height; ++y) threshold.row(ring.next(), y);
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

kuvStatus kuviThresholdAdaptiveGaussGetBufferSize(kuviSize roiSize, kuviSize maskSize, kuviDataType dataType,
                                                  int32_t nChannel, int32_t* pSpecSize, int32_t* pBufferSize) {
  if (kuvStatus error = pointers(pSpecSize)) return error;
  if (kuvStatus error = kuviThresholdAdaptiveBoxGetBufferSize(roiSize, maskSize, dataType, nChannel, pBufferSize))
    return error;
  // Up to 8 bytes lie before the header.
  return report(8 + GaussHeader::tapsPlace + ByteCount(maskSize.width) * sizeof(float), pSpecSize);
}

kuvStatus kuviThresholdAdaptiveGaussInit(kuviSize roiSize, kuviSize maskSize, kuviDataType dataType, int32_t nChannel,
                                         float sigma, ThresholdAdaptiveGaussSpec* pSpec) {
  if (kuvStatus error = firstError(pointers(pSpec), adaptiveSetup(roiSize, maskSize, dataType, nChannel))) return error;
  const int32_t side = maskSize.width;
  if (sigma <= 0) sigma = (static_cast<float>(side - 1) * 0.5f - 1) * 0.3f + 0.8f;
  uint8_t* const spec = placeSpecBehindDistance(pSpec);
  fillTaps(side, sigma, spec + GaussHeader::tapsPlace);
  store(spec, GaussHeader{GaussHeader::kuvSpecIdThresholdAdaptiveGauss, dataType, nChannel, side, sigma});
  return kuvStatusOk;
}

kuvStatus kuviThresholdAdaptiveGauss_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
                                            kuviSize roiSize, float delta, uint8_t valGT, uint8_t valLE,
                                            kuviBorderType borderType, uint8_t borderValue,
                                            const ThresholdAdaptiveGaussSpec* pSpec, uint8_t* pBuffer) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst, pSpec, pBuffer), size(roiSize),
                                   borderWithoutMirror(borderType)))
    return error;
  const uint8_t* const spec = specBehindDistance(pSpec);
  const GaussHeader header = spec ? load<GaussHeader>(spec) : GaussHeader{};
  if (!header.filled()) return kuvStatusSpecMismatch;

  const AdaptiveThreshold call = {{pSrc, srcStep}, {pDst, dstStep}, roiSize,    header.maskSize, delta,
                                  valGT,           valLE,           borderType, borderValue};
  if (call.settledByFill()) return kuvStatusOk;
  const auto run = call.side == 3 ? &thresholdByGauss<1> : call.side == 5 ? &thresholdByGauss<2> : &thresholdByGauss<0>;
  run(call, spec + GaussHeader::tapsPlace, pBuffer);
  return kuvStatusOk;
}

kuvStatus kuviThresholdAdaptiveGauss_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, float delta,
                                             uint8_t valGT, uint8_t valLE, kuviBorderType borderType,
                                             uint8_t borderValue, const ThresholdAdaptiveGaussSpec* pSpec,
                                             uint8_t* pBuffer) {
  return kuviThresholdAdaptiveGauss_8u_C1R(pSrcDst, srcDstStep, pSrcDst, srcDstStep, roiSize, delta, valGT, valLE,
                                           borderType, borderValue, pSpec, pBuffer);
}
