// The general filter beside the bare multiply-adds of as many taps; the Wiener and decimating filters beside plain
// loops; the ILS filter beside its transforms.
#include <algorithm>
#include <string>

#include "multiply_adds.h"
#include "support/data_type.h"
#include "yardstick.h"

namespace {

// Times filters beside simpler work that puts their cost in proportion. Prepared owns the images,
// specification and buffer of a general filter; general sets it beside bare multiply-adds, and
// border beside itself with another border type. wiener and decimation use plain loops written
// here, and ils uses the transforms that its iterations need. The setup happens inside each
// benchmark but before compare, and the table at the end registers everything.
constexpr int rows = 64;

// The source and the result have the same pixel type, so T can be deduced from the library
// function that is passed.
template <class T>
using Run = kuvStatus(const T*, int32_t, T*, int32_t, kuviSize, kuviBorderType, const T*, const FilterBorderSpec*,
                      uint8_t*);

// A square kernel of equal taps, ready to run.
template <class T>
class Prepared {
 public:
  // The type of the tap, not that of the pixels, picks the initialisation: integers take the
  // 16-bit one, and the size separates float from double.
  template <class Tap>
  Prepared(Run<T>* run, int channels, kuviSize roi, int side, Tap tap, kuviRoundMode mode)
      : run(run),
        roi(roi),
        src(roi.width + side, roi.height + side, channels),
        dst(roi.width, roi.height, channels),
        first(src.pixels + side / 2 * (roi.width + side + 1) * channels) {
    int32_t specBytes, bufferBytes;
    kuviFilterBorderGetSize({side, side}, roi, typeOf<T>, typeOf<Tap>, channels, &specBytes, &bufferBytes);
    // Both vectors get their final size before spec() is first used, because a later resize could
    // move the specification.
    memory.resize(specBytes), buffer.resize(bufferBytes);
    const std::vector<Tap> taps(side * side, tap);
    // Integer taps are divided by their sum, so the filter averages: 300 at side 3 gives 300 * 9 =
    // 2700. Floating taps have no divisor, but 0.02 over 49 taps still sums to just 0.98.
    if constexpr (std::is_integral_v<Tap>)
      kuviFilterBorderInit_16s(taps.data(), {side, side}, tap * side * side, typeOf<T>, channels, mode, spec());
    else if constexpr (sizeof(Tap) == 4)
      kuviFilterBorderInit_32f(taps.data(), {side, side}, typeOf<T>, channels, mode, spec());
    else kuviFilterBorderInit_64f(taps.data(), {side, side}, typeOf<T>, channels, mode, spec());
  }
  // No border value is passed, which suits the two types in use, replicated and in memory.
  void operator()(kuviBorderType border) {
    run(first, src.step, dst.pixels, dst.step, roi, border, nullptr, spec(), buffer.data());
  }

 private:
  FilterBorderSpec* spec() { return reinterpret_cast<FilterBorderSpec*>(memory.data()); }

  Run<T>* run;
  kuviSize roi;
  const Buffer<T> src, dst;
  // Declared after src because its initialiser reads src.pixels. It lies side / 2 rows and columns
  // inside: for a width of 512 and side 7 a row has 519 values, and 3 * 520 is three rows and
  // three pixels.
  const T* first;
  std::vector<uint8_t> memory, buffer;
};

template <class T, class Tap>
void general(const std::string& name, Run<T>* run, int channels, Tap tap, kuviRoundMode mode = kuvRoundNearestEven) {
  benchmark::RegisterBenchmark(("kuviFilterBorder_" + name).c_str(),
                               [=](benchmark::State& state) {
    const int side = static_cast<int>(state.range(0));
    Prepared<T> filter(run, channels, {width, rows}, side, tap, mode);
    // One product for each tap, channel and pixel.
    compare(state, [&] { filter(kuvBorderInMem); }, [&] { multiplyAdds<Tap>(width * rows * channels * side * side); });
    // Items are pixels, whatever the number of channels.
    state.SetItemsProcessed(state.iterations() * width * rows);
  })
      ->ArgName("kernel")
      ->Arg(3)
      ->Arg(5)
      ->Arg(7);
}

// A replicated border beside the same call with all sides in memory.
template <class T, class Tap>
void border(const std::string& name, Run<T>* run, Tap tap) {
  benchmark::RegisterBenchmark(("kuviFilterBorder_" + name + " replicated").c_str(), [=](benchmark::State& state) {
    // Both sides share one object, so images, taps and buffers are the same and just the border
    // type differs.
    Prepared<T> filter(run, 1, {512, 512}, 7, tap, kuvRoundNearestEven);
    compare(state, [&] { filter(kuvBorderReplicate); }, [&] { filter(kuvBorderInMem); });
  });
}

// Pulls each pixel towards the mean of its window, the more so the less the window varies. The
// window starts at the pixel and reaches right and down, so src needs side - 1 further columns and
// rows.
template <class T, class Sum>
void plainWiener(const T* src, int pitch, T* dst, int side, float noise) {
  const float perPixel = 1.0f / static_cast<float>(side * side);
  for (int y = 0; y < rows; ++y)
    for (int x = 0; x < width; ++x) {
      // For bytes Sum is int: 25 squares of 255 make 1625625, which fits easily.
      Sum values = 0, squares = 0;
      for (int i = 0; i < side; ++i)
        for (const T *p = src + (y + i) * pitch + x, *end = p + side; p < end; ++p) values += *p, squares += *p * *p;
      // power is the variance times the number of pixels, and noise is on that same scale. The
      // floor keeps the factor below from going negative and, with a positive noise, prevents a
      // division by zero. With noise 100, a power of 400 keeps 0.75 of the difference from the
      // mean, and a flat window keeps none.
      const float mean = values * perPixel, power = std::max(squares - mean * values, noise);
      dst[y * width + x] = static_cast<T>(mean + (src[y * pitch + x] - mean) * (power - noise) / power);
    }
}

// Always beside the plain loop of 5 x 5: a larger mask should cost no more.
template <class T>
void wiener(const char* name,
            kuvStatus (*run)(const T*, int32_t, T*, int32_t, kuviSize, kuviSize, kuviPoint, float*, uint8_t*)) {
  benchmark::RegisterBenchmark(name,
                               [=](benchmark::State& state) {
    const int side = static_cast<int>(state.range(0));
    // The margin of side pixels holds the window at the right and bottom edges, for the plain
    // loop's 5 x 5 as well.
    const Buffer<T> src(width + side, rows + side), dst(width, rows);
    int32_t bytes, plainSide = 5;
    kuviFilterWienerGetBufferSize({width, rows}, {side, side}, 1, &bytes);
    std::vector<uint8_t> buffer(bytes);
    float level = 0.001f;
    // Hides the 5 from the compiler, which could otherwise tailor the plain loop to a constant
    // side.
    benchmark::DoNotOptimize(plainSide);
    compare(state, [&] {
      run(src.pixels, src.step, dst.pixels, dst.step, {width, rows}, {side, side}, {side - 1, side - 1}, &level,
          buffer.data());
    }, [&] { plainWiener<T, decltype(T() + 0)>(src.pixels, width + side, dst.pixels, plainSide, 100); });
    state.SetItemsProcessed(state.iterations() * width * rows);
  })
      ->ArgName("mask")
      ->Arg(5)
      ->Arg(15);
}

// Beside a loop over eight taps, `apart` pixels from each other, for as many results.
void decimation(const char* name, decltype(kuviDecimateFilterRow_8u_C1R)* run, int apart) {
  benchmark::RegisterBenchmark(name,
                               [=](benchmark::State& state) {
    const kuviFraction fraction = static_cast<kuviFraction>(state.range(0));
    // The enumerator is the index, so this list must keep the order of the enumeration. A factor
    // of 0.5 gives 32 * width results from 64 rows.
    const int results = static_cast<int>(width * rows * std::vector{0.5, 0.6, 0.667, 0.7, 0.75}[fraction]);
    // Ten spare rows: the call below starts at the fifth, which leaves four above the image and
    // six below.
    const Buffer<uint8_t> src(width, rows + 10), dst(width, rows);
    // The taps add up to 256, so the shift by 8 keeps a flat area as it is: 10 * 256 + 128 = 2688,
    // and 2688 >> 8 = 10.
    std::vector<int> taps = {2, -18, 27, 163, 102, -16, -5, 1};
    // Keeps the compiler from folding the taps into the loop as constants.
    benchmark::DoNotOptimize(taps);
    compare(state, [&] { run(src.pixels + 4 * width, width, {width, rows}, dst.pixels, width, fraction); }, [&] {
      for (int i = 0; i < results; ++i) {
        int sum = 128;
        const uint8_t* p = src.pixels + i;
        // A step of 1 walks along a row, a step of width down a column.
        for (int tap : taps) sum += tap * *p, p += apart;
        // The negative taps can push a sum below 0 or above 255 at sharp edges, hence the clamp
        // before the cast.
        dst.pixels[i] = static_cast<uint8_t>(std::clamp(sum >> 8, 0, 255));
      }
    });
    state.SetItemsProcessed(state.iterations() * width * rows);
  })
      ->ArgName("fraction")
      ->Arg(kuvFraction1_2)
      ->Arg(kuvFraction3_4);
}

// A run of eight iterations beside its transforms: two for each, and one to begin with.
void ils(const char* name, kuviILSType type) {
  benchmark::RegisterBenchmark(name, [=](benchmark::State& state) {
    constexpr int iterations = 8;
    constexpr kuviSize size{512, 256};
    const Buffer<uint8_t> src(size.width, size.height), dst(size.width, size.height);
    const Buffer<float> plane(size.width, size.height), spectrum(size.width, size.height);
    int32_t specBytes, initBytes, bufferBytes;
    kuviFilterILSGetBufferSize(type, size, kuvDataType8u, 1, &specBytes, &initBytes, &bufferBytes);
    // The bare transform borrows the sizes reported for the ILS filter, so these must be enough
    // for a DFT of the same image too.
    std::vector<uint8_t> memory(specBytes), dftMemory(specBytes), init(initBytes), buffer(bufferBytes);
    FilterILSSpec* const spec = reinterpret_cast<FilterILSSpec*>(memory.data());
    DFT2DSpec* const dft = reinterpret_cast<DFT2DSpec*>(dftMemory.data());
    kuviFilterILSInit(type, size, kuvDataType8u, 1, 1, 0.0001, 0.8, 0.04, spec, init.data());
    // init is used again here, after the filter's own initialisation is done with it.
    kuviDFTInit_R_32f(size, kuvFFTScaleInverse, kuvHintNone, dft, init.data());
    compare(state, [&] {
      kuviFilterILS_8u_C1R(src.pixels, src.step, dst.pixels, dst.step, size, iterations, spec, buffer.data());
    }, [&] {
      // The last round stops after its forward transform: nine forward and eight inverse make 17.
      for (int i = 0; i <= iterations; ++i) {
        kuviDFTFwd_RToPack_32f_C1R(plane.pixels, plane.step, spectrum.pixels, spectrum.step, dft, buffer.data());
        if (i < iterations)
          kuviDFTInv_PackToR_32f_C1R(spectrum.pixels, spectrum.step, plane.pixels, plane.step, dft, buffer.data());
      }
    });
    // Counts a pixel once for each iteration, so the rate is per iteration and not per run.
    state.SetItemsProcessed(state.iterations() * size.width * size.height * iterations);
  });
}

const bool table = [] {
  // The type int16_t selects the integer initialisation. The value 1 fits in a byte, while 300
  // does not.
  const int16_t byteTap = 1, wordTap = 300;
  general("8u_C1R byte taps", kuviFilterBorder_8u_C1R, 1, byteTap);
  general("8u_C1R byte taps, exact", kuviFilterBorder_8u_C1R, 1, byteTap, kuvRoundHalfAway);
  general("8u_C1R word taps", kuviFilterBorder_8u_C1R, 1, wordTap);
  general("8u_C3R word taps", kuviFilterBorder_8u_C3R, 3, wordTap);
  general("16s_C1R word taps", kuviFilterBorder_16s_C1R, 1, wordTap);
  general("8u_C1R float taps", kuviFilterBorder_8u_C1R, 1, 0.02f);
  general("16u_C3R float taps", kuviFilterBorder_16u_C3R, 3, 0.02f);
  general("32f_C1R", kuviFilterBorder_32f_C1R, 1, 0.02f);
  general("32f_C3R", kuviFilterBorder_32f_C3R, 3, 0.02f);
  general("32f_C4R", kuviFilterBorder_32f_C4R, 4, 0.02f);
  general("64f_C1R", kuviFilterBorder_64f_C1R, 1, 0.02);
  border("8u_C1R byte taps", kuviFilterBorder_8u_C1R, byteTap);
  border("8u_C1R float taps", kuviFilterBorder_8u_C1R, 0.02f);
  border("32f_C1R", kuviFilterBorder_32f_C1R, 0.02f);
  wiener("kuviFilterWiener_8u_C1R", kuviFilterWiener_8u_C1R);
  wiener("kuviFilterWiener_32f_C1R", kuviFilterWiener_32f_C1R);
  decimation("kuviDecimateFilterRow_8u_C1R", kuviDecimateFilterRow_8u_C1R, 1);
  // Here the taps are a whole row apart, which makes the plain loop a vertical filter.
  decimation("kuviDecimateFilterColumn_8u_C1R", kuviDecimateFilterColumn_8u_C1R, width);
  ils("kuviFilterILS_8u_C1R power", kuvILSPower);
  ils("kuviFilterILS_8u_C1R exponential", kuvILSExponential);
  return true;
}();

}  // namespace
