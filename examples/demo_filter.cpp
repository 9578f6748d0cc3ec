// Kernels of one's own, decimation, noise and its removal, and smoothing that keeps edges.
#include "demo.h"

namespace {

// Runs one picture of shapes through kernels given as numbers, a decimation in two passes, and two
// filters that smooth added noise. Each helper queries its own buffer sizes where its filter needs
// them and returns a new picture, so the page can call them in any order. The noisy copy is made
// once and serves both smoothing filters.
Picture filtered(const Picture& picture, const std::vector<int16_t>& kernel, kuviSize size, int divisor, int offset) {
  int32_t specBytes = 0, bufferBytes = 0;
  CHECK(kuviFilterBorderGetSize(size, picture.size(), kuvDataType8u, kuvDataType16s, 3, &specBytes, &bufferBytes));
  Block memory(specBytes), buffer(bufferBytes);
  FilterBorderSpec* const spec = memory.as<FilterBorderSpec>();
  CHECK(kuviFilterBorderInit_16s(kernel.data(), size, divisor, kuvDataType8u, 3, kuvRoundNearestEven, spec));
  // The offset goes into the specification, so it has to be set after the initialisation and
  // before the filter runs.
  CHECK(kuviFilterBorderSetMode(kuvHintNone, offset, spec));
  Picture result(picture.size());
  CHECK(kuviFilterBorder_8u_C3R(picture.pixels, picture.step, result.pixels, result.step, picture.size(),
                                kuvBorderReplicate, nullptr, spec, buffer.data()));
  return result;
}

// The filter has no border, so the result is smaller by the mask's reach.
Picture denoised(const Picture& noisy, float level) {
  const kuviSize mask{5, 5};
  Picture result(noisy.width - 4, noisy.height - 4);
  int32_t bufferBytes = 0;
  CHECK(kuviFilterWienerGetBufferSize(result.size(), mask, 3, &bufferBytes));
  Block buffer(bufferBytes);
  float levels[] = {level, level, level};
  // Starting at (2, 2) with the anchor in the middle of the mask, the first pixel reads from
  // column 0 and the last, at width - 5 in the result, up to column width - 1: never outside the
  // picture.
  CHECK(kuviFilterWiener_8u_C3R(noisy.at(2, 2), noisy.step, result.pixels, result.step, result.size(), mask, {2, 2},
                                levels, buffer.data()));
  return result;
}

// To two thirds each way. The filters read three lines beyond each edge.
Grey decimated(const Grey& grey) {
  // The 6 are three lines on each side. 160 x 120 becomes 166 x 126, then 166 x 80 in `lower`, and
  // 106 x 80 in the result, as 160 / 3 is rounded down to 53 before it is doubled.
  Grey padded(grey.width + 6, grey.height + 6), lower(padded.width, grey.height / 3 * 2);
  Grey result(grey.width / 3 * 2, lower.height);
  CHECK(kuviCopyReplicateBorder_8u_C1R(grey.pixels, grey.step, grey.size(), padded.pixels, padded.step, padded.size(),
                                       3, 3));
  // The columns go first and over the full padded width, because the pass over the rows needs the
  // three extra columns on each side in `lower`.
  CHECK(kuviDecimateFilterColumn_8u_C1R(padded.at(0, 3), padded.step, {padded.width, grey.height}, lower.pixels,
                                        lower.step, kuvFraction2_3));
  CHECK(kuviDecimateFilterRow_8u_C1R(lower.at(3, 0), lower.step, {grey.width, lower.height}, result.pixels, result.step,
                                     kuvFraction2_3));
  return result;
}

Picture smoothed(const Picture& picture) {
  int32_t specBytes = 0, initBytes = 0, bufferBytes = 0;
  CHECK(kuviFilterILSGetBufferSize(kuvILSExponential, picture.size(), kuvDataType8u, 3, &specBytes, &initBytes,
                                   &bufferBytes));
  Block spec(specBytes), init(initBytes), buffer(bufferBytes);
  const double lambda = 0.5, sigma = 0.1;
  CHECK(kuviFilterILSInit(kuvILSExponential, picture.size(), kuvDataType8u, 3, lambda, 0, 0, sigma,
                          spec.as<FilterILSSpec>(), init.data()));
  Picture result(picture.size());
  CHECK(kuviFilterILS_8u_C3R(picture.pixels, picture.step, result.pixels, result.step, picture.size(), 6,
                             spec.as<FilterILSSpec>(), buffer.data()));
  return result;
}

void draw(Sheet& sheet) {
  const Picture shapes = shapesPicture();
  std::vector<int16_t> binomial;
  for (int down : {1, 4, 6, 4, 1})
    for (int across : {1, 4, 6, 4, 1}) binomial.push_back(static_cast<int16_t>(down * across));
  // The weights add up to 16 * 16 = 256, so this divisor keeps the brightness.
  sheet.add(filtered(shapes, binomial, {5, 5}, 256, 0), "own kernel blurred");
  sheet.add(filtered(shapes, {0, -1, 0, -1, 5, -1, 0, -1, 0}, {3, 3}, 1, 0), "own kernel sharpened");
  // The weights add up to 0: flat areas give 0, and the offset of 128 shows them as middle grey.
  sheet.add(filtered(shapes, {-1, -1, 0, -1, 0, 1, 0, 1, 1}, {3, 3}, 3, 128), "own kernel embossed");
  sheet.add(decimated(greyOf(shapes)), "decimated to two thirds");

  const Picture noisy = shapes;
  uint32_t seed = 1;
  constexpr int deviation = 16;
  CHECK(kuviAddRandGauss_8u_C3IR(noisy.pixels, noisy.step, noisy.size(), 0, deviation, &seed));
  sheet.add(noisy, "with noise");
  // The variance of 16 * 16 is brought from bytes to a range of 0 to 1, then doubled: about
  // 0.0079. The float has to come first, since 256 / 65025 in whole numbers is 0.
  sheet.add(denoised(noisy, 2.0f * deviation * deviation / (255 * 255)), "wiener filter");
  sheet.add(smoothed(noisy), "ils filter");
}

const Page page("filters", draw);

}  // namespace
