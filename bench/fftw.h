// Transforms beside those of FFTW in single precision where it is installed (it is loaded when the benchmark runs, and
// uses wider vectors); elsewhere beside a copy.
#pragma once

#include <functional>

#include "yardstick.h"

#if __has_include(<fftw3.h>) && __has_include(<dlfcn.h>)
#include <dlfcn.h>
#include <fftw3.h>
#define WITH_FFTW
#endif

// Runs a piece of work beside the FFTW transform of the same kind and size, or beside a copy if
// there is none. compareWithFftw allocates images, asks fftwTransform for a callable and tests
// whether it is empty. onSizes registers one benchmark for each size.
enum class Kind { complex, forwardReal, inverseReal, cosine };

// Planned by measurement; nothing where FFTW is missing.
inline std::function<void()> fftwTransform([[maybe_unused]] Kind kind, [[maybe_unused]] kuviSize size,
                                           [[maybe_unused]] float* src, [[maybe_unused]] float* dst) {
#ifdef WITH_FFTW
  // Loaded once; if that fails, later calls return an empty function as well.
  static void* const library = dlopen("libfftw3f.so.3", RTLD_NOW);
  if (!library) return {};
// The header supplies the function's type and dlsym its address, so the program needs no link to
// the library.
#define FFTW(NAME) reinterpret_cast<decltype(&fftwf_##NAME)>(dlsym(library, "fftwf_" #NAME))
  auto *const from = reinterpret_cast<fftwf_complex*>(src), *const to = reinterpret_cast<fftwf_complex*>(dst);
  const int w = size.width, h = size.height;
  // FFTW takes the slowest dimension first, hence h before w. Measuring overwrites both arrays, so
  // they must hold nothing of value yet.
  const fftwf_plan plan = kind == Kind::complex       ? FFTW(plan_dft_2d)(h, w, from, to, FFTW_FORWARD, FFTW_MEASURE)
                          : kind == Kind::forwardReal ? FFTW(plan_dft_r2c_2d)(h, w, src, to, FFTW_MEASURE)
                          : kind == Kind::inverseReal
                              ? FFTW(plan_dft_c2r_2d)(h, w, from, dst, FFTW_MEASURE)
                              : FFTW(plan_r2r_2d)(h, w, src, dst, FFTW_REDFT10, FFTW_REDFT10, FFTW_MEASURE);
  // The plan is tied to the two arrays, which must outlive this callable.
  return [plan, execute = FFTW(execute)] { execute(plan); };
#undef FFTW
#else
  return {};
#endif
}

template <class Work>
void compareWithFftw(benchmark::State& state, Kind kind, kuviSize size, Work work) {
  // A row of 2 * (width + 2) floats holds width complex values, or the width / 2 + 1 complex
  // values of a real transform.
  const Buffer<float> src(size.width + 2, size.height, 2), dst(size.width + 2, size.height, 2);
  if (const auto other = fftwTransform(kind, size, src.pixels, dst.pixels)) return compare(state, work, other);
  state.SetLabel("beside a copy");
  // Bytes read plus bytes written for each pixel: 8 + 8 for complex values, 4 + 4 for real ones.
  compareWithCopy(state, int64_t{kind == Kind::complex ? 16 : 8} * size.width * size.height, work);
}

// `work(state, size)` is called with each size.
template <class Work>
void onSizes(const char* name, std::initializer_list<kuviSize> sizes, Work work) {
  // The lambda keeps its own copy of size. The arguments only label the run, as work gets size
  // itself.
  for (kuviSize size : sizes)
    benchmark::RegisterBenchmark(name, [=](benchmark::State& state) { work(state, size); })
        ->ArgNames({"side", "height"})
        ->Args({size.width, size.height});
}
