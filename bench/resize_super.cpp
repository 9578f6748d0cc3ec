// Super-sampling of 1920 x 1080 beside a copy or a bare conversion to floats.
#include <functional>
#include <string>

#include "yardstick.h"

namespace {

// Registers super-sampling reductions of one frame size. Reduction prepares images, spec and work
// buffer in its constructor and is itself the callable that gets timed. Its baselines are a
// byte-to-float conversion, a copy, or the same reduction without a shift.
constexpr kuviSize full{1920, 1080}, medium{1280, 720};

template <class T>
using Super = kuvStatus (*)(const T*, int32_t, T*, int32_t, kuviPoint, kuviSize, const ResizeSpec*, uint8_t*);

template <class T>
struct Reduction {
  // The spec must be initialised before the buffer size is asked for, since the size is read from
  // it. One shift serves both axes.
  Reduction(Super<T> call, int channels, kuviSize size, double shift = 0)
      : resize(call), to(size), src(full.width, full.height, channels), dst(to.width, to.height, channels) {
    kuviResizeSuperShiftInit_8u(full, to, shift, shift, kuvBorderTransparent, nullptr, 0, channels, spec());
    int32_t bytes = 0;
    kuviResizeGetBufferSize_8u(spec(), to, channels, &bytes);
    work.resize(bytes);
  }
  void operator()() { resize(src.pixels, src.step, dst.pixels, dst.step, {0, 0}, to, spec(), work.data()); }
  ResizeSpec* spec() { return reinterpret_cast<ResizeSpec*>(memory.data()); }

  Super<T> resize;
  kuviSize to;
  Buffer<T> src, dst;
  // Memory must stay declared before work, which starts as a copy of it. The spec gets a fixed
  // block of 1048576 bytes, whereas work is resized to what the library asks for.
  std::vector<uint8_t> memory = std::vector<uint8_t>(1 << 20), work = memory;
};

// Each row overwrites the same line, which needs room for src.step floats. Without the clobber the
// compiler could drop the stores of all rows but the last; __restrict tells it that the line does
// not overlap the source.
[[gnu::noinline]] void convertRows(const Buffer<uint8_t>& src, float* __restrict line) {
  const int n = src.step;
  for (int y = 0; y < full.height; ++y) {
    const uint8_t* const row = src.pixels + y * n;
    for (int k = 0; k < n; ++k) line[k] = row[k];
    benchmark::ClobberMemory();
  }
}

template <class Work>
void add(const std::string& name, Work work) {
  benchmark::RegisterBenchmark(("super/" + name).c_str(), work);
}

// The inner parentheses build a std::string first, because two character pointers cannot be added.
// Gives 8u_C3/1280x720, for example.
std::string nameOf(const char* type, int channels, kuviSize to) {
  return type + ("_C" + std::to_string(channels)) + "/" + std::to_string(to.width) + "x" + std::to_string(to.height);
}

// Beside the conversion of as many bytes as there are elements.
template <class T>
void besideConversion(const char* type, int channels, Super<T> resize, std::initializer_list<kuviSize> sizes) {
  for (kuviSize to : sizes) {
    // The closure copies the size, as the list it came from is gone by the time the benchmark
    // runs.
    add(nameOf(type, channels, to), [=](benchmark::State& state) {
      Reduction<T> reduction(resize, channels, to);
      const Buffer<uint8_t> bytes(full.width, full.height, channels);
      const Buffer<float> line(bytes.step);
      // std::ref hands over the reduction itself, so its images and buffers are not copied.
      compare(state, std::ref(reduction), [&] { convertRows(bytes, line.pixels); });
    });
  }
}

template <class T>
void besideCopy(const char* type, int channels, Super<T> resize, kuviSize to) {
  add("copy/" + nameOf(type, channels, to), [=](benchmark::State& state) {
    Reduction<T> reduction(resize, channels, to);
    // Counts the source twice, once read and once written, whatever the output size: 2 * 1920 *
    // 1080 = 4147200 bytes for 8u with one channel.
    compareWithCopy(state, int64_t{2} * reduction.src.step * full.height, std::ref(reduction));
  });
}

void shifted(int channels, Super<uint8_t> resize) {
  add("shifted/" + nameOf("8u", channels, medium), [=](benchmark::State& state) {
    // Both have the same function and size; only the shift of 0.3 sets them apart.
    Reduction<uint8_t> moved(resize, channels, medium, 0.3), plain(resize, channels, medium);
    compare(state, std::ref(moved), std::ref(plain));
  });
}

const bool table = [] {
  // The ratios are 2, 3 and 4 for half, third and quarter, and 1.5 for medium. The odd size has
  // 1920 : 1000 = 48 : 25 across and 1080 : 563, which cannot be reduced.
  constexpr kuviSize half{960, 540}, odd{1000, 563}, third{640, 360}, quarter{480, 270};
  besideCopy("8u", 1, kuviResizeSuper_8u_C1R, half);
  besideCopy("8u", 3, kuviResizeSuper_8u_C3R, half);
  besideCopy("8u", 4, kuviResizeSuper_8u_C4R, half);
  besideCopy("32f", 1, kuviResizeSuper_32f_C1R, half);
  besideCopy("32f", 1, kuviResizeSuper_32f_C1R, medium);
  besideCopy("32f", 4, kuviResizeSuper_32f_C4R, medium);
  besideConversion("8u", 1, kuviResizeSuper_8u_C1R, {medium, odd, {1001, 563}, third, quarter});
  besideConversion("8u", 3, kuviResizeSuper_8u_C3R, {medium, third});
  besideConversion("8u", 4, kuviResizeSuper_8u_C4R, {medium, odd, third, quarter, {1, 1}});
  besideConversion("16u", 1, kuviResizeSuper_16u_C1R, {medium, third, quarter});
  besideConversion("16u", 4, kuviResizeSuper_16u_C4R, {medium, quarter});
  shifted(1, kuviResizeSuper_8u_C1R);
  shifted(4, kuviResizeSuper_8u_C4R);
  return true;
}();

}  // namespace
