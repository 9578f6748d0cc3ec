// Exponents and logarithms of images.
#include <cmath>

#include "per_pixel.h"

namespace {

// Beside the standard library's function, called for each element.
void elementary(const char* name, kuvStatus (*function)(const float*, int32_t, float*, int32_t, kuviSize),
                float (*standard)(float)) {
  benchmark::RegisterBenchmark(name, [=](benchmark::State& state) {
    const int rows = 8;
    const Buffer<float> src(width, rows), dst(width, rows);
    // Values from 0 to 1 move to 0.1 to 0.9, which keeps the logarithm away from zero, where it is
    // infinite.
    for (int i = 0; i < width * rows; ++i) src.pixels[i] = src.pixels[i] * 0.8f + 0.1f;
    compare(state, [&] { function(src.pixels, src.step, dst.pixels, dst.step, {width, rows}); }, [&] {
      // One flat loop over all rows, which relies on rows without padding.
      for (int i = 0; i < width * rows; ++i) dst.pixels[i] = standard(src.pixels[i]);
    });
    state.SetItemsProcessed(state.iterations() * width * rows);
  });
}

const bool table = [] {
  // std::exp is overloaded; the parameter's type, a function from float to float, picks the
  // version for floats.
  elementary("kuviExp_32f_C1R", kuviExp_32f_C1R, std::exp);
  elementary("kuviLn_32f_C1R", kuviLn_32f_C1R, std::log);
  onImages("kuviExp_8u_C1RSfs", fromImage(kuviExp_8u_C1RSfs, 1, 1, 0));
  onImages("kuviExp_16s_C1RSfs", fromImage(kuviExp_16s_C1RSfs, 1, 1, 0));
  onImages("kuviLn_8u_C1RSfs", fromImage(kuviLn_8u_C1RSfs, 1, 1, -5));
  onImages("kuviLn_16s_C1RSfs", fromImage(kuviLn_16s_C1RSfs, 1, 1, -11));
  return true;
}();

}  // namespace
