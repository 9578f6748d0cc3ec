// The size query and the Init of kuviFilterBilateral.
#include "bilateral/square.h"
#include "frame/bordered.h"
#include "vecmath/exp.h"

namespace kuvi::bilateral {
namespace {

kuvStatus knownFilter(int32_t filterKind) { return require(filterKind == kuvFilterBilateralGauss, kuvStatusBadMode); }

kuvStatus knownPixels(kuviDataType dataType, int32_t channels, kuviNormKind norm) {
  if (kuvStatus error = dataTypeAmong<uint8_t, float, double>(dataType)) return error;
  if (kuvStatus error = oneOrThreeChannels(channels)) return error;
  // L2 is refused for one channel, where it would equal L1.
  return require(norm == kuvNormL1 || (norm == kuvNormL2 && channels == 3), kuvStatusBadMode);
}

ByteCount specBytes(int64_t side, kuviDataType dataType) {
  // Starting from a ByteCount keeps the whole product in that type, so that the callers can ask
  // fits() afterwards.
  const ByteCount table = ByteCount(side) * side * (dataType == kuvDataType64f ? 8 : 4);
  // The last term pays for moving the start up to a cache line, wherever the caller's block
  // begins. A side of 5 with floats takes 100 bytes, rounded up to 128, plus 128 for the header
  // and 63: 319.
  return table.roundedUp(cacheLine) + FilterBilateralSpec::headerBytes + (cacheLine - 1);
}

// Room for the whole bordered region if that is small, otherwise for 3 * radius of its rows or columns.
ByteCount bufferBytes(Size roi, int64_t side, int pixelBytes) {
  // The side is odd, so side - 1 is the radius on both ends.
  const ByteCount width = ByteCount(roi.width) + (side - 1), height = ByteCount(roi.height) + (side - 1);
  const bool whole = side >= roi.width || side >= roi.height;
  // A region of 100 x 50 with side 5 isn't taken whole: the longer side with its border is 104,
  // times radius 2 and 3 gives 624 pixels.
  const ByteCount pixels = whole ? width * height : std::max(width, height) * (side / 2) * 3;
  // Continuing with one byte per pixel, 624 becomes 640, then 735, and setting the low six bits
  // gives 767. A side of 1 has radius 0 and no pixels to keep in a larger region, but still
  // reports 127.
  return ((pixels * pixelBytes).roundedUp(32) + 95).value() | 63;
}

// The size is written in either case, so a caller that ignores the status finds 0 and no wrapped
// number.
kuvStatus reportOrZero(ByteCount bytes, int64_t* pSize) {
  *pSize = bytes.fits() ? bytes.value() : 0;
  return require(bytes.fits(), kuvStatusSizeTooLarge);
}

void exponentiate(float* values, ptrdiff_t count) { vecMath::exp.accurate(values, values, count); }
void exponentiate(double* values, ptrdiff_t count) {
  // One value at a time: it fills both lanes, and the first is taken back.
  for (ptrdiff_t i = 0; i < count; ++i) values[i] = exponential::ofAny(splat<f64x2>(values[i]))[0];
}

template <class Weight>
void fillSpatialWeights(uint8_t* table, int64_t side, double variance) {
  Weight* const weights = reinterpret_cast<Weight*>(table);
  Weight* next = weights;
  // The minus applies before the division, which truncates towards 0: for side 5 the loop runs
  // from -2 to 2. That makes exactly side rows only for an odd side; an even one would write past
  // the table, so callers must have passed oddMask.
  for (int64_t dy = -side / 2; dy <= side / 2; ++dy)
    for (int64_t dx = -side / 2; dx <= side / 2; ++dx)
      *next++ = static_cast<Weight>(static_cast<double>(-(dx * dx + dy * dy)) / (variance + variance));
  exponentiate(weights, side * side);
}

}  // namespace
}  // namespace kuvi::bilateral

using namespace kuvi;
using namespace kuvi::bilateral;

kuvStatus kuviFilterBilateralGetBufferSize_L(int32_t filterKind, kuviSizeL roiSize, int64_t kernelSize,
                                             kuviDataType dataType, int32_t channels, kuviNormKind distanceNorm,
                                             int64_t* pSpecSize, int64_t* pBufferSize) {
  if (kuvStatus error = firstError(knownFilter(filterKind), oddMask({kernelSize, kernelSize}), size(roiSize),
                                   knownPixels(dataType, channels, distanceNorm), pointers(pSpecSize, pBufferSize)))
    return error;
  // The channels count in full for planar images as well, since the query isn't told the layout.
  const ByteCount buffer = bufferBytes(roiSize, kernelSize, channels * elementBytes(dataType));
  // If the buffer is too large, its size is set to 0 and the specification's size is not written.
  if (kuvStatus error = reportOrZero(buffer, pBufferSize)) return error;
  return reportOrZero(specBytes(kernelSize, dataType), pSpecSize);
}

kuvStatus kuviFilterBilateralGetBufferSize(int32_t filterKind, kuviSize roiSize, int32_t kernelSize,
                                           kuviDataType dataType, int32_t channels, kuviNormKind distanceNorm,
                                           int32_t* pSpecSize, int32_t* pBufferSize) {
  int64_t spec, buffer;
  // The query gets the addresses of locals, so its own pointer test passes; the caller's pointers
  // are tested below, ahead of its status. The locals are read only after a success.
  const kuvStatus status = kuviFilterBilateralGetBufferSize_L(filterKind, {roiSize.width, roiSize.height}, kernelSize,
                                                              dataType, channels, distanceNorm, &spec, &buffer);
  if (kuvStatus error = firstError(pointers(pSpecSize, pBufferSize), status)) return error;
  *pSpecSize = static_cast<int32_t>(spec);
  *pBufferSize = static_cast<int32_t>(buffer);
  return kuvStatusOk;
}

kuvStatus kuviFilterBilateralInit_L(int32_t filterKind, kuviSizeL roiSize, int64_t kernelSize, kuviDataType dataType,
                                    int32_t channels, kuviNormKind distanceNorm, double rangeSigmaSq,
                                    double spatialSigmaSq, FilterBilateralSpec* pSpec) {
  if (kuvStatus error = firstError(pointers(pSpec), size(roiSize), oddMask({kernelSize, kernelSize}),
                                   knownFilter(filterKind), knownPixels(dataType, channels, distanceNorm)))
    return error;
  // The same bound as in the query, before anything is written: the fill below runs over side *
  // side weights.
  if (!specBytes(kernelSize, dataType).fits()) return kuvStatusSizeTooLarge;

  uint8_t* const spec = specOnCacheLine(pSpec);
  // Bytes and floats share float weights. The run makes the same choice by its element type, and
  // kindFor keeps a specification of one type from being read as another.
  const auto fill = dataType == kuvDataType64f ? fillSpatialWeights<double> : fillSpatialWeights<float>;
  fill(spec + FilterBilateralSpec::headerBytes, kernelSize, spatialSigmaSq);
  // The range variance is stored as it came, because its weights are made at run time. Both
  // variances stay doubles until the run converts them.
  store(spec, FilterBilateralSpec{FilterBilateralSpec::kindFor(dataType, channels), distanceNorm, kernelSize,
                                  rangeSigmaSq, spatialSigmaSq});
  return kuvStatusOk;
}

kuvStatus kuviFilterBilateralInit(int32_t filterKind, kuviSize roiSize, int32_t kernelSize, kuviDataType dataType,
                                  int32_t channels, kuviNormKind distanceNorm, double rangeSigmaSq,
                                  double spatialSigmaSq, FilterBilateralSpec* pSpec) {
  // Widening the sizes is all that is needed, since both forms write the same specification.
  return kuviFilterBilateralInit_L(filterKind, {roiSize.width, roiSize.height}, kernelSize, dataType, channels,
                                   distanceNorm, rangeSigmaSq, spatialSigmaSq, pSpec);
}
