// Noise, and functions of every element.
#include "demo.h"

namespace {

void math(Sheet& sheet) {
  const Picture picture = testPicture();

  uint32_t seed = 1;  // goes on to the next call, so its noise is another
  Picture noisy(picture);
  CHECK(kuviAddRandGauss_8u_C3IR(noisy.pixels, noisy.step, noisy.size(), 0, 40, &seed));
  sheet.add(noisy, "gaussian noise");
  // 32 times the logarithm makes the noise in dark places stand out.
  CHECK(kuviLn_8u_C3IRSfs(noisy.pixels, noisy.step, noisy.size(), -5));
  sheet.add(noisy, "its logarithm");
  Picture grainy(picture);
  CHECK(kuviAddRandUniform_8u_C3IR(grainy.pixels, grainy.step, grainy.size(), 0, 100, &seed));
  sheet.add(grainy, "uniform noise");

  // 16 times the root and a 256th of the square: both leave 0 and 255 nearly where they are.
  Picture root(picture), square(picture);
  CHECK(kuviSqrt_8u_C3IRSfs(root.pixels, root.step, root.size(), -4));
  sheet.add(root, "square root");
  CHECK(kuviSqr_8u_C3IRSfs(square.pixels, square.step, square.size(), 8));
  sheet.add(square, "square");
}

const Page page("pixels", math);

}  // namespace
