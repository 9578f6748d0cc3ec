// The picture mirrored, transposed, and with its channels in another order.
#include "demo.h"

namespace {

void reorder(Sheet& sheet) {
  const Picture picture = testPicture();

  Picture mirrored(picture);
  CHECK(kuviMirror_8u_C3R(picture.pixels, picture.step, mirrored.pixels, mirrored.step, picture.size(),
                          kuvAxisHorizontal));
  sheet.add(mirrored, "mirrored");

  // Width and height change places, so the result is 120 x 160. The call below still gets the size
  // of the source.
  Picture transposed(picture.height, picture.width);
  CHECK(kuviTranspose_8u_C3R(picture.pixels, picture.step, transposed.pixels, transposed.step, picture.size()));
  sheet.add(transposed, "rows are columns");

  Picture swapped(picture);
  // This is a rotation of the three channels: none stays in its place, which a mere exchange of
  // two would not show.
  const int32_t order[] = {2, 0, 1};
  CHECK(kuviSwapChannels_8u_C3IR(swapped.pixels, swapped.step, swapped.size(), order));
  sheet.add(swapped, "channels swapped");
}

const Page page("pixels", reorder);

}  // namespace
