// Frames of 4:2:0 and 4:2:2, from 1920 x 1080 to 1280 x 720, beside the resize of one channel.
#include <functional>

#include "yardstick.h"

namespace {

// Registers resizes of frames with subsampled chroma. Frames owns the images and, when called,
// runs the one-channel resize that serves as baseline; yuv420 and ycbcr422 run the tested call on
// the same images and work buffer. The table binds an interpolation to each name, and that value
// picks both the tested variant and its baseline.
constexpr kuviSize full{1920, 1080}, medium{1280, 720};

// Room for any of the specifications and work buffers here.
struct Blocks {
  // The block is viewed as whatever type the caller names, so one Blocks object holds one spec at
  // a time. That is why Frames has two.
  std::vector<uint8_t> memory = std::vector<uint8_t>(1 << 20), work = std::vector<uint8_t>(1 << 20);
  template <class Spec = ResizeSpec>
  Spec* spec() {
    return reinterpret_cast<Spec*>(memory.data());
  }
};

// A frame of up to two bytes a pixel, and the accurate resize of one channel that is `bytes` times as wide.
struct Frames {
  // With two bytes a pixel the baseline goes from 3840 x 1080 to 2560 x 720, covering as many
  // bytes as the packed frame does. With one byte it covers the luma alone.
  Frames(kuviInterpolation method, int bytes) : interpolation(method), to{bytes * medium.width, medium.height} {
    const kuviSize from{bytes * full.width, full.height};
    switch (interpolation) {
      case kuvInterpNearest: kuviResizeNearestInit_8u(from, to, plain.spec()); break;
      case kuvInterpLinear: kuviResizeLinearInit_8u(from, to, plain.spec()); break;
      case kuvInterpSuper: kuviResizeSuperInit_8u(from, to, plain.spec()); break;
      case kuvInterpCubic: kuviResizeCubicInit_8u(from, to, 0, 0.5f, plain.spec(), work); break;
      default: kuviResizeLanczosInit_8u(from, to, 3, plain.spec(), work);
    }
    kuviResizeSetMode(kuvResizeModeAccurate, plain.spec());
  }

  void operator()() {
    // These two functions take no border arguments, so they need a call of their own. Values not
    // named in either branch fall through to Lanczos, as in the constructor.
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
  // Two bytes a pixel in both uses, so a source row is 3840 bytes.
  Buffer<uint8_t> src{full.width, full.height, 2}, dst{medium.width, medium.height, 2};
  Blocks plain, own;
  // Must stay declared after own, whose storage it points into. The constructor uses it as scratch
  // space, and the timed calls use it afterwards.
  uint8_t* const work = own.work.data();
};

// The chroma lies to the right of the luma.
void yuv420(benchmark::State& state, kuviInterpolation interpolation) {
  Frames f(interpolation, 1);
  auto* const spec = f.own.spec<ResizeYUV420Spec>();
  // Luma takes the first 1920 bytes of each row and the interleaved chroma, 960 pairs, the other
  // 1920. Both planes therefore share the step of 3840.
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
  // Cubic stands for a Lanczos filter of two lobes here, which has four taps along an axis, as the
  // cubic baseline does. Three lobes have six.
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
    // No spec is passed in, so preparation done by this call counts in its time, while the
    // baseline's spec was made in the constructor.
    kuviResizeYCbCr422_8u_C2R(f.src.pixels, full, f.src.step, {0, 0, full.width, full.height}, f.dst.pixels, f.dst.step,
                              medium, interpolation, f.work);
  }, std::ref(f));
}

const bool table = [] {
  const auto frames = [](const char* name, auto work, kuviInterpolation interpolation) {
    benchmark::RegisterBenchmark(name, [=](benchmark::State& state) { work(state, interpolation); });
  };
  frames("yuv/420/super", yuv420, kuvInterpSuper);
  frames("yuv/420/lanczos2", yuv420, kuvInterpCubic);
  frames("yuv/420/lanczos3", yuv420, kuvInterpLanczos);
  frames("yuv/422/nearest", ycbcr422, kuvInterpNearest);
  frames("yuv/422/linear", ycbcr422, kuvInterpLinear);
  frames("yuv/422/cubic", ycbcr422, kuvInterpCubic);
  frames("yuv/422/lanczos3", ycbcr422, kuvInterpLanczos);
  return true;
}();

}  // namespace
