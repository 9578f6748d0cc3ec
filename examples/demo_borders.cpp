// A detail of the picture with each kind of border around it.
#include "demo.h"

namespace {

void borders(Sheet& sheet) {
  const Picture picture = testPicture();
  const uint8_t* detail = picture.at(50, 30);
  const kuviSize size = {60, 45};
  const int top = 40, left = 50;

  Picture frame(160, 120);
  const uint8_t sand[] = {236, 214, 170};
  CHECK(
      kuviCopyConstBorder_8u_C3R(detail, picture.step, size, frame.pixels, frame.step, frame.size(), top, left, sand));
  sheet.add(frame, "constant border");
  CHECK(kuviCopyReplicateBorder_8u_C3R(detail, picture.step, size, frame.pixels, frame.step, frame.size(), top, left));
  sheet.add(frame, "replicated border");
  CHECK(kuviCopyMirrorBorder_8u_C3R(detail, picture.step, size, frame.pixels, frame.step, frame.size(), top, left));
  sheet.add(frame, "mirrored border");

  // Wrapped borders are made of 32-bit pixels: four channels of 8 bits are one of them.
  int sourceStep, step;
  uint8_t* source = kuviMalloc_8u_C4(size.width, size.height, &sourceStep);
  uint8_t* wrapped = kuviMalloc_8u_C4(frame.width, frame.height, &step);
  CHECK(kuviCopy_8u_C3AC4R(detail, picture.step, source, sourceStep, size));
  CHECK(kuviCopyWrapBorder_32s_C1R(reinterpret_cast<int32_t*>(source), sourceStep, size,
                                   reinterpret_cast<int32_t*>(wrapped), step, frame.size(), top, left));
  CHECK(kuviCopy_8u_AC4C3R(wrapped, step, frame.pixels, frame.step, frame.size()));
  kuviFree(source);
  kuviFree(wrapped);
  sheet.add(frame, "wrapped border");
}

const Page page("pixels", borders);

}  // namespace
