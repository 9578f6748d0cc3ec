// Lookup tables, beside plain loops.
#include "yardstick.h"

namespace {

// One load a byte.
void lookUp(benchmark::State& state, int rows) {
  const Buffer<uint8_t> src(width, rows), dst(width, rows);
  // Two levels span all bytes with a falling line: at 128 it gives 255 - 255 * 128 / 256 = 127.5.
  const int32_t levels[] = {0, 256}, values[] = {255, 0}, count = 2;
  // The initializer takes an array of pointers, one for each channel. With a single channel, the
  // address of one pointer serves as that array.
  const int32_t *l = levels, *v = values;
  alignas(64) uint8_t block[1024];
  LutSpec* spec = reinterpret_cast<LutSpec*>(block);
  kuviLUT_Init_8u(kuvInterpLinear, kuvChannelsC1, {1, 1}, &v, &l, &count, spec);
  uint8_t table[256];
  for (int i = 0; i < 256; ++i) table[i] = static_cast<uint8_t>(255 - i);
  compare(state, [&] { kuviLUT_8u_C1R(src.pixels, src.step, dst.pixels, dst.step, {width, rows}, spec); }, [&] {
    for (int i = 0; i < width * rows; ++i) dst.pixels[i] = table[src.pixels[i]];
  });
  state.SetBytesProcessed(state.iterations() * width * rows);
}

// A curve through 257 points. The plain loop knows that they lie at the whole numbers.
void interpolate(benchmark::State& state, int rows) {
  const Buffer<float> src(width, rows), dst(width, rows);
  float levels[257], values[257];
  const int32_t count = 257;
  // The squares wrap at 256, so the curve has jumps: point 15 holds 225 and point 16 holds 0.
  for (int i = 0; i < count; ++i) levels[i] = static_cast<float>(i), values[i] = static_cast<float>(i * i % 256);
  const float *l = levels, *v = values;
  alignas(64) uint8_t block[8192];
  LutSpec* spec = reinterpret_cast<LutSpec*>(block);
  kuviLUT_Init_32f(kuvInterpLinear, kuvChannelsC1, {1, 1}, &v, &l, &count, spec);
  compare(state, [&] { kuviLUT_32f_C1R(src.pixels, src.step, dst.pixels, dst.step, {width, rows}, spec); }, [&] {
    for (int i = 0; i < width * rows; ++i) {
      // Level k equals k, so truncation finds the interval without a search. It reads point k + 1
      // too, so the source must lie from 0 to below 256. At 2.5, k is 2 and the result 4 + 0.5 *
      // (9 - 4) = 6.5.
      const int k = static_cast<int>(src.pixels[i]);
      dst.pixels[i] = values[k] + (src.pixels[i] - levels[k]) * (values[k + 1] - values[k]);
    }
  });
  state.SetBytesProcessed(state.iterations() * width * rows * 4);
}

const bool table = [] {
  onImages("kuviLUT_8u_C1R", lookUp);
  onImages("kuviLUT_32f_C1R", interpolate);
  return true;
}();

}  // namespace
