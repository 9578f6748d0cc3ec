// The inverse cosine transforms of a block of 8 x 8 integers, rows first: whole, from a corner of the coefficients,
// with a wider range, and to a half or a quarter of the size.
#include "dct/dct8x8.h"
#include "kuvi/dct.h"

namespace kuvi::fourier {
namespace {

// --- Rows.

struct Form {
  int corner = 8;              // only so many rows and columns of coefficients are read
  int merged = 1;              // a result is the mean of so many samples in each direction
  int shift = 11;              // of the rows; 12 leaves the columns one more bit of room
  int finalRounder = 1 << 16;  // that of row 0, which enters every sample and so rounds the columns' shift as well

  constexpr bool reads(int v) const { return v < corner && (v == 0 || v % (8 / merged) != 0); }
  // Beyond half a unit, each makes up for what the columns' products will round down.
  constexpr uint32_t rounder(int v) const {
    constexpr int rounders[] = {0, 2901, 2260, 1704, 1024, 455, 512, 373};
    return v == 0 ? finalRounder : rounders[v] << (shift - 11);
  }
};

// The frequencies go in pairs: 0 and 2, 1 and 3, 4 and 6, 5 and 7. Each pair meets the weights of four samples.
template <int merged>
constexpr RowWeights weights([](int v, int pair, int lane) {
  return rowWeight(v, pair / 2 * 4 + pair % 2 + lane % 2 * 2, lane / 2, merged);
});

template <Form form>
Row alongRow(int v, const uint8_t* coefficients) {
  if (!form.reads(v)) return {splat<i16x8>(form.rounder(v) >> form.shift)};
  const i16x8 x = as<i16x8>(loadBytes<2 * form.corner>(coefficients));
  const i32x4 pairs = as<i32x4>(__builtin_shufflevector(x, x, 0, 2, 1, 3, 4, 6, 5, 7));
  const auto products = [&](int pair) {
    return weights<form.merged>.times(v, pair, as<i16x8>(splat<i32x4>(pairs[pair])));
  };
  u32x4 even = products(0) + form.rounder(v), odd = products(1);
  if constexpr (form.corner > 4) {
    even += products(2);
    odd += products(3);
  }
  const i32x4 left = as<i32x4>(even + odd) >> form.shift, right = as<i32x4>(even - odd) >> form.shift;
  if constexpr (form.merged > 1) return {narrow<i16x8>(left, left)};
  return {narrow<i16x8>(left, __builtin_shufflevector(right, right, 3, 2, 1, 0))};
}

template <Form form>
Block alongRows(const int16_t* pSrc) {
  const Source<int16_t> src(pSrc, 16);
  Block z;
#pragma GCC unroll 8
  for (int v = 0; v < 8; ++v) z[v] = alongRow<form>(v, src.row(v));
  return z;
}

// --- Columns.

// What the frequencies other than 0 and 4 add to the upper four rows.
struct Contributions {
  Row odd[4], even[2];
  Row oddMiddle;  // odd[1] + odd[2], before it is scaled by the root of 2

  explicit Contributions(const Block& z) {
    const Row p35 = z[3] + z[5].times<tan3>(), q35 = z[5] - z[3].times<tan3>();
    const Row p17 = z[1] + z[7].times<tan1>(), q17 = z[1].times<tan1>() - z[7];
    oddMiddle = p17 - p35;
    odd[0] = p17 + p35;
    odd[1] = (oddMiddle + (q17 - q35)).times<cos4>();
    odd[2] = (oddMiddle - (q17 - q35)).times<cos4>();
    odd[3] = q17 + q35;
    even[0] = z[2] + z[6].times<tan2>();
    even[1] = z[2].times<tan2>() - z[6];
  }
};

template <Form form>
Block samplesOf(const int16_t* pSrc) {
  const Block z = alongRows<form>(pSrc);
  const Contributions c(z);
  const Row outer = z[0] + z[4], inner = z[0] - z[4];
  const Row even[] = {outer + c.even[0], inner + c.even[1], inner - c.even[1], outer - c.even[0]};
  Block samples;
  for (int y = 0; y < 4; ++y) {
    samples[y] = (even[y] + c.odd[y]) >> (17 - form.shift);
    samples[7 - y] = (even[y] - c.odd[y]) >> (17 - form.shift);
  }
  return samples;
}

// --- The forms.

template <Form form = Form{}>
[[gnu::flatten]] kuvStatus inverse(const int16_t* pSrc, int16_t* pDst, int32_t dstStep = 16) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst), steps(dstStep))) return error;
  const Block samples = samplesOf<form>(pSrc);
  const Target<int16_t> dst(pDst, dstStep);
  for (int y = 0; y < 8; ++y) store(dst.row(y), samples[y].v);
  return kuvStatusOk;
}

// `level` is added to every sample, and wraps. Where the bounds cross, the upper one holds.
[[gnu::flatten]] kuvStatus inverseToBytes(const int16_t* pSrc, Target<uint8_t> dst, int16_t level, uint8_t lowest,
                                          uint8_t highest) {
  if (kuvStatus error = firstError(pointers(pSrc, dst.data), steps(dst.step))) return error;
  const Block samples = samplesOf<Form{}>(pSrc);
  const auto shifted = [&](int y) { return as<i16x8>(as<u16x8>(samples[y].v) + splat<u16x8>(level)); };
  for (int y = 0; y < 8; y += 2) {
    const u8x16 two = min(max(narrow<u8x16>(shifted(y), shifted(y + 1)), splat<u8x16>(lowest)), splat<u8x16>(highest));
    store(dst.row(y), as<u64x2>(two)[0]);
    store(dst.row(y + 1), as<u64x2>(two)[1]);
  }
  return kuvStatusOk;
}

// Each row of results is the sum of two rows of samples, in which frequency 4 cancels.
[[gnu::flatten]] kuvStatus inverseTo4x4(const int16_t* pSrc, int16_t* pDst) {
  if (kuvStatus error = pointers(pSrc, pDst)) return error;
  const Block z = alongRows<Form{.merged = 2, .shift = 12, .finalRounder = 66560}>(pSrc);
  const Contributions c(z);
  const Row level = z[0] + z[0], even = c.even[0] + c.even[1];
  const Row outer = level + even, outerOdd = c.odd[0] + c.odd[1], inner = level - even, innerOdd = c.odd[2] + c.odd[3];
  const Row rows[] = {outer + outerOdd, inner + innerOdd, inner - innerOdd, outer - outerOdd};
  const Target<int16_t> dst(pDst, 8);
  for (int y = 0; y < 4; ++y) store(dst.row(y), as<u64x2>((rows[y] >> 6).v)[0]);
  return kuvStatusOk;
}

// In the sum of four rows, all even frequencies but 0 cancel.
[[gnu::flatten]] kuvStatus inverseTo2x2(const int16_t* pSrc, int16_t* pDst) {
  if (kuvStatus error = pointers(pSrc, pDst)) return error;
  const Block z = alongRows<Form{.merged = 4, .shift = 12, .finalRounder = 67072}>(pSrc);
  const Contributions c(z);
  const Row middle = c.oddMiddle.times<cos4>(), odd = (c.odd[0] + c.odd[3]) + (middle + middle);
  const Row level = (z[0] + z[0]) + (z[0] + z[0]);
  const Row rows[] = {level + odd, level - odd};
  const Target<int16_t> dst(pDst, 4);
  for (int y = 0; y < 2; ++y) store(dst.row(y), as<u32x4>((rows[y] >> 7).v)[0]);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::fourier

using namespace kuvi::fourier;

#define KUVI_INVERSE(NAME, ...)                                                                   \
  kuvStatus NAME##_16s_C1(const int16_t* pSrc, int16_t* pDst) { return __VA_ARGS__(pSrc, pDst); } \
  kuvStatus NAME##_16s_C1I(int16_t* pSrcDst) { return __VA_ARGS__(pSrcDst, pSrcDst); }
KUVI_INVERSE(kuviDCT8x8Inv, inverse)
KUVI_INVERSE(kuviDCT8x8Inv_A10, inverse<Form{.shift = 12}>)
KUVI_INVERSE(kuviDCT8x8Inv_4x4, inverse<Form{.corner = 4}>)
KUVI_INVERSE(kuviDCT8x8Inv_2x2, inverse<Form{.corner = 2}>)
KUVI_INVERSE(kuviDCT8x8To4x4Inv, inverseTo4x4)
KUVI_INVERSE(kuviDCT8x8To2x2Inv, inverseTo2x2)
#undef KUVI_INVERSE

kuvStatus kuviDCT8x8Inv_16s_C1R(const int16_t* pSrc, int16_t* pDst, int32_t dstStep) {
  return inverse(pSrc, pDst, dstStep);
}
kuvStatus kuviDCT8x8Inv_16s8u_C1R(const int16_t* pSrc, uint8_t* pDst, int32_t dstStep) {
  return inverseToBytes(pSrc, {pDst, dstStep}, 0, 0, 255);
}
kuvStatus kuviDCT8x8InvLSClip_16s8u_C1R(const int16_t* pSrc, uint8_t* pDst, int32_t dstStep, int16_t addVal,
                                        uint8_t clipDown, uint8_t clipUp) {
  return inverseToBytes(pSrc, {pDst, dstStep}, addVal, clipDown, clipUp);
}
