// A curve laid over the values of a picture.
#include <vector>

#include "demo.h"

namespace {

void lookupTables(Sheet& sheet) {
  Picture picture = testPicture();
  // The same S-shaped curve for all three channels, through five points.
  const int32_t levels[] = {0, 64, 128, 192, 256}, values[] = {0, 20, 128, 235, 255}, count[] = {5, 5, 5};
  const int32_t *l[] = {levels, levels, levels}, *v[] = {values, values, values};
  int32_t bytes = 0;
  CHECK(kuviLUT_GetSize(kuvInterpCubic, kuvDataType8u, kuvChannelsC3, picture.size(), count, &bytes));
  std::vector<uint8_t> memory(bytes);
  LutSpec* curve = reinterpret_cast<LutSpec*>(memory.data());
  CHECK(kuviLUT_Init_8u(kuvInterpCubic, kuvChannelsC3, picture.size(), v, l, count, curve));
  CHECK(kuviLUT_8u_C3IR(picture.pixels, picture.step, picture.size(), curve));
  sheet.add(picture, "more contrast");
}

const Page page("pixels", lookupTables);

}  // namespace
