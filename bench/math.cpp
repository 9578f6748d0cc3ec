// Functions of one image, and noise.
#include <cmath>
#include <random>

#include "per_pixel.h"

namespace {

// Beside the standard library's function, called for each element.
void elementary(const char* name, kuvStatus (*function)(const float*, int32_t, float*, int32_t, kuviSize),
                float (*standard)(float)) {
  benchmark::RegisterBenchmark(name, [=](benchmark::State& state) {
    const int rows = 8;
    const Buffer<float> src(width, rows), dst(width, rows);
    // Maps 0 to 0.1 and 1 to 0.9, so a source that is not negative never hands the logarithm a
    // zero. The pixels can be written although the Buffer is const, since that does not reach
    // through its pointer.
    for (int i = 0; i < width * rows; ++i) src.pixels[i] = src.pixels[i] * 0.8f + 0.1f;
    compare(state, [&] { function(src.pixels, src.step, dst.pixels, dst.step, {width, rows}); }, [&] {
      for (int i = 0; i < width * rows; ++i) dst.pixels[i] = standard(src.pixels[i]);
    });
    state.SetItemsProcessed(state.iterations() * width * rows);
  });
}

// Beside the generators of the standard library, drawing as many numbers.
template <class T, class Distribution>
void noise(const char* name, kuvStatus (*function)(T*, int32_t, kuviSize, T, T, uint32_t*), Distribution distribution) {
  // Drawing a number changes the distribution, so the lambda that owns a copy of it must be
  // mutable.
  benchmark::RegisterBenchmark(name, [=](benchmark::State& state) mutable {
    const int rows = 64;
    const Buffer<T> image(width, rows);
    uint32_t seed = 1;
    // Seeded by default, so each run of the benchmark draws the same sequence.
    std::minstd_rand generator;
    // The 0 and 10 have to match the distribution that the table passes, or the two sides would
    // draw different noise.
    compare(state, [&] { function(image.pixels, image.step, {width, rows}, 0, 10, &seed); }, [&] {
      // Adds in place, as the call does, so every pass starts from the sums of the one before.
      for (int i = 0; i < width * rows; ++i) image.pixels[i] += static_cast<T>(distribution(generator));
    });
    state.SetItemsProcessed(state.iterations() * width * rows);
  });
}

const bool table = [] {
  onImages("kuviAbs_16s_C1R", fromImage(kuviAbs_16s_C1R, 1, 1));
  onImages("kuviAbs_32f_C1R", fromImage(kuviAbs_32f_C1R, 1, 1));
  onImages("kuviSqr_32f_C1R", fromImage(kuviSqr_32f_C1R, 1, 1));
  // The number after the two channel counts reaches the function behind the region's size.
  onImages("kuviSqr_8u_C1RSfs", fromImage(kuviSqr_8u_C1RSfs, 1, 1, 8));
  onImages("kuviSqr_16u_C1RSfs", fromImage(kuviSqr_16u_C1RSfs, 1, 1, 16));
  onImages("kuviSqrt_32f_C1R", fromImage(kuviSqrt_32f_C1R, 1, 1));
  onImages("kuviSqrt_8u_C1RSfs", fromImage(kuviSqrt_8u_C1RSfs, 1, 1, -4));
  onImages("kuviSqrt_16u_C1RSfs", fromImage(kuviSqrt_16u_C1RSfs, 1, 1, 0));
  onImages("kuviSqrt_16u_C1RSfs factor -8", fromImage(kuviSqrt_16u_C1RSfs, 1, 1, -8));
  // The parameter's type, a function from float to float, picks the right overload of std::exp.
  elementary("kuviExp_32f_C1R", kuviExp_32f_C1R, std::exp);
  elementary("kuviLn_32f_C1R", kuviLn_32f_C1R, std::log);
  onImages("kuviExp_8u_C1RSfs", fromImage(kuviExp_8u_C1RSfs, 1, 1, 0));
  onImages("kuviExp_16s_C1RSfs", fromImage(kuviExp_16s_C1RSfs, 1, 1, 0));
  onImages("kuviLn_8u_C1RSfs", fromImage(kuviLn_8u_C1RSfs, 1, 1, -5));
  onImages("kuviLn_16s_C1RSfs", fromImage(kuviLn_16s_C1RSfs, 1, 1, -11));
  // The standard does not define this distribution for byte types, hence int. It includes both 0
  // and 10, while the real one below excludes its upper end.
  noise("kuviAddRandUniform_8u_C1IR", kuviAddRandUniform_8u_C1IR, std::uniform_int_distribution<int>(0, 10));
  noise("kuviAddRandUniform_32f_C1IR", kuviAddRandUniform_32f_C1IR, std::uniform_real_distribution<float>(0, 10));
  noise("kuviAddRandGauss_8u_C1IR", kuviAddRandGauss_8u_C1IR, std::normal_distribution<float>(0, 10));
  return true;
}();

}  // namespace
