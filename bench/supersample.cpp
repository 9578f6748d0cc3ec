// Super-sampling of 1920 x 1080 beside a copy or a bare conversion to floats, and frames of 4:2:0 and 4:2:2 beside the
// resize of one channel.
#include <functional>
#include <string>

#include "yardstick.h"

namespace {

// Times the shrinking of a 1920 x 1080 image or frame against a baseline for each case: a copy, a
// conversion of bytes to floats, an unshifted resize or the resize of one channel. Reduction and
// Frames fill their specifications while they are constructed, and their call operators then run
// the bare resize, so preparation stays outside the callable that is timed. They go to the
// comparison through std::ref, which leaves their images and work buffers in place. Registration
// happens as a side effect of initialising the constant at the end.
constexpr kuviSize full{1920, 1080}, medium{1280, 720};

// Room for any of the specifications and work buffers here.
struct Blocks {
  // Both vectors start with 1 << 20 = 1,048,576 bytes. Reduction sets the length of work to what
  // the library reports, while Frames uses it at this length.
  std::vector<uint8_t> memory = std::vector<uint8_t>(1 << 20), work = std::vector<uint8_t>(1 << 20);
  // The type is only a view of the same bytes: yuv420 asks for ResizeYUV420Spec. The pointer holds
  // as long as memory is not resized.
  template <class Spec = ResizeSpec>
  Spec* spec() {
    return reinterpret_cast<Spec*>(memory.data());
  }
};

// The channel count is not part of this type, so whoever passes a function must pass the matching
// count beside it.
template <class T>
using Super = kuvStatus (*)(const T*, int32_t, T*, int32_t, kuviPoint, kuviSize, const ResizeSpec*, uint8_t*);

template <class T>
struct Reduction {
  // The shift applies to both axes. The destination's size and the channel count given here must
  // be those of the later call.
  Reduction(Super<T> call, int channels, kuviSize size, double shift = 0)
      : resize(call), to(size), src(full.width, full.height, channels), dst(to.width, to.height, channels) {
    kuviResizeSuperShiftInit_8u(full, to, shift, shift, kuvBorderTransparent, nullptr, 0, channels, blocks.spec());
    // The size is read from the specification, so this has to follow the initialiser above.
    int32_t bytes = 0;
    kuviResizeGetBufferSize_8u(blocks.spec(), to, channels, &bytes);
    blocks.work.resize(bytes);
  }
  void operator()() {
    resize(src.pixels, src.step, dst.pixels, dst.step, {0, 0}, to, blocks.spec(), blocks.work.data());
  }

  Super<T> resize;
  // Declared before the images because dst takes its size from it.
  kuviSize to;
  Buffer<T> src, dst;
  Blocks blocks;
};

// The line is overwritten by each row and must hold src.step floats. Bytes may alias floats, so
// without __restrict the compiler would have to allow for a store to line changing the row.
[[gnu::noinline]] void convertRows(const Buffer<uint8_t>& src, float* __restrict line) {
  // With one byte an element the step in bytes is also the number of elements, all channels
  // included.
  const int n = src.step;
  for (int y = 0; y < full.height; ++y) {
    const uint8_t* const row = src.pixels + y * n;
    for (int k = 0; k < n; ++k) line[k] = row[k];
    // Makes the compiler treat line as read, or it could drop the stores of a row that the next
    // row overwrites.
    benchmark::ClobberMemory();
  }
}

template <class Work>
void add(const std::string& name, Work work) {
  benchmark::RegisterBenchmark(("super/" + name).c_str(), work);
}

std::string nameOf(const char* type, int channels, kuviSize to) {
  // The parentheses make a std::string first; type + "_C" would add two pointers. Three channels
  // at 1280 x 720 give "8u_C3/1280x720".
  return type + ("_C" + std::to_string(channels)) + "/" + std::to_string(to.width) + "x" + std::to_string(to.height);
}

// Beside the conversion of as many bytes as there are elements.
template <class T>
void besideConversion(const char* type, int channels, Super<T> resize, std::initializer_list<kuviSize> sizes) {
  for (kuviSize to : sizes) {
    // Captured by value, since the list of sizes is gone by the time the benchmark runs.
    add(nameOf(type, channels, to), [=](benchmark::State& state) {
      Reduction<T> reduction(resize, channels, to);
      // One byte an element for 16u too, so there the conversion reads half as much memory as the
      // resize.
      const Buffer<uint8_t> bytes(full.width, full.height, channels);
      const Buffer<float> line(bytes.step);
      compare(state, std::ref(reduction), [&] { convertRows(bytes, line.pixels); });
    });
  }
}

template <class T>
void besideCopy(const char* type, int channels, Super<T> resize, kuviSize to) {
  add("copy/" + nameOf(type, channels, to), [=](benchmark::State& state) {
    Reduction<T> reduction(resize, channels, to);
    // Twice the source's bytes, although the destination is smaller: 2 x 1920 x 1080 = 4,147,200
    // for one channel of bytes in packed rows.
    compareWithCopy(state, int64_t{2} * reduction.src.step * full.height, std::ref(reduction));
  });
}

void shifted(int channels, Super<uint8_t> resize) {
  add("shifted/" + nameOf("8u", channels, medium), [=](benchmark::State& state) {
    Reduction<uint8_t> moved(resize, channels, medium, 0.3), plain(resize, channels, medium);
    compare(state, std::ref(moved), std::ref(plain));
  });
}

// A frame of up to two bytes a pixel, and the accurate resize of one channel that is `bytes` times as wide.
struct Frames {
  Frames(kuviInterpolation method, int bytes) : interpolation(method), to{bytes * medium.width, medium.height} {
    // With two bytes a pixel the single channel goes from 3840 x 1080 to 2560 x 720.
    const kuviSize from{bytes * full.width, full.height};
    switch (interpolation) {
      case kuvInterpNearest: kuviResizeNearestInit_8u(from, to, plain.spec()); break;
      case kuvInterpLinear: kuviResizeLinearInit_8u(from, to, plain.spec()); break;
      case kuvInterpSuper: kuviResizeSuperInit_8u(from, to, plain.spec()); break;
      case kuvInterpCubic: kuviResizeCubicInit_8u(from, to, 0, 0.5f, plain.spec(), work); break;
      default: kuviResizeLanczosInit_8u(from, to, 3, plain.spec(), work);
    }
    // Comes after the initialiser, as it alters the specification that was just filled.
    kuviResizeSetMode(kuvResizeModeAccurate, plain.spec());
  }

  void operator()() {
    // These two functions take no border arguments, so they cannot share a pointer type with the
    // three below.
    if (interpolation == kuvInterpNearest || interpolation == kuvInterpSuper) {
      const auto resize = interpolation == kuvInterpSuper ? kuviResizeSuper_8u_C1R : kuviResizeNearest_8u_C1R;
      resize(src.pixels, src.step, dst.pixels, dst.step, {0, 0}, to, plain.spec(), work);
      return;
    }
    const auto resize = interpolation == kuvInterpLinear  ? kuviResizeLinear_8u_C1R
                        : interpolation == kuvInterpCubic ? kuviResizeCubic_8u_C1R
                                                          : kuviResizeLanczos_8u_C1R;
    resize(src.pixels, src.step, dst.pixels, dst.step, {0, 0}, to, kuvBorderReplicate, nullptr, plain.spec(), work);
  }

  const kuviInterpolation interpolation;
  const kuviSize to;
  Buffer<uint8_t> src{full.width, full.height, 2}, dst{medium.width, medium.height, 2};
  Blocks plain, own;
  // Declared after own, whose memory it points into. A copy of Frames would still point into the
  // original.
  uint8_t* const work = own.work.data();
};

// The chroma lies to the right of the luma.
void yuv420(benchmark::State& state, kuviInterpolation interpolation) {
  Frames f(interpolation, 1);
  // The YUV specification lives in own and that of the plain resize in plain. Both sides share
  // f.work, so nothing in it may be relied on from one call to the next.
  auto* const spec = f.own.spec<ResizeYUV420Spec>();
  // Each row has 3840 bytes: 1920 of luma, then 1920 of interleaved chroma, of which 4:2:0 needs
  // only the first 540 rows. Hence one step serves both planes.
  const uint8_t *const y = f.src.pixels, *const uv = y + full.width;
  uint8_t *const toY = f.dst.pixels, *const toUV = toY + medium.width;
  const int from = f.src.step, to = f.dst.step;
  if (interpolation == kuvInterpSuper) {
    kuviResizeYUV420SuperInit(full, medium, spec);
    compare(state, [&] {
      kuviResizeYUV420Super_8u_P2R(y, from, uv, from, toY, to, toUV, to, {0, 0}, medium, spec, f.work);
    }, std::ref(f));
    return;
  }
  // Cubic here selects two lobes, and the yardstick is then the cubic resize; otherwise both sides
  // use three lobes.
  kuviResizeYUV420LanczosInit(full, medium, interpolation == kuvInterpCubic ? 2 : 3, spec, f.work);
  compare(state, [&] {
    kuviResizeYUV420Lanczos_8u_P2R(y, from, uv, from, toY, to, toUV, to, {0, 0}, medium, kuvBorderReplicate, nullptr,
                                   spec, f.work);
  }, std::ref(f));
}

// The YUV calls run the same code.
void ycbcr422(benchmark::State& state, kuviInterpolation interpolation) {
  Frames f(interpolation, 2);
  compare(state, [&] {
    // Sizes are in pixels here, 1920 and 1280 wide, whereas f.to counts bytes and is 2560 wide.
    kuviResizeYCbCr422_8u_C2R(f.src.pixels, full, f.src.step, {0, 0, full.width, full.height}, f.dst.pixels, f.dst.step,
                              medium, interpolation, f.work);
  }, std::ref(f));
}

const bool table = [] {
  // The ratios are 2 for half, 3 for third, 4 for quarter and 3:2 for medium. For odd they are
  // 1.92 and about 1.918, so its pixel edges rarely meet those of the source.
  constexpr kuviSize half{960, 540}, odd{1000, 563}, third{640, 360}, quarter{480, 270};
  besideCopy("8u", 1, kuviResizeSuper_8u_C1R, half);
  besideCopy("8u", 3, kuviResizeSuper_8u_C3R, half);
  besideCopy("8u", 4, kuviResizeSuper_8u_C4R, half);
  besideCopy("32f", 1, kuviResizeSuper_32f_C1R, half);
  besideCopy("32f", 1, kuviResizeSuper_32f_C1R, medium);
  besideCopy("32f", 4, kuviResizeSuper_32f_C4R, medium);
  besideConversion("8u", 1, kuviResizeSuper_8u_C1R, {medium, odd, {1001, 563}, third, quarter});
  besideConversion("8u", 3, kuviResizeSuper_8u_C3R, {medium, third});
  // The size of 1 x 1 gathers all 2,073,600 source pixels into one.
  besideConversion("8u", 4, kuviResizeSuper_8u_C4R, {medium, odd, third, quarter, {1, 1}});
  besideConversion("16u", 1, kuviResizeSuper_16u_C1R, {medium, third, quarter});
  besideConversion("16u", 4, kuviResizeSuper_16u_C4R, {medium, quarter});
  shifted(1, kuviResizeSuper_8u_C1R);
  shifted(4, kuviResizeSuper_8u_C4R);
  const auto frames = [](const char* name, auto work, kuviInterpolation interpolation) {
    add(name, [=](benchmark::State& state) { work(state, interpolation); });
  };
  frames("420/super", yuv420, kuvInterpSuper);
  frames("420/lanczos2", yuv420, kuvInterpCubic);
  frames("420/lanczos3", yuv420, kuvInterpLanczos);
  frames("422/nearest", ycbcr422, kuvInterpNearest);
  frames("422/linear", ycbcr422, kuvInterpLinear);
  frames("422/cubic", ycbcr422, kuvInterpCubic);
  frames("422/lanczos3", ycbcr422, kuvInterpLanczos);
  return true;
}();

}  // namespace
