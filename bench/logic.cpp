// Bitwise logic and shifts.
#include "per_pixel.h"

namespace {

// `between` is what a call takes between its source and its destination.
template <class T, class Function, class... Between>
auto oneImage(Function function, int channels, Between... between) {
  // T has to be named by the caller, since nothing in the plain Function type lets it be deduced.
  return [=](benchmark::State& state, int rows) {
    const Buffer<T> src(width, rows, channels), dst(width, rows, channels);
    // Source and destination have the same shape, so twice the destination's bytes covers both.
    compareWithCopy(state, int64_t(dst.step) * rows * 2,
                    [&] { function(src.pixels, src.step, between..., dst.pixels, dst.step, {width, rows}); });
  };
}

// These arrays decay to pointers when passed to oneImage, and the lambda keeps just the pointer.
// They need static storage because the lambda runs after the table is built.
constexpr uint8_t bytes[] = {1, 2, 3};
constexpr uint32_t counts[] = {1, 2, 3, 4};

const bool table = [] {
  onImages("kuviAnd_8u_C1R", fromTwoImages(kuviAnd_8u_C1R, 1));
  onImages("kuviAnd_8u_AC4R", fromTwoImages(kuviAnd_8u_AC4R, 4));
  onImages("kuviXorC_8u_C3R", oneImage<uint8_t>(kuviXorC_8u_C3R, 3, bytes));
  onImages("kuviNot_8u_C1R", oneImage<uint8_t>(kuviNot_8u_C1R, 1));
  // The 3 travels as an int and converts to the parameter's own type at the call.
  onImages("kuviRShiftC_8u_C1R", oneImage<uint8_t>(kuviRShiftC_8u_C1R, 1, 3));
  onImages("kuviRShiftC_16u_C1R", oneImage<uint16_t>(kuviRShiftC_16u_C1R, 1, 3));
  onImages("kuviLShiftC_16u_C3R", oneImage<uint16_t>(kuviLShiftC_16u_C3R, 3, counts));
  onImages("kuviLShiftC_16u_C4R", oneImage<uint16_t>(kuviLShiftC_16u_C4R, 4, counts));
  onImages("kuviComplement_16s_C1R", oneImage<int16_t>(kuviComplement_16s_C1R, 1));
  return true;
}();

}  // namespace
