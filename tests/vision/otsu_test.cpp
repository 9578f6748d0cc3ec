// Otsu's threshold against the variance between the classes of every level.
#include "support/regions.h"

namespace {

// Checks the threshold call against a plain search over the 256 levels. The search splits the
// pixels at a level into those up to it and those above it, and keeps the lowest level with the
// largest variance between the two.
int thresholdOf(const TestImage<uint8_t>& image) {
  uint8_t threshold = 99;
  EXPECT_EQ(kuviComputeThreshold_Otsu_8u_C1R(image.data(), image.step(), {image.width, image.height}, &threshold), 0);
  return threshold;
}

double varianceBetween(const TestImage<uint8_t>& image, int level) {
  double count[2] = {}, sum[2] = {};
  for (int y = 0; y < image.height; ++y) {
    for (int x = 0; x < image.width; ++x) {
      ++count[image.get(x, y) > level];
      sum[image.get(x, y) > level] += image.get(x, y);
    }
  }
  // An empty class has no mean; the split counts as the worst.
  if (count[0] == 0 || count[1] == 0) return 0;
  const double distance = sum[0] / count[0] - sum[1] / count[1];
  // Not divided by the squared number of pixels, which is the same for each level and can't move
  // the maximum.
  return count[0] * count[1] * distance * distance;
}

TEST(Otsu, IsTheLowestLevelWithTheLargestVariance) {
  for (int width : testWidths) {
    const TestImage<uint8_t> image(width, 5, 1, width % 3, width);
    int best = 0;
    for (int level = 1; level < 256; ++level)
      if (varianceBetween(image, level) > varianceBetween(image, best)) best = level;
    EXPECT_EQ(thresholdOf(image), best) << width;
  }
}

TEST(Otsu, OfOneLevelAndOfTwo) {
  TestImage<uint8_t> image(17, 3);
  for (int level : {0, 7, 255}) {
    paint(image, [&](int, int) { return level; });
    EXPECT_EQ(thresholdOf(image), 0);
  }
  // One 40 among 50 pixels of 255: the levels 40 to 254 all split them alike, and the lowest wins.
  image.set(16, 2, 40);
  EXPECT_EQ(thresholdOf(image), 40);
}

TEST(Otsu, ChecksInOrder) {
  uint8_t pixels[2] = {}, threshold = 99;
  EXPECT_EQ(kuviComputeThreshold_Otsu_8u_C1R(nullptr, -1, {0, 1}, &threshold), kuvStatusNullPointer);
  EXPECT_EQ(kuviComputeThreshold_Otsu_8u_C1R(pixels, -1, {0, 1}, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviComputeThreshold_Otsu_8u_C1R(pixels, 1, {2, 0}, &threshold), kuvStatusBadSize);
  // A step of 1 is too short for two pixels of one byte.
  EXPECT_EQ(kuviComputeThreshold_Otsu_8u_C1R(pixels, 1, {2, 1}, &threshold), kuvStatusBadStep);
  EXPECT_EQ(threshold, 99);
}

}  // namespace
