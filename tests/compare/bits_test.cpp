// Images of single bits.
#include <limits>

#include "kuvi.h"
#include "support/guarded.h"

namespace {

// Bit x of a row that begins at bit `offset`.
int bitOf(int x, int offset) { return (x + offset % 8) % 8; }
// Whole bytes in the offset don't count: at offset 19 the row begins at bit 3 of byte 0, and its
// pixel 5 is bit 0 of byte 1.
int byteOf(int x, int offset) { return (x + offset % 8) / 8; }

template <class T, class ToBits, class FromBits>
void check(ToBits toBits, FromBits fromBits) {
  const Tested tested(toBits);
  for (int offset : {0, 1, 5, 7, 8, 19})
    for (int width : {1, 2, 7, 8, 9, 17, 100, 128, 131, 300}) {
      TestImage<T> grey(width, 2, 1, 3);
      TestImage<uint8_t> bits(byteOf(width - 1, offset) + 1, 2, 1, 1);
      // A pixel of the image itself, so at least one pixel equals the threshold and has to give 0,
      // as only greater ones give 1.
      const T threshold = grey.get(0, 0);
      ASSERT_EQ(toBits(grey.data(), grey.step(), bits.data(), bits.step(), offset, {width, 2}, threshold), 0);
      ASSERT_TRUE(bits.holds([&](int byte, int y) {
        // Begins with the old byte, because the bits before and behind the row have to survive.
        uint8_t expected = bits.old(byte, y);
        for (int x = 0; x < width; ++x)
          if (byteOf(x, offset) == byte)
            expected = (expected & ~(1 << bitOf(x, offset))) | (grey.get(x, y) > threshold) << bitOf(x, offset);
        return expected;
      })) << "offset "
          << offset << ", width " << width;

      // The way back reads the bits written above, so it relies on the first half having passed.
      const T zero = testValue<T>(1), one = testValue<T>(2);
      ASSERT_EQ(fromBits(bits.data(), bits.step(), offset, grey.data(), grey.step(), {width, 2}, zero, one), 0);
      ASSERT_TRUE(grey.holds([&](int x, int y) {
        return bits.get(byteOf(x, offset), y) >> bitOf(x, offset) & 1 ? one : zero;
      })) << "offset "
          << offset;
    }
}

}  // namespace

TEST(Bits, FromGreyAndBack) {
  check<uint8_t>(kuviGrayToBin_8u1u_C1R, kuviBinToGray_1u8u_C1R);
  check<uint16_t>(kuviGrayToBin_16u1u_C1R, kuviBinToGray_1u16u_C1R);
  check<int16_t>(kuviGrayToBin_16s1u_C1R, kuviBinToGray_1u16s_C1R);
  check<float>(kuviGrayToBin_32f1u_C1R, kuviBinToGray_1u32f_C1R);
}

TEST(Bits, OrderOfChecks) {
  uint8_t grey = 0, bits = 0;
  EXPECT_EQ(kuviGrayToBin_8u1u_C1R(&grey, 0, nullptr, 1, -1, {0, 1}, 0), kuvStatusNullPointer);
  EXPECT_EQ(kuviGrayToBin_8u1u_C1R(&grey, 0, &bits, 1, -1, {0, 1}, 0), kuvStatusBadSize);
  // The step is checked before the offset. In the last call only the negative offset is wrong, and
  // it is reported as a bad size.
  EXPECT_EQ(kuviBinToGray_1u8u_C1R(&bits, 1, -1, &grey, 0, {1, 1}, 0, 1), kuvStatusBadStep);
  EXPECT_EQ(kuviBinToGray_1u8u_C1R(&bits, 1, -1, &grey, 1, {1, 1}, 0, 1), kuvStatusBadSize);
}
