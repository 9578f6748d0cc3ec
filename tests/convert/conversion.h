// What the tests of conversions share: images with the numbers that conversions get wrong, and the plain formulas.
#pragma once

#include <cfenv>
#include <cmath>

#include "kuvi.h"
#include "support/guarded.h"
#include "support/rounded.h"

inline constexpr double infinity = std::numeric_limits<double>::infinity();
inline constexpr double noNumber = std::numeric_limits<double>::quiet_NaN();

// Every second element of a floating-point image is one of these.
inline constexpr double oddNumbers[] = {noNumber,   0.5,     1.5,         2.5,        -0.5,       -1.5,
                                        -2.5,       -2.9,    0.49999997f, -0.0,       infinity,   254.5,
                                        255.5,      127.6,   -128.5,      32767.5,    65534.5,    65535.5,
                                        -noNumber,  8388609, 16777217,    2147483520, 2147483648, 3e9,
                                        4294967040, 1e10,    -1e10,       -infinity,  1e-44,      3.4e38};

template <class S>
struct Numbers : TestImage<S> {
  Numbers(int width, int height, int channels = 1, int padding = 3)
      : TestImage<S>(width, height, channels, padding, 7) {
    if constexpr (std::is_floating_point_v<S>)
      for (int y = 0, i = 0; y < height; ++y)
        for (int k = 0; k < width * channels; k += 2)
          this->set(k, y, static_cast<S>(oddNumbers[i++ % std::size(oddNumbers)]));
    this->remember();
  }
};

template <class T>
T saturated(double x) {
  using Limits = std::numeric_limits<T>;
  if constexpr (std::is_floating_point_v<T>) return static_cast<T>(x);
  else return static_cast<T>(std::max<double>(Limits::min(), std::min<double>(Limits::max(), x)));
}

// `expected` gives a result for its source element; elements of a pixel from `written` on stay as they were.
template <class S, class T, class... More, class Expected>
void checkConversion(kuvStatus (*call)(const S*, int32_t, T*, int32_t, kuviSize, More...), int channels, int written,
                     Expected expected, std::type_identity_t<More>... more) {
  const Tested tested(call);
  for (int width : testWidths) {
    const Numbers<S> src(width, 3, channels);
    TestImage<T> dst(width, 3, channels, 5);
    ASSERT_EQ(call(src.data(), src.step(), dst.data(), dst.step(), {width, 3}, more...), 0);
    ASSERT_TRUE(
        dst.holds([&](int k, int y) { return k % channels < written ? expected(src.old(k, y)) : dst.old(k, y); }));
  }
}
