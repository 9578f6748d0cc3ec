// A picture composed over another, and what the other types of composition make of the two.
#include "demo.h"

namespace {

// Four channels: the colours of a picture and an alpha.
struct Layer {
  int width, height, step;
  uint8_t* pixels;

  Layer(const Picture& colours, uint8_t alpha)
      : width(colours.width), height(colours.height), pixels(kuviMalloc_8u_C4(width, height, &step)) {
    const uint8_t pixel[] = {0, 0, 0, alpha};
    CHECK(kuviSet_8u_C4R(pixel, pixels, step, colours.size()));
    CHECK(kuviCopy_8u_C3AC4R(colours.pixels, colours.step, pixels, step, colours.size()));
  }
  ~Layer() { kuviFree(pixels); }
  Layer(const Layer&) = delete;
  Layer& operator=(const Layer&) = delete;
};

void alpha(Sheet& sheet) {
  const Picture picture = testPicture();
  const kuviSize size = picture.size();

  // Above: sand that fades out to the right. Below: the test picture, clear in its lower half.
  Picture sand(size.width, size.height);
  fill(sand, 236, 214, 170);
  const Layer above(sand, 0), below(picture, 255);
  for (int x = 0; x < size.width; ++x)
    CHECK(kuviSet_8u_C4CR(static_cast<uint8_t>(255 - 255 * x / size.width), above.pixels + 4 * x + 3, above.step,
                          {1, size.height}));
  CHECK(kuviSet_8u_C4CR(0, below.pixels + size.height / 2 * below.step + 3, below.step, {size.width, size.height / 2}));

  const struct {
    kuviAlphaType type;
    const char* label;
  } types[] = {{kuvAlphaOver, "sand over a picture"},
               {kuvAlphaIn, "sand in it"},
               {kuvAlphaAtop, "sand atop it"},
               {kuvAlphaXor, "either alone"}};
  const Layer composed(picture, 0);
  for (const auto& [type, label] : types) {
    CHECK(kuviAlphaComp_8u_AC4R(above.pixels, above.step, below.pixels, below.step, composed.pixels, composed.step,
                                size, type));
    Picture result(size.width, size.height);
    CHECK(kuviCopy_8u_AC4C3R(composed.pixels, composed.step, result.pixels, result.step, size));
    sheet.add(result, label);
  }
}

const Page page("pixels", alpha);

}  // namespace
