// The counts behind Otsu's threshold. A step of 0, which its export refuses, makes a huge image of one row.
#include "stats/count_values.h"

#include <gtest/gtest.h>

#include <vector>

TEST(CountGreyLevels, GoesBeyond31Bits) {
  constexpr int64_t width = 4096, height = (1 << 19) + 200;
  std::vector<uint8_t> row(width, 7);
  row[5] = 255;
  const auto counts = kuvi::countGreyLevels({row.data(), 0}, {width, height});
  EXPECT_EQ(counts[7], (width - 1) * height);
  EXPECT_EQ(counts[255], height);
}
