// Gradients, HOG cells, patterns, thresholds under uneven light, and a combed frame.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "demo.h"

namespace {

// Fills the page "vision" with the results of edge, texture, threshold and deinterlacing
// operations. The page object holds draw, which makes two source pictures and passes them to the
// helpers or straight to the library. A helper asks the library for byte counts, allocates blocks
// of that size, runs the operation and turns what comes back into something visible. The results
// go to the sheet in the order of the calls.
constexpr float pi = std::numbers::pi_v<float>;

// The magnitude as brightness, the angle as hue.
Picture gradientOf(const Picture& picture) {
  const Image<int16_t> magnitude(picture.size());
  const Image<float> angle(picture.size());
  int32_t bytes = 0;
  // The mask size, data type and channel count given here have to agree with those of the Sobel
  // call below, since the work buffer is sized from them.
  CHECK(kuviGradientVectorGetBufferSize(picture.size(), kuvMaskSize3x3, kuvDataType8u, 3, &bytes));
  const uint8_t unused[3] = {};
  // The two null images with step 0 are outputs that aren't wanted here. The temporary Block lives
  // until the whole call has ended, so its memory stays valid while the filter runs.
  CHECK(kuviGradientVectorSobel_8u16s_C3C1R(picture.pixels, picture.step, nullptr, 0, nullptr, 0, magnitude.pixels,
                                            magnitude.step, angle.pixels, angle.step, picture.size(), kuvMaskSize3x3,
                                            kuvNormL2, kuvBorderReplicate, unused, Block(bytes).data()));
  const Picture coloured(picture.size());
  for (int y = 0; y < picture.height; ++y) {
    for (int x = 0; x < picture.width; ++x) {
      // Halved and capped, so a magnitude of 510 or more gives full brightness and the cast to 8
      // bits below can't overflow.
      const float brightness = std::min(*magnitude.at(x, y) * 0.5f, 255.f);
      // The channels follow cosines a third of a turn apart, shifted from -1..1 to 0..1. At angle
      // 0 and brightness 200, channel 0 gets 200 and the other two about 50.
      for (int c = 0; c < 3; ++c)
        coloured.at(x, y)[c] = static_cast<uint8_t>(brightness * (1 + std::cos(*angle.at(x, y) - c * 2 * pi / 3)) / 2);
    }
  }
  return coloured;
}

// A stroke along the edge that each bin stands for, as bright as the bin is full.
void drawCell(const Grey& on, int left, int top, const HOGConfig& config, const float* bins) {
  const float half = config.cellSize / 2.f;
  for (int b = 0; b < config.nbins; ++b) {
    // The middle of the bin: with 9 bins, bin 0 stands for 10 degrees and bin 4 for 90. The stroke
    // runs along (-sin, cos), at right angles to that direction.
    const float angle = (b + 0.5f) * pi / config.nbins;
    // The ends are drawn in so that the stroke stays within its cell. For a cellSize of 10, t runs
    // from -4.25 to 4.25, and the offsets, once truncated, stay within 0 to 9.
    for (float t = 0.75f - half; t < half - 0.5f; t += 0.25f) {
      uint8_t& pixel = *on.at(left + static_cast<int>(half - t * std::sin(angle)),
                              top + static_cast<int>(half + t * std::cos(angle)));
      // Strokes cross near the middle of the cell, where the brighter one wins whatever the order
      // of the bins. A bin of 0.2 gives 100; from 0.51 on it is 255.
      pixel = std::max(pixel, static_cast<uint8_t>(std::min(bins[b] * 500, 255.f)));
    }
  }
}

// One window that is the whole picture, in blocks that don't overlap.
Grey cellsOf(const Grey& grey) {
  const HOGConfig config = {0, 10, 20, 20, 9, 10, 0.5f, grey.width, grey.height};
  int32_t specBytes = 0, bufferBytes = 0, descriptorBytes = 0;
  // The order matters: the spec's size, its memory, Init, and then the two queries that read the
  // initialised spec.
  CHECK(kuviHOGGetSize(&config, &specBytes));
  Block memory(specBytes);
  HOGSpec* const spec = memory.as<HOGSpec>();
  CHECK(kuviHOGInit(&config, spec));
  CHECK(kuviHOGGetBufferSize(spec, grey.size(), &bufferBytes));
  CHECK(kuviHOGGetDescriptorSize(spec, &descriptorBytes));
  // The library answers in bytes, the vector counts floats.
  std::vector<float> descriptor(descriptorBytes / sizeof(float));
  CHECK(kuviHOG_8u32f_C1R(grey.pixels, grey.step, grey.size(), nullptr, 1, descriptor.data(), spec, kuvBorderReplicate,
                          0, Block(bufferBytes).data()));

  const Grey strokes(grey.size());
  // This pointer moves on by nbins for each cell and is never set back, so the loops must visit
  // the cells in the order of the descriptor: blocks row by row, and in a block down the left
  // column, then down the right. Width and height have to be multiples of blockStride, or the last
  // strokes would fall outside the picture.
  const float* bins = descriptor.data();
  for (int y = 0; y < grey.height; y += config.blockStride)
    for (int x = 0; x < grey.width; x += config.blockStride)
      for (int cell = 0; cell < 4; ++cell, bins += config.nbins)
        drawCell(strokes, x + cell / 2 * config.cellSize, y + cell % 2 * config.cellSize, config, bins);
  return strokes;
}

void thresholds(Sheet& sheet) {
  const Picture paper(160, 120);
  fill(paper, 240, 240, 240);
  for (int y = 6; y < 110; y += 14) write(paper, 6, y, "lit from one side");
  const Grey page = greyOf(paper), result(page.size());
  // Darkens the page in place, most at the top left. A value of 240 becomes 31 there (factor
  // 30/230) and 237 at the bottom right (228/230); the factor stays below 1, so nothing overflows.
  for (int y = 0; y < page.height; ++y)
    for (int x = 0; x < page.width; ++x) *page.at(x, y) = static_cast<uint8_t>(*page.at(x, y) * (30 + x + y / 3) / 230);
  sheet.add(page, "uneven light");

  uint8_t level = 0;
  // One level for the whole page, written by this call and used by the comparison and the label
  // after it.
  CHECK(kuviComputeThreshold_Otsu_8u_C1R(page.pixels, page.step, page.size(), &level));
  CHECK(kuviCompareC_8u_C1R(page.pixels, page.step, level, result.pixels, result.step, page.size(), kuvCompareGreater));
  sheet.add(result, "otsu " + std::to_string(level));

  constexpr kuviSize mask = {11, 11};
  constexpr float delta = 6;
  int32_t specBytes = 0, bufferBytes = 0;
  // Asked once for the Gaussian form; the box threshold below works in the same buffer. The spec
  // is for the Gaussian call alone.
  CHECK(kuviThresholdAdaptiveGaussGetBufferSize(page.size(), mask, kuvDataType8u, 1, &specBytes, &bufferBytes));
  Block memory(specBytes), buffer(bufferBytes);
  CHECK(kuviThresholdAdaptiveBox_8u_C1R(page.pixels, page.step, result.pixels, result.step, page.size(), mask, delta,
                                        255, 0, kuvBorderReplicate, 0, buffer.data()));
  // The next threshold writes over result, so this has to come first.
  sheet.add(result, "box threshold");

  const auto spec = memory.as<ThresholdAdaptiveGaussSpec>();
  CHECK(kuviThresholdAdaptiveGaussInit(page.size(), mask, kuvDataType8u, 1, 0, spec));
  CHECK(kuviThresholdAdaptiveGauss_8u_C1R(page.pixels, page.step, result.pixels, result.step, page.size(), delta, 255,
                                          0, kuvBorderReplicate, 0, spec, buffer.data()));
  sheet.add(result, "gaussian threshold");
}

// The picture moves between the two fields.
void deinterlacing(Sheet& sheet, const Grey& still) {
  constexpr int motion = 6;
  const Grey combed(still), result(still.size());
  // With doubled steps and a start in row 1, the copy touches the odd rows only. They move 6
  // pixels to the right, and the width is cut by the same 6 so that no row runs past its end.
  CHECK(kuviCopy_8u_C1R(still.at(0, 1), 2 * still.step, combed.at(motion, 1), 2 * combed.step,
                        {still.width - motion, still.height / 2}));
  sheet.add(combed, "combed");
  CHECK(kuviDeinterlaceFilterCAVT_8u_C1R(combed.pixels, combed.step, result.pixels, result.step, 2000, combed.size()));
  sheet.add(result, "deinterlaced");
}

void draw(Sheet& sheet) {
  const Picture shapes = shapesPicture();
  // The codes take their size from rings, the picture they are computed from, not from shapes.
  const Grey grey = greyOf(shapes), rings = greyOf(testPicture()), codes(rings.size());
  sheet.add(gradientOf(shapes), "gradient by angle");
  sheet.add(cellsOf(grey), "hog cells");
  CHECK(kuviLBPImageMode3x3_8u_C1R(rings.pixels, rings.step, codes.pixels, codes.step, rings.size(), 1,
                                   kuvBorderReplicate));
  sheet.add(codes, "binary patterns");
  thresholds(sheet);
  deinterlacing(sheet, grey);
}

const Page page("vision", draw);

}  // namespace
