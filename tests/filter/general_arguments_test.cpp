// The general filter's sizes, its settings, and its answers to bad arguments.
#include "filter/general.h"

namespace {

// Two tests compare the sizes that the filter asks for with fixed numbers. The others share the
// fixture GeneralFilterArguments: its spec lies in one block, an init call fills it, and SetMode
// and the filter calls then work with what that init left. In the error tests a call often has
// several bad arguments at once, so the status that comes back shows which check runs first.
// Outputs, spec and buffer are then looked at for stray writes.
constexpr kuviDataType u8 = kuvDataType8u, u16 = kuvDataType16u, s16 = kuvDataType16s, f32 = kuvDataType32f,
                       f64 = kuvDataType64f;
constexpr int32_t most = INT32_MAX;

TEST(GeneralFilterSizes, OfEveryKindOfKernel) {
  // For 64f the expected spec sizes equal the bytes of the taps rounded up to 64, plus 191: 7 x 5
  // taps take 280 bytes, so 320 + 191 = 511, and a single tap gives 64 + 191 = 255. The first two
  // cases differ in the region's width alone and need equal buffers.
  const struct {
    kuviSize kernel, roi;
    kuviDataType data, taps;
    int channels, spec, buffer;
  } cases[] = {{{3, 3}, {4, 4}, u8, s16, 1, 1215, 703},      {{3, 3}, {3, 4}, u8, s16, 1, 1215, 703},
               {{1, 5}, {101, 50}, u8, s16, 3, 1087, 5759},  {{7, 1}, {101, 50}, u8, s16, 1, 895, 1279},
               {{2, 2}, {33, 90}, u8, s16, 4, 575, 1983},    {{5, 4}, {101, 50}, u8, s16, 3, 2175, 3359},
               {{3, 3}, {101, 50}, u8, s16, 2, 1215, 735},   {{3, 2}, {101, 50}, s16, s16, 1, 895, 1503},
               {{2, 2}, {101, 50}, s16, s16, 2, 575, 1343},  {{2, 3}, {101, 50}, s16, s16, 1, 895, 2655},
               {{1, 3}, {101, 50}, s16, s16, 1, 831, 1279},  {{3, 3}, {101, 50}, u16, s16, 3, 1407, 7135},
               {{5, 5}, {101, 50}, u8, f32, 4, 3199, 9663},  {{3, 3}, {101, 50}, s16, f32, 2, 1215, 1343},
               {{5, 5}, {101, 50}, f32, f32, 1, 3199, 3583}, {{5, 5}, {101, 50}, f32, f32, 3, 3199, 8255},
               {{3, 3}, {101, 50}, f32, s16, 1, 1215, 1343}, {{7, 5}, {101, 50}, f64, f64, 1, 511, 6105},
               {{1, 1}, {101, 50}, f64, f64, 1, 255, 158}};
  for (const auto& c : cases) {
    int32_t spec, buffer;
    // A failure here leaves the test at once, because spec and buffer would hold no values to
    // compare. The sizes are compared as a pair, and &c - cases gives the index of the case, since
    // c refers into the array.
    ASSERT_EQ(kuviFilterBorderGetSize(c.kernel, c.roi, c.data, c.taps, c.channels, &spec, &buffer), kuvStatusOk);
    EXPECT_EQ(std::pair(spec, buffer), std::pair(c.spec, c.buffer)) << "case " << &c - cases;
  }
  // A kernel of one column needs no buffer up to a width of 15 and 96 bytes at 16. The wider
  // kernels need one already at width 9.
  const std::tuple<kuviSize, int, int> withoutBorder[] = {
      {{1, 3}, 16, 96}, {{1, 3}, 15, 0}, {{3, 3}, 9, 243}, {{2, 2}, 9, 159}, {{7, 5}, 9, 795}};
  for (const auto& [kernel, width, expected] : withoutBorder) {
    int32_t bytes;
    EXPECT_EQ(kuviFilterGetBufSize_64f_C1R(kernel, width, &bytes), kuvStatusOk);
    EXPECT_EQ(bytes, expected);
  }
}

TEST(GeneralFilterSizes, ErrorsInTheirOrder) {
  int32_t spec = -1, buffer = -1;
  // The data type, the channels and both pointers are bad here too, so this answer puts the size
  // check ahead of them. Each group below repairs the argument just tested and leaves the later
  // ones bad.
  EXPECT_EQ(kuviFilterBorderGetSize({0, 3}, {9, 9}, 0, 0, 0, nullptr, nullptr), kuvStatusBadSize);
  EXPECT_EQ(kuviFilterBorderGetSize({3, 3}, {9, 0}, 0, 0, 0, nullptr, nullptr), kuvStatusBadSize);
  // Doubles go with doubles alone: neither 32f data with 64f taps nor the reverse is accepted, and
  // 8u is no type for taps.
  for (const auto& [data, taps] : {std::pair{f32, f64}, {f64, f32}, {u8, u8}})
    EXPECT_EQ(kuviFilterBorderGetSize({3, 3}, {9, 9}, data, taps, 0, nullptr, nullptr), kuvStatusBadDataType);
  EXPECT_EQ(kuviFilterBorderGetSize({3, 3}, {9, 9}, f64, f64, 3, nullptr, nullptr), kuvStatusBadChannel);
  EXPECT_EQ(kuviFilterBorderGetSize({3, 3}, {9, 9}, u8, f32, 5, nullptr, nullptr), kuvStatusBadChannel);
  // The pointers are checked last, as all else is valid here. The function without a border does
  // it the other way round: below, a null pointer wins over a kernel of width 0.
  EXPECT_EQ(kuviFilterBorderGetSize({3, 3}, {9, 9}, u8, f32, 1, &spec, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviFilterGetBufSize_64f_C1R({0, 1}, 1, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviFilterGetBufSize_64f_C1R({1, 1}, 0, &buffer), kuvStatusBadSize);
  EXPECT_EQ(kuviFilterGetBufSize_64f_C1R({most, most}, 1, &buffer), kuvStatusSizeTooLarge);
  // Neither the bad size nor the size that is too large has written to the output.
  EXPECT_EQ(buffer, -1);

  // The second case is too large by its region: a row of 1 << 27 doubles is 1 << 30 bytes. The
  // third is so by its kernel, with 36 million taps for a single pixel.
  const std::tuple<kuviSize, kuviSize, kuviDataType, kuviDataType> tooLarge[] = {
      {{most, most}, {most, most}, u8, s16}, {{3, 3}, {1 << 27, 9}, f64, f64}, {{6000, 6000}, {1, 1}, f32, s16}};
  for (const auto& [kernel, roi, data, taps] : tooLarge) {
    // Set anew for each case, so that the 0 expected below must come from this very call. A size
    // that is too large clears the buffer size but leaves the spec size at the -1 it has had from
    // the start.
    buffer = -1;
    EXPECT_EQ(kuviFilterBorderGetSize(kernel, roi, data, taps, 1, &spec, &buffer), kuvStatusSizeTooLarge);
    EXPECT_EQ(std::pair(spec, buffer), std::pair(-1, 0));
  }
}

class GeneralFilterArguments : public ::testing::Test {
 protected:
  // Only the first tap is 6 and the rest are 0, so a sum is six times one pixel.
  const int16_t words[9] = {6};
  const float floats[9] = {};
  const double doubles[9] = {};
  const kuviSize three{3, 3};
  // The 3 x 3 kernels in the size table above need at most 1407 bytes for the spec, so 2000 hold
  // them. The block has to be declared before spec, which is initialized from it.
  const GuardedBlock block{2000}, buffer{2000};
  FilterBorderSpec* const spec = block.as<FilterBorderSpec>();
};

TEST_F(GeneralFilterArguments, InitErrorsInTheirOrder) {
  EXPECT_EQ(kuviFilterBorderInit_16s(nullptr, {0, 0}, 0, 0, 0, 3, spec), kuvStatusNullPointer);
  EXPECT_EQ(kuviFilterBorderInit_16s(words, {3, 0}, 0, 0, 0, 3, spec), kuvStatusBadSize);
  // The size query accepts 32f data with 16s taps, but this init does not.
  EXPECT_EQ(kuviFilterBorderInit_16s(words, three, 0, f32, 0, 3, spec), kuvStatusBadDataType);
  EXPECT_EQ(kuviFilterBorderInit_16s(words, three, 0, u8, 5, 3, spec), kuvStatusBadChannel);
  EXPECT_EQ(kuviFilterBorderInit_16s(words, three, 0, u8, 1, 19, spec), kuvStatusBadRoundMode);
  // 16 is a valid mode, so the divisor of 0, which the calls above had as well, is reported at
  // last: it is checked after everything else.
  EXPECT_EQ(kuviFilterBorderInit_16s(words, three, 0, u16, 1, 16, spec), kuvStatusZeroDivisor);
  // The kernel is given and the spec is missing, so both pointers are checked before the size.
  EXPECT_EQ(kuviFilterBorderInit_32f(floats, {0, 0}, 0, 0, 3, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviFilterBorderInit_32f(floats, {0, 3}, 0, 0, 3, spec), kuvStatusBadSize);
  EXPECT_EQ(kuviFilterBorderInit_32f(floats, three, f64, 0, 3, spec), kuvStatusBadDataType);
  EXPECT_EQ(kuviFilterBorderInit_32f(floats, three, f32, 0, 3, spec), kuvStatusBadChannel);
  EXPECT_EQ(kuviFilterBorderInit_32f(floats, three, f32, 1, -1, spec), kuvStatusBadRoundMode);
  EXPECT_EQ(kuviFilterBorderInit_64f(nullptr, {0, 0}, 0, 0, 0, spec), kuvStatusNullPointer);
  EXPECT_EQ(kuviFilterBorderInit_64f(doubles, {0, 3}, 0, 0, 0, spec), kuvStatusBadSize);
  EXPECT_EQ(kuviFilterBorderInit_64f(doubles, three, f32, 0, 0, spec), kuvStatusBadDataType);
  EXPECT_EQ(kuviFilterBorderInit_64f(doubles, three, f64, 3, 0, spec), kuvStatusBadChannel);
  // Of the modes that the other inits take, 0 and 2 are refused for doubles; the next test shows
  // 17 accepted.
  for (int mode : {0, 2})
    EXPECT_EQ(kuviFilterBorderInit_64f(doubles, three, f64, 1, mode, spec), kuvStatusBadRoundMode);
  EXPECT_EQ(kuviFilterBorderSetMode(0, 0, nullptr), kuvStatusNullPointer);
  // All the calls above have failed, and none may have written to the spec before finding its
  // error.
  EXPECT_TRUE(block.untouched());
}

TEST_F(GeneralFilterArguments, WhichKernelsTakeTheAccurateFlagAndAnOffset) {
  // The init call is an argument, so it has run before the body starts and SetMode sees the new
  // spec. A status of HintIgnored still leaves a usable spec: SetMode accepts the accurate hint
  // after it. The offset comes last, and only the 8u and 16u specs take one.
  const auto check = [&](kuvStatus init, kuvStatus expectedInit, kuvStatus expectedOffset) {
    EXPECT_EQ(init, expectedInit);
    EXPECT_EQ(kuviFilterBorderSetMode(kuvHintAccurate, 0, spec), kuvStatusOk);
    EXPECT_EQ(kuviFilterBorderSetMode(kuvHintNone, 1, spec), expectedOffset);
  };
  check(kuviFilterBorderInit_16s(words, three, 1, u8, 3, 17, spec), kuvStatusOk, kuvStatusOk);
  check(kuviFilterBorderInit_16s(words, three, 1, u16, 1, 17, spec), kuvStatusHintIgnored, kuvStatusOk);
  check(kuviFilterBorderInit_16s(words, three, 1, s16, 1, 17, spec), kuvStatusOk, kuvStatusBadMode);
  check(kuviFilterBorderInit_16s(words, three, 1, s16, 2, 17, spec), kuvStatusHintIgnored, kuvStatusBadMode);
  // The same call with three columns takes the flag two lines above; one column less and it is
  // ignored.
  check(kuviFilterBorderInit_16s(words, {2, 3}, 1, s16, 1, 17, spec), kuvStatusHintIgnored, kuvStatusBadMode);
  check(kuviFilterBorderInit_32f(floats, three, u8, 1, 17, spec), kuvStatusHintIgnored, kuvStatusOk);
  check(kuviFilterBorderInit_32f(floats, three, f32, 1, 17, spec), kuvStatusHintIgnored, kuvStatusBadMode);
  check(kuviFilterBorderInit_64f(doubles, three, f64, 1, 17, spec), kuvStatusOk, kuvStatusBadMode);
}

TEST_F(GeneralFilterArguments, EveryHintButTheAccurateOneClearsTheFlag) {
  const std::vector<uint8_t> ones(18, 1);
  // Each window of ones sums to 6, and 6 / 4 = 1.5 tells the two ways apart: cut to 1 when
  // accurate, 2 when fast. The source starts one byte in, so that 16 pixels and one more on either
  // side use exactly the 18 bytes.
  const auto sixOverFour = [&] {
    uint8_t dst[16] = {};
    kuviFilterBorder_8u_C1R(&ones[1], 18, dst, 16, {16, 1}, kuvBorderInMem, nullptr, spec, buffer.data());
    return dst[0];
  };
  kuviFilterBorderInit_16s(words, {3, 1}, 4, u8, 1, kuvRoundToZero | kuvRoundAccurateFlag, spec);
  EXPECT_EQ(sixOverFour(), 1);
  // SetMode changes the rounding of a finished spec; the taps and the divisor stay, so no new init
  // is needed.
  kuviFilterBorderSetMode(kuvHintFast, 0, spec);
  EXPECT_EQ(sixOverFour(), 2);
  kuviFilterBorderSetMode(kuvHintAccurate, 0, spec);
  EXPECT_EQ(sixOverFour(), 1);
}

TEST_F(GeneralFilterArguments, AKernelOfFloatsMayLieWhereItsTapsAreKept) {
  const float kernel[9] = {1, 2, 3, 4, 5, 6, 7, 8, 9}, src[9] = {1, 0, 0, 0, 0, 10, 0, 0, 100};
  // The negated address modulo 64 is the distance to the next multiple of 64: 24 for an address
  // that ends 40 past one, 0 for an aligned one. The kernel is put 128 bytes beyond that boundary,
  // so the init reads its input from inside the block it is writing.
  uint8_t* const taps = block.data() + -reinterpret_cast<uintptr_t>(spec) % 64 + 128;
  std::memcpy(taps, kernel, sizeof kernel);
  ASSERT_EQ(kuviFilterBorderInit_32f(reinterpret_cast<float*>(taps), three, f32, 1, 1, spec), kuvStatusOk);
  float result = 0;
  kuviFilterBorder_32f_C1R(src + 4, 12, &result, 4, {1, 1}, kuvBorderInMem, nullptr, spec, buffer.data());
  // 1 * 1 + 10 * 6 + 100 * 9 = 961: the taps are applied as they lie, not turned round, which
  // would give 149. A tap overwritten before it was read would show as well.
  EXPECT_EQ(result, 961);
}

TEST_F(GeneralFilterArguments, RunErrorsInTheirOrder) {
  const TestImage<int16_t> src(4, 4, 3), dst(4, 4, 3);
  const auto run = [&](int srcStep, int dstStep, kuviSize roi, kuviBorderType border) {
    return kuviFilterBorder_16s_C3R(src.data(), srcStep, dst.data(), dstStep, roi, border, nullptr, spec,
                                    buffer.data());
  };
  // This spec is for 8u and the calls below are for 16s, so once all other arguments are right the
  // answer is a mismatch.
  kuviFilterBorderInit_16s(words, three, 1, u8, 3, 1, spec);
  EXPECT_EQ(kuviFilterBorder_16s_C3R(src.data(), 0, dst.data(), 0, {0, 0}, 0, nullptr, spec, nullptr),
            kuvStatusNullPointer);
  // The border value is the only null pointer here, so this border type needs one. The next call
  // passes the same null with type 0 and gets as far as the size.
  EXPECT_EQ(run(0, 0, {0, 0}, 0xF6), kuvStatusNullPointer);
  EXPECT_EQ(run(0, 0, {4, 0}, 0), kuvStatusBadSize);
  EXPECT_EQ(run(0, 24, {4, 4}, 0), kuvStatusBadStep);
  EXPECT_EQ(run(24, 7, {4, 4}, 0), kuvStatusBadStep);
  // Steps of 1 and 8 pass, or the answer would be BadStep. For the destination 8 is the least, as
  // 7 failed above: 4 pixels of 2 bytes, with the three channels not counted.
  for (kuviBorderType border : {0, 4, 0x10, 0x101, -15}) EXPECT_EQ(run(1, 8, {4, 4}, border), kuvStatusBadBorder);
  EXPECT_EQ(run(24, 24, {4, 4}, kuvBorderReplicate), kuvStatusSpecMismatch);
  // Now the data type fits, but the spec has one channel and the call three.
  kuviFilterBorderInit_16s(words, three, 1, s16, 1, 1, spec);
  EXPECT_EQ(run(24, 24, {4, 4}, kuvBorderReplicate), kuvStatusSpecMismatch);
  kuviFilterBorderInit_64f(doubles, three, f64, 1, 1, spec);
  EXPECT_EQ(run(24, 24, {4, 4}, kuvBorderReplicate), kuvStatusSpecMismatch);
  EXPECT_TRUE(dst.unchanged());

  // Floats serve every type but 64f, whatever they were meant for. With all sides in memory the buffer isn't needed.
  kuviFilterBorderInit_32f(floats, {1, 1}, f32, 1, 1, spec);
  EXPECT_EQ(run(24, 24, {4, 4}, kuvBorderInMem), kuvStatusOk);
  // The single tap is 0, so each element becomes 0 although the spec was made for one channel of
  // floats.
  EXPECT_TRUE(dst.holds([](int, int) { return 0; }));
  double result;
  EXPECT_EQ(kuviFilterBorder_64f_C1R(doubles, 8, &result, 8, {1, 1}, kuvBorderInMem, nullptr, spec, buffer.data()),
            kuvStatusSpecMismatch);
  // This covers the whole test: the refused calls and the one that succeeded.
  EXPECT_TRUE(buffer.untouched());
}

TEST_F(GeneralFilterArguments, ErrorsWithoutABorderInTheirOrder) {
  double dst[2];
  EXPECT_EQ(kuviFilter_64f_C1R(doubles, 0, dst, 0, {0, 0}, nullptr, three, {}, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviFilter_64f_C1R(doubles, 0, dst, 0, {2, 1}, doubles, {3, 0}, {}, nullptr), kuvStatusBadSize);
  // A source row has to hold the region and the kernel's overhang, (2 + 3 - 1) * 8 = 32 bytes, so
  // 31 is one too few. The destination needs 2 * 8 = 16.
  EXPECT_EQ(kuviFilter_64f_C1R(doubles, 31, dst, 16, {2, 1}, doubles, three, {}, nullptr), kuvStatusBadStep);
  EXPECT_EQ(kuviFilter_64f_C1R(doubles, 32, dst, 15, {2, 1}, doubles, three, {}, nullptr), kuvStatusBadStep);
  // 1 << 29 doubles are 1 << 32 bytes, which is 0 in 32 bits. The row length must be worked out in
  // a wider type, or these short steps would pass.
  EXPECT_EQ(kuviFilter_64f_C1R(doubles, 32, dst, 16, {1 << 29, 1}, doubles, three, {}, nullptr), kuvStatusBadStep);
  // The calls above had no buffer either, so that pointer is looked at only after the steps.
  EXPECT_EQ(kuviFilter_64f_C1R(doubles, 32, dst, 16, {2, 1}, doubles, three, {}, nullptr), kuvStatusNullPointer);
}

}  // namespace
