// Conversions between element types.
#include "per_pixel.h"

namespace {

// S and T are deduced from the function, so one wrapper serves every pair of element types. The
// hint is the only argument that the entries vary; the two doubles are fixed in the call.
template <class S, class T>
auto scale(kuvStatus (*function)(const S*, int32_t, double, double, T*, int32_t, kuviSize, AccuracyHint), int hint) {
  return [=](benchmark::State& state, int rows) {
    // No channel count is given, so only C1 forms fit here.
    const Buffer<S> src(width, rows);
    const Buffer<T> dst(width, rows);
    // Both steps count, as the element sizes may differ: 8u32f moves 1 + 4 bytes a pixel, 32f8u
    // the same in the other direction.
    compareWithCopy(state, int64_t(src.step + dst.step) * rows,
                    [&] { function(src.pixels, src.step, 0.7, 3, dst.pixels, dst.step, {width, rows}, hint); });
  };
}

// The arguments after the two channel counts go to the function unchanged: a round mode, then a
// factor for the RSfs forms.
const bool table = [] {
  onImages("kuviConvert_8u32f_C1R", fromImage(kuviConvert_8u32f_C1R, 1, 1));
  onImages("kuviConvert_8u32f_AC4R", fromImage(kuviConvert_8u32f_AC4R, 4, 4));
  onImages("kuviConvert_8u16u_C1R", fromImage(kuviConvert_8u16u_C1R, 1, 1));
  onImages("kuviConvert_16u32f_C1R", fromImage(kuviConvert_16u32f_C1R, 1, 1));
  onImages("kuviConvert_16s8u_C1R", fromImage(kuviConvert_16s8u_C1R, 1, 1));
  onImages("kuviConvert_16u8u_C1R", fromImage(kuviConvert_16u8u_C1R, 1, 1));
  onImages("kuviConvert_32s8u_C1R", fromImage(kuviConvert_32s8u_C1R, 1, 1));
  // This entry and the next differ only in what happens to halves: 2.5 becomes 2 here and 3 there.
  onImages("kuviConvert_32f8u_C1R halves to even", fromImage(kuviConvert_32f8u_C1R, 1, 1, kuviRoundMode{1}));
  onImages("kuviConvert_32f8u_C1R halves away from zero", fromImage(kuviConvert_32f8u_C1R, 1, 1, kuviRoundMode{2}));
  onImages("kuviConvert_32f16s_C1R halves to even", fromImage(kuviConvert_32f16s_C1R, 1, 1, kuviRoundMode{1}));
  onImages("kuviConvert_16u8s_C1RSfs factor 1", fromImage(kuviConvert_16u8s_C1RSfs, 1, 1, kuviRoundMode{1}, 1));
  onImages("kuviConvert_32s16s_C1RSfs factor 1", fromImage(kuviConvert_32s16s_C1RSfs, 1, 1, kuviRoundMode{1}, 1));
  onImages("kuviConvert_32f8u_C1RSfs factor 1", fromImage(kuviConvert_32f8u_C1RSfs, 1, 1, kuviRoundMode{1}, 1));
  onImages("kuviConvert_64f8u_C1RSfs factor 1", fromImage(kuviConvert_64f8u_C1RSfs, 1, 1, kuviRoundMode{1}, 1));
  onImages("kuviScale_8u16u_C1R", fromImage(kuviScale_8u16u_C1R, 1, 1));
  // The same conversion is entered twice, with hints 0 and 2, to show what the accurate path
  // costs.
  onImages("kuviScale_16u8u_C1R", fromImage(kuviScale_16u8u_C1R, 1, 1, AccuracyHint{0}));
  onImages("kuviScale_16u8u_C1R accurate", fromImage(kuviScale_16u8u_C1R, 1, 1, AccuracyHint{2}));
  // The two floats are the ends of the range that is mapped to bytes.
  onImages("kuviScale_32f8u_C1R", fromImage(kuviScale_32f8u_C1R, 1, 1, 0.0f, 100.0f));
  onImages("kuviScaleC_8u_C1R", scale(kuviScaleC_8u_C1R, 0));
  onImages("kuviScaleC_8u_C1R accurate", scale(kuviScaleC_8u_C1R, 2));
  onImages("kuviScaleC_8u32f_C1R", scale(kuviScaleC_8u32f_C1R, 0));
  onImages("kuviScaleC_16s_C1R", scale(kuviScaleC_16s_C1R, 0));
  onImages("kuviScaleC_32f8u_C1R", scale(kuviScaleC_32f8u_C1R, 0));
  return true;
}();

}  // namespace
