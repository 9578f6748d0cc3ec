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

// Times Fourier and cosine transforms, windows and wavelets, each beside FFTW, a related transform
// or a copy. Preparation has a fixed order: query the sizes, allocate the blocks, initialise the
// specification, and only then run. Helpers such as fourier and cosine return a function of state
// and size, which onSizes registers once for each size. The kind of transform selects both the
// FFTW plan and, where there is no FFTW, the number of bytes to copy.
enum class Kind { complex, forwardReal, inverseReal, cosine };

// The same transform of the other library, planned by measurement; nothing if there is none.
std::function<void()> otherTransform([[maybe_unused]] Kind kind, [[maybe_unused]] kuviSize size,
                                     [[maybe_unused]] float* src, [[maybe_unused]] float* dst) {
#ifdef WITH_FFTW
  // Static, so the library is opened on the first call only; a failure is remembered as well.
  static void* const library = dlopen("libfftw3f.so.3", RTLD_NOW);
  // An empty std::function tests as false, which sends compareWithOther to the copy.
  if (!library) return {};
// FFTW(execute) looks up "fftwf_execute" and casts it to the type declared in the header. The
// operand of decltype is not evaluated, so nothing needs to be linked.
#define FFTW(NAME) reinterpret_cast<decltype(&fftwf_##NAME)>(dlsym(library, "fftwf_" #NAME))
  auto *const from = reinterpret_cast<fftwf_complex*>(src), *const to = reinterpret_cast<fftwf_complex*>(dst);
  const int w = size.width, h = size.height;
  // FFTW takes the slowest dimension first, hence h before w. Planning with FFTW_MEASURE
  // overwrites both arrays, so their earlier contents are lost.
  const fftwf_plan plan = kind == Kind::complex       ? FFTW(plan_dft_2d)(h, w, from, to, FFTW_FORWARD, FFTW_MEASURE)
                          : kind == Kind::forwardReal ? FFTW(plan_dft_r2c_2d)(h, w, src, to, FFTW_MEASURE)
                          : kind == Kind::inverseReal
                              ? FFTW(plan_dft_c2r_2d)(h, w, from, dst, FFTW_MEASURE)
                              : FFTW(plan_r2r_2d)(h, w, src, dst, FFTW_REDFT10, FFTW_REDFT10, FFTW_MEASURE);
  // The address of execute is looked up now and stored, which keeps dlsym out of the timed call.
  return [plan, execute = FFTW(execute)] { execute(plan); };
#undef FFTW
#else
  return {};
#endif
}

template <class Work>
void compareWithOther(benchmark::State& state, Kind kind, kuviSize size, Work work) {
  // A real transform yields w / 2 + 1 complex values a row, which is w + 2 floats for an even
  // width: 642 for 640. The factor of 2 makes room for complex pixels. These images serve the
  // other library only; work brings its own.
  const Buffer<float> src(size.width + 2, size.height, 2), dst(size.width + 2, size.height, 2);
  if (const auto other = otherTransform(kind, size, src.pixels, dst.pixels)) return compare(state, work, other);
  state.SetLabel("beside a copy");
  // Bytes read plus bytes written for each pixel: 8 + 8 for complex floats, 4 + 4 for real ones.
  compareWithCopy(state, int64_t{kind == Kind::complex ? 16 : 8} * size.width * size.height, work);
}

// A specification and its work buffer.
struct Blocks {
  // init is scratch memory for the initialiser, while spec and buffer are needed by every run.
  std::vector<uint8_t> spec, init, buffer;

  // The query receives pointers to the sizes of spec, init and buffer in that order. A size that
  // it leaves alone stays 0 and gives an empty vector.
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
  // Chooses between the real and the complex family of size query and initialiser.
  static constexpr bool real = std::is_same_v<T, float>;
  Run run;
  Buffer<float> src, dst;
  Blocks blocks;

  // `floats` counts the floats of a pixel: 2 for a complex image, otherwise the number of
  // channels. The query has no argument for channels, so one kind of specification serves C1, C3
  // and C4. Blocks is built in the initialiser list, so its memory exists when the body fills it.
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
  // The work gets the captured size; the two arguments only label the benchmark.
  for (kuviSize size : sizes)
    benchmark::RegisterBenchmark(name, [=](benchmark::State& state) { work(state, size); })
        ->ArgNames({"side", "height"})
        ->Args({size.width, size.height});
}

// T cannot be deduced from a type nested in Dft<T>, so callers have to name it.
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
    // The single-channel transform repeats on one image, so with three channels it touches a third
    // of the memory that the other side does.
    Dft<float> all(run, size, channels), one(kuviDFTFwd_RToPack_32f_C1R, size, 1);
    compare(state, std::ref(all), [&] {
      for (int c = 0; c < channels; ++c) one();
    });
  };
}

// Beside the next power of two.
void fourierOfPrimes(benchmark::State& state, kuviSize size) {
  // 251 becomes 256 and 1009 becomes 1024, while a power of two would stay as it is. Only the
  // width counts, so sizes should be square. std::bit_ceil accepts unsigned types only.
  const int side = static_cast<int>(std::bit_ceil(static_cast<unsigned>(size.width)));
  Dft<kuv32fc> prime(kuviDFTFwd_CToC_32fc_C1R, size, 2), power(kuviDFTFwd_CToC_32fc_C1R, {side, side}, 2);
  compare(state, std::ref(prime), std::ref(power));
}

auto cosine(bool forward) {
  return [=](benchmark::State& state, kuviSize size) {
    const Buffer<float> src(size.width, size.height), dst(size.width, size.height);
    Blocks blocks([=](auto... sizes) { kuviDCTFwdGetSize_32f(size, sizes...); });
    (forward ? kuviDCTFwdInit_32f : kuviDCTInvInit_32f)(blocks.as<DCT2DSpec>(), size, blocks.init.data());
    // There is a single cosine plan, the forward REDFT10, so the inverse is also timed beside a
    // forward transform.
    compareWithOther(state, Kind::cosine, size, [&] {
      (forward ? kuviDCTFwd_32f_C1R : kuviDCTInv_32f_C1R)(src.pixels, src.step, dst.pixels, dst.step,
                                                          blocks.as<DCT2DSpec>(), blocks.buffer.data());
    });
  };
}

template <class T>
void onBlock(const char* name, kuvStatus (*run)(const T*, T*)) {
  benchmark::RegisterBenchmark(name, [=](benchmark::State& state) {
    // The 64 values of a block lie in one run, without a step. FFTW works on floats even where T
    // is a 16-bit integer.
    const Buffer<T> src(64), dst(64);
    compareWithOther(state, Kind::cosine, {8, 8}, [&] { run(src.pixels, dst.pixels); });
  });
}

template <class T>
void onWindow(const char* name, kuvStatus (*run)(const T*, int32_t, T*, int32_t, kuviSize, uint8_t*)) {
  onImages(name, [=](benchmark::State& state, int rows) {
    const Buffer<T> src(width, rows), dst(width, rows);
    int32_t bytes = 0;
    kuviWinHammingGetBufferSize(kuvDataType32f, {width, rows}, &bytes);
    std::vector<uint8_t> buffer(bytes);
    // Source and destination have the same type and shape, so twice the source's bytes covers
    // both.
    compareWithCopy(state, int64_t{2} * rows * src.step,
                    [&] { run(src.pixels, src.step, dst.pixels, dst.step, {width, rows}, buffer.data()); });
  });
}

// The four small images are the quarters of a large one. Both have a margin for the filters' borders.
void onWavelet(const char* name, bool forward, int channels, int taps) {
  onImages(name, [=](benchmark::State& state, int rows) {
    // Room for filters that reach past an edge of the image; the longest here has 8 taps.
    constexpr int margin = 16;
    const Buffer<float> whole(width + 2 * margin, rows + 2 * margin, channels),
        parts(width + 2 * margin, rows + 2 * margin, channels);
    const int step = whole.step;
    const auto at = [&](const Buffer<float>& image, int x, int y) {
      // Counts in floats from the corner of the margin and relies on rows without padding. For one
      // channel, pixel (0, 0) is 16 rows and 16 floats into the buffer.
      return image.pixels + (int64_t{y + margin} * (width + 2 * margin) + x + margin) * channels;
    };
    // The quarters come in the order upper left, lower left, upper right, lower right. Both
    // buffers have the same shape, so one step serves all five images.
    float *const large = at(whole, 0, 0), *const q[] = {at(parts, 0, 0), at(parts, 0, rows / 2),
                                                        at(parts, width / 2, 0), at(parts, width / 2, rows / 2)};
    // The wavelet query reports no size for initialisation, so the middle pointer is ignored and
    // init stays empty.
    Blocks blocks([=](int32_t* spec, int32_t*, int32_t* buffer) {
      (forward ? kuviWTFwdGetSize_32f : kuviWTInvGetSize_32f)(channels, taps, taps / 2, taps, taps / 2, spec, buffer);
    });
    WTSpec* const spec = blocks.as<WTSpec>();
    // One set of taps is passed for both filters.
    const std::vector<float> filter(taps, 0.25f);
    const auto init = forward ? (channels == 1 ? kuviWTFwdInit_32f_C1R : kuviWTFwdInit_32f_C3R)
                              : (channels == 1 ? kuviWTInvInit_32f_C1R : kuviWTInvInit_32f_C3R);
    init(spec, filter.data(), taps, taps / 2, filter.data(), taps, taps / 2);
    // The size of one quarter, not of the large image.
    const kuviSize size{width / 2, rows / 2};
    // One float read and one written for each element, 8 bytes in all; the four quarters together
    // hold as many elements as the large image.
    compareWithCopy(state, int64_t{8} * width * rows * channels, [&] {
      if (forward)
        (channels == 1 ? kuviWTFwd_32f_C1R : kuviWTFwd_32f_C3R)(large, step, q[0], step, q[1], step, q[2], step, q[3],
                                                                step, size, spec, blocks.buffer.data());
      else
        (channels == 1 ? kuviWTInv_32f_C1R : kuviWTInv_32f_C3R)(q[0], step, q[1], step, q[2], step, q[3], step, size,
                                                                large, step, spec, blocks.buffer.data());
    });
  });
}

const bool table = [] {
  // Beside the powers of two, 640 x 480 and 1920 x 1080 bring in the factors 3 and 5.
  const std::initializer_list<kuviSize> images = {{64, 64},     {256, 256}, {512, 512},   {1024, 1024},
                                                  {2048, 2048}, {640, 480}, {1920, 1080}, {1024, 256}};
  onSizes("Fourier/complex", images, fourier<kuv32fc>(Kind::complex, kuviDFTFwd_CToC_32fc_C1R));
  onSizes("Fourier/RToPack", images, fourier<float>(Kind::forwardReal, kuviDFTFwd_RToPack_32f_C1R));
  onSizes("Fourier/PackToR", images, fourier<float>(Kind::inverseReal, kuviDFTInv_PackToR_32f_C1R));
  // A height of 1 leaves a transform in one dimension, from 1,024 up to 1,048,576 points.
  onSizes("Fourier/line", {{1 << 10, 1}, {1 << 14, 1}, {1 << 17, 1}, {1 << 20, 1}},
          fourier<kuv32fc>(Kind::complex, kuviDFTFwd_CToC_32fc_C1R));
  onSizes("Fourier/line PackToR", {{1 << 10, 1}, {1 << 17, 1}},
          fourier<float>(Kind::inverseReal, kuviDFTInv_PackToR_32f_C1R));
  onSizes("Fourier/prime beside power of two", {{251, 251}, {1009, 1009}}, fourierOfPrimes);
  onSizes("Fourier/C3 beside C1", {{256, 256}, {1024, 1024}}, fourierOfChannels(kuviDFTFwd_RToPack_32f_C3R, 3));
  onSizes("Fourier/C4 beside C1", {{256, 256}, {1024, 1024}}, fourierOfChannels(kuviDFTFwd_RToPack_32f_C4R, 4));

  // 255 = 3 x 5 x 17 adds an odd side.
  onSizes("DCT/Fwd", {{256, 256}, {1024, 1024}, {640, 480}, {1920, 1080}, {255, 255}}, cosine(true));
  onSizes("DCT/Inv", {{256, 256}, {1024, 1024}, {640, 480}}, cosine(false));
  onBlock("DCT8x8/Fwd_32f", kuviDCT8x8Fwd_32f_C1);
  onBlock("DCT8x8/Inv_32f", kuviDCT8x8Inv_32f_C1);
  onBlock("DCT8x8/Fwd_16s", kuviDCT8x8Fwd_16s_C1);
  onBlock("DCT8x8/Inv_16s", kuviDCT8x8Inv_16s_C1);
  onBlock("DCT8x8/Inv_4x4_16s", kuviDCT8x8Inv_4x4_16s_C1);
  onBlock("DCT8x8/To4x4Inv_16s", kuviDCT8x8To4x4Inv_16s_C1);

  onWindow("Win/HammingSep_32f", kuviWinHammingSep_32f_C1R);
  onWindow("Win/HammingSep_8u", kuviWinHammingSep_8u_C1R);
  onWindow("Win/Hamming_32f", kuviWinHamming_32f_C1R);
  onWindow("Win/Bartlett_32f", kuviWinBartlett_32f_C1R);
  onWavelet("WT/Fwd_C1 2 taps", true, 1, 2);
  onWavelet("WT/Fwd_C1 8 taps", true, 1, 8);
  onWavelet("WT/Inv_C1 8 taps", false, 1, 8);
  onWavelet("WT/Fwd_C3 8 taps", true, 3, 8);
  return true;
}();

}  // namespace
