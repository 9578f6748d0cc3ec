// The checks of a warp's call, the choice of its path, and smooth edges.
#include "warp/call.h"

#include "frame/float_control.h"
#include "geometry/blend.h"
#include "interpolation/dispatch.h"

namespace kuvi::warp {
namespace {

// --- Checks.

kuvStatus allPointers(const Arguments& a) { return pointers(a.src.data, a.dst.data, a.pSpec, a.pBuffer); }

bool isEmpty(Size s) { return std::min(s.width, s.height) == 0; }

bool isFor(const SpecHeader& spec, const Format& format) {
  return spec.interpolation == format.interpolation && spec.dataType == format.dataType &&
         spec.channels == format.channels;
}

// The checks that all warps end with, once the specification is known to be theirs.
kuvStatus usableTile(const SpecHeader& spec, const Arguments& a) {
  const int element = elementBytes(spec.dataType);
  // The offset must name a destination pixel, so that prepare always leaves at least one column
  // and row: in a width of 100, offset 99 passes and 100 does not.
  return firstError(size(a.size), require(a.src.step % element == 0 && a.dst.step % element == 0, kuvStatusBadStep),
                    require(wholeImage(spec.dstSize).holds(a.offset.x, a.offset.y), kuvStatusOutOfRange),
                    spec.storedStatus, knownBorder(spec.borderType));
}

// --- From arguments that have passed to a call.

template <class T>
T borderElement(double value) {
  using Limits = std::numeric_limits<T>;
  // Clamped before the cast, since converting an out-of-range double to an integer is undefined:
  // for 8u, 300 becomes 255.
  if constexpr (Limits::is_integer) return static_cast<T>(limited(std::nearbyint(value), Limits::min(), Limits::max()));
  else return static_cast<T>(value);
}

Call prepare(const SpecHeader& spec, const Arguments& a) {
  const int pixelBytes = spec.channels * elementBytes(spec.dataType);
  // The caller's pointer stands at srcOrigin, so this steps back to pixel (0, 0): for origin (3,
  // 2) and 4-byte pixels, by two rows and 12 bytes.
  const Source<uint8_t> src(a.src.row(-spec.srcOrigin.y) - ptrdiff_t{spec.srcOrigin.x} * pixelBytes, a.src.step);
  const auto [x, y] = a.offset;
  // Corners are inclusive and cut at the destination's edge: offset 90 and width 20 in a width of
  // 100 give columns 90 to 99.
  const Box tile{x, y, x + std::min<int64_t>(a.size.width, spec.dstSize.width - x) - 1,
                 y + std::min<int64_t>(a.size.height, spec.dstSize.height - y) - 1};
  Call call{specAtPointer(a.pSpec), spec, pixelBytes, src, a.dst, tile, a.pBuffer, {}};
  if (kindOf(spec.borderType) == kuvBorderConstant)
    withElement(spec.dataType, [&]<class T>() {
      for (int c = 0; c < spec.channels; ++c)
        store(call.borderPixel + c * sizeof(T), borderElement<T>(spec.borderValue[c]));
    });
  return call;
}

// Runs after drawing, so a trimmed tile has had its remaining part handled before the status says
// so. An empty result takes precedence over a trimmed one.
kuvStatus finalStatus(const Call& call, const Arguments& a, bool tellEmpty) {
  if (tellEmpty) return kuvStatusQuadEmpty;
  return require(call.tile.width() == a.size.width && call.tile.height() == a.size.height, kuvStatusTileTrimmed);
}

// --- Drawing.

// Mixes the pixels just outside the outline with their neighbours inside.
void smoothEdge(const Call& call) {
  const Polygon outline = polygonClip(call.spec.outline, call.tile);
  if (outline.count < 3) return;
  const SpanTable& zone = call.spec.outer.exists() ? call.spec.outer : call.spec.inner;
  const auto wasDrawn = [&](Position p) { return zone.at(call.block, p.y).holds(p.x); };

  // The outside pixels at the ends of the edge before: a corner that two edges share is mixed once.
  Position firstEnd{-1, -1}, lastEnd{-1, -1};
  for (int k = 0; k < outline.count; ++k) {
    const Point p = outline.points[k], q = outline.after(k);
    // Copied before this edge is walked, because the callback overwrites both ends: compared with
    // the live values, each end would match itself and never be mixed.
    const Position mixedFirst = firstEnd, mixedLast = lastEnd;
    eachCrossing(p, q, isClockwise(call.spec.outline), call.tile, [&](const Crossing& c) {
      // A blend needs a drawn pixel inside and an undrawn one outside; other pairs would mix in
      // pixels that were not sampled, or alter finished ones.
      if (!wasDrawn(c.inside) || wasDrawn(c.outside)) return;
      if (c.first) firstEnd = c.outside;
      if (c.last) lastEnd = c.outside;
      if ((c.first || c.last) && (c.outside == mixedFirst || c.outside == mixedLast)) return;
      withElement(call.spec.dataType, [&]<class T>() {
        blendPixels<T>(call.at(c.outside.x, c.outside.y), call.at(c.inside.x, c.inside.y), call.spec.channels,
                       c.outsideWeight, c.insideWeight);
      });
    });
  }
}

// False where the tile gets no pixel from the source, under a border that samples only inside it.
template <class F>
bool draw(const Call& call, const Kernels<F>& kernels) {
  const SpecHeader& spec = call.spec;
  if (spec.exactCopy.angleCode != 0) return shiftTile(call);
  // An axisTables of 0 means there are none. Where drawOnAxes declines, as for a cubic part under
  // 33 pixels on a side, it has written nothing yet, so the general path below starts afresh.
  if constexpr (std::is_same_v<F, float>)
    if (spec.axisTables && drawOnAxes(call, kernels)) return true;

  if (fillsOutside(spec)) setBorderValue(call, sampledZone(spec));
  const bool sampled = walkRows(call, kernels, call.tile);
  // Has to follow the fill and the walk, whose pixels it blends.
  if (spec.smoothEdge) smoothEdge(call);
  // With nothing sampled, the tile still counts as drawn if the border extends the source and is
  // not all in memory.
  return sampled || (extendsSource(spec.borderType) && !allInMemory(spec.borderType));
}

// Whether an undrawn tile is reported as kuvStatusQuadEmpty: linear 32f does so, while linear 8u,
// linear 64f and nearest do not.
bool affineTellsEmpty(const Format& format) {
  const bool quiet = format.dataType == kuvDataType8u || format.dataType == kuvDataType64f;
  return format.interpolation == kuvInterpCubic || (format.interpolation == kuvInterpLinear && !quiet);
}

}  // namespace

template <class F>
kuvStatus warpAffine(SpecId id, const Method<F>& method, const Arguments& a) {
  // Compared first, so a foreign specification is reported even when an image pointer is null; a
  // null pSpec goes on to allPointers.
  if (a.pSpec && load<uint32_t>(a.pSpec) != id) return kuvStatusSpecMismatch;
  if (kuvStatus error = firstError(allPointers(a), require(!isEmpty(a.size), kuvStatusNothingToDo))) return error;
  const auto spec = load<SpecHeader>(a.pSpec);
  if (!isFor(spec, method.format) || spec.transformKind != kuvWarpAffine) return kuvStatusSpecMismatch;
  if (kuvStatus error = usableTile(spec, a)) return error;

  const Call call = prepare(spec, a);
  const bool drawn = draw(call, method.kernels(spec));
  return finalStatus(call, a, !drawn && affineTellsEmpty(method.format));
}

template kuvStatus warpAffine(SpecId, const Method<float>&, const Arguments&);
template kuvStatus warpAffine(SpecId, const Method<double>&, const Arguments&);

kuvStatus warpPerspective(SpecId id, const Method<float>& method, const Arguments& a) {
  if (kuvStatus error = firstError(allPointers(a), require(a.size.width >= 0 && a.size.height >= 0, kuvStatusBadSize),
                                   require(!isEmpty(a.size), kuvStatusNothingToDo)))
    return error;
  const auto spec = load<SpecHeader>(a.pSpec);
  const bool affine = spec.transformKind == kuvWarpAffine;
  if (!isFor(spec, method.format) || !(affine || spec.transformKind == kuvWarpPerspective))
    return kuvStatusSpecMismatch;
  if (kuvStatus error = usableTile(spec, a)) return error;
  // warpAffine repeats the checks and adds the comparison with id, which a perspective
  // specification does not go through here.
  if (affine) return warpAffine(id, method, a);

  const Call call = prepare(spec, a);
  const bool cubic = spec.interpolation == kuvInterpCubic;
  // The walk would see to this itself; here it holds for the smooth edges, too.
  std::optional<FlushingScope> scope;
  if (cubic) scope.emplace();
  const bool drawn = draw(call, method.kernels(spec));
  // A cubic warp tells of an undrawn tile only when the border is all in memory; the other
  // interpolations tell of it under any border.
  return finalStatus(call, a, !drawn && (!cubic || allInMemory(spec.borderType)));
}

}  // namespace kuvi::warp
