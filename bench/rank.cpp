// Rank filters on noisy pictures with a replicated border: beside a copy of the same bytes, and large medians beside
// a plain loop that selects in each window.
#include <algorithm>
#include <cmath>
#include <random>
#include <string>

#include "yardstick.h"

namespace {

// Times median, maximum and dilation filters on noise, beside a copy or beside plain selection,
// and medians among NaNs beside a clean picture. Images owns a noisy source and a destination for
// each benchmark. bordered() registers one benchmark for each mask side and asks the query for the
// work buffer's size before allocating it; unbordered() instead leaves a margin in the picture,
// for filters that take no border. Both only register, and the pictures are made when a benchmark
// runs.
template <class T>
struct Images {
  // Fills the source alone, with whole numbers from 0 to 65535 or their low byte, so floats never
  // start as NaN. The default seed makes pictures of equal shape and type identical.
  Images(kuviSize size, int channels) : src(size.width, size.height, channels), dst(size.width, size.height, channels) {
    std::mt19937 random;
    std::generate_n(src.pixels, size.width * size.height * channels, [&] { return static_cast<T>(random() >> 16); });
  }
  // Const fixes the buffers themselves but not their pixels, so filters can still write to dst
  // through a const Images.
  const Buffer<T> src, dst;
};

// The plain yardstick: copies each window out and selects its median, at a cost that grows with
// the mask's area. It steps by size.width, so it suits one channel and rows without gaps. The side
// must be odd to fill the vector exactly.
template <class T>
void selectEachWindow(const Images<T>& images, kuviSize size, int side) {
  std::vector<T> values(side * side);
  for (int y = 0; y < size.height; ++y) {
    for (int x = 0; x < size.width; ++x) {
      T* next = values.data();
      for (int dy = -side / 2; dy <= side / 2; ++dy) {
        // Clamping repeats the edge: at y = 0 with dy = -3, the row is still row 0.
        const T* row = images.src.pixels + std::clamp(y + dy, 0, size.height - 1) * size.width;
        for (int dx = -side / 2; dx <= side / 2; ++dx) *next++ = row[std::clamp(x + dx, 0, size.width - 1)];
      }
      // Partial sorting is enough, as only the middle element is read. The order it leaves does
      // not matter, since the next pixel refills the vector.
      std::nth_element(values.begin(), values.begin() + values.size() / 2, values.end());
      images.dst.pixels[y * size.width + x] = values[values.size() / 2];
    }
  }
}

// Chooses the yardstick, and with it the picture's height.
enum class Beside { copy, selection };
using Query = kuvStatus (*)(kuviSize, kuviSize, kuviDataType, int32_t, int32_t*);

// Value is deduced from the filter, as is T, so one template takes functions whose border value is
// a number or a pointer.
template <class T, class Value>
void bordered(const std::string& name,
              kuvStatus (*filter)(const T*, int32_t, T*, int32_t, kuviSize, kuviSize, kuviBorderType, Value, uint8_t*),
              Query query, kuviDataType type, int channels, std::vector<int> sides, Beside beside = Beside::copy) {
  // Captures by value, because the parameters are gone by the time the benchmark runs.
  const auto work = [=](benchmark::State& state) {
    const int side = static_cast<int>(state.range(0));
    // Selection gets 32 rows instead of 1080, as it visits the whole window for every pixel.
    const kuviSize size{static_cast<int>(state.range(1)), beside == Beside::copy ? 1080 : 32}, mask{side, side};
    const Images<T> images(size, channels);
    int32_t bytes = 0;
    query(size, mask, type, channels, &bytes);
    std::vector<uint8_t> buffer(bytes);
    const auto call = [&] {
      // The empty braces give a zero or a null for the border value, which fits either type.
      filter(images.src.pixels, images.src.step, images.dst.pixels, images.dst.step, size, mask, kuvBorderReplicate, {},
             buffer.data());
    };
    if (beside == Beside::copy) compareWithCopy(state, int64_t{2} * images.src.step * size.height, call);
    else compare(state, call, [&] { selectEachWindow(images, size, side); });
    state.SetItemsProcessed(state.iterations() * size.width * size.height);
  };
  auto* benchmark = benchmark::RegisterBenchmark(name.c_str(), work)->ArgNames({"mask", "side"});
  // The order must match what the lambda reads: the mask's side as range(0), the picture's width
  // as range(1).
  for (int side : sides) benchmark->Args({side, 1920});
}

// Filters that read two pixels around their region at most. `last` is the mask's code or the weight, if they have one.
template <class T, class... Last>
void unbordered(const char* name, kuvStatus (*filter)(const T*, int32_t, T*, int32_t, kuviSize, Last...), int channels,
                Last... last) {
  benchmark::RegisterBenchmark(name, [=](benchmark::State& state) {
    const kuviSize size{width - 4, 64};
    // Four more rows and columns than the region, two on each side.
    const Images<T> images({width, size.height + 4}, channels);
    compareWithCopy(state, int64_t{2} * images.src.step * size.height, [&] {
      // Skips two whole rows and two pixels, 2 * width + 2 in all, times the channels. The
      // destination is written from its corner.
      filter(images.src.pixels + 2 * (width + 1) * channels, images.src.step, images.dst.pixels, images.dst.step, size,
             last...);
    });
    state.SetItemsProcessed(state.iterations() * size.width * size.height);
  });
}

// The median of floats, with a yardstick of the same picture without a NaN: where windows hold one, other rules apply.
void medianAmongNans(benchmark::State& state) {
  const int side = static_cast<int>(state.range(0));
  const kuviSize size{640, 48}, mask{side, side};
  const Images<float> clean(size, 1), holed(size, 1);
  // Row 0 has holes at 0, 100 and so on, row 1 at 60, 160 and so on, as index 700 is 60 past 640.
  for (int i = 0; i < size.width * size.height; i += 100) holed.src.pixels[i] = NAN;
  int32_t bytes = 0;
  kuviFilterMedianBorderGetBufferSize(size, mask, kuvDataType32f, 1, &bytes);
  std::vector<uint8_t> buffer(bytes);
  // The returned lambda refers to the picture and the locals here, so it must not outlive this
  // function.
  const auto filter = [&](const Images<float>& images) {
    return [&] {
      kuviFilterMedianBorder_32f_C1R(images.src.pixels, images.src.step, images.dst.pixels, images.dst.step, size, mask,
                                     kuvBorderReplicate, 0, buffer.data());
    };
  };
  // The clean picture is the yardstick, so the comparison shows what the NaNs cost.
  compare(state, filter(holed), filter(clean));
  state.SetItemsProcessed(state.iterations() * size.width * size.height);
}
BENCHMARK(medianAmongNans)->Name("kuviFilterMedianBorder_32f_C1R among NaNs")->ArgName("mask")->Arg(3)->Arg(5)->Arg(15);

const bool table = [] {
  // Both queries share one signature, so bordered takes either; each must be paired with its own
  // family of filters.
  const Query median = kuviFilterMedianBorderGetBufferSize, max = kuviFilterMaxBorderGetBufferSize;
  bordered("kuviFilterMedianBorder_8u_C1R", kuviFilterMedianBorder_8u_C1R, median, kuvDataType8u, 1,
           {3, 5, 7, 9, 11, 17, 101});
  bordered("kuviFilterMedianBorder_8u_C3R", kuviFilterMedianBorder_8u_C3R, median, kuvDataType8u, 3, {3, 5, 17});
  bordered("kuviFilterMedianBorder_32f_C1R", kuviFilterMedianBorder_32f_C1R, median, kuvDataType32f, 1, {3, 5});
  bordered("kuviFilterMedianBorder_8u_C1R beside selection", kuviFilterMedianBorder_8u_C1R, median, kuvDataType8u, 1,
           {7}, Beside::selection);
  bordered("kuviFilterMedianBorder_16u_C1R beside selection", kuviFilterMedianBorder_16u_C1R, median, kuvDataType16u, 1,
           {7}, Beside::selection);
  bordered("kuviFilterMedianBorder_32f_C1R beside selection", kuviFilterMedianBorder_32f_C1R, median, kuvDataType32f, 1,
           {7}, Beside::selection);
  bordered("kuviFilterMaxBorder_8u_C1R", kuviFilterMaxBorder_8u_C1R, max, kuvDataType8u, 1, {3, 15, 101});
  bordered("kuviFilterMaxBorder_32f_C1R", kuviFilterMaxBorder_32f_C1R, max, kuvDataType32f, 1, {3, 15});

  unbordered<uint8_t, int32_t>("kuviFilterMedianCross_8u_C1R 5x5", kuviFilterMedianCross_8u_C1R, 1, 55);
  unbordered<uint8_t, int32_t>("kuviFilterMedianWeightedCenter3x3_8u_C1R 3", kuviFilterMedianWeightedCenter3x3_8u_C1R,
                               1, 3);
  unbordered<uint8_t, int32_t>("kuviFilterMedianColor_8u_C3R 3x3", kuviFilterMedianColor_8u_C3R, 3, 33);
  unbordered<uint8_t, int32_t>("kuviFilterMedianColor_8u_C3R 5x5", kuviFilterMedianColor_8u_C3R, 3, 55);
  unbordered<float, int32_t>("kuviFilterMedianColor_32f_C3R 3x3", kuviFilterMedianColor_32f_C3R, 3, 33);
  unbordered("kuviDilate3x3_64f_C1R", kuviDilate3x3_64f_C1R, 1);
  return true;
}();

}  // namespace
