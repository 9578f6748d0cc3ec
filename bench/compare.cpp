// Comparisons, thresholds, minimum and maximum.
#include "per_pixel.h"

namespace {

// T comes from the function's type. The mask has a single channel however many the images have.
template <class T>
auto images(kuvStatus (*function)(const T*, int32_t, const T*, int32_t, uint8_t*, int32_t, kuviSize, ComparisonKind),
            int channels) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<T> a(width, rows, channels), b(width, rows, channels);
    const Buffer<uint8_t> mask(width, rows);
    // Counts what is read from two images and written to one mask: 3 + 3 + 1 = 7 bytes a pixel for
    // 8u_C3R, 4 + 4 + 1 = 9 for 32f_C1R.
    compareWithCopy(state, int64_t(2 * a.step + mask.step) * rows, [&] {
      function(a.pixels, a.step, b.pixels, b.step, mask.pixels, mask.step, {width, rows}, kuvCompareLessEqual);
    });
  };
}

// type_identity_t keeps the last parameter out of deduction, so Value comes from the function
// alone. A literal 50 then converts to uint8_t, uint16_t or float, and an array decays to the
// pointer that the forms with several channels expect.
template <class T, class Value>
auto constant(kuvStatus (*function)(const T*, int32_t, Value, uint8_t*, int32_t, kuviSize, ComparisonKind),
              int channels, std::type_identity_t<Value> value) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<T> src(width, rows, channels);
    const Buffer<uint8_t> mask(width, rows);
    // There is one source here, so only its step and that of the mask count.
    compareWithCopy(state, int64_t(src.step + mask.step) * rows, [&] {
      function(src.pixels, src.step, value, mask.pixels, mask.step, {width, rows}, kuvCompareLessEqual);
    });
  };
}

void toBits(benchmark::State& state, int rows) {
  // Eight pixels share a byte, so width has to be a multiple of 8 for the row of bits to hold them
  // all.
  const Buffer<uint8_t> grey(width, rows), bits(width / 8, rows);
  // Eight pixels cost 9 bytes, 8 of grey and 1 of bits.
  compareWithCopy(state, int64_t(grey.step + bits.step) * rows, [&] {
    kuviGrayToBin_8u1u_C1R(grey.pixels, grey.step, bits.pixels, bits.step, 0, {width, rows}, 50);
  });
}

// The reverse of toBits with buffers of the same sizes, so the two figures rest on copies of equal
// length.
void fromBits(benchmark::State& state, int rows) {
  const Buffer<uint8_t> grey(width, rows), bits(width / 8, rows);
  compareWithCopy(state, int64_t(grey.step + bits.step) * rows, [&] {
    kuviBinToGray_1u8u_C1R(bits.pixels, bits.step, 0, grey.pixels, grey.step, {width, rows}, 0, 255);
  });
}

// Four entries let the same array serve the C3 and the C4 form. Like the arrays below, it must
// have static storage, as the benchmark bodies keep a pointer to it.
constexpr float floats[] = {20, 50, 80, 90};
// Three entries suffice for C3 and for AC4, where alpha takes no part.
constexpr uint8_t levels[] = {20, 50, 80}, values[] = {1, 2, 3};

const bool table = [] {
  onImages("kuviCompare_8u_C1R", images(kuviCompare_8u_C1R, 1));
  onImages("kuviCompare_8u_C3R", images(kuviCompare_8u_C3R, 3));
  onImages("kuviCompare_32f_C1R", images(kuviCompare_32f_C1R, 1));
  // Forms of one channel get the constant itself, those of several channels an array with one
  // level for each.
  onImages("kuviCompareC_8u_C1R", constant(kuviCompareC_8u_C1R, 1, 50));
  onImages("kuviCompareC_8u_C3R", constant(kuviCompareC_8u_C3R, 3, levels));
  onImages("kuviCompareC_8u_AC4R", constant(kuviCompareC_8u_AC4R, 4, levels));
  onImages("kuviCompareC_16u_C1R", constant(kuviCompareC_16u_C1R, 1, 50));
  onImages("kuviCompareC_32f_C1R", constant(kuviCompareC_32f_C1R, 1, 50));
  onImages("kuviCompareC_32f_C3R", constant(kuviCompareC_32f_C3R, 3, floats));
  onImages("kuviCompareC_32f_C4R", constant(kuviCompareC_32f_C4R, 4, floats));
  onImages("kuviThreshold_GT_8u_C1R", fromImage(kuviThreshold_GT_8u_C1R, 1, 1, 50));
  onImages("kuviThreshold_GT_16u_C1R", fromImage(kuviThreshold_GT_16u_C1R, 1, 1, 50));
  onImages("kuviThreshold_GT_32f_C1R", fromImage(kuviThreshold_GT_32f_C1R, 1, 1, 50));
  onImages("kuviThreshold_GT_8u_AC4R", fromImage(kuviThreshold_GT_8u_AC4R, 4, 4, levels));
  // Two arrays are passed here, first the levels and then the values that replace what lies beyond
  // them.
  onImages("kuviThreshold_LTVal_8u_C3R", fromImage(kuviThreshold_LTVal_8u_C3R, 3, 3, levels, values));
  onImages("kuviThreshold_LTValGTVal_8u_C1R", fromImage(kuviThreshold_LTValGTVal_8u_C1R, 1, 1, 20, 0, 80, 255));
  onImages("kuviThreshold_LTValGTVal_16u_C1R", fromImage(kuviThreshold_LTValGTVal_16u_C1R, 1, 1, 20, 0, 80, 255));
  onImages("kuviMinEvery_8u_C1R", fromTwoImages(kuviMinEvery_8u_C1R, 1));
  onImages("kuviMaxEvery_16u_C1R", fromTwoImages(kuviMaxEvery_16u_C1R, 1));
  onImages("kuviMaxEvery_32f_C1R", fromTwoImages(kuviMaxEvery_32f_C1R, 1));
  onImages("kuviGrayToBin_8u1u_C1R", toBits);
  onImages("kuviBinToGray_1u8u_C1R", fromBits);
  return true;
}();

}  // namespace
