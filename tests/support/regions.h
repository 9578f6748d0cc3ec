// Sizes of regions, their description in messages, and painted images: for the tests of gradients, HOG and vision.
#pragma once

#include <string>

#include "kuvi.h"
#include "support/bordered.h"

// Smaller than a mask, around the length of a vector, and wide enough to have an interior that is read in place.
inline constexpr kuviSize regionSizes[] = {{1, 1}, {2, 3}, {3, 1}, {1, 6}, {7, 7}, {17, 2}, {33, 9}, {171, 6}};

inline std::string describe(kuviSize size, kuviBorderType border) {
  return std::to_string(size.width) + " x " + std::to_string(size.height) + ", border " + std::to_string(border);
}

// Gives every element of an image the value f(element, row).
template <class T, class F>
void paint(TestImage<T>& image, F f) {
  for (int y = 0; y < image.height; ++y)
    for (int k = 0; k < image.width * image.channels; ++k) image.set(k, y, static_cast<T>(f(k, y)));
  image.remember();
}
