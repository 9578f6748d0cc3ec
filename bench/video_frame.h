// A noisy video frame, and calls on it with two kinds of border.
#pragma once

#include <string>

#include "yardstick.h"

inline constexpr kuviSize frame = {1920, 1080};
inline constexpr int64_t framePixels = int64_t{frame.width} * frame.height;

// With room for the largest mask around it.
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
  benchmark::RegisterBenchmark(
      name.c_str(), [work](benchmark::State& state) { work(state, static_cast<kuviBorderType>(state.range(0))); })
      ->ArgName("border")
      ->Arg(kuvBorderReplicate)
      ->Arg(kuvBorderInMem);
}
