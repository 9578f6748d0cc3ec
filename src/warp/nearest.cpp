// Warps that take the nearest pixel. They move bits, and know a pixel only by its size.
#include "warp/exports.h"

namespace kuvi::warp {
namespace {

template <int P>
void sampleNearest(Source<uint8_t> src, const Cells<float>& cells, uint8_t* dst) {
  for (int k = 0, fours = cells.fours(); k < fours; ++k, dst += 4 * P) {
    const remap::Addresses pixels = addresses<P>(src, cells, k);
    for (int i = 0; i < 4; ++i) std::memcpy(dst + i * P, pixels[i], P);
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
