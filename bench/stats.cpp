// Statistics of images.
#include "yardstick.h"

namespace {

template <class T, class... Hint>
auto onImage(kuvStatus (*function)(const T*, int32_t, kuviSize, double*, Hint...), int channels, Hint... hint) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<T> image(width, rows, channels);
    double results[4];
    compareWithRead(state, int64_t(image.step) * rows, [&] {
      function(image.pixels, image.step, {width, rows}, results, hint...);
    });
  };
}

const bool table = [] {
  onImages("kuviSum_8u_C1R", onImage(kuviSum_8u_C1R, 1));
  onImages("kuviSum_8u_C3R", onImage(kuviSum_8u_C3R, 3));
  onImages("kuviSum_8u_C4R", onImage(kuviSum_8u_C4R, 4));
  onImages("kuviSum_16u_C1R", onImage(kuviSum_16u_C1R, 1));
  onImages("kuviSum_16s_C3R", onImage(kuviSum_16s_C3R, 3));
  onImages("kuviSum_32f_C1R fast", onImage(kuviSum_32f_C1R, 1, AccuracyHint(kuvHintFast)));
  onImages("kuviSum_32f_C1R accurate", onImage(kuviSum_32f_C1R, 1, AccuracyHint(kuvHintAccurate)));
  onImages("kuviSum_32f_C3R fast", onImage(kuviSum_32f_C3R, 3, AccuracyHint(kuvHintFast)));
  onImages("kuviSum_32f_C3R accurate", onImage(kuviSum_32f_C3R, 3, AccuracyHint(kuvHintAccurate)));
  return true;
}();

}  // namespace
