// Bilinear warps beside the linear remap of as many points.
#include "turn.h"

namespace {

// `warp(turn, buffer)` draws the whole destination from nearly the points of the turn.
template <class Warp>
void besideRemap(const char* name, Warp warp) {
  onTurn<uint8_t, 1>(name, [=](auto& turn) {
    uint8_t buffer[16384];
    warp(turn, buffer);
  }, [](auto& turn) { turn.remap(kuviRemap_8u_C1R, kuvInterpLinear); });
}

constexpr kuviRect wholeDestination = {0, 0, side, side};

// `direction` picks the function and its table together; both tables describe the same turn, seen
// from either side.
auto byCoefficients(kuviWarpDirection direction, double bend) {
  return [=](const Turn<uint8_t, 1>& turn, uint8_t* buffer) {
    // Each row holds the coefficients of x * y, x, y and 1. `bend` weighs the product, so 0 leaves
    // a plain rotation, and 1e-6 moves the point (500, 500) by 0.25 on each axis.
    const double back[2][4] = {{bend, cosine, -sine, shiftX}, {bend, sine, cosine, shiftY}};
    // Inverse of the rotation above: the transposed matrix, with the shift turned back and
    // negated. With a `bend` other than 0 the two are only nearly inverse.
    const double forth[2][4] = {{bend, cosine, sine, -cosine * shiftX - sine * shiftY},
                                {bend, -sine, cosine, sine * shiftX - cosine * shiftY}};
    const bool forward = direction == kuvWarpForward;
    (forward ? kuviWarpBilinear_8u_C1R : kuviWarpBilinearBack_8u_C1R)(turn.src.pixels, srcSize, turn.src.step,
                                                                      wholeSource, turn.dst.pixels, turn.dst.step,
                                                                      wholeDestination, forward ? forth : back,
                                                                      kuvInterpLinear, buffer);
  };
}

void byQuadrangles(const Turn<uint8_t, 1>& turn, uint8_t* buffer) {
  // Corners correspond by index, so both lists must keep the same order around the figure. The
  // source corners form a square turned by about 20 degrees.
  const double from[4][2] = {{183, 8}, {663, 183}, {488, 663}, {8, 488}};
  // Corners moved by up to three pixels make opposite edges differ, so that the map isn't affine.
  const double to[4][2] = {{-1, -2}, {side + 1, 0}, {side, side + 3}, {0, side}};
  kuviWarpBilinearQuad_8u_C1R(turn.src.pixels, srcSize, turn.src.step, wholeSource, from, turn.dst.pixels,
                              turn.dst.step, wholeDestination, to, kuvInterpLinear, buffer);
}

const bool table = [] {
  besideRemap("WarpBilinear_8u_C1R/affine", byCoefficients(kuvWarpForward, 0));
  besideRemap("WarpBilinear_8u_C1R/bent", byCoefficients(kuvWarpForward, 1e-6));
  besideRemap("WarpBilinearBack_8u_C1R/bent", byCoefficients(kuvWarpBackward, 1e-6));
  besideRemap("WarpBilinearQuad_8u_C1R", byQuadrangles);
  return true;
}();

}  // namespace
