// Filters with built-in masks on a frame of 1920 x 1080, beside a copy of the same bytes.
#include "yardstick.h"

namespace {

// Times filters that take a mask size and a border type, beside a copy. add allocates the frame
// with a margin and registers two runs, one with a replicated border and one with the neighbours
// in memory. The table calls it for both mask sizes where a filter has them.
template <class T, class D, class Value>
void add(const char* name, int mask, int channels,
         kuvStatus (*filter)(const T*, int32_t, D*, int32_t, kuviSize, kuviMaskSize, kuviBorderType, Value, uint8_t*)) {
  benchmark::RegisterBenchmark(name,
                               [=](benchmark::State& state) {
    const kuviSize size = {1920, 1080};
    const Buffer<T> src(size.width + 4, size.height + 4, channels);
    const Buffer<D> dst(size.width, size.height, channels);
    const Buffer<uint8_t> buffer(1 << 20);
    // Two rows and two pixels in, enough for a 5 x 5 mask: a row has 1924 pixels, and 2 * 1925 = 2
    // * 1924 + 2.
    const T* const first = src.pixels + 2 * (size.width + 5) * channels;
    // Source and result can differ in pixel size, so each adds its own bytes.
    compareWithCopy(state, int64_t{size.width} * size.height * channels * (sizeof(T) + sizeof(D)), [&] {
      // The empty braces give zero for a number or null for a pointer, whichever Value is.
      filter(first, src.step, dst.pixels, dst.step, size, mask, state.range(1), {}, buffer.pixels);
    });
  })
      ->ArgNames({"mask", "border"})
      ->Args({mask, kuvBorderReplicate})
      ->Args({mask, kuvBorderInMem});
}

const bool table = [] {
  for (int mask : {kuvMaskSize3x3, kuvMaskSize5x5}) {
    add("kuviFilterSobelVertBorder_8u16s_C1R", mask, 1, kuviFilterSobelVertBorder_8u16s_C1R);
    add("kuviFilterSobelHorizBorder_8u16s_C1R", mask, 1, kuviFilterSobelHorizBorder_8u16s_C1R);
    add("kuviFilterSobelVertBorder_32f_C1R", mask, 1, kuviFilterSobelVertBorder_32f_C1R);
    add("kuviFilterLaplaceBorder_8u_C1R", mask, 1, kuviFilterLaplaceBorder_8u_C1R);
    add("kuviFilterLaplaceBorder_8u_C3R", mask, 3, kuviFilterLaplaceBorder_8u_C3R);
  }
  add("kuviFilterScharrHorizMaskBorder_8u16s_C1R", kuvMaskSize3x3, 1, kuviFilterScharrHorizMaskBorder_8u16s_C1R);
  add("kuviFilterSharpenBorder_8u_C1R", kuvMaskSize3x3, 1, kuviFilterSharpenBorder_8u_C1R);
  return true;
}();

}  // namespace
