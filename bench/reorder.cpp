// Mirrors, transposes and channel swaps.
#include "per_pixel.h"

namespace {

// Registers mirrors, transposes and a channel swap during static initialisation, each timed beside
// a baseline. Transposes go through a helper for square images, whose byte count covers one read
// of the source and one write of the destination; its side 4160 is 64 past the power of two before
// it.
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

// Exchanges the first and third channels and keeps the middle one, so (10, 20, 30) becomes (30,
// 20, 10).
constexpr int32_t reversed[] = {2, 1, 0};

const bool table = [] {
  onImages("kuviMirror_8u_C1R rows", fromImage(kuviMirror_8u_C1R, 1, 1, kuvAxisHorizontal));
  onImages("kuviMirror_8u_C1R columns", fromImage(kuviMirror_8u_C1R, 1, 1, kuvAxisVertical));
  onImages("kuviMirror_8u_C3R columns", fromImage(kuviMirror_8u_C3R, 3, 3, kuvAxisVertical));
  onImages("kuviMirror_32f_C4R both", fromImage(kuviMirror_32f_C4R, 4, 4, kuvAxisBoth));
  transpose("kuviTranspose_8u_C1R", kuviTranspose_8u_C1R);
  transpose("kuviTranspose_16u_C1R", kuviTranspose_16u_C1R);
  transpose("kuviTranspose_32f_C1R", kuviTranspose_32f_C1R);
  onImages("kuviSwapChannels_8u_C3R", fromImage(kuviSwapChannels_8u_C3R, 3, 3, reversed));
  return true;
}();

}  // namespace
