// Blocks of 8 x 8: fixed point against its arithmetic in plain integers, floats against sums in doubles and known
// values.
#include <array>
#include <cfenv>

#include "support/planes.h"

namespace {

using Eight = std::array<int, 8>;
using Block = std::array<Eight, 8>;

int sat(int v) { return std::clamp(v, -32768, 32767); }
// Rounds down for negative values too: high(-1, 13036) is -1.
int high(int v, int factor) { return v * factor >> 16; }
// Wraps where sat would clamp: left(5000, 3) is 40000 - 65536 = -25536.
int left(int v, int n) { return int16_t(v * (1 << n)); }
// tan(3 * pi / 16) is about 43790 / 65536, too large for a signed 16-bit factor, so the factor is
// 43790 - 65536 = -21746 and v is added back. tan3(1000) is 1000 - 332 = 668.
int tan3(int v) { return sat(v + high(v, -21746)); }
// The same for cos(pi / 4), about 46341 / 65536: cos4(1000) is 1000 - 293 = 707.
int cos4(int v) { return sat(v + high(v, -19195)); }

// Between frequency u and the mean of `merged` samples from merged * x on, in row v.
int64_t weight(int v, int u, int x, int merged = 1) {
  double sum = 0;
  for (int i = merged * x; i < merged * (x + 1); ++i)
    sum += u == 0 ? std::sqrt(0.5) : std::cos((2 * i + 1) * u * pi / 16);
  // The column passes multiply by tangents and leave out one cosine for each row; it is made good
  // here, and rows v and 8 - v share theirs. weight(0, 0, 0) is 32768 * 0.7071 * 0.7071 = 16384.
  return std::lround(32768 * std::cos(Eight{4, 1, 2, 3, 4, 3, 2, 1}[v] * pi / 16) * sum / merged);
}

template <class Pass>
Block eachColumn(Block block, Pass pass) {
  for (int x = 0; x < 8; ++x) {
    Eight z;
    for (int y = 0; y < 8; ++y) z[y] = block[y][x];
    z = pass(z);
    for (int y = 0; y < 8; ++y) block[y][x] = z[y];
  }
  return block;
}

// Columns first, then rows, the reverse of plainInverse. Results are compared bit for bit, so the
// places where values saturate, wrap or round down are part of the expectation and cannot be
// rearranged.
Block plainForward(const Block& samples) {
  const Block rows = eachColumn(samples, [](Eight z) {
    Eight t;
    for (int k = 0; k < 4; ++k) t[k] = sat(z[k] + z[7 - k]), t[7 - k] = sat(z[k] - z[7 - k]);
    const int p12 = sat(left(t[1], 3) + left(t[2], 3)), m12 = sat(left(t[1], 3) - left(t[2], 3));
    // Here the sum saturates before the shift; above, the shift wraps before the sum. If both
    // terms are 5000, p03 is 80000 - 65536 = 14464 but p12 is -32768.
    const int p03 = left(sat(t[0] + t[3]), 3), m03 = left(sat(t[0] - t[3]), 3);
    const int e = high(sat(left(t[6], 4) + left(t[5], 4)), 23170) | 1,
              w = high(sat(left(t[6], 4) - left(t[5], 4)), 23170);
    const int p = sat(left(t[4], 3) + w), q = sat(left(t[4], 3) - w), r = sat(left(t[7], 3) + e),
              s = sat(left(t[7], 3) - e);
    return Eight{sat(p03 + p12),
                 sat(high(p, 13036) + r) | 1,
                 sat(high(m12, 27146) + m03) | 1,
                 sat(s - tan3(q)),
                 sat(p03 - p12),
                 sat(tan3(s) + q),
                 sat(high(m03, 27146) - m12) | 1,
                 sat(high(r, 13036) - p)};
  });
  Block coefficients;
  for (int v = 0; v < 8; ++v) {
    for (int u = 0; u < 8; ++u) {
      // 524288 is half of 1 << 20, so the shift rounds to nearest. Its 20 bits are 15 of the
      // weights, 3 of the column pass and 2 for the transform's factor of 1/4.
      int64_t sum = 524288;
      // Cosines of even frequency are symmetric about the middle of the row, those of odd
      // frequency antisymmetric, so four products do for eight samples. The folded pair saturates
      // before it is multiplied.
      for (int k = 0; k < 4; ++k) sum += weight(v, u, k) * sat(rows[v][k] + (u % 2 ? -1 : 1) * rows[v][7 - k]);
      coefficients[v][u] = int32_t(sum) >> 20;
    }
  }
  return coefficients;
}

// An inverse uses the first `corner` rows and columns of the coefficients and gives one sample for
// each square of merged x merged. The row pass adds rounders[v] and then shifts by `shift`.
struct Inverse {
  kuvStatus (*apart)(const int16_t*, int16_t*);
  kuvStatus (*inPlace)(int16_t*);
  int corner, merged, shift;
  Eight rounders;
};
// The entry of row 0 also rounds the column pass: 65536 >> 11 is 32, half of what the final shift
// by 6 divides by. Row 4 has just the half of its own shift, 1024.
constexpr Eight fine = {65536, 2901, 2260, 1704, 1024, 455, 512, 373};
// The order matters: InversesIntoImages takes the first entry, and KnownBlocks lists its values in
// this sequence. A rounder of 0 belongs to a row that the column pass of that form does not use.
const Inverse inverses[] = {
    {kuviDCT8x8Inv_16s_C1, kuviDCT8x8Inv_16s_C1I, 8, 1, 11, fine},
    {kuviDCT8x8Inv_4x4_16s_C1, kuviDCT8x8Inv_4x4_16s_C1I, 4, 1, 11, fine},
    {kuviDCT8x8Inv_2x2_16s_C1, kuviDCT8x8Inv_2x2_16s_C1I, 2, 1, 11, fine},
    {kuviDCT8x8Inv_A10_16s_C1, kuviDCT8x8Inv_A10_16s_C1I, 8, 1, 12, {65536, 5802, 4520, 3408, 2048, 910, 1024, 746}},
    {kuviDCT8x8To4x4Inv_16s_C1, kuviDCT8x8To4x4Inv_16s_C1I, 8, 2, 12, {66560, 5802, 4520, 3408, 0, 910, 1024, 746}},
    {kuviDCT8x8To2x2Inv_16s_C1, kuviDCT8x8To2x2Inv_16s_C1I, 8, 4, 12, {67072, 5802, 0, 3408, 0, 910, 0, 746}}};

Block plainInverse(const Block& coefficients, const Inverse& form) {
  // Columns past the merged width stay zero and come out as zero, which KnownBlocks needs when it
  // compares whole rows.
  Block rows{};
  for (int v = 0; v < 8; ++v) {
    for (int x = 0; x < 8 / form.merged; ++x) {
      int64_t sum = form.rounders[v];
      for (int u = 0; u < form.corner && v < form.corner; ++u) sum += weight(v, u, x, form.merged) * coefficients[v][u];
      rows[v][x] = sat(int32_t(sum) >> form.shift);
    }
  }
  return eachColumn(rows, [&](Eight z) {
    const int p35 = sat(z[3] + tan3(z[5])), q35 = sat(z[5] - tan3(z[3]));
    const int p17 = sat(z[1] + high(z[7], 13036)), q17 = sat(high(z[1], 13036) - z[7]);
    const int t4 = sat(p17 - p35), t5 = sat(q17 - q35);
    const int o[] = {sat(p17 + p35), cos4(sat(t4 + t5)), cos4(sat(t4 - t5)), sat(q17 + q35)};
    const int p26 = sat(z[2] + high(z[6], 27146)), q26 = sat(high(z[2], 27146) - z[6]);
    const int h0 = sat(z[0] + z[4]), h1 = sat(z[0] - z[4]), twice = sat(2 * z[0]), g = sat(p26 + q26);
    // Sums go to the front and differences to the back, mirrored: two even and two odd parts give
    // samples 0 and 3, then 1 and 2. The parts saturate before they are combined, so callers may
    // pass plain sums.
    const auto fold = [](std::vector<int> even, std::vector<int> odd, int shift) {
      Eight y{};
      for (size_t k = 0; k < even.size(); ++k) {
        y[k] = sat(sat(even[k]) + sat(odd[k])) >> shift;
        y[2 * even.size() - 1 - k] = sat(sat(even[k]) - sat(odd[k])) >> shift;
      }
      return y;
    };
    // z[0] counts four times here and twice in the next form, which makes up for their larger
    // shifts: in all forms the two passes together divide by 2^17.
    if (form.merged == 4) return fold({2 * twice}, {sat(o[0] + o[3]) + sat(2 * cos4(t4))}, 7);
    if (form.merged == 2) return fold({twice + g, twice - g}, {o[0] + o[1], o[2] + o[3]}, 6);
    // Two pointers in braces build the vector from a range, the four values from o on.
    return fold({h0 + p26, h1 + q26, h1 - q26, h0 - p26}, {o, o + 4}, form.shift == 11 ? 6 : 5);
  });
}

// From a few bits, which is the range that they are meant for, to all 16.
Block someBlock(int seed) {
  Block block;
  // Seed 10 shifts by 10 and leaves values from -32 to 31. The tests run multiples of 11 seeds, so
  // each shift occurs equally often.
  for (int i = 0; i < 64; ++i) block[i / 8][i % 8] = testValue<int16_t>(64 * seed + i) >> seed % 11;
  return block;
}

template <class T>
void put(const Block& block, TestImage<T>& image) {
  for (int i = 0; i < 64; ++i) image.set(i % 8, i / 8, T(block[i / 8][i % 8]));
  image.remember();
}
template <class T>
::testing::AssertionResult holds(const TestImage<T>& image, const Block& block) {
  return image.holds([&](int x, int y) { return T(block[y][x]); });
}
template <class Change>
Block changed(Block block, Change change) {
  for (Eight& row : block)
    for (int& value : row) value = change(value);
  return block;
}

TEST(Dct8x8, Forward) {
  for (int seed = 0; seed < 110; ++seed) {
    const Block samples = someBlock(seed), bytes = changed(samples, [](int v) { return v & 255; });
    const int16_t level = seed % 2 ? -128 : testValue<int16_t>(seed);
    TestImage<int16_t> src(8, 8), stepped(8, 8, 1, 5), dst(8, 8);
    TestImage<uint8_t> src8u(8, 8, 1, 3);
    put(samples, src), put(samples, stepped), put(bytes, src8u);
    // A failed ASSERT in here leaves the lambda and not the test, so the remaining calls still
    // run.
    const auto check = [&](const TestImage<int16_t>& result, const Block& of, auto call, auto... arguments) {
      const Tested tested(call);
      ASSERT_EQ(call(arguments...), kuvStatusOk);
      ASSERT_TRUE(holds(result, plainForward(of))) << "seed " << seed;
    };
    check(dst, samples, kuviDCT8x8Fwd_16s_C1, src.data(), dst.data());
    check(dst, bytes, kuviDCT8x8Fwd_8u16s_C1R, src8u.data(), src8u.step(), dst.data());
    check(dst, samples, kuviDCT8x8Fwd_16s_C1R, stepped.data(), stepped.step(), dst.data());
    check(dst, changed(bytes, [&](int v) { return int16_t(v + level); }), kuviDCT8x8FwdLS_8u16s_C1R, src8u.data(),
          src8u.step(), dst.data(), level);
    // This comes last because it overwrites src.
    check(src, samples, kuviDCT8x8Fwd_16s_C1I, src.data());
  }
}

TEST(Dct8x8, Inverses) {
  for (const Inverse& form : inverses) {
    const Tested tested(form.apart);
    for (int seed = 0; seed < 110; ++seed) {
      SCOPED_TRACE(::testing::Message() << "seed " << seed);
      const Block want = plainInverse(someBlock(seed), form);
      const int side = 8 / form.merged;
      TestImage<int16_t> src(8, 8), dst(side, side);
      put(someBlock(seed), src);
      ASSERT_EQ(form.apart(src.data(), dst.data()), kuvStatusOk);
      ASSERT_TRUE(holds(dst, want));
      ASSERT_EQ(form.inPlace(src.data()), kuvStatusOk);
      // The samples lie packed at the start of the block, not in its corner. With side = 4, x = 2
      // and y = 1 is element 10 and holds want[2][2]; from element 16 on the coefficients stay.
      ASSERT_TRUE(src.holds([&](int x, int y) {
        const int i = 8 * y + x;
        return i < side * side ? int16_t(want[i / side][i % side]) : src.old(x, y);
      }));
    }
  }
}

TEST(Dct8x8, InversesIntoImages) {
  for (int seed = 0; seed < 44; ++seed) {
    const Block want = plainInverse(someBlock(seed), inverses[0]);
    TestImage<int16_t> src(8, 8), dst(8, 8, 1, 7);
    const TestImage<uint8_t> bytes(8, 8, 1, 3);
    put(someBlock(seed), src);
    ASSERT_EQ(kuviDCT8x8Inv_16s_C1R(src.data(), dst.data(), dst.step()), kuvStatusOk);
    ASSERT_TRUE(holds(dst, want));
    ASSERT_EQ(kuviDCT8x8Inv_16s8u_C1R(src.data(), bytes.data(), bytes.step()), kuvStatusOk);
    ASSERT_TRUE(holds(bytes, changed(want, [](int v) { return std::clamp(v, 0, 255); })));
    // Level, minimum and maximum. A level of 32767 makes sums wrap: 1 becomes -32768 and is raised
    // to 0. In the last set the minimum is above the maximum and the maximum wins, where
    // std::clamp would be undefined.
    for (std::array<int, 3> c : {std::array{128, 16, 235}, {32767, 0, 255}, {0, 200, 100}}) {
      ASSERT_EQ(kuviDCT8x8InvLSClip_16s8u_C1R(src.data(), bytes.data(), bytes.step(), c[0], c[1], c[2]), kuvStatusOk);
      ASSERT_TRUE(
          holds(bytes, changed(want, [&](int v) { return std::min(std::max<int>(int16_t(v + c[0]), c[1]), c[2]); })));
    }
  }
}

// These pin the plain arithmetic above to the transform.
TEST(Dct8x8, KnownBlocks) {
  const Block impulse = plainForward({{{100}}});
  EXPECT_EQ(impulse[0], (Eight{13, 17, 16, 15, 13, 10, 7, 3}));
  EXPECT_EQ(impulse[1], (Eight{18, 24, 23, 20, 17, 14, 9, 5}));
  EXPECT_EQ(impulse[7], (Eight{3, 5, 5, 4, 3, 3, 2, 1}));
  // Here the 32-bit sum wraps: four products of 16384 * 32767 plus the rounder are more than 2^31
  // - 1, so 2048 turns into -2048.
  EXPECT_EQ(plainForward(changed({}, [](int) { return 256; })), (Block{{{-2048}}}));
  const Eight wave = {17, 15, 10, 3, -3, -10, -15, -17};
  const Eight firstRows[] = {wave, wave, wave, {17, 15, 10, 4, -3, -10, -15, -17}, {16, 7, -7, -16}, {11, -11}};
  // The largest coefficient saturates both passes at 32767, so the last shift alone sets the
  // limit: by 6 it leaves 511, by 5 1023 and by 7 255.
  const int limits[] = {511, 511, 511, 1023, 511, 255};
  for (int i = 0; i < 6; ++i) {
    EXPECT_EQ(plainInverse({{{0, 100}}}, inverses[i])[0], firstRows[i]);
    EXPECT_EQ(plainInverse({{{32767}}}, inverses[i])[1][1], limits[i]);
  }
}

TEST(Dct8x8, Floats) {
  for (Way way : {forward, inverse}) {
    const auto apart = way == forward ? kuviDCT8x8Fwd_32f_C1 : kuviDCT8x8Inv_32f_C1;
    const Tested tested(apart);
    const TestImage<float> src(8, 8), dst(8, 8, 1, 0, 2);
    ASSERT_EQ(apart(src.data(), dst.data()), kuvStatusOk);
    EXPECT_LT(relativeError(channelOf(dst, 0), cosineSums(channelOf(src, 0), way)), 2e-7);
    ASSERT_EQ((way == forward ? kuviDCT8x8Fwd_32f_C1I : kuviDCT8x8Inv_32f_C1I)(src.data()), kuvStatusOk);
    EXPECT_TRUE(equalValues(src, dst));
  }
  std::vector<float> block(64);
  block[0] = 100;
  ASSERT_EQ(kuviDCT8x8Fwd_32f_C1I(block.data()), kuvStatusOk);
  block.resize(8);
  EXPECT_EQ(block,
            (std::vector{12.5f, 17.3379974f, 16.332037f, 14.6984453f, 12.5f, 9.82118607f, 6.76495123f, 3.44874215f}));
}

// Of a lone first sample, frequency 3 is the sum of two products; the flow subtracts one of them twice.
TEST(Dct8x8, FloatsRoundAsTheCallerDoes) {
  for (int mode : {FE_UPWARD, FE_DOWNWARD}) {
    for (int n = 1; n <= 20; ++n) {
      // Volatile keeps the compiler from working out `want` beforehand, in the default rounding
      // mode.
      const volatile float sample = n;
      float block[64] = {sample};
      std::fesetround(mode);
      const volatile float want = (sample * 1.08239222f + sample * 0.414213568f) * 0.0982118696f;
      const kuvStatus status = kuviDCT8x8Fwd_32f_C1I(block);
      // The mode is restored before the ASSERT, which could otherwise leave the test with it still
      // changed.
      std::fesetround(FE_TONEAREST);
      ASSERT_EQ(status, kuvStatusOk);
      EXPECT_EQ(block[3], float{want}) << n;
    }
  }
}

TEST(Dct8x8, Zigzag) {
  // Element i of the scan comes from position order[i], counted along the rows: the third is 8,
  // the first sample of the second row.
  const Block order = {{{0, 1, 8, 16, 9, 2, 3, 10},
                        {17, 24, 32, 25, 18, 11, 4, 5},
                        {12, 19, 26, 33, 40, 48, 41, 34},
                        {27, 20, 13, 6, 7, 14, 21, 28},
                        {35, 42, 49, 56, 57, 50, 43, 36},
                        {29, 22, 15, 23, 30, 37, 44, 51},
                        {58, 59, 52, 45, 38, 31, 39, 46},
                        {53, 60, 61, 54, 47, 55, 62, 63}}};
  const TestImage<int16_t> src(8, 8), scan(8, 8, 1, 0, 2), back(8, 8, 1, 0, 3);
  ASSERT_EQ(kuviZigzagFwd8x8_16s_C1(src.data(), scan.data()), kuvStatusOk);
  EXPECT_TRUE(holds(scan, changed(order, [&](int i) { return src.get(i % 8, i / 8); })));
  ASSERT_EQ(kuviZigzagInv8x8_16s_C1(scan.data(), back.data()), kuvStatusOk);
  EXPECT_TRUE(back.holds([&](int x, int y) { return src.get(x, y); }));
}

TEST(Dct8x8, Errors) {
  const TestImage<int16_t> block(8, 8);
  int16_t* const p = block.data();
  uint8_t* const bytes = reinterpret_cast<uint8_t*>(p);
  std::vector<kuvStatus (*)(const int16_t*, int16_t*)> functions = {kuviDCT8x8Fwd_16s_C1, kuviZigzagFwd8x8_16s_C1,
                                                                    kuviZigzagInv8x8_16s_C1};
  for (const Inverse& form : inverses) functions.push_back(form.apart);
  for (auto function : functions) {
    const Tested tested(function);
    EXPECT_EQ(function(nullptr, p), kuvStatusNullPointer);
    EXPECT_EQ(function(p, nullptr), kuvStatusNullPointer);
  }
  EXPECT_EQ(kuviDCT8x8Fwd_32f_C1I(nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviDCT8x8Inv_32f_C1I(nullptr), kuvStatusNullPointer);
  // The steps are bad in both rounds. With null coefficients the pointer is still what gets
  // reported, so pointers are checked before steps.
  for (int16_t* coefficients : {p, static_cast<int16_t*>(nullptr)}) {
    const kuvStatus status = coefficients ? kuvStatusBadStep : kuvStatusNullPointer;
    EXPECT_EQ(kuviDCT8x8Fwd_16s_C1R(p, 0, coefficients), status);
    EXPECT_EQ(kuviDCT8x8FwdLS_8u16s_C1R(bytes, -8, coefficients, 0), status);
    EXPECT_EQ(kuviDCT8x8Inv_16s_C1R(coefficients, p, 0), status);
    EXPECT_EQ(kuviDCT8x8Inv_16s8u_C1R(coefficients, bytes, 0), status);
  }
  EXPECT_TRUE(block.unchanged());
}

}  // namespace
