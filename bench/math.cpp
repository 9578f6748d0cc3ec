// Functions of one image, and noise.
#include <random>

#include "yardstick.h"

namespace {

template <class T, class... Scale>
auto oneImage(kuvStatus (*function)(const T*, int32_t, T*, int32_t, kuviSize, Scale...), Scale... scale) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<T> src(width, rows), dst(width, rows);
    compareWithCopy(state, int64_t(dst.step) * rows * 2,
                    [&] { function(src.pixels, src.step, dst.pixels, dst.step, {width, rows}, scale...); });
  };
}

// Beside the generators of the standard library, drawing as many numbers.
template <class T, class Distribution>
void noise(const char* name, kuvStatus (*function)(T*, int32_t, kuviSize, T, T, uint32_t*), Distribution distribution) {
  benchmark::RegisterBenchmark(name, [=](benchmark::State& state) mutable {
    const int rows = 64;
    const Buffer<T> image(width, rows);
    uint32_t seed = 1;
    std::minstd_rand generator;
    compare(state, [&] { function(image.pixels, image.step, {width, rows}, 0, 10, &seed); }, [&] {
      for (int i = 0; i < width * rows; ++i) image.pixels[i] += static_cast<T>(distribution(generator));
    });
    state.SetItemsProcessed(state.iterations() * width * rows);
  });
}

const bool table = [] {
  onImages("kuviAbs_16s_C1R", oneImage(kuviAbs_16s_C1R));
  onImages("kuviAbs_32f_C1R", oneImage(kuviAbs_32f_C1R));
  onImages("kuviSqr_32f_C1R", oneImage(kuviSqr_32f_C1R));
  onImages("kuviSqr_8u_C1RSfs", oneImage(kuviSqr_8u_C1RSfs, 8));
  onImages("kuviSqr_16u_C1RSfs", oneImage(kuviSqr_16u_C1RSfs, 16));
  onImages("kuviSqrt_32f_C1R", oneImage(kuviSqrt_32f_C1R));
  onImages("kuviSqrt_8u_C1RSfs", oneImage(kuviSqrt_8u_C1RSfs, -4));
  onImages("kuviSqrt_16u_C1RSfs", oneImage(kuviSqrt_16u_C1RSfs, 0));
  onImages("kuviSqrt_16u_C1RSfs factor -8", oneImage(kuviSqrt_16u_C1RSfs, -8));
  noise("kuviAddRandUniform_8u_C1IR", kuviAddRandUniform_8u_C1IR, std::uniform_int_distribution<int>(0, 10));
  noise("kuviAddRandUniform_32f_C1IR", kuviAddRandUniform_32f_C1IR, std::uniform_real_distribution<float>(0, 10));
  noise("kuviAddRandGauss_8u_C1IR", kuviAddRandGauss_8u_C1IR, std::normal_distribution<float>(0, 10));
  return true;
}();

}  // namespace
