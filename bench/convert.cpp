// Conversions between element types.
#include "yardstick.h"

namespace {

template <class S, class T, class... More>
auto convert(kuvStatus (*function)(const S*, int32_t, T*, int32_t, kuviSize, More...), int channels, More... more) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<S> src(width, rows, channels);
    const Buffer<T> dst(width, rows, channels);
    compareWithCopy(state, int64_t(src.step + dst.step) * rows,
                    [&] { function(src.pixels, src.step, dst.pixels, dst.step, {width, rows}, more...); });
  };
}

template <class S, class T>
auto scale(kuvStatus (*function)(const S*, int32_t, double, double, T*, int32_t, kuviSize, AccuracyHint), int hint) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<S> src(width, rows);
    const Buffer<T> dst(width, rows);
    compareWithCopy(state, int64_t(src.step + dst.step) * rows,
                    [&] { function(src.pixels, src.step, 0.7, 3, dst.pixels, dst.step, {width, rows}, hint); });
  };
}

const bool table = [] {
  onImages("kuviConvert_8u32f_C1R", convert(kuviConvert_8u32f_C1R, 1));
  onImages("kuviConvert_8u32f_AC4R", convert(kuviConvert_8u32f_AC4R, 4));
  onImages("kuviConvert_8u16u_C1R", convert(kuviConvert_8u16u_C1R, 1));
  onImages("kuviConvert_16u32f_C1R", convert(kuviConvert_16u32f_C1R, 1));
  onImages("kuviConvert_16s8u_C1R", convert(kuviConvert_16s8u_C1R, 1));
  onImages("kuviConvert_16u8u_C1R", convert(kuviConvert_16u8u_C1R, 1));
  onImages("kuviConvert_32s8u_C1R", convert(kuviConvert_32s8u_C1R, 1));
  onImages("kuviConvert_32f8u_C1R halves to even", convert(kuviConvert_32f8u_C1R, 1, kuviRoundMode{1}));
  onImages("kuviConvert_32f8u_C1R halves away from zero", convert(kuviConvert_32f8u_C1R, 1, kuviRoundMode{2}));
  onImages("kuviConvert_32f16s_C1R halves to even", convert(kuviConvert_32f16s_C1R, 1, kuviRoundMode{1}));
  onImages("kuviConvert_16u8s_C1RSfs factor 1", convert(kuviConvert_16u8s_C1RSfs, 1, kuviRoundMode{1}, 1));
  onImages("kuviConvert_32s16s_C1RSfs factor 1", convert(kuviConvert_32s16s_C1RSfs, 1, kuviRoundMode{1}, 1));
  onImages("kuviConvert_32f8u_C1RSfs factor 1", convert(kuviConvert_32f8u_C1RSfs, 1, kuviRoundMode{1}, 1));
  onImages("kuviConvert_64f8u_C1RSfs factor 1", convert(kuviConvert_64f8u_C1RSfs, 1, kuviRoundMode{1}, 1));
  onImages("kuviScale_8u16u_C1R", convert(kuviScale_8u16u_C1R, 1));
  onImages("kuviScale_16u8u_C1R", convert(kuviScale_16u8u_C1R, 1, AccuracyHint{0}));
  onImages("kuviScale_16u8u_C1R accurate", convert(kuviScale_16u8u_C1R, 1, AccuracyHint{2}));
  onImages("kuviScale_32f8u_C1R", convert(kuviScale_32f8u_C1R, 1, 0.0f, 100.0f));
  onImages("kuviScaleC_8u_C1R", scale(kuviScaleC_8u_C1R, 0));
  onImages("kuviScaleC_8u_C1R accurate", scale(kuviScaleC_8u_C1R, 2));
  onImages("kuviScaleC_8u32f_C1R", scale(kuviScaleC_8u32f_C1R, 0));
  onImages("kuviScaleC_16s_C1R", scale(kuviScaleC_16s_C1R, 0));
  onImages("kuviScaleC_32f8u_C1R", scale(kuviScaleC_32f8u_C1R, 0));
  return true;
}();

}  // namespace
