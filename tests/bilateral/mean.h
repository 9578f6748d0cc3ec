// The bilateral mean as its formula has it, and images to try it on.
#pragma once

#include <algorithm>
#include <cmath>

#include "kuvi.h"
#include "support/bordered.h"
#include "support/data_type.h"

constexpr int gauss = kuvFilterBilateralGauss;

struct Formula {
  int radius;
  double rangeVariance, spatialVariance;
  kuviNormKind norm = kuvNormL1;
  bool disc = false;

  // Channel c of the result, where at(dx, dy, c) is the extended source around the pixel.
  template <class At>
  long double mean(At at, int channels, int c) const {
    long double weights = 0, values = 0;
    for (int dy = -radius; dy <= radius; ++dy)
      for (int dx = -radius; dx <= radius; ++dx) {
        if (disc && dx * dx + dy * dy > radius * radius) continue;
        double sum = 0, squares = 0;
        for (int k = 0; k < channels; ++k) {
          const double d = std::abs(double(at(dx, dy, k)) - at(0, 0, k));
          sum += d;
          squares += d * d;
        }
        const double weight = std::exp(-(norm == kuvNormL1 ? sum * sum : squares) / (2 * rangeVariance)) *
                              std::exp(-(dx * dx + dy * dy) / (2 * spatialVariance));
        weights += weight;
        values += weight * at(dx, dy, c);
      }
    return values / weights;
  }
};

// A variance at which the differences of test values get weights of every size.
template <class T>
constexpr double usualRangeVariance = sizeof(T) == 1 ? 5000 : 700000;

template <class T>
BorderedImage<T> borderedImage(kuviSize roi, int channels, int radius, kuviBorderType border, int seed = 1) {
  return BorderedImage<T>(roi, channels, {radius, radius, radius, radius}, border, 2 * seed + 1, seed);
}

// For holds(): `have` if that is as close to `exact` as its type allows. Test values stay below 1600.
template <class T>
T ifClose(T have, long double exact) {
  const double tolerance = sizeof(T) == 1 ? 0.5005 : 1600 * (sizeof(T) == 4 ? 1e-6 : 1e-14);
  return std::abs(have - exact) <= tolerance ? have : static_cast<T>(exact + (sizeof(T) == 1 ? 0.5 : 0));
}

template <class T>
::testing::AssertionResult holdsMeans(const TestImage<T>& dst, const BorderedImage<T>& src, const Formula& formula) {
  const int C = dst.channels;
  return dst.holds([&](int k, int y) {
    const auto at = [&](int dx, int dy, int c) { return src.extended(k / C + dx, y + dy, c); };
    return ifClose(dst.get(k, y), formula.mean(at, C, k % C));
  });
}

// Gives every element of the image's memory the value f(old value).
template <class T, class F>
void change(TestImage<T>& image, F f) {
  for (int y = 0; y < image.height; ++y)
    for (int k = 0; k < image.width * image.channels; ++k) image.set(k, y, f(image.get(k, y)));
  image.remember();
}

// Calls test(size, radius, border): all border types on a small region, and regions around the lengths of blocks and
// the sides of windows.
template <class Test>
void eachShape(std::initializer_list<int> radii, Test test) {
  const auto traced = [&](kuviSize roi, int radius, kuviBorderType border) {
    SCOPED_TRACE(testing::Message() << roi.width << " x " << roi.height << ", radius " << radius << ", border "
                                    << border);
    test(roi, radius, border);
  };
  for (kuviBorderType border : borderTypes()) traced({6, 5}, 2, border);
  const kuviBorderType some[] = {kuvBorderMirror, kuvBorderInMem, kuvBorderConstant, kuvBorderReplicate | 0x50};
  int turn = 0;
  for (int radius : radii)
    for (kuviSize roi : {kuviSize{1, 1}, {3, 9}, {15, 2}, {16, 1}, {35, 2 * radius + 2}})
      traced(roi, radius, some[turn++ % 4]);
}
