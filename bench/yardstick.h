// Every benchmark stands beside a yardstick that is timed in the same run: most often the copy of as many bytes.
#pragma once

#include <benchmark/benchmark.h>

#include <chrono>
#include <cstring>
#include <limits>
#include <vector>

#include "kuvi.h"

// Memory for the images of one benchmark, touched before the first measurement.
template <class T>
class Buffer {
 public:
  explicit Buffer(int width, int height = 1, int channels = 1) {
    int64_t bytes;
    pixels = reinterpret_cast<T*>(kuviMalloc_8u_C1_L(int64_t(width) * height * channels * sizeof(T) + 64, 1, &bytes));
    step = width * channels * static_cast<int>(sizeof(T));
    for (int64_t i = 0; i < int64_t(width) * height * channels; ++i) pixels[i] = static_cast<T>(i * 7 % 101);
  }
  ~Buffer() { kuviFree(pixels); }
  Buffer(const Buffer&) = delete;
  Buffer& operator=(const Buffer&) = delete;

  T* pixels;
  int step;
};

// Runs `work`, and adds to the benchmark's line how fast it is in units of `yardstick`: the best times of both, taken
// in turn, so that a busy machine disturbs them alike.
template <class Work, class Yardstick>
void compare(benchmark::State& state, Work work, Yardstick yardstick) {
  for (auto _ : state) {
    work();
    benchmark::ClobberMemory();
  }
  using Clock = std::chrono::steady_clock;
  const auto time = [](auto& call, int calls) {
    const auto begin = Clock::now();
    for (int i = 0; i < calls; ++i) {
      call();
      benchmark::ClobberMemory();
    }
    return std::chrono::duration<double>(Clock::now() - begin).count() / calls;
  };
  // Long enough for the clock, short enough that hundreds of benchmarks finish.
  const int calls = 1 + static_cast<int>(2e-4 / (time(work, 1) + 1e-9));
  double own = std::numeric_limits<double>::max(), other = own;
  for (int round = 0; round < (state.iterations() > 1 ? 15 : 1); ++round) {
    own = std::min(own, time(work, calls));
    other = std::min(other, time(yardstick, calls));
  }
  state.counters["best_us"] = own * 1e6;
  state.counters["x_yardstick"] = other / own;
}

// Beside a copy of the bytes that the work reads and writes, half of them each way.
template <class Work>
void compareWithCopy(benchmark::State& state, int64_t bytesMoved, Work work) {
  const int64_t bytes = bytesMoved / 2;
  const Buffer<uint8_t> from(static_cast<int>(bytes)), to(static_cast<int>(bytes));
  compare(state, work, [&] { std::memcpy(to.pixels, from.pixels, bytes); });
  state.SetBytesProcessed(state.iterations() * bytes);
}

// Beside a read of the same bytes, as fast as registers can be loaded.
template <class Work>
void compareWithRead(benchmark::State& state, int64_t bytes, Work work) {
  using Register = uint64_t __attribute__((vector_size(16), may_alias));
  const Buffer<uint8_t> from(static_cast<int>(bytes));
  compare(state, work, [&] {
    Register seen[4] = {};
    const Register* p = reinterpret_cast<const Register*>(from.pixels);
    for (int64_t i = 0; i + 4 <= bytes / 16; i += 4)
      for (int k = 0; k < 4; ++k) seen[k] |= p[i + k];
    benchmark::DoNotOptimize(seen);
  });
  state.SetBytesProcessed(state.iterations() * bytes);
}

// Images of 1024 pixels a row: 8 rows stay in the first cache, 32768 go far beyond the last.
inline constexpr int width = 1024;

// Adds benchmarks to the program. A file's table is `const bool table = [] { onImages(...); ... return true; }();`
// `work(state, rows)` is called with both heights.
template <class Work>
void onImages(const char* name, Work work) {
  benchmark::RegisterBenchmark(name, [work](benchmark::State& state) { work(state, static_cast<int>(state.range(0))); })
      ->ArgName("rows")
      ->Arg(8)
      ->Arg(32768);
}
