// Bits: inverted, masked, combined, shifted.
#include "demo.h"

namespace {

void logic(Sheet& sheet) {
  const Picture picture = testPicture();

  Picture inverted(picture);
  CHECK(kuviNot_8u_C3IR(inverted.pixels, inverted.step, inverted.size()));
  sheet.add(inverted, "all bits inverted");

  // The upper two bits of each channel leave 64 colours.
  Picture masked(picture);
  const uint8_t bits[] = {0xC0, 0xC0, 0xC0};
  CHECK(kuviAndC_8u_C3IR(bits, masked.pixels, masked.step, masked.size()));
  sheet.add(masked, "two bits a channel");

  // A picture and the same a little to the left: equal bits vanish.
  Picture both(picture);
  CHECK(kuviXor_8u_C3IR(picture.at(6, 0), picture.step, both.pixels, both.step, {picture.width - 6, picture.height}));
  sheet.add(both, "xor with itself moved");

  Picture darker(picture);
  const uint32_t counts[] = {0, 1, 2};
  CHECK(kuviRShiftC_8u_C3IR(counts, darker.pixels, darker.step, darker.size()));
  sheet.add(darker, "shifted to the right");
}

const Page page("pixels", logic);

}  // namespace
