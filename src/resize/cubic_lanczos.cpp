// Cubic and Lanczos resize: each pixel is a weighted sum of 4 x 4 or 6 x 6 source pixels, across and then down. The two
// differ only in their weights, and in the borders that they take.
#include "resize/exports.h"
#include "resize/fixed_point.h"
#include "resize/interior.h"
#include "resize/passes.h"

namespace kuvi::resize {
namespace {

// Through the ring like the interior, but with taps that follow the border, and in the zones' orders.
template <class T, int C, int N>
void accurateZone(const Tile& tile, Rect zone, uint8_t* buffer) {
  const Piece piece = tile.piece(zone);
  const ptrdiff_t n = zone.width * C;
  throughRing(piece.rows, tile.edgesY, LineRing(buffer, N, n * sizeof(float)), [&](ptrdiff_t y, uint8_t* line) {
    acrossByTap<T, C, N, zoneAcross<T, C, N>>(piece.src.row(y), piece.columns, tile.edgesX, line);
  }, [&](ptrdiff_t j, auto line) {
    down<T, N, zoneDown<N>>(lines<N>(line), piece.rows.weightsOf(j), n, piece.dst.row(j));
  });
}

template <class T, int C, int N>
void resizeTile(const Tile& tile, uint8_t* buffer) {
  if (sizeof(T) == 1 && tile.spec.mode == kuvResizeModeFast)
    return resizeInFixedPoint<C, N>(tile, tile.whole(), buffer);
  if (!tile.interior().empty()) {
    const Piece piece = tile.piece(tile.interior());
    resizeInterior<T, C, N>(piece.source<T>(), piece.target<T>(), piece.columns, piece.rows, buffer);
  }
  for (const Parts& zones : {tile.rowZones(), tile.sideZones()})
    for (Rect zone : zones) accurateZone<T, C, N>(tile, zone, buffer);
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
