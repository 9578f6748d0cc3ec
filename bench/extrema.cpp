// Extremes and counts, beside a plain read of the same bytes.
#include "yardstick.h"

namespace {

// Times searches for extremes and a count in a range beside a read of the image's bytes.
// besideReading allocates the image and passes it with its row count to the given call; both
// adapts functions that return a minimum and a maximum for each channel. The results are a few
// values or small tables, so the byte count has no factor for writing.
template <class T, class Call>
auto besideReading(int channels, Call call) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<T> src(width, rows, channels);
    compareWithRead(state, int64_t(src.step) * rows, [&] { call(src, rows); });
  };
}

template <class T>
auto both(kuvStatus (*function)(const T*, int32_t, kuviSize, T*, T*), int channels) {
  return besideReading<T>(channels, [=](const Buffer<T>& src, int rows) {
    // Four slots leave room for up to four channels.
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
    // One result for each block of 16 x 16, so a row of results has width / 16 bytes, which is
    // also the step. Room for 2048 block rows covers 32768 image rows.
    static uint8_t low[width / 16 * 2048], high[width / 16 * 2048];
    kuviBlockMinMax_8u_C1R(src.pixels, src.step, {width, rows}, low, width / 16, high, width / 16, {16, 16}, nullptr,
                           nullptr);
  }));
  onImages("kuviCountInRange_8u_C1R", besideReading<uint8_t>(1, [](const auto& src, int rows) {
    uint32_t count;
    kuviCountInRange_8u_C1R(src.pixels, src.step, {width, rows}, &count, 10, 50);
  }));
  return true;
}();

}  // namespace
