// Test images.
#include <cmath>

#include "yardstick.h"

namespace {

// Beside a row that is copied to all others.
template <class T>
auto ramp(kuvStatus (*function)(T*, int32_t, kuviSize, float, float, MirrorAxis), int channels, MirrorAxis axis) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<T> dst(width, rows, channels), other(width, rows, channels);
    compare(state, [&] { function(dst.pixels, dst.step, {width, rows}, 0, 0.001f, axis); }, [&] {
      for (int y = 1; y < rows; ++y)
        std::memcpy(reinterpret_cast<uint8_t*>(other.pixels) + int64_t(y) * other.step, other.pixels, other.step);
    });
  };
}

// Beside the sines that it needs, a quarter of its pixels, by the standard library.
void jaehne(benchmark::State& state) {
  const Buffer<float> dst(width, width, 3), sines(width, width / 4);
  compare(state, [&] { kuviImageJaehne_32f_C3R(dst.pixels, dst.step, {width, width}); }, [&] {
    for (int i = 0; i < width * width / 4; ++i) sines.pixels[i] = std::sin(i * 0.001f);
  });
}

const bool table = [] {
  benchmark::RegisterBenchmark("kuviImageJaehne_32f_C3R", jaehne);
  onImages("kuviImageRamp_8u_C1R horizontal", ramp(kuviImageRamp_8u_C1R, 1, kuvAxisHorizontal));
  onImages("kuviImageRamp_8u_C1R vertical", ramp(kuviImageRamp_8u_C1R, 1, kuvAxisVertical));
  onImages("kuviImageRamp_8u_C1R both", ramp(kuviImageRamp_8u_C1R, 1, kuvAxisBoth));
  onImages("kuviImageRamp_8u_AC4R horizontal", ramp(kuviImageRamp_8u_AC4R, 4, kuvAxisHorizontal));
  return true;
}();

}  // namespace
