// Exponents and logarithms of images.
#include <cmath>

#include "yardstick.h"

namespace {

// Beside the standard library's function, called for each element.
void elementary(const char* name, kuvStatus (*function)(const float*, int32_t, float*, int32_t, kuviSize),
                float (*standard)(float)) {
  benchmark::RegisterBenchmark(name, [=](benchmark::State& state) {
    const int rows = 8;
    const Buffer<float> src(width, rows), dst(width, rows);
    for (int i = 0; i < width * rows; ++i) src.pixels[i] = src.pixels[i] * 0.8f + 0.1f;
    compare(state, [&] { function(src.pixels, src.step, dst.pixels, dst.step, {width, rows}); }, [&] {
      for (int i = 0; i < width * rows; ++i) dst.pixels[i] = standard(src.pixels[i]);
    });
    state.SetItemsProcessed(state.iterations() * width * rows);
  });
}

template <class T>
auto integers(kuvStatus (*function)(const T*, int32_t, T*, int32_t, kuviSize, int32_t), int scaleFactor) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<T> src(width, rows), dst(width, rows);
    compareWithCopy(state, int64_t(dst.step) * rows * 2,
                    [&] { function(src.pixels, src.step, dst.pixels, dst.step, {width, rows}, scaleFactor); });
  };
}

const bool table = [] {
  elementary("kuviExp_32f_C1R", kuviExp_32f_C1R, std::exp);
  elementary("kuviLn_32f_C1R", kuviLn_32f_C1R, std::log);
  onImages("kuviExp_8u_C1RSfs", integers(kuviExp_8u_C1RSfs, 0));
  onImages("kuviExp_16s_C1RSfs", integers(kuviExp_16s_C1RSfs, 0));
  onImages("kuviLn_8u_C1RSfs", integers(kuviLn_8u_C1RSfs, -5));
  onImages("kuviLn_16s_C1RSfs", integers(kuviLn_16s_C1RSfs, -11));
  return true;
}();

}  // namespace
