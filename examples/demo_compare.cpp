// Thresholds, and a mask that comes from a comparison.
#include "demo.h"

namespace {

void comparisons(Sheet& sheet) {
  const Picture picture = testPicture();

  // Dark values become 0, light ones 255.
  Picture steep(picture);
  const uint8_t low[] = {100, 100, 100}, high[] = {160, 160, 160}, black[] = {0, 0, 0}, white[] = {255, 255, 255};
  CHECK(kuviThreshold_LTValGTVal_8u_C3IR(steep.pixels, steep.step, steep.size(), low, black, high, white));
  sheet.add(steep, "two thresholds");

  // The mask is white where every channel reaches its level.
  int step;
  uint8_t* mask = kuviMalloc_8u_C1(picture.width, picture.height, &step);
  const uint8_t levels[] = {60, 128, 60};
  CHECK(kuviCompareC_8u_C3R(picture.pixels, picture.step, levels, mask, step, picture.size(), kuvCompareGreaterEqual));
  Picture shown(picture);
  CHECK(kuviDup_8u_C1C3R(mask, step, shown.pixels, shown.step, shown.size()));
  sheet.add(shown, "mask of light pixels");
  kuviFree(mask);
}

const Page page("pixels", comparisons);

}  // namespace
