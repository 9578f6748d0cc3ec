// Histograms beside a plain loop that increments one counter a value.
#include "yardstick.h"

namespace {

// Times histogram calls beside a plain counting loop, on noise and on an image of one repeated
// value. counting() returns a lambda that fills the image, asks for the sizes, allocates and then
// initializes the specification; this order matters, as each step uses what the one before it
// gave. Only the call and the loop go to compare, so the preparation stays outside both.
enum class Content { noise, constant };

// `levels` spaced evenly over what the images hold.
template <class T, class... Work>
auto counting(kuvStatus (*function)(const T*, int32_t, kuviSize, uint32_t*, const HistogramSpec*, Work...),
              kuviDataType type, int32_t levels, Content content) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<T> image(width, rows);
    uint32_t seed = 1;
    for (int i = 0; i < width * rows; ++i) {
      seed = seed * 1664525 + 1013904223;
      // The upper half of the seed gives 0 to 65535. A byte keeps the low eight bits of that, and
      // a float holds it exactly.
      image.pixels[i] = static_cast<T>(content == Content::constant ? 7 : seed >> 16);
    }
    // 257 levels over 256 lie 1 apart, over 65536 they lie 256 apart, and 17 levels lie 4096
    // apart.
    const float lower = 0, upper = type == kuvDataType8u ? 256 : 65536;
    int32_t specBytes, bufferBytes;
    kuviHistogramGetBufferSize(type, {width, rows}, &levels, 1, 0, &specBytes, &bufferBytes);
    // The extra byte keeps the vector from being empty when no work buffer is needed.
    std::vector<uint8_t> memory(specBytes), work(bufferBytes + 1);
    HistogramSpec* spec = reinterpret_cast<HistogramSpec*>(memory.data());
    kuviHistogramUniformInit(type, &lower, &upper, &levels, 1, spec);
    std::vector<uint32_t> hist(levels), counters(sizeof(T) == 1 ? 256 : 65536);
    // Takes no pointer or one, so the same lambda fits functions with and without a work buffer.
    const auto call = [&](auto*... buffer) {
      function(image.pixels, image.step, {width, rows}, hist.data(), spec, buffer...);
    };
    compare(state, [&] {
      if constexpr (sizeof...(Work) > 0) call(work.data());
      else call();
    }, [&] {
      std::fill(counters.begin(), counters.end(), 0);
      // Counts single values, not the ranges between levels. The largest index is 65535, which the
      // 65536 counters just hold.
      for (int i = 0; i < width * rows; ++i) ++counters[static_cast<uint16_t>(image.pixels[i])];
    });
    state.SetItemsProcessed(state.iterations() * width * rows);
  };
}

const bool table = [] {
  onImages("kuviHistogram_8u_C1R noise", counting(kuviHistogram_8u_C1R, kuvDataType8u, 257, Content::noise));
  onImages("kuviHistogram_8u_C1R constant", counting(kuviHistogram_8u_C1R, kuvDataType8u, 257, Content::constant));
  onImages("kuviHistogram_16u_C1R noise", counting(kuviHistogram_16u_C1R, kuvDataType16u, 257, Content::noise));
  onImages("kuviHistogram_16u_C1R constant", counting(kuviHistogram_16u_C1R, kuvDataType16u, 257, Content::constant));
  onImages("kuviHistogram_32f_C1R 17 levels", counting(kuviHistogram_32f_C1R, kuvDataType32f, 17, Content::noise));
  onImages("kuviHistogram_32f_C1R 257 levels", counting(kuviHistogram_32f_C1R, kuvDataType32f, 257, Content::noise));
  return true;
}();

}  // namespace
