// Setting and copying: regions, single channels, planes, masks.
#include "demo.h"

// Three discs of light on a dark ground, made of filled rows.
Picture testPicture() {
  Picture picture(160, 120);
  picture.fill(24, 28, 44);
  const struct {
    int x, y, channel;
  } discs[] = {{62, 44, 0}, {98, 44, 1}, {80, 74, 2}};
  for (const auto& disc : discs)
    for (int y = -34; y <= 34; ++y) {
      int half = 0;
      while (half * half + y * y < 34 * 34) ++half;
      // One channel of the pixels in this row: the pointer stands on the channel.
      if (half > 0)
        kuviSet_8u_C3CR(250, picture.at(disc.x - half, disc.y + y) + disc.channel, picture.step, {2 * half, 1});
    }
  return picture;
}

void copies(Sheet& sheet) {
  const Picture picture = testPicture();

  Picture region(picture);
  kuviCopy_8u_C3R(picture.at(40, 20), picture.step, region.at(4, 4), region.step, {50, 50});
  sheet.add(region, "a region copied");

  // One channel taken out, and spread over all three: a picture in grey.
  int step;
  uint8_t* red = kuviMalloc_8u_C1(picture.width, picture.height, &step);
  kuviCopy_8u_C3C1R(picture.pixels, picture.step, red, step, picture.size());
  Picture grey(picture);
  kuviDup_8u_C1C3R(red, step, grey.pixels, grey.step, grey.size());
  sheet.add(grey, "the red channel");

  // The red disc as a mask: a light colour wherever its byte is not 0.
  uint8_t* mask = kuviMalloc_8u_C1(picture.width, picture.height, &step);
  kuviSet_8u_C1R(0, mask, step, picture.size());
  const uint8_t one = 1;
  for (int y = 0; y < picture.height; ++y)
    for (int x = 0; x < picture.width; ++x)
      if (red[y * step + x] == 250) mask[y * step + x] = one;
  Picture masked(picture);
  const uint8_t sand[] = {236, 214, 170};
  kuviSet_8u_C3MR(sand, masked.pixels, masked.step, masked.size(), mask, step);
  sheet.add(masked, "set under a mask");
  kuviFree(mask);
  kuviFree(red);

  // Split into planes and joined again in another order.
  uint8_t* planes[3];
  for (uint8_t*& plane : planes) plane = kuviMalloc_8u_C1(picture.width, picture.height, &step);
  kuviCopy_8u_C3P3R(picture.pixels, picture.step, planes, step, picture.size());
  const uint8_t* turned[] = {planes[1], planes[2], planes[0]};
  Picture joined(picture);
  kuviCopy_8u_P3C3R(turned, step, joined.pixels, joined.step, joined.size());
  for (uint8_t* plane : planes) kuviFree(plane);
  sheet.add(joined, "planes joined in turn");
}
