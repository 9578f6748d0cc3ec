// Products of packed spectra, and the conversions between packed and complex ones.
#include "spectrum/packed.h"

namespace {

// Checks packed products and conversions against values worked out cell by cell instead of stored
// results. The product tests walk a table that pairs a call having its own destination with its
// in-place twin, and holdsProduct recomputes the outcome from the sources as they were before the
// call. The conversion tests use frequency to read a packed image as a full spectrum, either to
// predict the unpacked result or to build the input for packing. The argument tests often pass
// several bad values at once, so the status shows which check comes first.
struct ProductForm {
  decltype(&kuviMulPack_32f_C1R) run;
  decltype(&kuviMulPack_32f_C1IR) inPlace;
  int channels, written;
  bool conjugates;
};
const ProductForm productForms[] = {
    {kuviMulPack_32f_C1R, kuviMulPack_32f_C1IR, 1, 1, false},
    {kuviMulPack_32f_C3R, kuviMulPack_32f_C3IR, 3, 3, false},
    {kuviMulPack_32f_C4R, kuviMulPack_32f_C4IR, 4, 4, false},
    {kuviMulPack_32f_AC4R, kuviMulPack_32f_AC4IR, 4, 3, false},
    {kuviMulPackConj_32f_C1R, kuviMulPackConj_32f_C1IR, 1, 1, true},
    {kuviMulPackConj_32f_C3R, kuviMulPackConj_32f_C3IR, 3, 3, true},
    {kuviMulPackConj_32f_C4R, kuviMulPackConj_32f_C4IR, 4, 4, true},
    {kuviMulPackConj_32f_AC4R, kuviMulPackConj_32f_AC4IR, 4, 3, true},
};

// Works from the remembered contents, because dst may be one of the sources and by now hold
// products. k counts floats along a row: with three channels, k = 7 is channel 1 of column 2.
testing::AssertionResult holdsProduct(const TestImage<float>& dst, const TestImage<float>& a, const TestImage<float>& b,
                                      const ProductForm& form) {
  return dst.holds([&](int k, int y) {
    const int n = form.channels, x = k / n;
    if (k % n >= form.written) return dst.old(k, y);
    // Column 0, and the last column of an even width, keep their pairs down the rows; the columns
    // between keep them side by side. At width 4, columns 0 and 3 are edges and columns 1 and 2
    // form one pair.
    const bool isEdge = x == 0 || (x == dst.width - 1 && x % 2 == 1);
    // These corner cells hold lone real numbers, so conjugation makes no difference to them.
    if (isEdge && (y == 0 || (y == dst.height - 1 && y % 2 == 1))) return a.old(k, y) * b.old(k, y);
    const bool isRealPart = (isEdge ? y : x) % 2 == 1;
    const int dk = isEdge ? 0 : n, dy = isEdge ? 1 : 0;
    // Goes back from an imaginary part to its real part, so both halves of a pair read the same
    // four numbers. At 4 by 3 with one channel, column 2 goes back to column 1, but row 2 of
    // column 3 goes back to row 1.
    if (!isRealPart) k -= dk, y -= dy;
    const float ar = a.old(k, y), ai = a.old(k + dk, y + dy), br = b.old(k, y), bi = b.old(k + dk, y + dy);
    // It is b that gets conjugated: 1 + 2i times the conjugate of 3 + 4i is 11 + 2i.
    if (form.conjugates) return isRealPart ? ar * br + ai * bi : ai * br - ar * bi;
    return isRealPart ? ar * br - ai * bi : ar * bi + ai * br;
  });
}

TEST(MulPack, MultipliesEveryKindOfCellWhereverTheDestinationIs) {
  enum Destination { separate, first, second, both };
  for (const ProductForm& form : productForms)
    for (kuviSize size : packedSizes)
      for (Destination where : {separate, first, second, both}) {
        const Tested tested(form.run);
        SCOPED_TRACE(testing::Message() << "destination " << where);
        const auto [w, h] = size;
        TestImage<float> a(w, h, form.channels, 3, 1), other(w, h, form.channels, 0, 2),
            third(w, h, form.channels, 5, 3);
        sprinkleZeros(a);
        const TestImage<float>& b = where == both ? a : other;
        // With both, b already is a, so one image serves as both sources and the destination.
        const TestImage<float>& dst = where == separate ? third : where == first ? a : b;
        // The in-place call overwrites its second operand, which covers second and both. Writing
        // over the first operand needs the ordinary call.
        if (&dst == &b) ASSERT_EQ(form.inPlace(a.data(), a.step(), b.data(), b.step(), size), 0);
        else ASSERT_EQ(form.run(a.data(), a.step(), b.data(), b.step(), dst.data(), dst.step(), size), 0);
        ASSERT_TRUE(holdsProduct(dst, a, b, form));
      }
}

TEST(MulPack, ChecksPointersThenStepsThenTheSize) {
  const TestImage<float> image(2, 2, 4);
  float* const p = image.data();
  for (const ProductForm& form : productForms) {
    const Tested tested(form.run);
    EXPECT_EQ(form.run(nullptr, 0, p, 32, p, 32, {0, 2}), kuvStatusNullPointer);
    EXPECT_EQ(form.run(p, 32, p, 32, nullptr, 32, {2, 2}), kuvStatusNullPointer);
    EXPECT_EQ(form.run(p, 32, p, 0, p, 32, {0, 2}), kuvStatusBadStep);
    EXPECT_EQ(form.run(p, 32, p, 32, p, -32, {2, 2}), kuvStatusBadStep);
    EXPECT_EQ(form.inPlace(p, 0, p, 32, {2, 2}), kuvStatusBadStep);
    // A step of 1 is shorter than the row but still positive, so the empty height is what gets
    // reported.
    EXPECT_EQ(form.inPlace(p, 1, p, 1, {2, 0}), kuvStatusBadSize);
  }
  EXPECT_TRUE(image.unchanged());
}

TEST(PackToCplxExtend, FillsTheFullSpectrum) {
  for (kuviSize size : packedSizes) {
    TestImage<float> packed(size.width, size.height, 1, 1), full(size.width, size.height, 2, 3, 2);
    sprinkleZeros(packed);
    ASSERT_EQ(kuviPackToCplxExtend_32f32fc_C1R(packed.data(), size, packed.step(), complexData(full), full.step()), 0);
    EXPECT_TRUE(full.holds([&](int k, int u) {
      // Columns past the middle are expected too; frequency derives them as conjugates of their
      // mirror images.
      const std::complex<float> value = frequency(packed, u, k / 2, 0);
      return k % 2 ? value.imag() : value.real();
    }));
  }
}

TEST(CplxExtendToPack, TakesOnlyWhatThePackedFormHolds) {
  for (int n : {1, 3})
    for (kuviSize size : packedSizes) {
      const auto pack = n == 1 ? kuviCplxExtendToPack_32fc32f_C1R : kuviCplxExtendToPack_32fc32f_C3R;
      const Tested tested(pack);
      const int w = size.width, h = size.height;
      // What a packed spectrum doesn't hold stays rubbish.
      TestImage<float> want(w, h, n), full(w, h, 2 * n, 3, 2), packed(w, h, n, 1, 3);
      for (int u = 0; u < h; ++u)
        for (int k = 0; k < (w / 2 + 1) * n; ++k) {
          const bool isEdge = 2 * (k / n) % w == 0;
          // The lower half of an edge column only mirrors the upper half. At height 3, rows 0 and
          // 1 are filled and row 2 is left alone.
          if (isEdge && 2 * u > h) continue;
          const std::complex<float> value = frequency(want, u, k / n, k % n);
          full.set(2 * k, u, value.real());
          // A frequency that is its own mirror image is real. Its imaginary part stays unfilled,
          // so a result that depended on it would show up as a mismatch.
          if (!isEdge || 2 * u % h != 0) full.set(2 * k + 1, u, value.imag());
        }
      ASSERT_EQ(pack(complexData(full), full.step(), size, packed.data(), packed.step()), 0);
      EXPECT_TRUE(packed.holds([&](int k, int y) { return want.get(k, y); }));
    }
}

// Unlike the products, these calls look at the size before the steps: the third case has both an
// empty height and a zero step, and must report the size. One table serves both directions, since
// source and destination merely swap.
TEST(PackConversions, CheckPointersThenTheSizeThenSteps) {
  const TestImage<float> packed(2, 2), full(2, 2, 2);
  const struct {
    float* p;
    kuv32fc* z;
    kuviSize size;
    int packedStep, fullStep;
    kuvStatus status;
  } cases[] = {{nullptr, complexData(full), {0, 2}, 0, 16, kuvStatusNullPointer},
               {packed.data(), nullptr, {2, 2}, 8, 16, kuvStatusNullPointer},
               {packed.data(), complexData(full), {2, 0}, 0, 16, kuvStatusBadSize},
               {packed.data(), complexData(full), {2, 2}, 0, 16, kuvStatusBadStep},
               {packed.data(), complexData(full), {2, 2}, 8, -16, kuvStatusBadStep}};
  for (const auto& c : cases) {
    SCOPED_TRACE("case " + std::to_string(&c - cases));
    EXPECT_EQ(kuviPackToCplxExtend_32f32fc_C1R(c.p, c.size, c.packedStep, c.z, c.fullStep), c.status);
    EXPECT_EQ(kuviCplxExtendToPack_32fc32f_C1R(c.z, c.fullStep, c.size, c.p, c.packedStep), c.status);
  }
  EXPECT_TRUE(packed.unchanged());
  EXPECT_TRUE(full.unchanged());
}

}  // namespace
