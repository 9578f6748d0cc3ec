// What the two deconvolutions share: the frame of their specifications, the checks, and the way of a channel into a
// plane and out of it.
//
// A specification is a header at the caller's pointer and, on a cache line behind it, a zone with everything else. Each
// method carves its zone anew from the header's numbers, so the block holds no address.
#pragma once

#include <cmath>

#include "deconvolution/margins.h"
#include "frame/block.h"

namespace kuvi::deconvolution {

// With the number of channels added, these identify a specification. They are unlike anything that fresh memory holds.
enum class Method : uint32_t { fft = 0x4B444600, lucyRichardson = 0x4B444C00 };

struct DeconvHeader {
  int32_t channels, kernelSize;
  float threshold = 0;
  kuviSize room{};                         // for the image with its margins
  int32_t specBytes = 0, bufferBytes = 0;  // as the transform or the filter asks for them
  int32_t zoneOffset = 0, zoneBytes = 0;
  uint32_t id = 0;
};
static_assert(sizeof(DeconvHeader) <= cacheLine);

constexpr uint32_t identifier(Method method, int channels) { return static_cast<uint32_t>(method) + channels; }

inline DeconvHeader headerOf(const void* pSpec) { return load<DeconvHeader>(specAtPointer(pSpec)); }
inline uint8_t* zoneOf(void* pSpec) { return specOnCacheLine(pSpec) + cacheLine; }

// The last step of an Init.
inline void writeHeader(void* pSpec, Method method, DeconvHeader header, ptrdiff_t zoneBytes) {
  header.id = identifier(method, header.channels);
  header.zoneOffset = static_cast<int32_t>(zoneOf(pSpec) - specAtPointer(pSpec));
  header.zoneBytes = static_cast<int32_t>(zoneBytes);
  store(specAtPointer(pSpec), header);
}

// The first step of a run. In a copy of the block the zone may have left its cache line, which the nested
// specifications need: it is moved there, once.
inline uint8_t* alignZone(void* pSpec) {
  DeconvHeader header = headerOf(pSpec);
  uint8_t *const block = specAtPointer(pSpec), *const zone = zoneOf(pSpec);
  if (zone != block + header.zoneOffset) {
    std::memmove(zone, block + header.zoneOffset, header.zoneBytes);
    header.zoneOffset = static_cast<int32_t>(zone - block);
    store(block, header);
  }
  return zone;
}

// --- Checks.

// A NaN passes.
inline kuvStatus usableThreshold(float threshold) { return threshold < 0x1p-23f ? kuvStatusBadArgument : kuvStatusOk; }

template <class L>
kuvStatus checkRun(Method method, Source<float, L> src, Target<float, L> dst, Size roi, const void* pSpec) {
  if (kuvStatus error = pointers(src.data, dst.data, pSpec)) return error;
  const DeconvHeader header = headerOf(pSpec);
  if (header.id != identifier(method, L::channels)) return kuvStatusSpecMismatch;
  const ptrdiff_t margins = header.kernelSize - 1, rowBytes = L::elements(roi.width) * ptrdiff_t{sizeof(float)};
  const bool fits = roi.width + margins <= header.room.width && roi.height + margins <= header.room.height;
  return firstError(size(roi), require(fits, kuvStatusBadSize),
                    std::min(src.step, dst.step) < rowBytes ? kuvStatusBadStep : kuvStatusOk,
                    stepsAligned<float>(src.step, dst.step));
}

// --- Channels.

// Also a NaN becomes 0.
inline float aboveOrZero(float value, float threshold) { return std::abs(value) > threshold ? value : 0; }

template <class L, int Stride>
void readChannel(Source<float, L> src, int channel, Size roi, Plane<Stride> plane) {
  for (ptrdiff_t y = 0; y < roi.height; ++y)
    for (ptrdiff_t x = 0; x < roi.width; ++x)
      plane.at(x, y) = load<float>(src.row(y) + (x * L::channels + channel) * sizeof(float));
}

template <class L>
void readKernel(const float* pKernel, int channel, Kernel kernel) {
  const ptrdiff_t k = kernel.k;
  readChannel(Source<float, L>(pKernel, L::elements(k) * sizeof(float)), channel, {k, k}, kernel.plane());
}

template <class L, int Stride>
void readWithMargins(Source<float, L> src, int channel, Size roi, Plane<Stride> plane, Kernel kernel, float threshold) {
  readChannel(src, channel, roi, plane.from(leadingMargin(kernel.k), leadingMargin(kernel.k)));
  fillMargins(plane, roi, kernel, threshold);
}

template <class L, int Stride>
void writeChannel(Plane<Stride> plane, Size roi, float threshold, Target<float, L> dst, int channel) {
  for (ptrdiff_t y = 0; y < roi.height; ++y)
    for (ptrdiff_t x = 0; x < roi.width; ++x)
      store(dst.row(y) + (x * L::channels + channel) * sizeof(float), aboveOrZero(plane.at(x, y), threshold));
}

}  // namespace kuvi::deconvolution
