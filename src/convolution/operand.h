// What convolution and template matching share of a call: the images that they read, and the fields of ConvAlgType.
#pragma once

#include "frame/block.h"

namespace kuvi::convolution {

struct Operand {
  const uint8_t* data;
  ptrdiff_t step;
  Size size;

  Operand(const void* p, ptrdiff_t s, Size sz) : data(static_cast<const uint8_t*>(p)), step(s), size(sz) {}
  const uint8_t* row(ptrdiff_t y) const { return data + y * step; }
};

struct Algorithm {
  int32_t method, normalisation, shape;

  explicit Algorithm(ConvAlgType code) : method(code & 0xFF), normalisation(code & 0xFF00), shape(code & 0xFF0000) {}
};

// A check for firstError.
template <class... Code>
kuvStatus algorithmAmong(int32_t field, Code... allowed) {
  return require(((field == allowed) || ...), kuvStatusBadAlgorithm);
}
inline kuvStatus knownMethod(Algorithm algorithm) {
  return algorithmAmong(algorithm.method, kuvConvAuto, kuvConvDirect, kuvConvFFT);
}

inline ByteCount area(Size s) { return ByteCount(s.width) * s.height; }
inline bool fitsInto(Size inner, Size outer) { return inner.width <= outer.width && inner.height <= outer.height; }

// The places of a kernel on an image.
inline Size resultSize(int32_t shape, Size image, Size kernel) {
  if (shape == kuvConvSame) return image;
  if (shape == kuvConvFull) return {image.width + kernel.width - 1, image.height + kernel.height - 1};
  return {image.width - kernel.width + 1, image.height - kernel.height + 1};
}

}  // namespace kuvi::convolution
