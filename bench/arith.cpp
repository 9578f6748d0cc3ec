// Arithmetic on images.
#include "yardstick.h"

namespace {

template <class T, class... Scale>
auto sum(kuvStatus (*function)(const T*, int32_t, const T*, int32_t, T*, int32_t, kuviSize, Scale...), int channels,
         Scale... scale) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<T> a(width, rows, channels), b(width, rows, channels), dst(width, rows, channels);
    compareWithCopy(state, int64_t(dst.step) * rows * 3, [&] {
      function(a.pixels, a.step, b.pixels, b.step, dst.pixels, dst.step, {width, rows}, scale...);
    });
  };
}

const bool table = [] {
  onImages("kuviAdd_8u_C1RSfs factor 0", sum(kuviAdd_8u_C1RSfs, 1, 0));
  onImages("kuviAdd_8u_C1RSfs factor 1", sum(kuviAdd_8u_C1RSfs, 1, 1));
  onImages("kuviAdd_8u_AC4RSfs factor 0", sum(kuviAdd_8u_AC4RSfs, 4, 0));
  onImages("kuviAdd_16s_C1RSfs factor 0", sum(kuviAdd_16s_C1RSfs, 1, 0));
  onImages("kuviAdd_16s_C1RSfs factor 1", sum(kuviAdd_16s_C1RSfs, 1, 1));
  onImages("kuviAdd_32f_C1R", sum(kuviAdd_32f_C1R, 1));
  return true;
}();

}  // namespace
