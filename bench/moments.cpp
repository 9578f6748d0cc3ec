// Moments beside a read of the same bytes.
#include "yardstick.h"

namespace {

// Times the moments of an image beside a read of the same bytes, with moments() returning the
// lambda that onImages runs for a number of rows.
template <class T>
auto moments(kuvStatus (*function)(const T*, int32_t, kuviSize, MomentState*), int channels) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<T> image(width, rows, channels);
    uint8_t memory[400];
    MomentState* moments = reinterpret_cast<MomentState*>(memory);
    // The state lives in the array above and is initialized once, before the timing, so the
    // repeated calls all use the same one.
    kuviMomentInit_64f(moments, kuvHintNone);
    compareWithRead(state, int64_t(image.step) * rows,
                    [&] { function(image.pixels, image.step, {width, rows}, moments); });
    state.SetItemsProcessed(state.iterations() * width * rows);
  };
}

const bool table = [] {
  onImages("kuviMoments64f_8u_C1R", moments(kuviMoments64f_8u_C1R, 1));
  onImages("kuviMoments64f_8u_C3R", moments(kuviMoments64f_8u_C3R, 3));
  onImages("kuviMoments64f_16u_C1R", moments(kuviMoments64f_16u_C1R, 1));
  onImages("kuviMoments64f_32f_C1R", moments(kuviMoments64f_32f_C1R, 1));
  return true;
}();

}  // namespace
