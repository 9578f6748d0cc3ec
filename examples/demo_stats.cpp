// Figures of regions: the mean colour of a tile, how far its pixels are from it, and where a shape lies and leans.
#include <cmath>

#include "demo.h"

namespace {

void statistics(Sheet& sheet) {
  const Picture picture = testPicture();
  Picture means(picture), contrast(picture);
  const int edge = 4;
  const kuviSize tile = {edge, edge};
  for (int y = 0; y < picture.height; y += edge)
    for (int x = 0; x < picture.width; x += edge) {
      uint8_t colour[3];
      double value[3];
      CHECK(kuviMean_8u_C3R(picture.at(x, y), picture.step, tile, value));
      for (int c = 0; c < 3; ++c) colour[c] = static_cast<uint8_t>(std::lround(value[c]));
      CHECK(kuviSet_8u_C3R(colour, means.at(x, y), means.step, tile));

      // The root mean square of the differences, made brighter.
      CHECK(kuviNormDiff_L2_8u_C3R(picture.at(x, y), picture.step, means.at(x, y), means.step, tile, value));
      for (int c = 0; c < 3; ++c) colour[c] = static_cast<uint8_t>(std::fmin(255, 2 * value[c] / edge));
      CHECK(kuviSet_8u_C3R(colour, contrast.at(x, y), contrast.step, tile));
    }
  sheet.add(means, "means of tiles");
  sheet.add(contrast, "contrast of tiles");
}

// A line through the centre of gravity, along the shape's longer axis.
void moments(Sheet& sheet) {
  const Grey bar(160, 120);
  for (int y = 20; y < 100; ++y) CHECK(kuviSet_8u_C1R(200, bar.at(120 - y, y), bar.step, {30, 1}));

  int32_t bytes = 0;
  CHECK(kuviMomentGetStateSize_64f(kuvHintNone, &bytes));
  Block memory(bytes);
  const auto state = memory.as<MomentState>();
  CHECK(kuviMomentInit_64f(state, kuvHintNone));
  CHECK(kuviMoments64f_8u_C1R(bar.pixels, bar.step, bar.size(), state));
  double sum, x, y, xx, xy, yy;
  CHECK(kuviGetSpatialMoment_64f(state, 0, 0, 0, {0, 0}, &sum));
  CHECK(kuviGetSpatialMoment_64f(state, 1, 0, 0, {0, 0}, &x));
  CHECK(kuviGetSpatialMoment_64f(state, 0, 1, 0, {0, 0}, &y));
  CHECK(kuviGetCentralMoment_64f(state, 2, 0, 0, &xx));
  CHECK(kuviGetCentralMoment_64f(state, 1, 1, 0, &xy));
  CHECK(kuviGetCentralMoment_64f(state, 0, 2, 0, &yy));

  const double angle = std::atan2(2 * xy, xx - yy) / 2;
  for (int t = -30; t <= 30; ++t)
    *bar.at(std::lround(x / sum + t * std::cos(angle)), std::lround(y / sum + t * std::sin(angle))) = 0;
  sheet.add(bar, "axis found by moments");
}

const Page page("pixels", statistics), another("pixels", moments);

}  // namespace
