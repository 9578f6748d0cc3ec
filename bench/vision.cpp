// Gradients, patterns, thresholds and deinterlacing of a video frame, and a dense HOG scan; most beside a copy.
#include <string>

#include "multiply_adds.h"
#include "yardstick.h"

namespace {

constexpr kuviSize frame = {1920, 1080};
constexpr int64_t framePixels = int64_t{frame.width} * frame.height;

// A frame of noise with room for the largest mask around it.
template <class T>
struct Frame {
  static constexpr int margin = 32;
  explicit Frame(int channels = 1)
      : all(frame.width + 2 * margin, frame.height + 2 * margin, channels), step(all.step) {
    uint32_t seed = 1;
    for (size_t i = 0; i < step / sizeof(T) * (frame.height + 2 * margin); ++i) {
      seed = seed * 1664525 + 1013904223;
      all.pixels[i] = static_cast<T>(seed >> 24);
    }
    pixels = all.pixels + margin * (step / sizeof(T) + channels);
  }
  Buffer<T> all;
  int step;
  T* pixels;
};

// `work(state, border)` runs with replicated sides and with all sides in memory.
template <class Work>
void withBorders(const std::string& name, Work work) {
  benchmark::RegisterBenchmark(("vision " + name).c_str(),
                               [work](benchmark::State& state) {
    work(state, static_cast<kuviBorderType>(state.range(0)));
  })
      ->ArgName("border")
      ->Arg(kuvBorderReplicate)
      ->Arg(kuvBorderInMem);
}

enum Wanted { derivatives = 1, magnitude = 2, angle = 4 };

template <class T, class D, class Value>
auto gradient(kuvStatus (*function)(const T*, int32_t, D*, int32_t, D*, int32_t, D*, int32_t, float*, int32_t, kuviSize,
                                    kuviMaskSize, kuviNormKind, kuviBorderType, Value, uint8_t*),
              kuviMaskSize mask, int wanted) {
  return [=](benchmark::State& state, kuviBorderType border) {
    constexpr int channels = std::is_pointer_v<Value> ? 3 : 1;
    const Frame<T> src(channels);
    const Buffer<D> gx(frame.width, frame.height), gy(frame.width, frame.height), length(frame.width, frame.height);
    const Buffer<float> direction(frame.width, frame.height);
    int32_t bytes;
    kuviGradientVectorGetBufferSize(frame, mask, kuvDataType32f, channels, &bytes);
    std::vector<uint8_t> buffer(bytes);
    Value value{};
    if constexpr (channels == 3) value = src.pixels;
    const size_t written = (wanted & derivatives ? 2 * sizeof(D) : 0) + (wanted & magnitude ? sizeof(D) : 0) +
                           (wanted & angle ? 4 : 0);
    compareWithCopy(state, framePixels * (channels * sizeof(T) + written), [&] {
      function(src.pixels, src.step, wanted & derivatives ? gx.pixels : nullptr, gx.step,
               wanted & derivatives ? gy.pixels : nullptr, gy.step, wanted & magnitude ? length.pixels : nullptr,
               length.step, wanted & angle ? direction.pixels : nullptr, direction.step, frame, mask, kuvNormL2, border,
               value, buffer.data());
    });
  };
}

template <class T, class Code>
auto patterns(kuvStatus (*function)(const T*, int32_t, Code*, int32_t, kuviSize, int32_t, kuviBorderType)) {
  return [=](benchmark::State& state, kuviBorderType border) {
    const Frame<T> src;
    const Buffer<Code> dst(frame.width, frame.height);
    compareWithCopy(state, framePixels * (sizeof(T) + sizeof(Code)),
                    [&] { function(src.pixels, src.step, dst.pixels, dst.step, frame, 0, border); });
  };
}

template <class T>
auto distance(kuvStatus (*function)(const T*, int32_t, const T*, int32_t, T*, int32_t, kuviSize, int32_t,
                                    kuviBorderType)) {
  return [=](benchmark::State& state, kuviBorderType border) {
    const Frame<T> first, second;
    const Buffer<T> dst(frame.width, frame.height);
    compareWithCopy(state, framePixels * 3 * sizeof(T), [&] {
      function(first.pixels, first.step, second.pixels, second.step, dst.pixels, dst.step, frame, 20, border);
    });
  };
}

auto box(int side) {
  return [=](benchmark::State& state, kuviBorderType border) {
    const Frame<uint8_t> src, dst;
    int32_t bytes;
    kuviThresholdAdaptiveBoxGetBufferSize(frame, {side, side}, kuvDataType8u, 1, &bytes);
    std::vector<uint8_t> buffer(bytes);
    compareWithCopy(state, framePixels * 2, [&] {
      kuviThresholdAdaptiveBox_8u_C1R(src.pixels, src.step, dst.pixels, dst.step, frame, {side, side}, 2, 255, 0,
                                      border, 0, buffer.data());
    });
  };
}

auto gauss(int side, bool inPlace) {
  return [=](benchmark::State& state, kuviBorderType border) {
    const Frame<uint8_t> src, other;
    int32_t specBytes, bytes;
    kuviThresholdAdaptiveGaussGetBufferSize(frame, {side, side}, kuvDataType8u, 1, &specBytes, &bytes);
    std::vector<uint8_t> memory(specBytes), buffer(bytes);
    const auto spec = reinterpret_cast<ThresholdAdaptiveGaussSpec*>(memory.data());
    kuviThresholdAdaptiveGaussInit(frame, {side, side}, kuvDataType8u, 1, 0, spec);
    uint8_t* const dst = inPlace ? src.pixels : other.pixels;
    compare(state, [&] {
      kuviThresholdAdaptiveGauss_8u_C1R(src.pixels, src.step, dst, src.step, frame, 2, 255, 0, border, 0, spec,
                                        buffer.data());
    }, [&] { multiplyAdds(framePixels * 2 * side); });
  };
}

// Beside the histogram.
void otsu(benchmark::State& state) {
  const Frame<uint8_t> src;
  const float lower = 0, upper = 256;
  int32_t levels = 257, specBytes, bytes;
  kuviHistogramGetBufferSize(kuvDataType8u, frame, &levels, 1, 0, &specBytes, &bytes);
  std::vector<uint8_t> memory(specBytes), buffer(bytes);
  const auto spec = reinterpret_cast<HistogramSpec*>(memory.data());
  kuviHistogramUniformInit(kuvDataType8u, &lower, &upper, &levels, 1, spec);
  uint32_t counts[256];
  uint8_t threshold;
  compare(state, [&] { kuviComputeThreshold_Otsu_8u_C1R(src.pixels, src.step, frame, &threshold); },
          [&] { kuviHistogram_8u_C1R(src.pixels, src.step, frame, counts, spec, buffer.data()); });
}

void deinterlace(benchmark::State& state) {
  const Frame<uint8_t> src, dst;
  compareWithCopy(state, framePixels * 2,
                  [&] { kuviDeinterlaceFilterCAVT_8u_C1R(src.pixels, src.step, dst.pixels, dst.step, 100, frame); });
}

// Every window of 64 x 128 at a stride of 8, beside a copy of the descriptors.
void denseScan(benchmark::State& state) {
  constexpr kuviSize size = {640, 480};
  constexpr HOGConfig config = {0, 8, 16, 8, 9, 4, 0.2f, 64, 128};
  const Frame<uint8_t> src;
  int32_t specBytes, bytes, descriptorBytes;
  kuviHOGGetSize(&config, &specBytes);
  std::vector<uint8_t> memory(specBytes);
  const auto spec = reinterpret_cast<HOGSpec*>(memory.data());
  kuviHOGInit(&config, spec);
  kuviHOGGetBufferSize(spec, size, &bytes);
  kuviHOGGetDescriptorSize(spec, &descriptorBytes);
  std::vector<uint8_t> buffer(bytes);
  std::vector<kuviPoint> windows;
  for (int y = 0; y + config.winHeight <= size.height; y += config.blockStride)
    for (int x = 0; x + config.winWidth <= size.width; x += config.blockStride) windows.push_back({x, y});
  const int count = static_cast<int>(windows.size());
  const Buffer<float> descriptors(descriptorBytes / 4, count);
  compareWithCopy(state, int64_t{2} * descriptorBytes * count, [&] {
    kuviHOG_8u32f_C1R(src.pixels, src.step, size, windows.data(), count, descriptors.pixels, spec, kuvBorderReplicate,
                      0, buffer.data());
  });
}

const bool table = [] {
  withBorders("Sobel 3x3 8u derivatives", gradient(kuviGradientVectorSobel_8u16s_C1R, 33, derivatives));
  withBorders("Sobel 3x3 8u magnitude", gradient(kuviGradientVectorSobel_8u16s_C1R, 33, magnitude));
  withBorders("Sobel 5x5 8u polar", gradient(kuviGradientVectorSobel_8u16s_C1R, 55, magnitude | angle));
  withBorders("Prewitt 8u C3 derivatives", gradient(kuviGradientVectorPrewitt_8u16s_C3C1R, 33, derivatives));
  withBorders("Scharr 16u derivatives", gradient(kuviGradientVectorScharr_16u32f_C1R, 33, derivatives));
  withBorders("Sobel 3x3 32f derivatives", gradient(kuviGradientVectorSobel_32f_C1R, 33, derivatives));
  withBorders("patterns 3x3 8u", patterns(kuviLBPImageMode3x3_8u_C1R));
  withBorders("patterns 5x5 8u16u", patterns(kuviLBPImageMode5x5_8u16u_C1R));
  withBorders("patterns 3x3 32f8u", patterns(kuviLBPImageMode3x3_32f8u_C1R));
  withBorders("distance 8u", distance(kuviLBPImageHorizCorr_8u_C1R));
  withBorders("distance 16u", distance(kuviLBPImageHorizCorr_16u_C1R));
  for (int side : {7, 51}) withBorders("box threshold " + std::to_string(side), box(side));
  for (int side : {3, 5, 7, 21}) {
    withBorders("Gauss threshold " + std::to_string(side), gauss(side, false));
    withBorders("Gauss threshold in place " + std::to_string(side), gauss(side, true));
  }
  benchmark::RegisterBenchmark("vision Otsu", otsu);
  benchmark::RegisterBenchmark("vision deinterlace", deinterlace);
  benchmark::RegisterBenchmark("vision HOG dense scan", denseScan);
  return true;
}();

}  // namespace
