// A noisy picture and its bilateral smoothing, which keeps the edges that a plain Gaussian blurs.
#include <algorithm>
#include <random>

#include "demo.h"

namespace {

// Adds noise to the shapes and smooths them with two forms of the bilateral filter, over a square
// and over a disc. Both follow the same order: query the sizes, allocate, initialise the
// specification, filter. The arguments that describe the picture and the mask must be the same in
// each of these steps.
Picture withNoise(const Picture& picture) {
  const Picture noisy = picture;
  // The default seed makes the noise the same on each run.
  std::mt19937 random;
  // The pointer walks over bytes, so each channel gets noise of its own, from -24 to 24. The cast
  // to int comes before the subtraction because the generator's numbers are unsigned. 250 + 24 is
  // clamped to 255.
  for (int y = 0; y < noisy.height; ++y)
    for (uint8_t* p = noisy.at(0, y); p < noisy.at(noisy.width, y); ++p)
      *p = static_cast<uint8_t>(std::clamp(*p + static_cast<int>(random() % 49) - 24, 0, 255));
  return noisy;
}

// The variances are the squares of the distances, in value and in pixels, at which a neighbour still counts 60 %.
Picture overSquare(const Picture& picture, int side, double rangeVariance, double spatialVariance) {
  int32_t specBytes = 0, bufferBytes = 0;
  CHECK(kuviFilterBilateralGetBufferSize(kuvFilterBilateralGauss, picture.size(), side, kuvDataType8u, 3, kuvNormL2,
                                         &specBytes, &bufferBytes));
  Block spec(specBytes), buffer(bufferBytes);
  CHECK(kuviFilterBilateralInit(kuvFilterBilateralGauss, picture.size(), side, kuvDataType8u, 3, kuvNormL2,
                                rangeVariance, spatialVariance, spec.as<FilterBilateralSpec>()));
  const Picture result(picture.size());
  CHECK(kuviFilterBilateral_8u_C3R(picture.pixels, picture.step, result.pixels, result.step, picture.size(),
                                   kuvBorderMirror, nullptr, spec.as<FilterBilateralSpec>(), buffer.data()));
  return result;
}

// A difference of 30 in each of three channels measures 90 in the L1 norm used here, but about 52
// in the L2 norm of overSquare, so equal range variances would not mean equal smoothing.
Picture overDisc(const Picture& picture, int radius, float rangeVariance, float spatialVariance) {
  int32_t specBytes = 0, bufferBytes = 0;
  CHECK(kuviFilterBilateralBorderGetBufferSize(kuvFilterBilateralGauss, picture.size(), radius, kuvDataType8u, 3,
                                               kuvNormL1, &specBytes, &bufferBytes));
  Block spec(specBytes), buffer(bufferBytes);
  CHECK(kuviFilterBilateralBorderInit(kuvFilterBilateralGauss, picture.size(), radius, kuvDataType8u, 3, kuvNormL1,
                                      rangeVariance, spatialVariance, spec.data()));
  const Picture result(picture.size());
  CHECK(kuviFilterBilateralBorder_8u_C3R(picture.pixels, picture.step, result.pixels, result.step, picture.size(),
                                         kuvBorderMirror, nullptr, spec.data(), buffer.data()));
  return result;
}

void draw(Sheet& sheet) {
  const Picture noisy = withNoise(shapesPicture());
  sheet.add(noisy, "noise");
  sheet.add(overSquare(noisy, 9, 45 * 45, 3 * 3), "bilateral 9x9");
  sheet.add(overDisc(noisy, 4, 70 * 70, 3 * 3), "bilateral radius 4");
  // Against a variance of 1e30 any difference between bytes is negligible, so only the distance in
  // pixels weighs and edges blur as with a plain Gaussian.
  sheet.add(overSquare(noisy, 9, 1e30, 3 * 3), "9x9 blind to edges");
}

const Page page("filters", draw);

}  // namespace
