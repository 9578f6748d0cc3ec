// Transforms. Fourier and cosine transforms stand beside FFTW in single precision where it is installed (it is loaded
// when the benchmark runs, and uses wider vectors); elsewhere, and for windows and wavelets, beside a copy.
#include <bit>
#include <functional>

#include "yardstick.h"

#if __has_include(<fftw3.h>) && __has_include(<dlfcn.h>)
#include <dlfcn.h>
#include <fftw3.h>
#define WITH_FFTW
#endif

namespace {

enum class Kind { complex, forwardReal, inverseReal, cosine };

// The same transform of the other library, planned by measurement; nothing if there is none.
std::function<void()> otherTransform([[maybe_unused]] Kind kind, [[maybe_unused]] kuviSize size,
                                     [[maybe_unused]] float* src, [[maybe_unused]] float* dst) {
#ifdef WITH_FFTW
  static void* const library = dlopen("libfftw3f.so.3", RTLD_NOW);
  if (!library) return {};
#define FFTW(NAME) reinterpret_cast<decltype(&fftwf_##NAME)>(dlsym(library, "fftwf_" #NAME))
  auto *const from = reinterpret_cast<fftwf_complex*>(src), *const to = reinterpret_cast<fftwf_complex*>(dst);
  const int w = size.width, h = size.height;
  const fftwf_plan plan = kind == Kind::complex       ? FFTW(plan_dft_2d)(h, w, from, to, FFTW_FORWARD, FFTW_MEASURE)
                          : kind == Kind::forwardReal ? FFTW(plan_dft_r2c_2d)(h, w, src, to, FFTW_MEASURE)
                          : kind == Kind::inverseReal
                              ? FFTW(plan_dft_c2r_2d)(h, w, from, dst, FFTW_MEASURE)
                              : FFTW(plan_r2r_2d)(h, w, src, dst, FFTW_REDFT10, FFTW_REDFT10, FFTW_MEASURE);
  return [plan, execute = FFTW(execute)] { execute(plan); };
#undef FFTW
#else
  return {};
#endif
}

template <class Work>
void compareWithOther(benchmark::State& state, Kind kind, kuviSize size, Work work) {
  const Buffer<float> src(size.width + 2, size.height, 2), dst(size.width + 2, size.height, 2);
  if (const auto other = otherTransform(kind, size, src.pixels, dst.pixels)) return compare(state, work, other);
  state.SetLabel("beside a copy");
  compareWithCopy(state, int64_t{kind == Kind::complex ? 16 : 8} * size.width * size.height, work);
}

// A specification and its work buffer.
struct Blocks {
  std::vector<uint8_t> spec, init, buffer;

  template <class Query>
  explicit Blocks(Query query) {
    int32_t specSize = 0, initSize = 0, bufferSize = 0;
    query(&specSize, &initSize, &bufferSize);
    spec.resize(specSize);
    init.resize(initSize);
    buffer.resize(bufferSize);
  }
  template <class Spec>
  Spec* as() {
    return reinterpret_cast<Spec*>(spec.data());
  }
};

// One DFT with its images. Powers of two run as they do in the FFT.
template <class T>
struct Dft {
  using Run = kuvStatus (*)(const T*, int32_t, T*, int32_t, const DFT2DSpec*, uint8_t*);
  static constexpr bool real = std::is_same_v<T, float>;
  Run run;
  Buffer<float> src, dst;
  Blocks blocks;

  Dft(Run r, kuviSize size, int floats)
      : run(r), src(size.width, size.height, floats), dst(size.width, size.height, floats), blocks([=](auto... sizes) {
          (real ? kuviDFTGetSize_R_32f : kuviDFTGetSize_C_32fc)(size, kuvFFTScaleNone, kuvHintNone, sizes...);
        }) {
    (real ? kuviDFTInit_R_32f : kuviDFTInit_C_32fc)(size, kuvFFTScaleNone, kuvHintNone, blocks.as<DFT2DSpec>(),
                                                    blocks.init.data());
  }
  void operator()() {
    run(reinterpret_cast<T*>(src.pixels), src.step, reinterpret_cast<T*>(dst.pixels), dst.step, blocks.as<DFT2DSpec>(),
        blocks.buffer.data());
  }
};

template <class Work>
void onSizes(const char* name, std::initializer_list<kuviSize> sizes, Work work) {
  for (kuviSize size : sizes)
    benchmark::RegisterBenchmark(name, [=](benchmark::State& state) { work(state, size); })
        ->ArgNames({"side", "height"})
        ->Args({size.width, size.height});
}

template <class T>
auto fourier(Kind kind, typename Dft<T>::Run run) {
  return [=](benchmark::State& state, kuviSize size) {
    Dft<T> dft(run, size, kind == Kind::complex ? 2 : 1);
    compareWithOther(state, kind, size, std::ref(dft));
  };
}

// Beside as many transforms of one channel.
auto fourierOfChannels(Dft<float>::Run run, int channels) {
  return [=](benchmark::State& state, kuviSize size) {
    Dft<float> all(run, size, channels), one(kuviDFTFwd_RToPack_32f_C1R, size, 1);
    compare(state, std::ref(all), [&] {
      for (int c = 0; c < channels; ++c) one();
    });
  };
}

// Beside the next power of two.
void fourierOfPrimes(benchmark::State& state, kuviSize size) {
  const int side = static_cast<int>(std::bit_ceil(static_cast<unsigned>(size.width)));
  Dft<kuv32fc> prime(kuviDFTFwd_CToC_32fc_C1R, size, 2), power(kuviDFTFwd_CToC_32fc_C1R, {side, side}, 2);
  compare(state, std::ref(prime), std::ref(power));
}

const bool table = [] {
  const std::initializer_list<kuviSize> images = {{64, 64},     {256, 256}, {512, 512},  {1024, 1024},
                                                  {2048, 2048}, {640, 480}, {1920, 1080}};
  onSizes("Fourier/complex", images, fourier<kuv32fc>(Kind::complex, kuviDFTFwd_CToC_32fc_C1R));
  onSizes("Fourier/RToPack", images, fourier<float>(Kind::forwardReal, kuviDFTFwd_RToPack_32f_C1R));
  onSizes("Fourier/PackToR", images, fourier<float>(Kind::inverseReal, kuviDFTInv_PackToR_32f_C1R));
  onSizes("Fourier/line", {{1 << 10, 1}, {1 << 14, 1}, {1 << 17, 1}, {1 << 20, 1}},
          fourier<kuv32fc>(Kind::complex, kuviDFTFwd_CToC_32fc_C1R));
  onSizes("Fourier/prime beside power of two", {{251, 251}, {1009, 1009}}, fourierOfPrimes);
  onSizes("Fourier/C3 beside C1", {{256, 256}, {1024, 1024}}, fourierOfChannels(kuviDFTFwd_RToPack_32f_C3R, 3));
  onSizes("Fourier/C4 beside C1", {{256, 256}, {1024, 1024}}, fourierOfChannels(kuviDFTFwd_RToPack_32f_C4R, 4));
  return true;
}();

}  // namespace
