// Lookup tables, beside a plain loop with one load a byte.
#include "yardstick.h"

namespace {

void lookUp(benchmark::State& state, int rows) {
  const Buffer<uint8_t> src(width, rows), dst(width, rows);
  const int32_t levels[] = {0, 256}, values[] = {255, 0}, count = 2;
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

const bool table = [] {
  onImages("kuviLUT_8u_C1R", lookUp);
  return true;
}();

}  // namespace
