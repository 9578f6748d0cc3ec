// Sums, differences and products of pictures.
#include "demo.h"

namespace {

void arithmetic(Sheet& sheet) {
  const Picture picture = testPicture();

  // A second picture: light that grows from left to right.
  Picture light(picture);
  for (int x = 0; x < light.width; ++x) {
    const uint8_t level = static_cast<uint8_t>(x * 255 / light.width), grey[] = {level, level, level};
    CHECK(kuviSet_8u_C3R(grey, light.at(x, 0), light.step, {1, light.height}));
  }

  // The sum of two bytes has nine bits: a scale factor of 1 halves it.
  Picture mean(picture);
  CHECK(kuviAdd_8u_C3RSfs(picture.pixels, picture.step, light.pixels, light.step, mean.pixels, mean.step, mean.size(),
                          1));
  sheet.add(mean, "half the sum");

  // The first operand is taken from the second; what would be below 0 is 0.
  Picture difference(picture);
  CHECK(kuviSub_8u_C3RSfs(light.pixels, light.step, picture.pixels, picture.step, difference.pixels, difference.step,
                          difference.size(), 0));
  sheet.add(difference, "the difference");

  // 255 stands for 1: the picture fades where the light does.
  Picture faded(picture);
  CHECK(kuviMulScale_8u_C3IR(light.pixels, light.step, faded.pixels, faded.step, faded.size()));
  sheet.add(faded, "the scaled product");
}

const Page page("pixels", arithmetic);

}  // namespace
