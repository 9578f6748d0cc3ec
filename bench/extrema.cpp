// Extremes and counts, beside a plain read of the same bytes.
#include <emmintrin.h>

#include "yardstick.h"

namespace {

// Every register of the image, in four chains of the cheapest instruction.
int read(const uint8_t* p, int64_t bytes) {
  __m128i v[4] = {};
  for (int64_t i = 0; i + 64 <= bytes; i += 64)
    for (int k = 0; k < 4; ++k) v[k] = _mm_or_si128(v[k], _mm_loadu_si128(reinterpret_cast<const __m128i*>(p + i + 16 * k)));
  return _mm_cvtsi128_si32(_mm_or_si128(_mm_or_si128(v[0], v[1]), _mm_or_si128(v[2], v[3])));
}

template <class T, class Call>
auto besideReading(int channels, Call call) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<T> src(width, rows, channels);
    compare(state, [&] { call(src, rows); },
            [&] { benchmark::DoNotOptimize(read(reinterpret_cast<uint8_t*>(src.pixels), int64_t(src.step) * rows)); });
    state.SetBytesProcessed(state.iterations() * src.step * rows);
  };
}

template <class T>
auto both(kuvStatus (*function)(const T*, int32_t, kuviSize, T*, T*), int channels) {
  return besideReading<T>(channels, [=](const Buffer<T>& src, int rows) {
    T low[4], high[4];
    function(src.pixels, src.step, {width, rows}, low, high);
  });
}

const bool table = [] {
  onImages("kuviMinMax_8u_C1R", both(kuviMinMax_8u_C1R, 1));
  onImages("kuviMinMax_8u_C3R", both(kuviMinMax_8u_C3R, 3));
  onImages("kuviMinMax_32f_C1R", both(kuviMinMax_32f_C1R, 1));
  onImages("kuviMaxIndx_8u_C1R", besideReading<uint8_t>(1, [](const auto& src, int rows) {
    uint8_t value;
    int32_t x, y;
    kuviMaxIndx_8u_C1R(src.pixels, src.step, {width, rows}, &value, &x, &y);
  }));
  onImages("kuviBlockMinMax_8u_C1R 16 x 16", besideReading<uint8_t>(1, [](const auto& src, int rows) {
    static uint8_t low[width / 16 * 2048], high[width / 16 * 2048];
    kuviBlockMinMax_8u_C1R(src.pixels, src.step, {width, rows}, low, width / 16, high, width / 16, {16, 16}, nullptr, nullptr);
  }));
  onImages("kuviCountInRange_8u_C1R", besideReading<uint8_t>(1, [](const auto& src, int rows) {
    uint32_t count;
    kuviCountInRange_8u_C1R(src.pixels, src.step, {width, rows}, &count, 10, 50);
  }));
  return true;
}();

}  // namespace
