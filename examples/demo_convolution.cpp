// A blur with a disc, and a piece of a picture found again by its correlation coefficient.
#include "demo.h"

namespace {

Picture blurredWithDisc(const Picture& picture, int radius) {
  Picture disc(2 * radius + 1, 2 * radius + 1);
  int weight = 0;
  for (int y = -radius; y <= radius; ++y)
    for (int x = -radius; x <= radius; ++x) {
      const bool inside = x * x + y * y <= radius * radius + radius;
      for (int channel = 0; channel < 3; ++channel) disc.at(x + radius, y + radius)[channel] = inside;
      weight += inside;
    }
  int32_t bufferBytes = 0;
  CHECK(kuviConvGetBufferSize(picture.size(), disc.size(), kuvDataType8u, 3, kuvConvAuto | kuvConvFull, &bufferBytes));
  Block buffer(bufferBytes);
  Picture result(picture.width + 2 * radius, picture.height + 2 * radius);
  CHECK(kuviConv_8u_C3R(picture.pixels, picture.step, picture.size(), disc.pixels, disc.step, disc.size(),
                        result.pixels, result.step, weight, kuvConvAuto | kuvConvFull, buffer.data()));
  return result;
}

// With the same shape, each score lies where the middle of the piece did.
Image<float> scoresOf(const Grey& grey, const Grey& piece) {
  const ConvAlgType algorithm = kuvConvSame | kuvConvNormCoefficient;
  int32_t bufferBytes = 0;
  CHECK(kuviCrossCorrNormGetBufferSize(grey.size(), piece.size(), algorithm, &bufferBytes));
  Block buffer(bufferBytes);
  Image<float> scores(grey.size());
  CHECK(kuviCrossCorrNorm_8u32f_C1R(grey.pixels, grey.step, grey.size(), piece.pixels, piece.step, piece.size(),
                                    scores.pixels, scores.step, algorithm, buffer.data()));
  return scores;
}

// The picture with a red frame of `size` around the pixel (x, y).
Picture marked(const Grey& grey, int x, int y, kuviSize size) {
  Picture picture(grey.size());
  CHECK(kuviDup_8u_C1C3R(grey.pixels, grey.step, picture.pixels, picture.step, grey.size()));
  const uint8_t red[] = {255, 0, 0};
  const int left = x - size.width / 2, top = y - size.height / 2;
  for (int row : {top, top + size.height - 1})
    CHECK(kuviSet_8u_C3R(red, picture.at(left, row), picture.step, {size.width, 1}));
  for (int column : {left, left + size.width - 1})
    CHECK(kuviSet_8u_C3R(red, picture.at(column, top), picture.step, {1, size.height}));
  return picture;
}

void draw(Sheet& sheet) {
  const Picture shapes = shapesPicture();
  sheet.add(blurredWithDisc(shapes, 6), "convolved with a disc");

  // The piece has half the contrast of the picture, which the coefficient doesn't mind.
  const Grey grey = greyOf(shapes);
  Grey piece(32, 28);
  CHECK(kuviRShiftC_8u_C1R(grey.at(44, 36), grey.step, 1, piece.pixels, piece.step, piece.size()));
  sheet.add(piece, "a piece to look for");

  const Image<float> scores = scoresOf(grey, piece);
  float best = 0;
  int32_t x = 0, y = 0;
  CHECK(kuviMaxIndx_32f_C1R(scores.pixels, scores.step, scores.size(), &best, &x, &y));
  Grey shades(scores.size());
  CHECK(kuviScaleC_32f8u_C1R(scores.pixels, scores.step, 127.5, 127.5, shades.pixels, shades.step, shades.size(),
                             kuvHintNone));
  sheet.add(marked(shades, x, y, piece.size()), "correlation coefficients");
  sheet.add(marked(grey, x, y, piece.size()), "the piece found again");
}

const Page page("transforms", draw);

}  // namespace
