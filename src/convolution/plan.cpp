// Which operand of a convolution is the image, which method computes it, and how large its work buffer is. The methods
// round differently and callers may have built the sizes into their programs, so thresholds and formulas are fixed.
#include "convolution/convolution.h"
#include "kuvi/filter.h"

namespace kuvi::convolution {
namespace {

// The areas from which kuvConvAuto takes the FFT.
struct Thresholds {
  // In each pair the first number is a kernel area and the second a result area; a pair must be
  // reached in both before the FFT is taken.
  int fullKernel, fullResults, validKernel, validResults;
};

// Types other than 32f and 16s share the last row.
Thresholds thresholdsOf(kuviDataType type) {
  if (type == kuvDataType32f) return {121, 2961, 225, 144};
  if (type == kuvDataType16s) return {121, 4425, 400, 144};
  return {121, 4897, 361, 121};
}

// An explicit FFT request wins for every shape, while the areas matter to kuvConvAuto alone. For
// full 8u, an 11x11 kernel (121) on a 60x60 image gives 70x70 = 4900 results, at least 4897, so
// the FFT is taken; a 59x59 image gives 4761 and stays direct.
Method chooseMethod(Algorithm algorithm, Size kernel, Size results, Thresholds from) {
  if (algorithm.method == kuvConvFFT) return Method::fft;
  const bool automatic = algorithm.method == kuvConvAuto;
  if (algorithm.shape == kuvConvFull) {
    const bool large = area(kernel) >= from.fullKernel && area(results) >= from.fullResults;
    return automatic && large ? Method::fft : Method::directFull;
  }
  // An explicit direct request ends here whatever the areas, so directValid is reached only
  // automatically, by a large kernel with few results. For 8u, a 19x19 kernel (361) with 10x10
  // results goes to directValid, with 11x11 results to the FFT.
  if (!automatic || area(kernel) < from.validKernel) return Method::filterValid;
  return area(results) < from.validResults ? Method::directValid : Method::fft;
}

Tiling chooseTiling(bool full, Size image, Size kernel, Size results) {
  // A full convolution whose image is at most seven kernels large is done in one tile. A 20x20
  // image and a 10x10 kernel give 29x29 results, which a 32x32 tile holds.
  if (!full || area(image) > 7 * area(kernel)) return Tiling::around(kernel, results, 256);
  Tiling single = Tiling::holding(results, kernel);
  // The tile holds every full result without wrap-around, so the block is all of them. The valid
  // block set by holding, 23x23 in that example, would cut them up needlessly.
  single.block = results;
  return single;
}

kuvStatus measureFft(Plan& plan, int channels, ByteCount& bytes) {
  Tiling& tiling = plan.tiling;
  if (kuvStatus error = tiling.measureTransform()) return error;
  bytes = (2 * tiling.tileBytes(channels)).roundedUp(cacheLine);
  for (ByteCount part : {tiling.specBytes, tiling.initBytes, tiling.workBytes}) bytes += part.roundedUp(cacheLine);
  return kuvStatusOk;
}

// The filter's own memory, and the kernel as floats or a plane for the results of one kernel row.
kuvStatus measureFilter(Plan& plan, Size kernel, kuviDataType type, ByteCount& bytes) {
  int32_t workBytes = 0;
  if (kuvStatus error = kuviFilterBorderGetSize(asRoi(kernel), asRoi(plan.dstSize), type, kuvDataType32f, 1,
                                                &plan.filterSpecBytes, &workBytes))
    return error;
  const ByteCount plane = ByteCount(roundedUp(4 * plan.dstSize.width, cacheLine)) * plan.dstSize.height;
  bytes = plan.method == Method::filterValid ? (4 * area(kernel)).roundedUp(cacheLine) : plane;
  bytes += ByteCount(plan.filterSpecBytes) + workBytes + 4 * kernel.width;
  return kuvStatusOk;
}

kuvStatus measure(Plan& plan, Size kernel, kuviDataType type, int channels, ByteCount& bytes) {
  if (plan.method == Method::fft) return measureFft(plan, channels, bytes);
  const bool filtered = channels == 1 && plan.method == Method::filterValid;
  const bool filteredByRows = channels == 1 && plan.method == Method::directValid && type == kuvDataType32f;
  if (filteredByRows || (filtered && type != kuvDataType8u)) return measureFilter(plan, kernel, type, bytes);
  if (filtered) bytes = 4 * (4 * area(kernel) + plan.dstSize.width);
  else bytes = type == kuvDataType32f ? 0 : roundedUp(4 * channels * plan.dstSize.width, cacheLine);
  return kuvStatusOk;
}

}  // namespace

kuvStatus makePlan(Size first, Size second, kuviDataType type, int channels, Algorithm algorithm, Plan& plan) {
  const bool full = algorithm.shape == kuvConvFull;
  // The full shape compares widths alone. Otherwise the operands swap when the second doesn't fit;
  // if neither fits, as with 5x5 and 3x7, a side of dstSize drops below one (3 - 5 + 1 = -1), so
  // its size is checked before areas are compared.
  plan.swapped = full ? first.width < second.width : !fitsInto(second, first);
  const Size image = plan.swapped ? second : first, kernel = plan.swapped ? first : second;
  plan.dstSize = resultSize(algorithm.shape, image, kernel);
  if (kuvStatus error = size(plan.dstSize)) return error;

  plan.method = chooseMethod(algorithm, kernel, plan.dstSize, thresholdsOf(type));
  if (plan.method == Method::fft) plan.tiling = chooseTiling(full, image, kernel, plan.dstSize);
  ByteCount bytes;
  if (kuvStatus error = measure(plan, kernel, type, channels, bytes)) return error;
  return report(bytes + cacheLine, &plan.bufferBytes);
}

}  // namespace kuvi::convolution
