// From settings to the export that they name.
#include "warp/warps.h"

#include <cstdlib>

namespace {

kuviSizeL wide(kuviSize s) { return {s.width, s.height}; }

// The compiler deduces T, Step, Point and Size from the export's own signature, so one wrapper
// serves the int32_t and int64_t forms and casts the untyped images to the export's pixel type.
template <class T, class Step, class Point, class Size>
kuvStatus call(kuvStatus (*function)(const T*, Step, T*, Step, Point, Size, const WarpSpec*, uint8_t*), Images images,
               kuviRect tile, const WarpSpec* spec, uint8_t* buffer) {
  return function(static_cast<const T*>(images.src), Step(images.srcStep), static_cast<T*>(images.dst),
                  Step(images.dstStep), {tile.x, tile.y}, {tile.width, tile.height}, spec, buffer);
}

}  // namespace

Sizes querySizes(const Settings& s) {
  // No Settings may have both flags set: here wide wins, while initSpec() and callExport() look at
  // perspective first.
  if (s.wide) {
    Sizes sizes{0, -1, -1};
    sizes.status = kuviWarpAffineGetSize_L(wide(s.src), wide(s.dst), s.type, s.map.c, s.interpolation, s.direction,
                                           s.border, 0, &sizes.spec, &sizes.init);
    return sizes;
  }
  int32_t spec = -1, init = -1;
  const kuvStatus status = s.perspective
                               ? kuviWarpPerspectiveGetSize(s.src, s.region, s.dst, s.type, s.map.c, s.interpolation,
                                                            s.direction, s.border, &spec, &init)
                               : kuviWarpAffineGetSize(s.src, s.dst, s.type, s.map.c, s.interpolation, s.direction,
                                                       s.border, &spec, &init);
  return {status, spec, init};
}

kuvStatus initSpec(const Settings& s, WarpSpec* spec, uint8_t* initBuffer) {
  // The cubic Inits take b, c and a buffer besides; nearest and linear share one signature, which
  // lets the conditional below choose between them. The sizes come as a pack because the
  // perspective form has a region between them.
  const auto init = [&](auto nearest, auto linear, auto cubic, auto... images) {
    if (s.interpolation == kuvInterpCubic)
      return cubic(images..., s.type, s.map.c, s.direction, s.channels, s.b, s.c, s.border, s.value, s.smooth, spec,
                   initBuffer);
    return (s.interpolation == kuvInterpLinear ? linear : nearest)(images..., s.type, s.map.c, s.direction, s.channels,
                                                                   s.border, s.value, s.smooth, spec);
  };
  if (s.perspective)
    return init(kuviWarpPerspectiveNearestInit, kuviWarpPerspectiveLinearInit, kuviWarpPerspectiveCubicInit, s.src,
                s.region, s.dst);
  if (s.wide)
    return init(kuviWarpAffineNearestInit_L, kuviWarpAffineLinearInit_L, kuviWarpAffineCubicInit_L, wide(s.src),
                wide(s.dst));
  return init(kuviWarpAffineNearestInit, kuviWarpAffineLinearInit, kuviWarpAffineCubicInit, s.src, s.dst);
}

// Pastes one export's name: FORM(Affine, Cubic, 16u, 3, _L) calls kuviWarpAffineCubic_16u_C3R_L.
// It returns on a match and otherwise falls through to the next FORM.
#define FORM(KIND, METHOD, T, C, WIDE) \
  if (s.interpolation == kuvInterp##METHOD && s.type == kuvDataType##T && s.channels == C) \
    return call(kuviWarp##KIND##METHOD##_##T##_C##C##R##WIDE, images, tile, spec, buffer);
#define LAYOUTS(KIND, METHOD, T, WIDE) \
  FORM(KIND, METHOD, T, 1, WIDE) FORM(KIND, METHOD, T, 3, WIDE) FORM(KIND, METHOD, T, 4, WIDE)
#define METHODS(KIND, T, WIDE) \
  LAYOUTS(KIND, Nearest, T, WIDE) LAYOUTS(KIND, Linear, T, WIDE) LAYOUTS(KIND, Cubic, T, WIDE)
#define TYPES(KIND, WIDE) \
  METHODS(KIND, 8u, WIDE) METHODS(KIND, 16u, WIDE) METHODS(KIND, 16s, WIDE) METHODS(KIND, 32f, WIDE)

kuvStatus callExport(const Settings& s, Images images, kuviRect tile, const WarpSpec* spec, uint8_t* buffer) {
  if (s.perspective) {
    TYPES(Perspective, );
  } else if (s.wide) {
    TYPES(Affine, _L);
    METHODS(Affine, 64f, _L);
  } else {
    TYPES(Affine, );
    METHODS(Affine, 64f, );
  }
  // Reached by a combination that has no export, such as two channels or a perspective 64f. A
  // status returned here could be mistaken for the library's.
  std::abort();
}

Warp::Warp(const Settings& settings) : s(settings) {
  const Sizes sizes = querySizes(s);
  initStatus = sizes.status;
  // Without sizes there is nothing to allocate. `block` stays empty, so spec() must not be called
  // on such a Warp.
  if (sizes.status < 0) return;
  const GuardedBlock filled(sizes.spec), initBuffer(sizes.init);
  initStatus = initSpec(s, filled.as<WarpSpec>(), initBuffer.data());
  block.emplace(filled);
}

kuvStatus Warp::draw(Images images, kuviRect tile) const {
  if (initStatus < 0) return initStatus;
  int32_t bytes = 0;
  int64_t wideBytes = 0;
  if (s.wide) kuviWarpGetBufferSize_L(spec(), {tile.width, tile.height}, &wideBytes);
  else kuviWarpGetBufferSize(spec(), {tile.width, tile.height}, &bytes);
  // One of the two counts stays 0, so the sum is the size from whichever query was made.
  const GuardedBlock buffer(bytes + wideBytes);
  return callExport(s, images, tile, spec(), buffer.data());
}
