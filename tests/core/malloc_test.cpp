// Allocation and the version.
#include <gtest/gtest.h>

#include <cstring>

#include "kuvi.h"
#include "support/tested.h"

TEST(Version, TellsWhichBuildThisIs) {
  const LibVersion* version = kuviGetLibVersion();
  // The same address twice: callers share one object instead of getting a new one.
  EXPECT_EQ(version, kuviGetLibVersion());
  EXPECT_EQ(version->major, 2021);
  EXPECT_EQ(version->minor, 11);
  EXPECT_EQ(version->patch, 0);
  EXPECT_STREQ(version->cpuCode, "q5");
  EXPECT_STREQ(version->libName, "kuvIP Lark (q5)");
  // The revision is read from the library, so it is not pinned here, but the text has to agree
  // with it. The 2021.11.0 repeats the numbers above and must change with them.
  char text[40];
  snprintf(text, sizeof text, "2021.11.0 (r0x%08x)", static_cast<unsigned>(version->revision));
  EXPECT_STREQ(version->versionText, text);
}

// The step is the row's length, a multiple of 64, and that tells the size of a pixel.
template <class T, class Int>
void checkPixelBytes(T* (*allocate)(Int, Int, Int*), Int pixelBytes) {
  const Tested tested(allocate);
  Int step = 0;
  // A row of 64 pixels is a multiple of 64 bytes for any pixel size, so no rounding hides the size
  // in the step.
  T* image = allocate(64, 2, &step);
  EXPECT_EQ(step, 64 * pixelBytes);
  ASSERT_NE(image, nullptr);
  std::memset(image, 1, 2 * step);
  kuviFree(image);
}

// clang-format off
TEST(Malloc, EveryPixelType) {
#define CHECK(T, LAYOUT, BYTES)                                \
  checkPixelBytes<>(kuviMalloc_##T##_##LAYOUT, int32_t{BYTES}); \
  checkPixelBytes<>(kuviMalloc_##T##_##LAYOUT##_L, int64_t{BYTES});
#define TYPE(T, BYTES) \
  CHECK(T, C1, BYTES) CHECK(T, C2, 2 * BYTES) CHECK(T, C3, 3 * BYTES) CHECK(T, C4, 4 * BYTES) CHECK(T, AC4, 4 * BYTES)
  TYPE(8u, 1) TYPE(16u, 2) TYPE(16s, 2) TYPE(32s, 4) TYPE(32f, 4) TYPE(32sc, 8) TYPE(32fc, 8)
}  // clang-format on

TEST(Malloc, RowsBeginOnCacheLines) {
  int step = 0;
  uint8_t* small = kuviMalloc_8u_C3(100, 2, &step);
  // 100 pixels of 3 bytes are 300, rounded up to 5 * 64 = 320.
  EXPECT_EQ(step, 320);
  EXPECT_EQ(reinterpret_cast<uintptr_t>(small) % 64, 0u);
  std::memset(small, 1, 640);
  kuviFree(small);

  kuv32fc* alpha = kuviMalloc_32fc_AC4(3, 1, &step);
  EXPECT_EQ(step, 128);
  kuviFree(alpha);

  int64_t longStep = 0;
  int16_t* words = kuviMalloc_16s_C1_L(3, 5, &longStep);
  EXPECT_EQ(longStep, 64);
  kuviFree(words);
  kuviFree(nullptr);
}

// The step tells whether the sizes, the row or the whole image were too much.
TEST(Malloc, LimitsOfTheSizes) {
  // The third width cannot be rounded up to a multiple of 64 within an int, so its step is 0. In
  // the last case the row fits, but 64 * 0x2000000 is 2^31, one more than an int holds, and the
  // step is still told.
  const struct {
    int width, height, step;
  } cases[] = {{0, 5, 0}, {5, -1, 0}, {0x7FFFFFFF, 1, 0}, {64, 0x2000000, 64}};
  for (const auto& c : cases) {
    int step = -1;
    EXPECT_EQ(kuviMalloc_8u_C1(c.width, c.height, &step), nullptr);
    EXPECT_EQ(step, c.step) << c.width << " x " << c.height;
  }
  EXPECT_EQ(kuviMalloc_8u_C1(5, 5, nullptr), nullptr);

  int64_t step = -1;
  // The row is 2^63 - 16 bytes long, and rounding that up to a multiple of 64 gives 2^63, which
  // does not fit.
  EXPECT_EQ(kuviMalloc_32f_C4_L(INT64_MAX / 16, 1, &step), nullptr);
  EXPECT_EQ(step, 0);
  EXPECT_EQ(kuviMalloc_8u_C1_L(64, INT64_MAX / 32, &step), nullptr);
  EXPECT_EQ(step, 64);
}
