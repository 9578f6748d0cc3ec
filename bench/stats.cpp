// Statistics of images.
#include "per_pixel.h"

namespace {

// Registers sums and norms of one image, and norms of the difference between two, during static
// initialisation. The helper wraps a library function in a closure that allocates an image for the
// requested rows and compares the call with reading the same bytes, since the output is only a few
// doubles. Functions with an accuracy hint go through the same helper, because the hint is an
// optional trailing pack.
template <class T, class... Hint>
auto onImage(kuvStatus (*function)(const T*, int32_t, kuviSize, double*, Hint...), int channels, Hint... hint) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<T> image(width, rows, channels);
    // Room for four channels, the most used below; a function with fewer fills fewer.
    double results[4];
    compareWithRead(state, int64_t(image.step) * rows,
                    [&] { function(image.pixels, image.step, {width, rows}, results, hint...); });
  };
}

const bool table = [] {
  onImages("kuviSum_8u_C1R", onImage(kuviSum_8u_C1R, 1));
  onImages("kuviSum_8u_C3R", onImage(kuviSum_8u_C3R, 3));
  onImages("kuviSum_8u_C4R", onImage(kuviSum_8u_C4R, 4));
  onImages("kuviSum_16u_C1R", onImage(kuviSum_16u_C1R, 1));
  onImages("kuviSum_16s_C3R", onImage(kuviSum_16s_C3R, 3));
  // The pack is deduced both from the function's signature and from this argument, and the two
  // must agree, so the constant is converted to AccuracyHint explicitly.
  onImages("kuviSum_32f_C1R fast", onImage(kuviSum_32f_C1R, 1, AccuracyHint(kuvHintFast)));
  onImages("kuviSum_32f_C1R accurate", onImage(kuviSum_32f_C1R, 1, AccuracyHint(kuvHintAccurate)));
  onImages("kuviSum_32f_C3R fast", onImage(kuviSum_32f_C3R, 3, AccuracyHint(kuvHintFast)));
  onImages("kuviSum_32f_C3R accurate", onImage(kuviSum_32f_C3R, 3, AccuracyHint(kuvHintAccurate)));
  onImages("kuviNorm_Inf_8u_C1R", onImage(kuviNorm_Inf_8u_C1R, 1));
  onImages("kuviNorm_L1_8u_C1R", onImage(kuviNorm_L1_8u_C1R, 1));
  onImages("kuviNorm_L2_8u_C1R", onImage(kuviNorm_L2_8u_C1R, 1));
  onImages("kuviNorm_L2_16u_C1R", onImage(kuviNorm_L2_16u_C1R, 1));
  onImages("kuviNorm_L2_32f_C1R fast", onImage(kuviNorm_L2_32f_C1R, 1, AccuracyHint(kuvHintFast)));
  onImages("kuviNorm_L2_32f_C1R accurate", onImage(kuviNorm_L2_32f_C1R, 1, AccuracyHint(kuvHintAccurate)));
  onImages("kuviNormDiff_L1_8u_C1R", measureTwoImages(kuviNormDiff_L1_8u_C1R, 1));
  onImages("kuviNormDiff_L2_16s_C3R", measureTwoImages(kuviNormDiff_L2_16s_C3R, 3));
  onImages("kuviNormRel_L1_8u_C1R", measureTwoImages(kuviNormRel_L1_8u_C1R, 1));
  onImages("kuviNormRel_L2_8u_C1R", measureTwoImages(kuviNormRel_L2_8u_C1R, 1));
  onImages("kuviNormRel_L2_32f_C1R fast", measureTwoImages(kuviNormRel_L2_32f_C1R, 1, AccuracyHint(kuvHintFast)));
  return true;
}();

}  // namespace
