// Functions of one image, and noise.
#include <random>

#include "per_pixel.h"

namespace {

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
  onImages("kuviAbs_16s_C1R", fromImage(kuviAbs_16s_C1R, 1, 1));
  onImages("kuviAbs_32f_C1R", fromImage(kuviAbs_32f_C1R, 1, 1));
  onImages("kuviSqr_32f_C1R", fromImage(kuviSqr_32f_C1R, 1, 1));
  onImages("kuviSqr_8u_C1RSfs", fromImage(kuviSqr_8u_C1RSfs, 1, 1, 8));
  onImages("kuviSqr_16u_C1RSfs", fromImage(kuviSqr_16u_C1RSfs, 1, 1, 16));
  onImages("kuviSqrt_32f_C1R", fromImage(kuviSqrt_32f_C1R, 1, 1));
  onImages("kuviSqrt_8u_C1RSfs", fromImage(kuviSqrt_8u_C1RSfs, 1, 1, -4));
  onImages("kuviSqrt_16u_C1RSfs", fromImage(kuviSqrt_16u_C1RSfs, 1, 1, 0));
  onImages("kuviSqrt_16u_C1RSfs factor -8", fromImage(kuviSqrt_16u_C1RSfs, 1, 1, -8));
  noise("kuviAddRandUniform_8u_C1IR", kuviAddRandUniform_8u_C1IR, std::uniform_int_distribution<int>(0, 10));
  noise("kuviAddRandUniform_32f_C1IR", kuviAddRandUniform_32f_C1IR, std::uniform_real_distribution<float>(0, 10));
  noise("kuviAddRandGauss_8u_C1IR", kuviAddRandGauss_8u_C1IR, std::normal_distribution<float>(0, 10));
  return true;
}();

}  // namespace
