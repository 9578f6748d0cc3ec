// Volumes copied into larger ones.
#include <functional>

#include "support/volumes.h"

namespace {

// Checks the four exports of one type against one expectation. The constant forms receive a
// pointer to the border value, the replicating forms none, and the pack pValue tells them apart.
template <class T>
void checkCopies(auto constant, auto constantL, auto replicate, auto replicateL) {
  // The cases cover equal sizes with no border at all, borders on all sides, and inner volumes
  // that touch some of the outer faces.
  const struct {
    VolumeSize inner, outer;
    VolumePoint at;
  } cases[] = {{{5, 3, 2}, {5, 3, 2}, {0, 0, 0}},
               {{17, 2, 3}, {40, 6, 8}, {3, 1, 2}},
               {{1, 1, 1}, {35, 3, 4}, {34, 0, 3}},
               {{33, 4, 2}, {34, 7, 3}, {0, 3, 0}}};
  T value;
  std::memset(&value, 0xFF, sizeof value);  // as a float, a NaN with a payload
  for (const auto& c : cases) {
    const TestVolume<T> src(c.inner);
    const auto check = [&](auto copy, auto sizeOf, auto... pValue) {
      const Tested tested(copy);
      const TestVolume<T> dst(c.outer, 5, 2);
      // The offsets are passed as y, x, z, unlike the order in VolumePoint.
      ASSERT_EQ(0, copy(src.data(), src.planeStep(), src.step(), sizeOf(c.inner), dst.data(), dst.planeStep(),
                        dst.step(), sizeOf(c.outer), c.at.y, c.at.x, c.at.z, pValue...));
      EXPECT_TRUE(dst.holds([&](int x, int y, int z) {
        // Clamping finds the nearest inner voxel. A position lies inside exactly when clamping
        // changed none of its coordinates.
        const int i = std::clamp(x - c.at.x, 0, c.inner.width - 1), j = std::clamp(y - c.at.y, 0, c.inner.height - 1);
        const int k = std::clamp(z - c.at.z, 0, c.inner.depth - 1);
        const bool inside = i == x - c.at.x && j == y - c.at.y && k == z - c.at.z;
        return inside || sizeof...(pValue) == 0 ? src.get(i, j, k) : value;
      })) << c.outer;
    };
    check(constant, std::identity{}, &value);
    check(constantL, wide, &value);
    check(replicate, std::identity{});
    check(replicateL, wide);
  }
}

// T is only pasted into the names of the exports. 8u or 16s would not compile as a literal, but it
// is a valid token for ##.
#define CHECK_COPIES(TYPE, T)                                                       \
  checkCopies<TYPE>(kuvrCopyConstBorder_##T##_C1V, kuvrCopyConstBorder_##T##_C1V_L, \
                    kuvrCopyReplicateBorder_##T##_C1V, kuvrCopyReplicateBorder_##T##_C1V_L)

TEST(VolumeBorder, EveryType) {
  CHECK_COPIES(uint8_t, 8u);
  CHECK_COPIES(uint16_t, 16u);
  CHECK_COPIES(int16_t, 16s);
  CHECK_COPIES(float, 32f);
  CHECK_COPIES(double, 64f);
}

TEST(VolumeBorder, ErrorsInTheirOrder) {
  const TestVolume<uint8_t> src({2, 2, 2}, 0), dst({4, 4, 4}, 0);
  const uint8_t value = 1;
  // The source is packed, with steps of 2 and 4 bytes. The destination's plane step is fixed at
  // 20, so a row step of 21 exceeds it.
  const auto copy = [&](const uint8_t* pSrc, int64_t planeStep, int64_t step, int64_t depth, int64_t dstStep,
                        int64_t left, const uint8_t* pValue) {
    return kuvrCopyConstBorder_8u_C1V_L(pSrc, planeStep, step, {2, 2, depth}, dst.data(), 20, dstStep, {4, 4, 4}, 1,
                                        left, 1, pValue);
  };
  EXPECT_EQ(kuvStatusNullPointer, copy(nullptr, -1, 2, 0, 4, 1, &value));
  EXPECT_EQ(kuvStatusBadSize, copy(src.data(), -1, 2, 0, 4, 1, &value));
  EXPECT_EQ(kuvStatusBadStep, copy(src.data(), 1, 2, 2, 4, -1, &value));
  EXPECT_EQ(kuvStatusBadStep, copy(src.data(), 6, 0, 2, 4, 1, &value));
  EXPECT_EQ(kuvStatusBadStep, copy(src.data(), 6, 2, 2, 0, 1, &value));
  EXPECT_EQ(kuvStatusBadStep, copy(src.data(), 6, 2, 2, 21, 1, &value));
  // A negative offset is reported before the null value, but a volume that doesn't fit only after
  // it, as the next two lines show.
  EXPECT_EQ(kuvStatusBadSize, copy(src.data(), 6, 2, 2, 4, -1, nullptr));
  EXPECT_EQ(kuvStatusNullPointer, copy(src.data(), 6, 2, 2, 4, 3, nullptr));
  EXPECT_EQ(kuvStatusBadSize, copy(src.data(), 6, 2, 2, 4, 3, &value));
  EXPECT_EQ(kuvStatusBadSize, copy(src.data(), 6, 2, 4, 4, 1, &value));
  // Adding the width to this offset would overflow int64_t.
  EXPECT_EQ(kuvStatusBadSize, copy(src.data(), 6, 2, 2, 4, INT64_MAX, &value));
  EXPECT_TRUE(dst.unchanged());
  // A plane step equal to the row step is accepted although the planes then share rows. This call
  // writes, so it follows the check for an unchanged destination.
  EXPECT_EQ(0, copy(src.data(), 2, 2, 2, 4, 1, &value));
}

}  // namespace
