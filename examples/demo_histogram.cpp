// The histogram of a picture, drawn as bars, and a table of figures.
#include <algorithm>
#include <cstdio>

#include "demo.h"

namespace {

// Counts the values of each colour in the test picture and draws the counts as three strips of
// bars on the sheet. The mean and the extremes go to the standard output instead. The histogram
// needs its sizes queried and its specification initialised before it counts.
void histogram(Sheet& sheet) {
  const Picture picture = testPicture();

  constexpr int bins = 32, barWidth = 5;
  // The upper limit is exclusive, hence 256: 255 still falls into the last bin. Each bin spans 256
  // / 32 = 8 values, so 100 is counted in bin 12.
  const float lower[] = {0, 0, 0}, upper[] = {256, 256, 256};
  // 32 bins have 33 limits.
  const int32_t levels[] = {bins + 1, bins + 1, bins + 1};
  int32_t specBytes = 0, bufferBytes = 0;
  CHECK(kuviHistogramGetBufferSize(kuvDataType8u, picture.size(), levels, 3, 0, &specBytes, &bufferBytes));
  std::vector<uint8_t> memory(specBytes), buffer(bufferBytes);
  HistogramSpec* spec = reinterpret_cast<HistogramSpec*>(memory.data());
  CHECK(kuviHistogramUniformInit(kuvDataType8u, lower, upper, levels, 3, spec));
  uint32_t red[bins], green[bins], blue[bins], *const counts[] = {red, green, blue};
  CHECK(kuviHistogram_8u_C3R(picture.pixels, picture.step, picture.size(), counts, spec, buffer.data()));

  // One strip for each colour.
  constexpr int stripHeight = 40;
  const uint8_t colours[][3] = {{220, 60, 60}, {60, 160, 60}, {60, 60, 220}};
  Picture drawing(bins * barWidth, 3 * stripHeight);
  fill(drawing, 230, 230, 230);
  for (int c = 0; c < 3; ++c) {
    const uint32_t highest = *std::max_element(counts[c], counts[c] + bins);
    for (int k = 0; k < bins; ++k) {
      // The highest bar of a strip gets 36 of its 40 rows. Division rounds down, so counts below a
      // 36th of the highest leave no bar.
      const int height = static_cast<int>(counts[c][k] * (stripHeight - 4) / highest);
      CHECK(kuviSet_8u_C3R(colours[c], drawing.at(k * barWidth, (c + 1) * stripHeight - height), drawing.step,
                           {barWidth - 1, height}));
    }
  }
  sheet.add(drawing, "histogram");

  double mean[3];
  uint8_t least[3], most[3];
  CHECK(kuviMean_8u_C3R(picture.pixels, picture.step, picture.size(), mean));
  CHECK(kuviMinMax_8u_C3R(picture.pixels, picture.step, picture.size(), least, most));
  std::printf("the test picture  mean  least  most\n");
  const char* const names[] = {"red", "green", "blue"};
  for (int c = 0; c < 3; ++c) std::printf("%-16s %5.1f %6d %5d\n", names[c], mean[c], least[c], most[c]);
}

const Page page("pixels", histogram);

}  // namespace
