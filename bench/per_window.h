// The usual shapes of a call that picks a value from the window around each pixel, on noisy pictures.
#pragma once

#include <algorithm>
#include <random>
#include <string>

#include "yardstick.h"

template <class T>
struct Images {
  Images(kuviSize size, int channels) : src(size.width, size.height, channels), dst(size.width, size.height, channels) {
    std::mt19937 random;
    std::generate_n(src.pixels, size.width * size.height * channels, [&] { return static_cast<T>(random() >> 16); });
  }
  const Buffer<T> src, dst;
};

// Asks for the bytes of the work buffer.
using Query = kuvStatus (*)(kuviSize, kuviSize, kuviDataType, int32_t, int32_t*);

// With a replicated border, under square masks of these sides; beside a copy, or on a small picture beside
// `yardstick(images, size, side)`.
template <class T, class Value>
void bordered(const std::string& name,
              kuvStatus (*filter)(const T*, int32_t, T*, int32_t, kuviSize, kuviSize, kuviBorderType, Value, uint8_t*),
              Query query, kuviDataType type, int channels, std::vector<int> sides,
              void (*yardstick)(const Images<T>&, kuviSize, int) = nullptr) {
  const auto work = [=](benchmark::State& state) {
    const int side = static_cast<int>(state.range(0));
    const kuviSize size{static_cast<int>(state.range(1)), yardstick ? 32 : 1080}, mask{side, side};
    const Images<T> images(size, channels);
    int32_t bytes = 0;
    query(size, mask, type, channels, &bytes);
    std::vector<uint8_t> buffer(bytes);
    const auto call = [&] {
      filter(images.src.pixels, images.src.step, images.dst.pixels, images.dst.step, size, mask, kuvBorderReplicate, {},
             buffer.data());
    };
    if (yardstick) compare(state, call, [&] { yardstick(images, size, side); });
    else compareWithCopy(state, int64_t{2} * images.src.step * size.height, call);
    state.SetItemsProcessed(state.iterations() * size.width * size.height);
  };
  auto* benchmark = benchmark::RegisterBenchmark(name.c_str(), work)->ArgNames({"mask", "width"});
  for (int side : sides) benchmark->Args({side, 1920});
}

// Filters that read two pixels around their region at most. `last` is the mask's code or the weight, if they have one.
template <class T, class... Last>
void unbordered(const char* name, kuvStatus (*filter)(const T*, int32_t, T*, int32_t, kuviSize, Last...), int channels,
                Last... last) {
  benchmark::RegisterBenchmark(name, [=](benchmark::State& state) {
    const kuviSize size{width - 4, 64};
    const Images<T> images({width, size.height + 4}, channels);
    compareWithCopy(state, int64_t{2} * images.src.step * size.height, [&] {
      filter(images.src.pixels + 2 * (width + 1) * channels, images.src.step, images.dst.pixels, images.dst.step, size,
             last...);
    });
    state.SetItemsProcessed(state.iterations() * size.width * size.height);
  });
}
