// Bilateral filters on a noisy picture, beside the plain loop that calls expf for each tap of a 5 x 5 window on one
// channel. The yardstick is given as many taps as the filter has, so all figures compare the cost of one tap.
#include <cmath>
#include <random>

#include "yardstick.h"

namespace {

// Small enough to filter often: 512 * 32 = 16384 pixels in each call.
constexpr kuviSize roi = {512, 32};
constexpr float rangeVariance = 900, spatialVariance = 4;

// The generator keeps its default seed, so every run sees the same picture. Values lie from 80 to
// 175, hence two pixels differ by at most 95, and q in plainLoop stays below 9025 / 1800 = 5.1.
// The cut at 35 is therefore not reached, and each tap pays for its expf.
template <class T>
void fillWithNoise(const Buffer<T>& image, int rows) {
  std::mt19937 random;
  for (size_t i = 0; i < image.step / sizeof(T) * rows; ++i) image.pixels[i] = static_cast<T>(80 + random() % 96);
}

// The first `count` pixels of a region that has its border in memory.
template <class T>
void plainLoop(const T* src, T* dst, int count, const float* spatialWeights, float twoVariances) {
  for (int i = 0; i < count; ++i) {
    // The count may exceed the region, so the index wraps and the loop starts over at the first
    // pixel. A window of 11 asks for 16384 * 121 / 25 = 79298 pixels, almost five rounds.
    const T* const centre = src + i % (roi.width * roi.height);
    const float* spatial = spatialWeights;
    float weights = 0, values = 0;
    for (int dy = -2; dy <= 2; ++dy)
      for (int dx = -2; dx <= 2; ++dx, ++spatial) {
        // Neighbours are found with roi.width as the row length, so the picture is read as one
        // channel even if it has three. At the left edge dx = -2 lands at the end of the previous
        // row, which is still in the buffer.
        const float value = centre[dy * roi.width + dx], q = (value - *centre) * (value - *centre) / twoVariances;
        const float weight = q > 35 ? 0 : expf(-q);
        weights += *spatial * weight;
        values += value * weight * *spatial;
      }
    // The divisor cannot be zero: the centre tap has q = 0 and spatial weight 1, so it alone adds
    // 1.
    dst[centre - src] = static_cast<T>(values / weights);
  }
}

// filter(src, dst) runs over `taps` neighbours of each pixel.
template <class T, class Filter>
void compareWithPlainLoop(benchmark::State& state, int channels, int taps, Filter filter) {
  // The six extra rows give the plain loop three above and three below the region, where its
  // window needs two.
  const Buffer<T> src(roi.width, roi.height + 6, channels), dst(roi.width, roi.height, channels);
  fillWithNoise(src, roi.height + 6);
  const volatile float twoVariances = 2 * rangeVariance;  // no constant to the compiler
  float spatialWeights[25];
  // k / 5 is the row and k % 5 the column of a tap. The corner k = 0 gets exp(-(4 + 4) / 8) =
  // 0.37, the centre k = 12 gets 1.
  for (int k = 0; k < 25; ++k)
    spatialWeights[k] = expf(-((k / 5 - 2) * (k / 5 - 2) + (k % 5 - 2) * (k % 5 - 2)) / (2 * spatialVariance));
  // Dividing by 25 turns taps into pixels of the plain loop. A disc of 5 taps makes 81920 taps,
  // hence 3276 pixels.
  const int allTaps = roi.width * roi.height * taps;
  compare(state, [&] { filter(src, dst); },
          [&] { plainLoop(src.pixels + 3 * roi.width, dst.pixels, allTaps / 25, spatialWeights, twoVariances); });
  // Items are taps, not pixels, so rates of different windows can be compared.
  state.SetItemsProcessed(state.iterations() * allTaps);
}

// Returns the registered benchmark so that the table can chain further pairs of window and norm
// after the default one.
template <class T, class Run>
benchmark::internal::Benchmark* square(const char* name, kuviDataType type, int channels, Run run) {
  const auto work = [=](benchmark::State& state) {
    const int side = static_cast<int>(state.range(0)), norm = static_cast<int>(state.range(1));
    int32_t specBytes, bufferBytes;
    // The order is fixed: ask for the sizes, allocate, initialise the spec, then run. The query
    // and the initialisation must get the same region, window, type, channels and norm, or the
    // blocks may not fit.
    kuviFilterBilateralGetBufferSize(kuvFilterBilateralGauss, roi, side, type, channels, norm, &specBytes,
                                     &bufferBytes);
    const Buffer<uint8_t> block(specBytes), buffer(bufferBytes);
    // The spec lives inside block, which therefore has to outlast every call of run.
    const auto spec = reinterpret_cast<FilterBilateralSpec*>(block.pixels);
    kuviFilterBilateralInit(kuvFilterBilateralGauss, roi, side, type, channels, norm, rangeVariance, spatialVariance,
                            spec);
    compareWithPlainLoop<T>(state, channels, side * side, [&](const Buffer<T>& src, const Buffer<T>& dst) {
      run(src.pixels, src.step, dst.pixels, dst.step, roi, kuvBorderMirror, nullptr, spec, buffer.pixels);
    });
  };
  return benchmark::RegisterBenchmark(name, work)->ArgNames({"window", "norm"})->Args({5, kuvNormL1});
}

template <class T, class Run>
void disc(const char* name, kuviDataType type, int channels, Run run) {
  const auto work = [=](benchmark::State& state) {
    // taps[r] counts the grid points with dx * dx + dy * dy <= r * r: 5 for radius 1, 13 for 2, 29
    // for 3. A larger radius than the range registered below needs another entry here.
    const int radius = static_cast<int>(state.range(0)), taps[] = {1, 5, 13, 29};
    int32_t specBytes, bufferBytes;
    kuviFilterBilateralBorderGetBufferSize(kuvFilterBilateralGauss, roi, radius, type, channels, kuvNormL1, &specBytes,
                                           &bufferBytes);
    const Buffer<uint8_t> spec(specBytes), buffer(bufferBytes);
    kuviFilterBilateralBorderInit(kuvFilterBilateralGauss, roi, radius, type, channels, kuvNormL1, rangeVariance,
                                  spatialVariance, spec.pixels);
    compareWithPlainLoop<T>(state, channels, taps[radius], [&](const Buffer<T>& src, const Buffer<T>& dst) {
      run(src.pixels, src.step, dst.pixels, dst.step, roi, kuvBorderMirror, nullptr, spec.pixels, buffer.pixels);
    });
  };
  benchmark::RegisterBenchmark(name, work)->ArgName("radius")->DenseRange(1, 3);
}

// Takes the three thirds of an image's rows as planes.
kuvStatus onPlanes(const uint8_t* src, int32_t srcStep, uint8_t* dst, int32_t dstStep, kuviSize size,
                   kuviBorderType border, const uint8_t* value, const FilterBilateralSpec* spec, uint8_t* buffer) {
  // The planes lie side by side within each row, so they differ in their start but share the full
  // step. For 512 pixels they start at bytes 0, 512 and 1024 of a row of 1536.
  const uint8_t* const from[] = {src, src + size.width, src + 2 * size.width};
  uint8_t* const to[] = {dst, dst + size.width, dst + 2 * size.width};
  const int32_t fromSteps[] = {srcStep, srcStep, srcStep}, toSteps[] = {dstStep, dstStep, dstStep};
  return kuviFilterBilateral_8u_P3R(from, fromSteps, to, toSteps, size, border, value, spec, buffer);
}

const bool table = [] {
  square<uint8_t>("kuviFilterBilateral_8u_C1R", kuvDataType8u, 1, kuviFilterBilateral_8u_C1R)->Args({11, kuvNormL1});
  square<uint8_t>("kuviFilterBilateral_8u_C3R", kuvDataType8u, 3, kuviFilterBilateral_8u_C3R)->Args({5, kuvNormL2});
  square<uint8_t>("kuviFilterBilateral_8u_P3R", kuvDataType8u, 3, onPlanes);
  square<float>("kuviFilterBilateral_32f_C1R", kuvDataType32f, 1, kuviFilterBilateral_32f_C1R)->Args({11, kuvNormL1});
  square<float>("kuviFilterBilateral_32f_C3R", kuvDataType32f, 3, kuviFilterBilateral_32f_C3R);
  square<double>("kuviFilterBilateral_64f_C1R", kuvDataType64f, 1, kuviFilterBilateral_64f_C1R);
  square<double>("kuviFilterBilateral_64f_C3R", kuvDataType64f, 3, kuviFilterBilateral_64f_C3R);
  disc<uint8_t>("kuviFilterBilateralBorder_8u_C1R", kuvDataType8u, 1, kuviFilterBilateralBorder_8u_C1R);
  disc<uint8_t>("kuviFilterBilateralBorder_8u_C3R", kuvDataType8u, 3, kuviFilterBilateralBorder_8u_C3R);
  disc<float>("kuviFilterBilateralBorder_32f_C1R", kuvDataType32f, 1, kuviFilterBilateralBorder_32f_C1R);
  disc<float>("kuviFilterBilateralBorder_32f_C3R", kuvDataType32f, 3, kuviFilterBilateralBorder_32f_C3R);
  return true;
}();

}  // namespace
