// The median over a box.
#include "support/volumes.h"

namespace {

// The plane step comes before the row step, unlike in kuvrFilter_16s_C1V. Both are int32_t, so
// swapping them would still compile.
template <class T>
using Median = kuvStatus(const T*, int32_t, int32_t, T*, int32_t, int32_t, VolumeSize, kuviBorderType, const T*,
                         const VolFilterMedianSpec*, uint8_t*);

// Floating-point values are sorted by swapping neighbours on > alone. That is false for a NaN on
// either side, so nothing moves past one: {3, NaN, 1} stays as it is and its median is the NaN.
// The result therefore depends on the order of the voxels in the window. Integers have no such
// values, so nth_element gives the same median.
template <class T>
T plainMedian(std::vector<T> v) {
  if constexpr (std::is_integral_v<T>) std::nth_element(v.begin(), v.begin() + v.size() / 2, v.end());
  else
    for (size_t end = v.size(); end > 1; --end)
      for (size_t i = 1; i < end; ++i)
        if (v[i - 1] > v[i]) std::swap(v[i - 1], v[i]);
  return v[v.size() / 2];
}

template <class T>
void check(Median<T>* run, VolumeSize region, const BorderedVolume<T>& src) {
  const Tested tested(run);
  int32_t specBytes = 0, bufferBytes = 0;
  ASSERT_EQ(0, kuvrFilterMedianGetSize(src.window, region, typeOf<T>, 1, &specBytes, &bufferBytes));
  const GuardedBlock spec(specBytes), buffer(bufferBytes);
  // The spec is made from the mask, type and channel count, without the region. It must be filled
  // before run reads it.
  ASSERT_EQ(0, kuvrFilterMedianInit(src.window, typeOf<T>, 1, spec.as<VolFilterMedianSpec>()));
  const TestVolume<T> dst(region, 1, 5);
  ASSERT_EQ(0, run(src.data(), src.memory.planeStep(), src.memory.step(), dst.data(), dst.planeStep(), dst.step(),
                   region, src.type, &src.value, spec.as<VolFilterMedianSpec>(), buffer.data()));
  ASSERT_TRUE(dst.holds([&](int x, int y, int z) { return plainMedian(src.windowOf(x, y, z)); }))
      << "region " << region << ", mask " << src.window << ", border " << src.type;
}

TEST(VolumeMedian, EveryTypeAndMethod) {
  const VolumeSize masks[] = {{1, 1, 1}, {3, 3, 3}, {3, 1, 9}, {1, 1, 3}, {3, 1, 3},
                              {5, 1, 5}, {1, 3, 3}, {5, 5, 5}, {7, 7, 7}};
  for (VolumeSize mask : masks)
    for (int width : {1, 7, 17, 70}) {
      const VolumeSize region{width, 2, mask.width < 7 ? 3 : 1};
      // Only width 7 runs with the mirror border here. EveryBorder goes through the other border
      // types with one mask and one element type.
      const kuviBorderType border = width == 7 ? kuvBorderMirror : kuvBorderInMem3D;
      check(kuvrFilterMedian_8u_C1V, region, {region, mask, border});
      check(kuvrFilterMedian_16u_C1V, region, {region, mask, border});
      check(kuvrFilterMedian_16s_C1V, region, {region, mask, border});
      check(kuvrFilterMedian_32f_C1V, region, {region, mask, border});
      check(kuvrFilterMedian_64f_C1V, region, {region, mask, border});
    }
}

TEST(VolumeMedian, EveryBorder) {
  const VolumeSize region{9, 3, 4};
  for (kuviBorderType border : volumeBorderTypes())
    check(kuvrFilterMedian_16s_C1V, region, {region, {3, 3, 3}, border});
}

// Small whole numbers, so that the median is often a zero, and now and then a special value; or many, but in one row.
template <class T>
void checkSpecialValue(Median<T>* run, T special) {
  const VolumeSize region{37, 6, 5};
  // A rarity of 5 makes about one voxel in five special and 200 about one in two hundred. With 0,
  // the odd columns of the row at y 3 and z 2 are special, and the modulo by zero is skipped.
  for (VolumeSize mask : {VolumeSize{3, 3, 3}, {3, 1, 1}, {1, 3, 5}, {5, 3, 3}})
    for (uint32_t rarity : {5, 200, 0}) {
      BorderedVolume<T> src(region, mask, kuvBorderMirror);
      src.memory.fill([&](int x, int y, int z) {
        const uint32_t random = testValue<uint32_t>(x + 100 * y + 1000 * z) + 1;
        const bool isSpecial = rarity ? random % rarity == 4 : y == 3 && z == 2 && x % 2;
        // The cast comes before the subtraction, as 0 - 2 would wrap around in uint32_t. The
        // values run from -2 to 2.
        return isSpecial ? special : static_cast<T>(random / 256 % 5) - 2;
      });
      check(run, region, src);
    }
}

TEST(VolumeMedian, NansAreWallsAndZerosKeepTheirOrder) {
  // Minus zero is not greater or less than zero, so the sort never swaps the two: the middle of
  // {0, -0, 0} is -0.
  for (float special : {NAN, -NAN, -0.0f, INFINITY}) {
    checkSpecialValue<float>(kuvrFilterMedian_32f_C1V, special);
    checkSpecialValue<double>(kuvrFilterMedian_64f_C1V, special);
  }
}

TEST(VolumeMedian, SizesAndErrors) {
  // The query and the init report some faults differently. A zero side is a bad mask for one and a
  // bad size for the other, and with a negative side and three channels only the query names the
  // channel. 1291 cubed is 2151685171, just above INT32_MAX.
  const struct {
    VolumeSize mask;
    kuviDataType type;
    int channels;
    kuvStatus ofQuery, ofInit;
  } cases[] = {{{0, 3, 3}, 1, 1, kuvStatusBadMaskSize, kuvStatusBadSize},
               {{3, 3, 4}, 2, 1, kuvStatusBadMaskSize, kuvStatusBadMaskSize},
               {{3, -1, 3}, 1, 1, kuvStatusBadSize, kuvStatusBadSize},
               {{3, -1, 3}, 1, 3, kuvStatusBadChannel, kuvStatusBadSize},
               {{3, 3, 3}, 2, 3, kuvStatusBadDataType, kuvStatusBadDataType},
               {{1291, 1291, 1291}, 1, 3, kuvStatusBadChannel, kuvStatusBadChannel},
               {{1291, 1291, 1291}, 1, 1, kuvStatusSizeTooLarge, kuvStatusSizeTooLarge}};
  // These are the sizes the query returns below for a 3x3x3 mask over a 10x10x10 region of 8-bit
  // voxels.
  const GuardedBlock block(80), buffer(1824);
  VolFilterMedianSpec* const spec = block.as<VolFilterMedianSpec>();
  // The -1 must survive each failing query, which shows that outputs are written only on success.
  int32_t specBytes = -1, bufferBytes = -1;
  for (const auto& c : cases) {
    SCOPED_TRACE("case " + std::to_string(&c - cases));
    EXPECT_EQ(c.ofQuery, kuvrFilterMedianGetSize(c.mask, {1, 1, 1}, c.type, c.channels, &specBytes, &bufferBytes));
    EXPECT_EQ(c.ofInit, kuvrFilterMedianInit(c.mask, c.type, c.channels, spec));
  }
  // A null output is reported before the empty region, and the empty region before the even mask.
  EXPECT_EQ(kuvStatusNullPointer, kuvrFilterMedianGetSize({2, 2, 2}, {1, 1, 0}, 1, 1, &specBytes, nullptr));
  EXPECT_EQ(kuvStatusBadSize, kuvrFilterMedianGetSize({2, 2, 2}, {1, 1, 0}, 1, 1, &specBytes, &bufferBytes));
  EXPECT_EQ(kuvStatusNullPointer, kuvrFilterMedianInit({0, 0, 0}, 1, 1, nullptr));
  EXPECT_TRUE(block.untouched() && specBytes == -1 && bufferBytes == -1);

  ASSERT_EQ(0, kuvrFilterMedianGetSize({3, 3, 3}, {10, 10, 10}, kuvDataType8u, 1, &specBytes, &bufferBytes));
  EXPECT_EQ(std::pair(80, 1760 + 64), std::pair(specBytes, bufferBytes));

  ASSERT_EQ(0, kuvrFilterMedianInit({3, 3, 3}, kuvDataType16s, 1, spec));
  const TestVolume<uint16_t> src({2, 2, 2}), dst({2, 2, 2});
  const auto run = [&](kuviBorderType border) {
    return kuvrFilterMedian_16u_C1V(src.data(), src.planeStep(), src.step(), dst.data(), dst.planeStep(), dst.step(),
                                    src.size, border, nullptr, spec, buffer.data());
  };
  // The spec was made for 16s and does not fit this 16u call either, so the border is checked
  // before the spec.
  EXPECT_EQ(kuvStatusBadBorder, run(kuvBorderInMem));
  EXPECT_EQ(kuvStatusSpecMismatch, run(kuvBorderReplicate));
  EXPECT_TRUE(dst.unchanged());
}

}  // namespace
