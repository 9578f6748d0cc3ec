// Mirrors, transposes and channel swaps.
#include "yardstick.h"

namespace {

template <class T>
auto mirror(kuvStatus (*function)(const T*, int32_t, T*, int32_t, kuviSize, MirrorAxis), int channels,
            MirrorAxis axis) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<T> src(width, rows, channels), dst(width, rows, channels);
    compareWithCopy(state, int64_t(src.step) * rows * 2,
                    [&] { function(src.pixels, src.step, dst.pixels, dst.step, {width, rows}, axis); });
  };
}

template <class T>
void transpose(const char* name, kuvStatus (*function)(const T*, int32_t, T*, int32_t, kuviSize)) {
  benchmark::RegisterBenchmark(name,
                               [=](benchmark::State& state) {
    const int n = static_cast<int>(state.range(0));
    const Buffer<T> src(n, n), dst(n, n);
    compareWithCopy(state, int64_t(src.step) * n * 2,
                    [&] { function(src.pixels, src.step, dst.pixels, dst.step, {n, n}); });
  })
      ->ArgName("side")
      ->Arg(128)
      ->Arg(2048)
      ->Arg(4096)
      ->Arg(4160);
}

void swapChannels(benchmark::State& state, int rows) {
  const Buffer<uint8_t> src(width, rows, 3), dst(width, rows, 3);
  const int32_t order[] = {2, 1, 0};
  compareWithCopy(state, int64_t(src.step) * rows * 2,
                  [&] { kuviSwapChannels_8u_C3R(src.pixels, src.step, dst.pixels, dst.step, {width, rows}, order); });
}

const bool table = [] {
  onImages("kuviMirror_8u_C1R rows", mirror(kuviMirror_8u_C1R, 1, kuvAxisHorizontal));
  onImages("kuviMirror_8u_C1R columns", mirror(kuviMirror_8u_C1R, 1, kuvAxisVertical));
  onImages("kuviMirror_8u_C3R columns", mirror(kuviMirror_8u_C3R, 3, kuvAxisVertical));
  onImages("kuviMirror_32f_C4R both", mirror(kuviMirror_32f_C4R, 4, kuvAxisBoth));
  transpose("kuviTranspose_8u_C1R", kuviTranspose_8u_C1R);
  transpose("kuviTranspose_16u_C1R", kuviTranspose_16u_C1R);
  transpose("kuviTranspose_32f_C1R", kuviTranspose_32f_C1R);
  onImages("kuviSwapChannels_8u_C3R", swapChannels);
  return true;
}();

}  // namespace
