// Arithmetic on images.
#include "per_pixel.h"

namespace {

// `Value` is the constant, or a pointer to one for each channel.
template <class T, class Value, class... Scale>
auto withConstant(kuvStatus (*function)(const T*, int32_t, Value, T*, int32_t, kuviSize, Scale...), int channels,
                  Scale... scale) {
  // The factors are captured by value, because the body runs after withConstant has returned.
  // Scale is deduced both from the function's type and from the trailing arguments, so the two
  // must agree exactly; for functions without a factor it is empty.
  return [=](benchmark::State& state, int rows) {
    // Four entries serve one to four channels. The array is static because value may point into
    // it.
    static const T constants[] = {3, 5, 7, 9};
    Value value;
    // The choice has to be made at compile time: with a plain if, the branch for the other kind of
    // Value would not compile. A C3 form gets a pointer to 3, 5, 7, 9, a C1 form just the 3.
    if constexpr (std::is_pointer_v<Value>) value = constants;
    else value = constants[0];
    const Buffer<T> src(width, rows, channels), dst(width, rows, channels);
    // Source and destination share element type and channels, so the copy to compare with moves
    // twice the bytes of the destination.
    compareWithCopy(state, int64_t(dst.step) * rows * 2,
                    [&] { function(src.pixels, src.step, value, dst.pixels, dst.step, {width, rows}, scale...); });
  };
}

// The channel count given here sizes the images and has to match the C1, C3 or C4 in the
// function's name, as nothing checks it; AC4 forms take 4. Float forms and the MulScale forms pass
// no factor.
const bool table = [] {
  onImages("kuviAdd_8u_C1RSfs factor 0", fromTwoImages(kuviAdd_8u_C1RSfs, 1, 0));
  onImages("kuviAdd_8u_C1RSfs factor 1", fromTwoImages(kuviAdd_8u_C1RSfs, 1, 1));
  onImages("kuviAdd_8u_AC4RSfs factor 0", fromTwoImages(kuviAdd_8u_AC4RSfs, 4, 0));
  onImages("kuviAdd_16s_C1RSfs factor 0", fromTwoImages(kuviAdd_16s_C1RSfs, 1, 0));
  onImages("kuviAdd_16s_C1RSfs factor 1", fromTwoImages(kuviAdd_16s_C1RSfs, 1, 1));
  onImages("kuviAdd_32f_C1R", fromTwoImages(kuviAdd_32f_C1R, 1));
  onImages("kuviAdd_16u_C1RSfs factor 1", fromTwoImages(kuviAdd_16u_C1RSfs, 1, 1));
  onImages("kuviAdd_16s_C1RSfs factor 2", fromTwoImages(kuviAdd_16s_C1RSfs, 1, 2));
  onImages("kuviSub_16s_C1RSfs factor -1", fromTwoImages(kuviSub_16s_C1RSfs, 1, -1));
  onImages("kuviAddC_8u_C1RSfs factor 0", withConstant(kuviAddC_8u_C1RSfs, 1, 0));
  onImages("kuviAddC_8u_C3RSfs factor 0", withConstant(kuviAddC_8u_C3RSfs, 3, 0));
  onImages("kuviAddC_8u_C3RSfs factor 1", withConstant(kuviAddC_8u_C3RSfs, 3, 1));
  onImages("kuviAddC_16s_AC4RSfs factor 0", withConstant(kuviAddC_16s_AC4RSfs, 4, 0));
  onImages("kuviSubC_16u_C1RSfs factor 1", withConstant(kuviSubC_16u_C1RSfs, 1, 1));
  onImages("kuviAddC_32f_C3R", withConstant(kuviAddC_32f_C3R, 3));
  onImages("kuviMul_8u_C1RSfs factor 0", fromTwoImages(kuviMul_8u_C1RSfs, 1, 0));
  onImages("kuviMul_8u_C1RSfs factor 8", fromTwoImages(kuviMul_8u_C1RSfs, 1, 8));
  onImages("kuviMul_16s_C1RSfs factor 0", fromTwoImages(kuviMul_16s_C1RSfs, 1, 0));
  onImages("kuviMul_16s_C1RSfs factor 8", fromTwoImages(kuviMul_16s_C1RSfs, 1, 8));
  onImages("kuviMul_16u_C1RSfs factor 0", fromTwoImages(kuviMul_16u_C1RSfs, 1, 0));
  onImages("kuviMul_16u_C1RSfs factor 16", fromTwoImages(kuviMul_16u_C1RSfs, 1, 16));
  onImages("kuviMul_32f_AC4R", fromTwoImages(kuviMul_32f_AC4R, 4));
  onImages("kuviMulC_8u_C3RSfs factor 8", withConstant(kuviMulC_8u_C3RSfs, 3, 8));
  onImages("kuviMulC_16u_C1RSfs factor 16", withConstant(kuviMulC_16u_C1RSfs, 1, 16));
  onImages("kuviMulC_32f_C1R", withConstant(kuviMulC_32f_C1R, 1));
  onImages("kuviMulScale_8u_C1R", fromTwoImages(kuviMulScale_8u_C1R, 1));
  onImages("kuviMulCScale_16u_C4R", withConstant(kuviMulCScale_16u_C4R, 4));
  return true;
}();

}  // namespace
