// Comparisons, thresholds, minimum and maximum.
#include "yardstick.h"

namespace {

template <class T, class... Constants>
auto threshold(kuvStatus (*function)(const T*, int32_t, T*, int32_t, kuviSize, Constants...), int channels,
               std::type_identity_t<Constants>... constants) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<T> src(width, rows, channels), dst(width, rows, channels);
    compareWithCopy(state, int64_t(dst.step) * rows * 2, [&] {
      function(src.pixels, src.step, dst.pixels, dst.step, {width, rows}, constants...);
    });
  };
}

template <class T>
auto every(kuvStatus (*function)(const T*, int32_t, const T*, int32_t, T*, int32_t, kuviSize)) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<T> a(width, rows), b(width, rows), dst(width, rows);
    compareWithCopy(state, int64_t(dst.step) * rows * 3, [&] {
      function(a.pixels, a.step, b.pixels, b.step, dst.pixels, dst.step, {width, rows});
    });
  };
}

constexpr uint8_t levels[] = {20, 50, 80}, values[] = {1, 2, 3};

const bool table = [] {
  onImages("kuviThreshold_GT_8u_C1R", threshold(kuviThreshold_GT_8u_C1R, 1, 50));
  onImages("kuviThreshold_GT_16u_C1R", threshold(kuviThreshold_GT_16u_C1R, 1, 50));
  onImages("kuviThreshold_GT_32f_C1R", threshold(kuviThreshold_GT_32f_C1R, 1, 50));
  onImages("kuviThreshold_GT_8u_AC4R", threshold(kuviThreshold_GT_8u_AC4R, 4, levels));
  onImages("kuviThreshold_LTVal_8u_C3R", threshold(kuviThreshold_LTVal_8u_C3R, 3, levels, values));
  onImages("kuviThreshold_LTValGTVal_8u_C1R", threshold(kuviThreshold_LTValGTVal_8u_C1R, 1, 20, 0, 80, 255));
  onImages("kuviThreshold_LTValGTVal_16u_C1R", threshold(kuviThreshold_LTValGTVal_16u_C1R, 1, 20, 0, 80, 255));
  onImages("kuviMinEvery_8u_C1R", every(kuviMinEvery_8u_C1R));
  onImages("kuviMaxEvery_16u_C1R", every(kuviMaxEvery_16u_C1R));
  onImages("kuviMaxEvery_32f_C1R", every(kuviMaxEvery_32f_C1R));
  return true;
}();

}  // namespace
