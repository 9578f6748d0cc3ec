// The usual shapes of a call that works pixel by pixel, for onImages. `more` is what it takes behind the region's size.
#pragma once

#include <type_traits>

#include "yardstick.h"

// An image from another, beside a copy. `from` and `to` are their channels.
template <class S, class T, class... More>
auto fromImage(kuvStatus (*function)(const S*, int32_t, T*, int32_t, kuviSize, More...), int from, int to,
               std::type_identity_t<More>... more) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<S> src(width, rows, from);
    const Buffer<T> dst(width, rows, to);
    compareWithCopy(state, int64_t(src.step + dst.step) * rows,
                    [&] { function(src.pixels, src.step, dst.pixels, dst.step, {width, rows}, more...); });
  };
}

// An image from two others, beside a copy.
template <class T, class... More>
auto fromTwoImages(kuvStatus (*function)(const T*, int32_t, const T*, int32_t, T*, int32_t, kuviSize, More...),
                   int channels, std::type_identity_t<More>... more) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<T> a(width, rows, channels), b(width, rows, channels), dst(width, rows, channels);
    compareWithCopy(state, int64_t(dst.step) * rows * 3, [&] {
      function(a.pixels, a.step, b.pixels, b.step, dst.pixels, dst.step, {width, rows}, more...);
    });
  };
}

// A number for each channel of two images, beside a read.
template <class T, class... Hint>
auto measureTwoImages(kuvStatus (*function)(const T*, int32_t, const T*, int32_t, kuviSize, double*, Hint...),
                      int channels, Hint... hint) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<T> first(width, rows, channels), second(width, rows, channels);
    double results[4];
    compareWithRead(state, int64_t(first.step) * rows * 2, [&] {
      function(first.pixels, first.step, second.pixels, second.step, {width, rows}, results, hint...);
    });
  };
}
