// The size of the work buffer, and the order in which bad arguments are reported.
#include "box/forms.h"

namespace {

TEST(BoxBufferSize, SizesAndErrors) {
  constexpr int most = INT32_MAX;
  const struct {
    Shape shape;
    kuviDataType type;
    int channels;
    // Sizes are positive and errors negative, which the min and max below rely on. The two regions
    // 2 rows high mark the limit: 2147483643 still fits into int32_t, and one more column gives
    // kuvStatusSizeTooLarge.
    int32_t answer;  // a size, or an error
  } cases[] = {
      {{{10, 10}, {3, 3}}, kuvDataType8u, 1, 740},
      {{{5, 5}, {3, 3}}, kuvDataType8u, 1, 470},
      {{{5, 10}, {3, 3}}, kuvDataType8u, 1, 600},
      {{{4, 4}, {1, 1}}, kuvDataType8u, 1, 108},
      {{{10, 10}, {3, 3}}, kuvDataType32f, 1, 848},
      {{{5, 10}, {3, 3}}, kuvDataType32f, 1, 456 + 44 + 336 + 16},
      {{{10, 10}, {3, 3}}, kuvDataType32f, 4, 2304 + 256 + 384 + 16},
      {{{10, 6}, {2, 2}}, kuvDataType16s, 3, 1080 + 240 + 124 + 8},
      {{{429496711, 2}, {1, 1}}, kuvDataType8u, 1, 2147483643},
      {{{429496712, 2}, {1, 1}}, kuvDataType8u, 1, kuvStatusSizeTooLarge},
      {{{most, most}, {most, most}}, kuvDataType32f, 4, kuvStatusSizeTooLarge},
      {{{1, 0}, {0, 0}}, 0, 0, kuvStatusBadSize},
      {{{1, 1}, {1, 0}}, 0, 0, kuvStatusBadMaskSize},
      {{{1, 1}, {1, 1}}, kuvDataType64f, 0, kuvStatusBadDataType},
      {{{1, 1}, {1, 1}}, kuvDataType16u, 2, kuvStatusBadChannelCount},
  };
  for (const auto query : {kuviFilterBoxBorderGetBufferSize, kuviSumWindowGetBufferSize}) {
    const Tested tested(query);
    for (const auto& c : cases) {
      int32_t bytes = -1;
      // For the answer 740 this expects the status 0 and 740 bytes. For an error it expects that
      // error and the -1 from before, so a failed query must leave the output alone.
      EXPECT_EQ(query(c.shape.roi, c.shape.mask, c.type, c.channels, &bytes), std::min(c.answer, 0));
      EXPECT_EQ(bytes, std::max(c.answer, -1)) << "case " << &c - cases;
    }
    // The other arguments are wrong as well, so the null pointer has to be looked at first.
    EXPECT_EQ(query({0, 0}, {0, 0}, 0, 0, nullptr), kuvStatusNullPointer);
  }
}

// `borderLast` names the layouts that look at the border type after the mask.
template <class T, class R>
void checkErrors(const Forms<T, R>& forms, std::array<bool, 4> borderLast) {
  // Layouts come in the order of LAYOUTS: C1, C3, C4, AC4. The flags in borderLast count the same
  // way.
  for (int k = 0; k < 4; ++k) {
    const auto f = forms[k].function;
    const Tested tested(f);
    const TestImage<T> source(2, 2, 4);
    const TestImage<R> dst(2, 2, 4);
    const GuardedBlock block(4000);
    const T* const src = source.data();
    uint8_t* const buffer = block.data();
    constexpr kuviSize good = {2, 2}, flat = {2, 0}, thin = {0, 2};
    constexpr kuviBorderType constant = kuvBorderConstant;
    // Both the source pointer and the border type 5 are wrong, so the status tells which is
    // checked first in this layout. The next call does the same for mask and border type.
    EXPECT_EQ(f(nullptr, 1, dst.data(), 1, good, good, 5, src, buffer),
              borderLast[k] ? kuvStatusNullPointer : kuvStatusBadBorder);
    EXPECT_EQ(f(src, 1, dst.data(), 1, good, flat, 5, src, buffer),
              borderLast[k] ? kuvStatusBadMaskSize : kuvStatusBadBorder);
    EXPECT_EQ(f(src, 0, nullptr, 0, flat, flat, constant, src, buffer), kuvStatusNullPointer);
    EXPECT_EQ(f(src, 0, dst.data(), 0, flat, flat, constant, src, nullptr), kuvStatusNullPointer);
    // The constant is missing too, but unlike the other pointers it is reported after steps,
    // sizes, mask and border type, as the calls down to the second loop show.
    EXPECT_EQ(f(src, 0, dst.data(), 1, flat, flat, constant, nullptr, buffer), kuvStatusBadStep);
    EXPECT_EQ(f(src, 1, dst.data(), -1, flat, flat, constant, nullptr, buffer), kuvStatusBadStep);
    EXPECT_EQ(f(src, 1, dst.data(), 1, thin, flat, constant, nullptr, buffer), kuvStatusBadSize);
    EXPECT_EQ(f(src, 1, dst.data(), 1, good, thin, constant, nullptr, buffer), kuvStatusBadMaskSize);
    // The whole number counts, not just its low byte: 0x106 is refused although 0x06 passes below.
    for (kuviBorderType border : {0, 2, 4, 7, 0x10, 0xF2, 0x106, -15})
      EXPECT_EQ(f(src, 1, dst.data(), 1, good, good, border, nullptr, buffer), kuvStatusBadBorder) << border;
    // Valid constant borders, so the missing constant is found at last, even when 0xF6 says that
    // the sides are in memory.
    for (kuviBorderType border : {0x06, 0xF6})
      EXPECT_EQ(f(src, 1, dst.data(), 1, good, good, border, nullptr, buffer), kuvStatusNullPointer);
    EXPECT_TRUE(dst.unchanged());
    EXPECT_TRUE(block.untouched());
  }
}

TEST(BoxErrors, WithBorder) {
  checkErrors(means8u, {true, false, false, true});
  checkErrors(sums8u, {true, false, false, true});
  checkErrors(means16u, {false, false, false, true});
  checkErrors(sums16u, {false, false, false, true});
  checkErrors(means16s, {});
  checkErrors(sums16s, {});
  checkErrors(means32f, {true, false, false, false});
  checkErrors(sums32f, {true, false, false, false});
}

TEST(BoxErrors, Doubles) {
  const TestImage<double> src(4, 4), dst(2, 2);
  const auto f = kuviFilterBox_64f_C1R;
  EXPECT_EQ(f(nullptr, 0, dst.data(), 0, {0, 0}, {3, 3}, {}), kuvStatusNullPointer);
  EXPECT_EQ(f(src.data(), 0, nullptr, 0, {0, 0}, {3, 3}, {}), kuvStatusNullPointer);
  // Sizes come before steps here, and an empty mask is reported as a bad size.
  EXPECT_EQ(f(src.data(), 0, dst.data(), 0, {2, 0}, {3, 3}, {}), kuvStatusBadSize);
  EXPECT_EQ(f(src.data(), 0, dst.data(), 0, {2, 2}, {0, 3}, {}), kuvStatusBadSize);
  // A source row takes 2 + 3 - 1 = 4 doubles or 32 bytes and a result row 16, so 31 and 15 are one
  // byte short. For a mask INT32_MAX wide the row length exceeds the range of int and must still
  // count as longer than the step.
  EXPECT_EQ(f(src.data(), 31, dst.data(), 16, {2, 2}, {3, 3}, {}), kuvStatusBadStep);
  EXPECT_EQ(f(src.data(), 32, dst.data(), 15, {2, 2}, {3, 3}, {}), kuvStatusBadStep);
  EXPECT_EQ(f(src.data(), 32, dst.data(), 16, {2, 2}, {INT32_MAX, 3}, {}), kuvStatusBadStep);
  EXPECT_TRUE(dst.unchanged());
  EXPECT_EQ(f(src.data(), 32, dst.data(), 16, {2, 2}, {3, 3}, {}), kuvStatusOk);
}

}  // namespace
