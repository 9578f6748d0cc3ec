// Cubic and Lanczos resize: each pixel is a weighted sum of 4 x 4 or 6 x 6 source pixels, across and then down. The two
// differ only in their weights, and in the borders that they take.
#include "resize/accurate.h"
#include "resize/exports.h"
#include "resize/fixed_point.h"

namespace kuvi::resize {
namespace {

template <class T, int C, int N>
void resizeTile(const Tile& tile, uint8_t* buffer) {
  if (sizeof(T) == 1 && tile.spec.mode == kuvResizeModeFast)
    return resizeInFixedPoint<C, N>(tile, tile.whole(), buffer);
  resizeInFloats<T, C, N>(tile, buffer);
}

template <class T, int C>
kuvStatus resizeWith(kuviInterpolation interpolation, const Call& call) {
  const bool mirrors = interpolation == kuvInterpCubic && call.specId == specId;
  const kuvStatus border = mirrors ? borderAmong<kuvBorderReplicate, kuvBorderMirror, kuvBorderMirrorEdge>(call.border)
                                   : borderAmong<kuvBorderReplicate>(call.border);
  if (kuvStatus error = firstError(border, checkPlainCall(call, dataTypeOf<T>, interpolation))) return error;
  const Tile tile(call, C * sizeof(T));
  if (tile.spec.axisX.halfLen == 2) resizeTile<T, C, 4>(tile, call.pBuffer);
  else resizeTile<T, C, 6>(tile, call.pBuffer);
  return trimWarning(tile.spec, call.size);
}

template <class T, int C>
kuvStatus cubic(const Call& call) {
  return resizeWith<T, C>(kuvInterpCubic, call);
}

template <class T, int C>
kuvStatus lanczos(const Call& call) {
  return resizeWith<T, C>(kuvInterpLanczos, call);
}

}  // namespace
}  // namespace kuvi::resize

using namespace kuvi;
using namespace kuvi::resize;

KUVI_RESIZE_CALLS(kuviResizeCubic, cubic, 8u)
KUVI_RESIZE_CALLS(kuviResizeCubic, cubic, 16u)
KUVI_RESIZE_CALLS(kuviResizeCubic, cubic, 16s)
KUVI_RESIZE_CALLS(kuviResizeCubic, cubic, 32f)
KUVI_RESIZE_CALLS(kuviResizeLanczos, lanczos, 8u)
KUVI_RESIZE_CALLS(kuviResizeLanczos, lanczos, 16u)
KUVI_RESIZE_CALLS(kuviResizeLanczos, lanczos, 16s)
KUVI_RESIZE_CALLS(kuviResizeLanczos, lanczos, 32f)
