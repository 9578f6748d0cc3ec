// The specification of kuviFilterBilateral, whose window is a square.
#pragma once

#include "frame/block.h"
#include "kuvi/bilateral.h"

// It lies at the first multiple of 64 in the caller's block.
struct FilterBilateralSpec {
  uint32_t kind;
  kuviNormKind distanceNorm;
  int64_t kernelSize;
  double rangeSigmaSq, spatialSigmaSq;

  // So far behind its start lie the spatial weights, row by row: doubles for 64f, otherwise floats.
  static constexpr ptrdiff_t headerBytes = 128;

  static constexpr uint32_t kindFor(kuviDataType dataType, int channels) {
    return (dataType == kuvDataType8u ? 0 : dataType == kuvDataType32f ? 2 : 4) + (channels == 3);
  }
};
