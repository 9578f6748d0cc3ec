// Resizing frames of 1920 x 1080 to 1280 x 720 and back. Filters stand beside their bare multiplications and additions.
#include <string>

#include "multiply_adds.h"
#include "yardstick.h"

namespace {

// Registers timings of resizes in both directions, of a strong reduction and of a halving. The
// table at the end pairs functions with methods; helpers turn each pair into a name and a closure,
// and the closure builds images and spec when it is run, before the comparison starts. The
// baseline is a count of multiplications and additions, a copy of as many bytes, or the same
// resize with its border pixels in memory.
constexpr kuviSize large{1920, 1080}, medium{1280, 720};

// The field taps counts the source samples weighted for one output sample along one axis. It feeds
// only the arithmetic of the baselines, so nearest, which weights nothing, has 0.
struct Method {
  const char* name;
  kuviInterpolation interpolation;
  int taps;
  ResizeMode mode = kuvResizeModeAccurate;
};
constexpr Method nearest{"nearest", kuvInterpNearest, 0}, linear{"linear", kuvInterpLinear, 2};
constexpr Method cubic{"cubic", kuvInterpCubic, 4}, lanczos{"lanczos3", kuvInterpLanczos, 6};
constexpr Method fast(Method m) { return {m.name, m.interpolation, m.taps, kuvResizeModeFast}; }

template <class T>
using Resize = kuvStatus (*)(const T*, int32_t, T*, int32_t, kuviPoint, kuviSize, kuviBorderType, const T*,
                             const ResizeSpec*, uint8_t*);

// The images, with room for a border in memory, and the blocks of one resize.
template <class T>
struct Frames {
  // Three extra pixels on each side make the source 6 wider and 6 higher than the frame, enough
  // for the six taps of lanczos3.
  Frames(Method m, kuviSize from, kuviSize to, int channels)
      : size(to), source(from.width + 6, from.height + 6, channels), dst(to.width, to.height, channels) {
    // Skips three rows of width + 6 pixels and then three pixels, which is 3 * (width + 7). With
    // width 1920 and one channel that is 5781 = 3 * 1926 + 3.
    src = source.pixels + 3 * (from.width + 7) * channels;
    int32_t specBytes = 0, initBytes = 0, bufferBytes = 0;
    kuviResizeGetSize_8u(from, to, m.interpolation, 0, &specBytes, &initBytes);
    memory.resize(specBytes);
    buffer.resize(initBytes);
    // The spec lives inside memory, so memory must not be resized after this line, or the pointer
    // would dangle.
    spec = reinterpret_cast<ResizeSpec*>(memory.data());
    if (m.interpolation == kuvInterpNearest) kuviResizeNearestInit_8u(from, to, spec);
    if (m.interpolation == kuvInterpLinear) kuviResizeLinearInit_8u(from, to, spec);
    if (m.interpolation == kuvInterpCubic) kuviResizeCubicInit_8u(from, to, 0, 0.5f, spec, buffer.data());
    if (m.interpolation == kuvInterpLanczos) kuviResizeLanczosInit_8u(from, to, 3, spec, buffer.data());
    // The mode goes into a spec that is already initialised, and before the buffer size is asked
    // for, so that the size is worked out from the finished spec.
    kuviResizeSetMode(m.mode, spec);
    kuviResizeGetBufferSize_8u(spec, to, channels, &bufferBytes);
    // The same vector held the scratch space of the initialisation, which is no longer needed;
    // call() fetches its address anew at each run.
    buffer.resize(bufferBytes);
  }

  // The closure holds this, not a copy, so the Frames object must outlive it and stay where it is.
  // Two closures of one object share images, spec and buffer and may differ just in the border.
  auto call(Resize<T> resize, kuviBorderType border = kuvBorderReplicate) {
    return [this, resize, border] {
      resize(src, source.step, dst.pixels, dst.step, {0, 0}, size, border, nullptr, spec, buffer.data());
    };
  }

  const kuviSize size;
  Buffer<T> source, dst;
  const T* src;
  std::vector<uint8_t> memory, buffer;
  ResizeSpec* spec;
};

// Pixels read plus pixels written: 2073600 + 921600 = 2995200 for the two sizes above. Widening
// the first factor makes each product 64 bits.
int64_t pixelsOf(kuviSize a, kuviSize b) { return int64_t{a.width} * a.height + int64_t{b.width} * b.height; }

// work(state, from, to), in both directions.
template <class Work>
void bothWays(const std::string& name, Work work) {
  // The trailing arguments are passed on after the state, so work receives them as from and to.
  benchmark::RegisterBenchmark(("resize/" + name + "/down").c_str(), work, large, medium);
  benchmark::RegisterBenchmark(("resize/" + name + "/up").c_str(), work, medium, large);
}

enum class Beside { multiplyAdds, copy, borderInMemory };

template <class T>
void filter(Method m, int channels, Resize<T> resize, Beside beside = Beside::multiplyAdds) {
  // The prefix keeps names apart where one function is registered against two baselines, as in
  // resize/border/cubic_fast_8u_C1/down. Elements wider than a byte are labelled 32f, so a further
  // type would need a label of its own.
  const std::string name = std::string(beside == Beside::borderInMemory ? "border/" : "") + m.name +
                           (m.mode == kuvResizeModeFast ? "_fast" : "") + (sizeof(T) == 1 ? "_8u_C" : "_32f_C") +
                           std::to_string(channels);
  bothWays(name, [=](benchmark::State& state, kuviSize from, kuviSize to) {
    Frames<T> f(m, from, to, channels);
    // Counts a horizontal pass over every source row and a vertical pass for every output row.
    // Linear with one channel, downwards: 2 * 1280 * (1080 + 720) = 4608000.
    const int64_t products = int64_t{m.taps} * channels * to.width * (from.height + to.height);
    if (beside == Beside::multiplyAdds) compare(state, f.call(resize), [&] { multiplyAdds(products); });
    if (beside == Beside::copy) compareWithCopy(state, pixelsOf(from, to) * channels * sizeof(T), f.call(resize));
    if (beside == Beside::borderInMemory) compare(state, f.call(resize), f.call(resize, kuvBorderInMem));
  });
}

void layouts(Method m, Resize<uint8_t> c1, Resize<uint8_t> c3, Resize<uint8_t> c4) {
  filter(m, 1, c1);
  filter(m, 3, c3);
  filter(m, 4, c4);
  filter(m, 1, c1, Beside::borderInMemory);
}

// So strong a reduction that every column has taps of its own, and most rows are skipped.
void thumbnail(Method m, Resize<uint8_t> resize) {
  const std::string name = std::string("resize/") + m.name + "_fast_8u_C1/thumbnail";
  benchmark::RegisterBenchmark(name.c_str(), [=](benchmark::State& state) {
    constexpr kuviSize to{240, 135};
    Frames<uint8_t> f(fast(m), large, to, 1);
    // Source rows between the taps are skipped, so each output pixel costs taps rows of taps
    // products and then taps more to join them. Linear gives 2 * 3 * 240 * 135 = 194400.
    compare(state, f.call(resize), [&] { multiplyAdds(int64_t{m.taps} * (m.taps + 1) * to.width * to.height); });
  });
}

// Linear by 2 on both axes is a mean of four.
void halving(int channels, Resize<uint8_t> resize) {
  const std::string name = "resize/linear_fast_8u_C" + std::to_string(channels) + "/half";
  benchmark::RegisterBenchmark(name.c_str(), [=](benchmark::State& state) {
    constexpr kuviSize to{large.width / 2, large.height / 2};
    Frames<uint8_t> f(fast(linear), large, to, channels);
    compareWithCopy(state, pixelsOf(large, to) * channels, f.call(resize));
  });
}

// These functions take no border arguments and so do not fit Resize or Frames::call; the closure
// below passes the fields of Frames itself.
template <class Pick>
void nearestBytes(int channels, Pick resize) {
  bothWays("nearest_8u_C" + std::to_string(channels), [=](benchmark::State& state, kuviSize from, kuviSize to) {
    Frames<uint8_t> f(nearest, from, to, channels);
    compareWithCopy(state, pixelsOf(from, to) * channels, [&] {
      resize(f.src, f.source.step, f.dst.pixels, f.dst.step, {0, 0}, to, f.spec, f.buffer.data());
    });
  });
}

// `narrower` leaves the common ratio.
void filterResize(const std::string& name, int narrower) {
  bothWays(name, [=](benchmark::State& state, kuviSize from, kuviSize to) {
    // Taking 3 from the width turns 1920 : 1280 into 1920 : 1277, which has no common factor,
    // while the heights stay at 3 : 2.
    to.width -= narrower;
    const Buffer<uint8_t> src(from.width, from.height), dst(to.width, to.height);
    int32_t bytes = 0;
    kuviResizeFilterGetSize_8u_C1R(from, to, kuvResizeFilterLanczos, &bytes);
    std::vector<uint8_t> memory(bytes);
    auto* const filterState = reinterpret_cast<ResizeFilterState*>(memory.data());
    kuviResizeFilterInit_8u_C1R(filterState, from, to, kuvResizeFilterLanczos);
    // Tested after the width was narrowed. Downwards the baseline is 8 * 1280 * (1080 + 720) =
    // 18432000 products.
    const int64_t taps = from.width > to.width ? 8 : 6;
    compare(state, [&] { kuviResizeFilter_8u_C1R(src.pixels, src.step, from, dst.pixels, dst.step, to, filterState); },
            [&] { multiplyAdds(taps * to.width * (from.height + to.height)); });
  });
}

const bool table = [] {
  nearestBytes(1, kuviResizeNearest_8u_C1R);
  nearestBytes(3, kuviResizeNearest_8u_C3R);
  nearestBytes(4, kuviResizeNearest_8u_C4R);
  layouts(fast(linear), kuviResizeLinear_8u_C1R, kuviResizeLinear_8u_C3R, kuviResizeLinear_8u_C4R);
  filter<float>(linear, 1, kuviResizeLinear_32f_C1R, Beside::copy);
  filter<float>(linear, 3, kuviResizeLinear_32f_C3R, Beside::copy);
  // Both modes are registered; the suffix _fast tells their names apart.
  for (Method m : {cubic, fast(cubic)})
    layouts(m, kuviResizeCubic_8u_C1R, kuviResizeCubic_8u_C3R, kuviResizeCubic_8u_C4R);
  for (Method m : {lanczos, fast(lanczos)})
    layouts(m, kuviResizeLanczos_8u_C1R, kuviResizeLanczos_8u_C3R, kuviResizeLanczos_8u_C4R);
  halving(3, kuviResizeLinear_8u_C3R);
  thumbnail(linear, kuviResizeLinear_8u_C1R);
  thumbnail(lanczos, kuviResizeLanczos_8u_C1R);
  filterResize("filter", 0);
  filterResize("filter_odd_ratio", 3);
  return true;
}();

}  // namespace
