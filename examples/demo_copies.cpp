// Setting and copying: regions, single channels, planes, masks.
#include "demo.h"

namespace {

void copies(Sheet& sheet) {
  const Picture picture = testPicture();

  Picture region(picture);
  CHECK(kuviCopy_8u_C3R(picture.at(40, 20), picture.step, region.at(4, 4), region.step, {50, 50}));
  sheet.add(region, "a region copied");

  // One channel taken out, and spread over all three: a picture in grey.
  int step;
  uint8_t* green = kuviMalloc_8u_C1(picture.width, picture.height, &step);
  CHECK(kuviCopy_8u_C3C1R(picture.pixels + 1, picture.step, green, step, picture.size()));
  Picture grey(picture);
  CHECK(kuviDup_8u_C1C3R(green, step, grey.pixels, grey.step, grey.size()));
  sheet.add(grey, "the green channel");

  // The light rings as a mask: a colour wherever its byte is not 0.
  uint8_t* mask = kuviMalloc_8u_C1(picture.width, picture.height, &step);
  for (int y = 0; y < picture.height; ++y)
    for (int x = 0; x < picture.width; ++x) mask[y * step + x] = green[y * step + x] > 128;
  Picture masked(picture);
  const uint8_t sand[] = {236, 214, 170};
  CHECK(kuviSet_8u_C3MR(sand, masked.pixels, masked.step, masked.size(), mask, step));
  sheet.add(masked, "set under a mask");
  kuviFree(mask);
  kuviFree(green);

  // Split into planes and joined again in another order.
  uint8_t* planes[3];
  for (uint8_t*& plane : planes) plane = kuviMalloc_8u_C1(picture.width, picture.height, &step);
  CHECK(kuviCopy_8u_C3P3R(picture.pixels, picture.step, planes, step, picture.size()));
  const uint8_t* turned[] = {planes[1], planes[2], planes[0]};
  Picture joined(picture);
  CHECK(kuviCopy_8u_P3C3R(turned, step, joined.pixels, joined.step, joined.size()));
  for (uint8_t* plane : planes) kuviFree(plane);
  sheet.add(joined, "planes joined in turn");
}

const Page page("pixels", copies);

}  // namespace
