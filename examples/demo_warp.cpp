// The picture turned about its middle, laid on a quadrangle as a camera would see it, and straightened again.
#include "demo.h"

namespace {

// Shows affine and perspective warps on the page "geometry". The helpers write into a destination
// picture given by the caller: they build or take a mapping, size and initialise a spec for it,
// and leave the work buffer and the run to draw. The quadrangle in corners links two of them, as
// it is the target when the picture is laid down and the source when it is straightened. This
// colour goes with the constant border, for the ground around the picture.
const double sand[] = {236, 214, 170};

// The last two of a warp's four steps: a work buffer, and the whole destination as one tile.
template <class Warp>
void draw(Warp warp, const WarpSpec* spec, const Picture& from, const Picture& to) {
  int32_t bytes;
  // The size is read from the spec, so the caller must have run Init on it.
  CHECK(kuviWarpGetBufferSize(spec, to.size(), &bytes));
  Block buffer(bytes);
  CHECK(warp(from.pixels, from.step, to.pixels, to.step, {0, 0}, to.size(), spec, buffer.data()));
}

// Turns by 30 degrees and scales, from the middle of one picture to that of the other.
void rotate(const Picture& from, const Picture& to, double scale, kuviInterpolation interpolation,
            kuviBorderType border, bool smoothEdge = false) {
  const double x = (from.width - 1) / 2.0, y = (from.height - 1) / 2.0;
  double map[2][3];
  CHECK(kuviGetRotateTransform(30, (to.width - 1) / 2.0, (to.height - 1) / 2.0, map));
  // On entry the third column holds the middle of the destination. Turn and scale come first, then
  // the source's middle, turned and scaled, is taken away. So (x, y) lands on the destination's
  // middle at any scale; scaling after the subtraction would move it.
  for (auto& row : map) {
    row[0] *= scale, row[1] *= scale;
    row[2] -= row[0] * x + row[1] * y;
  }

  int32_t specBytes, initBytes;
  CHECK(kuviWarpAffineGetSize(from.size(), to.size(), kuvDataType8u, map, interpolation, kuvWarpForward, border,
                              &specBytes, &initBytes));
  // The spec lies inside block, which therefore has to live until draw is done.
  Block block(specBytes), initBuffer(initBytes);
  WarpSpec* const spec = block.as<WarpSpec>();
  // Each interpolation has its own Init and its own warp function, and the two must belong
  // together. Any value other than nearest and linear ends in the cubic branch, the only one that
  // uses initBuffer.
  if (interpolation == kuvInterpNearest) {
    CHECK(kuviWarpAffineNearestInit(from.size(), to.size(), kuvDataType8u, map, kuvWarpForward, 3, border, sand,
                                    smoothEdge, spec));
    draw(kuviWarpAffineNearest_8u_C3R, spec, from, to);
  } else if (interpolation == kuvInterpLinear) {
    CHECK(kuviWarpAffineLinearInit(from.size(), to.size(), kuvDataType8u, map, kuvWarpForward, 3, border, sand,
                                   smoothEdge, spec));
    draw(kuviWarpAffineLinear_8u_C3R, spec, from, to);
  } else {
    CHECK(kuviWarpAffineCubicInit(from.size(), to.size(), kuvDataType8u, map, kuvWarpForward, 3, 0, 0.5, border, sand,
                                  smoothEdge, spec, initBuffer.data()));
    draw(kuviWarpAffineCubic_8u_C3R, spec, from, to);
  }
}

// Clockwise from the top left, with y pointing down. The array named all in straighten has the
// same order; otherwise the picture would come out turned or mirrored.
const double corners[4][2] = {{45, 18}, {122, 8}, {152, 112}, {8, 96}};

void layOnQuadrangle(const Picture& from, const Picture& to) {
  double map[3][3];
  CHECK(kuviGetPerspectiveTransform({0, 0, from.width, from.height}, corners, map));
  const kuviRect all = kuviWarpGetRectInfinite();
  int32_t specBytes, initBytes;
  // The region, types, interpolation, direction and border given here are repeated in Init, for
  // which the memory is measured.
  CHECK(kuviWarpPerspectiveGetSize(from.size(), all, to.size(), kuvDataType8u, map, kuvInterpLinear, kuvWarpForward,
                                   kuvBorderConstant, &specBytes, &initBytes));
  Block spec(specBytes);
  CHECK(kuviWarpPerspectiveLinearInit(from.size(), all, to.size(), kuvDataType8u, map, kuvWarpForward, 3,
                                      kuvBorderConstant, sand, 0, spec.as<WarpSpec>()));
  draw(kuviWarpPerspectiveLinear_8u_C3R, spec.as<WarpSpec>(), from, to);
}

// What the quadrangle holds, to fill the whole destination.
void straighten(const Picture& from, const Picture& to) {
  // Corners are pixel positions, so the last one is a side less 1: 159 for a width of 160.
  const double right = to.width - 1, bottom = to.height - 1;
  const double all[4][2] = {{0, 0}, {right, 0}, {right, bottom}, {0, bottom}};
  int32_t specBytes, initBytes;
  CHECK(kuviWarpQuadGetSize(from.size(), corners, to.size(), all, kuvWarpPerspective, kuvDataType8u, kuvInterpLinear,
                            kuvBorderTransparent, &specBytes, &initBytes));
  Block spec(specBytes);
  // A transparent border leaves pixels alone and needs no colour, hence the null pointer in place
  // of sand.
  CHECK(kuviWarpQuadLinearInit(from.size(), corners, to.size(), all, kuvWarpPerspective, kuvDataType8u, 3,
                               kuvBorderTransparent, nullptr, 0, spec.as<WarpQuadSpec>()));
  draw(kuviWarpPerspectiveLinear_8u_C3R, spec.as<WarpQuadSpec>(), from, to);
}

void warps(Sheet& sheet) {
  // The one destination serves several warps in turn, so each result is added to the sheet before
  // the next call writes over it.
  const Picture picture = shapesPicture(), turned(picture.size());
  rotate(picture, turned, 1.1, kuvInterpNearest, kuvBorderConstant);
  sheet.add(turned, "turned nearest");
  rotate(picture, turned, 1.1, kuvInterpLinear, kuvBorderConstant);
  sheet.add(turned, "turned linear");
  rotate(picture, turned, 1.1, kuvInterpCubic, kuvBorderConstant);
  sheet.add(turned, "turned cubic");
  rotate(picture, turned, 0.6, kuvInterpLinear, kuvBorderReplicate);
  sheet.add(turned, "turned replicated");

  // The transparent border keeps what the destination already holds, so the test picture stays
  // visible around the turned one.
  const Picture background = testPicture();
  rotate(picture, background, 0.6, kuvInterpLinear, kuvBorderTransparent, true);
  sheet.add(background, "turned with smooth edges");

  // From here turned holds the perspective view, which straighten reads below; nothing may write
  // to it in between.
  layOnQuadrangle(picture, turned);
  sheet.add(turned, "in perspective");

  const Picture flat(picture.size());
  straighten(turned, flat);
  sheet.add(flat, "straightened again");
}

const Page page("geometry", warps);

}  // namespace
