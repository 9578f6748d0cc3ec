// The picture mirrored, transposed, and with its channels in another order.
#include "demo.h"

void reorder(Sheet& sheet) {
  const Picture picture = testPicture();

  Picture mirrored(picture);
  kuviMirror_8u_C3R(picture.pixels, picture.step, mirrored.pixels, mirrored.step, picture.size(), kuvAxisHorizontal);
  sheet.add(mirrored, "mirrored");

  Picture transposed(picture.height, picture.width);
  kuviTranspose_8u_C3R(picture.pixels, picture.step, transposed.pixels, transposed.step, picture.size());
  sheet.add(transposed, "rows are columns");

  Picture swapped(picture);
  const int32_t order[] = {2, 0, 1};
  kuviSwapChannels_8u_C3IR(swapped.pixels, swapped.step, swapped.size(), order);
  sheet.add(swapped, "channels swapped");
}
