// A tile is found again in its picture: its differences from every place, darkest where it comes from.
#include "demo.h"

namespace {

void similarity(Sheet& sheet) {
  const Picture picture = testPicture();
  int step, scoreStep;
  uint8_t* green = kuviMalloc_8u_C1(picture.width, picture.height, &step);
  CHECK(kuviCopy_8u_C3C1R(picture.pixels + 1, picture.step, green, step, picture.size()));

  const kuviSize tile = {16, 16}, places = {picture.width - tile.width + 1, picture.height - tile.height + 1};
  int32_t* scores = kuviMalloc_32s_C1(places.width, places.height, &scoreStep);
  // 256 differences are scaled to their mean.
  CHECK(kuviSAD_8u32s_C1RSfs(green, step, picture.size(), green + 40 * step + 70, step, tile, scores, scoreStep,
                             kuvConvValid, 8));

  Picture shown(picture);
  fill(shown, 255, 255, 255);
  CHECK(kuviConvert_32s8u_C1R(scores, scoreStep, green, step, places));
  CHECK(kuviDup_8u_C1C3R(green, step, shown.pixels, shown.step, places));
  sheet.add(shown, "differences from a tile");
  kuviFree(scores);
  kuviFree(green);
}

const Page page("pixels", similarity);

}  // namespace
