// The box filter with masks of several shapes, and one large mask with each kind of border.
#include "demo.h"

namespace {

// Averages pictures under masks of different shapes, then under one large mask with three kinds of
// border. The work buffer is sized for this very picture and mask, so each call queries and
// allocates afresh.
Picture smoothed(const Picture& picture, kuviSize mask, kuviBorderType border) {
  int32_t bytes;
  CHECK(kuviFilterBoxBorderGetBufferSize(picture.size(), mask, kuvDataType8u, 3, &bytes));
  Block buffer(bytes);
  const uint8_t red[] = {220, 30, 30};
  Picture result(picture.size());
  CHECK(kuviFilterBoxBorder_8u_C3R(picture.pixels, picture.step, result.pixels, result.step, picture.size(), mask,
                                   border, red, buffer.data()));
  return result;
}

void boxFilter(Sheet& sheet) {
  const Picture shapes = shapesPicture(), ramps = testPicture();
  sheet.add(smoothed(shapes, {3, 3}, kuvBorderReplicate), "box 3 x 3");
  sheet.add(smoothed(shapes, {15, 15}, kuvBorderReplicate), "box 15 x 15");
  sheet.add(smoothed(shapes, {51, 5}, kuvBorderReplicate), "box 51 x 5");
  // A mask of 61 reaches 30 pixels to each side. In a picture of 160 x 120 only the middle 100 x
  // 60 pixels are free of the border's influence.
  sheet.add(smoothed(ramps, {61, 61}, kuvBorderReplicate), "box 61 x 61 replicated");
  sheet.add(smoothed(ramps, {61, 61}, kuvBorderMirror), "box 61 x 61 mirrored");
  sheet.add(smoothed(ramps, {61, 61}, kuvBorderConstant), "box 61 x 61 red border");
}

const Page page("filters", boxFilter);

}  // namespace
