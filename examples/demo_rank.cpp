// A picture with salt-and-pepper noise and its medians; minimum and maximum filters.
#include <algorithm>
#include <random>

#include "demo.h"

namespace {

Picture withSaltAndPepper(const Picture& picture) {
  const Picture noisy = picture;
  std::mt19937 random;
  for (int y = 0; y < noisy.height; ++y)
    for (int x = 0; x < noisy.width; ++x)
      if (random() % 8 == 0) std::fill_n(noisy.at(x, y), 3, random() % 2 ? 255 : 0);
  return noisy;
}

// All these filters are called alike: ask for the buffer's size, then run.
template <class Query, class Filter>
Picture filtered(const Picture& picture, int side, Query query, Filter filter) {
  const kuviSize mask{side, side};
  int32_t bytes = 0;
  CHECK(query(picture.size(), mask, kuvDataType8u, 3, &bytes));
  Block buffer(bytes);
  const Picture result(picture.size());
  CHECK(filter(picture.pixels, picture.step, result.pixels, result.step, picture.size(), mask, kuvBorderReplicate,
               nullptr, buffer.data()));
  return result;
}

void draw(Sheet& sheet) {
  const Picture picture = shapesPicture(), noisy = withSaltAndPepper(picture);
  sheet.add(noisy, "salt and pepper");
  sheet.add(filtered(noisy, 3, kuviFilterMedianBorderGetBufferSize, kuviFilterMedianBorder_8u_C3R), "median 3x3");
  sheet.add(filtered(noisy, 9, kuviFilterMedianBorderGetBufferSize, kuviFilterMedianBorder_8u_C3R), "median 9x9");

  // The colour median has no border, so the outermost pixels are left out.
  const Picture inner(noisy.width - 2, noisy.height - 2);
  CHECK(
      kuviFilterMedianColor_8u_C3R(noisy.at(1, 1), noisy.step, inner.pixels, inner.step, inner.size(), kuvMaskSize3x3));
  sheet.add(inner, "colour median 3x3");

  sheet.add(filtered(picture, 5, kuviFilterMaxBorderGetBufferSize, kuviFilterMaxBorder_8u_C3R), "maximum 5x5");
  sheet.add(filtered(picture, 5, kuviFilterMinBorderGetBufferSize, kuviFilterMinBorder_8u_C3R), "minimum 5x5");
}

const Page page("filters", draw);

}  // namespace
