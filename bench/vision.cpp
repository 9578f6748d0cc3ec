// Patterns, thresholds and deinterlacing of a video frame, most beside a copy.
#include <string>

#include "multiply_adds.h"
#include "video_frame.h"

namespace {

// Times local binary patterns, adaptive thresholds, Otsu's threshold and deinterlacing on a noisy
// 1920 x 1080 frame. The helpers patterns, distance, box and gauss each return a function of state
// and border, which withBorders runs once for each of its two kinds of border. Sources are Frames,
// whose margin holds real pixels for masks that reach over the edge. Where a call needs a
// specification or a buffer, the sizes are queried and the memory prepared before timing starts.
template <class T, class Code>
auto patterns(kuvStatus (*function)(const T*, int32_t, Code*, int32_t, kuviSize, int32_t, kuviBorderType)) {
  return [=](benchmark::State& state, kuviBorderType border) {
    const Frame<T> src;
    const Buffer<Code> dst(frame.width, frame.height);
    // One source and one code for each pixel: 2 bytes for 8u, 3 for 8u to 16u and 5 for 32f to 8u.
    compareWithCopy(state, framePixels * (sizeof(T) + sizeof(Code)),
                    [&] { function(src.pixels, src.step, dst.pixels, dst.step, frame, 0, border); });
  };
}

template <class T>
auto distance(kuvStatus (*function)(const T*, int32_t, const T*, int32_t, T*, int32_t, kuviSize, int32_t,
                                    kuviBorderType)) {
  return [=](benchmark::State& state, kuviBorderType border) {
    // Both frames start from the same seed and so hold equal pixels.
    const Frame<T> first, second;
    const Buffer<T> dst(frame.width, frame.height);
    compareWithCopy(state, framePixels * 3 * sizeof(T), [&] {
      function(first.pixels, first.step, second.pixels, second.step, dst.pixels, dst.step, frame, 20, border);
    });
  };
}

auto box(int side) {
  return [=](benchmark::State& state, kuviBorderType border) {
    // A box of 51 reaches 25 pixels past the edge, within the frame's margin of 32.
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
    // Gives the sizes of both the specification and the work buffer; the specification must be
    // initialised in its memory before the first call.
    kuviThresholdAdaptiveGaussGetBufferSize(frame, {side, side}, kuvDataType8u, 1, &specBytes, &bytes);
    std::vector<uint8_t> memory(specBytes), buffer(bytes);
    const auto spec = reinterpret_cast<ThresholdAdaptiveGaussSpec*>(memory.data());
    kuviThresholdAdaptiveGaussInit(frame, {side, side}, kuvDataType8u, 1, 0, spec);
    // In place, each iteration after the first reads what the one before it wrote. The other frame
    // has the same layout, so src.step fits either destination.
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
  // 257 levels from 0 to 256 bound 256 bins of width 1, one for each byte value, which matches the
  // length of counts.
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
  // One byte read and one written for each pixel.
  compareWithCopy(state, framePixels * 2,
                  [&] { kuviDeinterlaceFilterCAVT_8u_C1R(src.pixels, src.step, dst.pixels, dst.step, 100, frame); });
}

const bool table = [] {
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
  // These two take no border, so they are registered directly rather than through withBorders.
  benchmark::RegisterBenchmark("Otsu", otsu);
  benchmark::RegisterBenchmark("deinterlace", deinterlace);
  return true;
}();

}  // namespace
