// The picture seen through a lens, in five interpolations, and bent by the bilinear warps.
#include "demo.h"

namespace {

// Enlarges the middle of the picture sixfold, and its corners not at all.
void throughLens(Sheet& sheet, const Picture& picture) {
  // The maps hold, for each pixel of the result, the place in the source that it is taken from. A
  // scale below 1 therefore enlarges.
  const Image<float> xMap(picture.size()), yMap(picture.size());
  for (int y = 0; y < picture.height; ++y) {
    for (int x = 0; x < picture.width; ++x) {
      const float dx = x - picture.width / 2.f, dy = y - picture.height / 2.f;
      // In the middle the scale is 1/6. At the left edge, dx = -80 and dy = 0, it is 0.8 + 0.167 =
      // 0.967, so column 0 reads from about 2.7. In the corner it reaches 1.42, which points
      // outside the picture.
      const float scale = 1.f / 6 + (dx * dx + dy * dy) / 8000;
      *xMap.at(x, y) = picture.width / 2.f + dx * scale;
      *yMap.at(x, y) = picture.height / 2.f + dy * scale;
    }
  }
  const std::pair<kuviInterpolation, const char*> interpolations[] = {{kuvInterpNearest, "nearest"},
                                                                      {kuvInterpLinear, "linear"},
                                                                      {kuvInterpCubicLagrange, "lagrange"},
                                                                      {kuvInterpCubic, "catmull rom"},
                                                                      {kuvInterpLanczos, "lanczos"}};
  // The maps do not depend on the interpolation, so one pair serves all five pictures.
  for (const auto& [interpolation, name] : interpolations) {
    Picture bent(picture.size());
    kuviRect region = {0, 0, picture.width, picture.height};
    CHECK(kuviRemap_8u_C3R(picture.pixels, picture.size(), picture.step, &region, xMap.pixels, xMap.step, yMap.pixels,
                           yMap.step, bent.pixels, bent.step, bent.size(), interpolation | kuvInterpSmoothEdge));
    sheet.add(bent, std::string("lens ") + name);
  }
}

void intoQuadrangle(Sheet& sheet, const Picture& picture) {
  const kuviRect whole = {0, 0, picture.width, picture.height};
  // Corners are given as the positions of the outermost pixels, 159 and 119, not as the sizes 160
  // and 120.
  const double right = picture.width - 1, bottom = picture.height - 1;
  const double from[4][2] = {{0, 0}, {right, 0}, {right, bottom}, {0, bottom}};
  // The corners go round in the same order as in the array above, from the top left over the
  // right. Corner i lands on corner i, so reordering one array alone would twist the picture.
  const double to[4][2] = {{35, 20}, {140, 5}, {155, 112}, {6, 85}};
  const kuviInterpolation interpolation = kuvInterpLinear | kuvInterpSmoothEdge;

  int32_t bytes;
  // The size holds for just these rectangles, quadrangles and interpolation; the warp below must
  // be given the same ones.
  CHECK(kuviWarpBilinearQuadGetBufferSize(picture.size(), whole, from, whole, to, interpolation, &bytes));
  Block buffer(bytes);
  Picture warped(picture.size());
  // The background has to be laid before the warp, since a fill afterwards would cover the result.
  fill(warped, 20, 30, 60);
  CHECK(kuviWarpBilinearQuad_8u_C3R(picture.pixels, picture.size(), picture.step, whole, from, warped.pixels,
                                    warped.step, whole, to, interpolation, buffer.data()));
  sheet.add(warped, "bilinear into a quadrangle");
}

void remap(Sheet& sheet) {
  const Picture picture = shapesPicture();
  throughLens(sheet, picture);
  intoQuadrangle(sheet, picture);
}

// The object has namespace scope, so it is constructed without a call from here, and the unnamed
// namespace lets other files use the name page too.
const Page page("geometry", remap);

}  // namespace
