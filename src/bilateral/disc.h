// The specification of kuviFilterBilateralBorder, whose window is a disc.
#pragma once

#include <cmath>

#include "frame/block.h"
#include "kuvi/bilateral.h"

namespace kuvi::bilateral {

constexpr uint32_t kuvSpecIdFilterBilateralBorder = 0x4B61738D;

// It lies behind the distance byte of the caller's block; Word has 32 bits, or 64 in the _L form. Floats follow it:
//   the range part    8u: the weight of each L1 distance, for radius 1 times the spatial weight;
//                     32f: the factor of the exponent, -1 / (2 * rangeSigmaSq);
//   spatial weights   radius 1: for the squared distance 1; radius 2: for 4, 2 and 1; else for each pixel, row by row.
template <class Word>
struct FilterBilateralBorderSpec {
  uint32_t id;
  int32_t filterKind;
  kuviNormKind distanceNorm;
  kuviDataType dataType;
  Word channels, radius;
  float rangeSigmaSq, spatialSigmaSq;
};

constexpr int rangeFloats(kuviDataType dataType, int channels) {
  return dataType == kuvDataType8u ? 256 * channels : 1;
}

// A larger disc has more weights than 2^31 - 1 bytes hold.
constexpr int largestRadius = 13072;

// Weights whose exponent is not above this are 0.
constexpr float cutOffExponent = -25;

// How far row dy of a disc reaches to both sides.
inline int halfWidthOfDisc(int radius, int dy) { return static_cast<int>(std::sqrt(radius * radius - dy * dy)); }

}  // namespace kuvi::bilateral
