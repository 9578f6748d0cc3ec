// Conversions: multiplied, rounded, and with a range of floats spread over 8 bits.
#include "demo.h"

namespace {

void conversions(Sheet& sheet) {
  const Picture picture = testPicture();
  // Functions for one channel treat the colours of a row as single elements.
  const kuviSize elements = {3 * picture.width, picture.height};

  Picture negative(picture);
  CHECK(kuviScaleC_8u_C1IR(negative.pixels, negative.step, -1, 255, elements, kuvHintNone));
  sheet.add(negative, "negative");

  int step;
  float* floats = kuviMalloc_32f_C3(picture.width, picture.height, &step);
  CHECK(kuviConvert_8u32f_C3R(picture.pixels, picture.step, floats, step, picture.size()));

  // Divided by 2^6 and rounded, then multiplied again: five levels are left of each colour.
  Picture coarse(picture);
  CHECK(kuviConvert_32f8u_C1RSfs(floats, step, coarse.pixels, coarse.step, elements, kuvRoundNearestEven, 6));
  CHECK(kuviScaleC_8u_C1IR(coarse.pixels, coarse.step, 63.75, 0, elements, kuvHintNone));
  sheet.add(coarse, "rounded to 5 levels");

  Picture stretched(picture);
  CHECK(kuviScale_32f8u_C3R(floats, step, stretched.pixels, stretched.step, picture.size(), 100, 200));
  sheet.add(stretched, "100 to 200 stretched");
  kuviFree(floats);
}

const Page page("pixels", conversions);

}  // namespace
