// One call of a warp: its arguments checked, and its tile drawn on the path that its Init has chosen.
//
//   call.cpp      checks, the choice of a path, and smooth edges
//   shift.cpp     whole pixels are copied; a constant border is filled
//   axes.cpp      a warp that only scales goes through the resizers' passes
//   walk.cpp      any other is cut into runs along the rows, whose points become cells (points.h) for a sampler
//   nearest.cpp, linear.cpp, cubic.cpp   the samplers, and the exports
#pragma once

#include "interpolation/taps.h"
#include "warp/cells.h"
#include "warp/spec.h"

namespace kuvi::warp {

// --- What an export brings.

struct Arguments {
  Source<uint8_t> src;
  Target<uint8_t> dst;
  kuviPointL offset;
  Size size;
  const WarpSpec* pSpec;
  uint8_t* pBuffer;
};

// The code for one interpolation, type and layout.
template <class F>
struct Kernels {
  Sampler<F> direct, edge;
  Sampler<F> lowerEdge = edge;  // for the rows below the inner ones
  void (*resize)(Source<uint8_t>, Target<uint8_t>, Taps columns, Taps rows, uint8_t* buffer) = nullptr;
};

struct Format {
  kuviInterpolation interpolation;
  kuviDataType dataType;
  int channels;
};

// The kernels may depend on the kind of map and on the border.
template <class F>
struct Method {
  Format format;
  Kernels<F> (*kernels)(const SpecHeader&);
};

// `id` is that of the affine specifications that the export takes.
template <class F>
kuvStatus warpAffine(SpecId id, const Method<F>& method, const Arguments& arguments);
kuvStatus warpPerspective(SpecId id, const Method<float>& method, const Arguments& arguments);

// --- What the paths get. They name pixels by their columns and rows in the whole images.

struct Call {
  const uint8_t* block;
  SpecHeader spec;
  int pixelBytes;
  Source<uint8_t> src;  // at pixel (0, 0)
  Target<uint8_t> dst;  // at the tile's first pixel
  Box tile;
  uint8_t* buffer;
  uint8_t borderPixel[largestPixel];

  uint8_t* at(int64_t x, int64_t y) const { return dst.row(y - tile.y0) + (x - tile.x0) * pixelBytes; }
  // The columns of row y that lie in a zone and in `part`.
  Span span(const SpanTable& zone, int64_t y, const Box& part) const {
    return overlap(zone.at(block, y), columnsOf(part));
  }
};

inline EdgeSource edgeSource(const Call& call) {
  const SpecHeader& spec = call.spec;
  const bool cubic = spec.interpolation == kuvInterpCubic;
  return {call.src, cubic ? cubicWindow(spec.srcSize, spec.borderType) : wholeImage(spec.srcSize),
          kindOf(spec.borderType) == kuvBorderConstant ? call.borderPixel : nullptr, call.pixelBytes, cubic ? 4 : 2};
}

// The zone that is drawn from the source, unless the border is replicated over the whole tile.
inline const SpanTable& sampledZone(const SpecHeader& spec) {
  return spec.outer.exists() && !allInMemory(spec.borderType) ? spec.outer : spec.inner;
}

// A source region shows what lies behind it, whatever the border.
inline bool fillsOutside(const SpecHeader& spec) {
  return kindOf(spec.borderType) == kuvBorderConstant && !spec.finiteSrcRoi;
}

// The border pixel for all of the tile that lies outside a rectangle, or outside a zone.
void setBorderValue(const Call& call, const Box& kept);
void setBorderValue(const Call& call, const SpanTable& kept);

// Copies whole pixels into `part` of the destination, which begins at `dst`; all of them lie in the source.
void copyTurned(const ExactCopy& copy, Source<uint8_t> src, Target<uint8_t> dst, const Box& part, int pixelBytes);

// False if it writes nothing.
bool shiftTile(const Call& call);

// Samples a part of the tile and fills nothing; false if no pixel of it is sampled.
template <class F>
bool walkRows(const Call& call, const Kernels<F>& kernels, const Box& part);

// For specifications with axis tables. False if they leave the tile to the walk.
bool drawOnAxes(const Call& call, const Kernels<float>& kernels);

}  // namespace kuvi::warp
