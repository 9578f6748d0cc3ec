// Warps that take the nearest pixel. They move bits, and know a pixel only by its size.
#include "warp/exports.h"

namespace kuvi::warp {
namespace {

template <int P>
void sampleNearest(Source<uint8_t> src, std::span<const FourCells<float>> cells, uint8_t* dst) {
  for (const FourCells<float>& four : cells) {
    const Addresses pixels = addresses<P>(src, four);
#pragma GCC unroll 4
    for (int i = 0; i < 4; ++i, dst += P) std::memcpy(dst, pixels[i], P);
  }
}

template <class T, int C>
Kernels<float> kernels(const SpecHeader&) {
  return {sampleNearest<C * sizeof(T)>, sampleNearest<C * sizeof(T)>};
}

}  // namespace
}  // namespace kuvi::warp

using namespace kuvi;
using namespace kuvi::warp;

KUVI_WARPS(Nearest)
