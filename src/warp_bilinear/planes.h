// The nearest and the affine linear bilinear warps for images in three or four planes, and for AC4. No export offers
// these layouts. Their points grow by one addition for each pixel and each row, which decides their ties.
#pragma once

#include <span>

#include "geometry/polygon.h"
#include "remap/sampler.h"

namespace kuvi::remap {

// 8u, 16u or 32f: planes of the format C1, or one image of the format AC4. Pointers stand on pixel (0, 0).
struct Planes {
  Format format;
  kuviSize srcSize;
  std::span<const uint8_t* const> src;
  int32_t srcStep;
  std::span<uint8_t* const> dst;
  int32_t dstStep;
};

// The first `count` pixels of the destination from points that are floats; with a window, only from those in it. Ties
// go to even.
void nearestRow(const Planes& planes, Points points, int count, std::optional<Box> window = {});

// A rectangle of the destination. Ties go to even.
void nearestRectangle(const Planes& planes, const Box& rect, const Bilinear& toSource);

// A span of columns in each of the destination's rows from `firstRow` on: linear, or nearest with halves going up.
void affineSpans(const Planes& planes, int firstRow, std::span<const Span> spans, const Affine& toSource,
                 kuviInterpolation code);

}  // namespace kuvi::remap
