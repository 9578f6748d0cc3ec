// Figures of regions: the mean colour of a tile, and how far its pixels are from it.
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

const Page page("pixels", statistics);

}  // namespace
