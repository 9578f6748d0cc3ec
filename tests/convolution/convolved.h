// Runs a convolution on guarded images, and computes one plainly.
#pragma once

#include <kuvi.h>

#include <algorithm>
#include <cmath>
#include <memory>

#include "support/data_type.h"
#include "support/guarded.h"

template <class T>
kuviSize sizeOf(const TestImage<T>& image) {
  return {image.width, image.height};
}

// value gets element indices, not pixels, so in a three-channel image k / 3 is the column. It may
// read the image being filled, since the element at (k, y) is overwritten only after value has
// returned.
template <class T, class Value>
void fill(TestImage<T>& image, Value value) {
  for (int y = 0; y < image.height; ++y)
    for (int k = 0; k < image.width * image.channels; ++k) image.set(k, y, static_cast<T>(value(k, y)));
}

// The element size alone picks the data type: 1 byte is 8u, 2 is 16s and anything else 32f. A
// channel count other than 1 or 3 gets the C4 export.
template <class T>
auto exportFor(int channels) {
  const auto choose = [&](auto c1, auto c3, auto c4) { return channels == 1 ? c1 : channels == 3 ? c3 : c4; };
  if constexpr (sizeof(T) == 1) return choose(kuviConv_8u_C1R, kuviConv_8u_C3R, kuviConv_8u_C4R);
  else if constexpr (sizeof(T) == 2) return choose(kuviConv_16s_C1R, kuviConv_16s_C3R, kuviConv_16s_C4R);
  else return choose(kuviConv_32f_C1R, kuviConv_32f_C3R, kuviConv_32f_C4R);
}

template <class T>
kuvStatus convolve(const TestImage<T>& a, const TestImage<T>& b, T* dst, int step, int divisor, ConvAlgType algorithm) {
  int32_t bytes = 0;
  EXPECT_EQ(kuviConvGetBufferSize(sizeOf(a), sizeOf(b), typeOf<T>, a.channels, algorithm, &bytes), kuvStatusOk);
  const GuardedBlock buffer(bytes);
  // The pack is empty for 32f, whose exports take no divisor, and holds one int for the integer
  // types.
  const auto run = [&](auto... divisorIfAny) {
    return exportFor<T>(a.channels)(a.data(), a.step(), sizeOf(a), b.data(), b.step(), sizeOf(b), dst, step,
                                    divisorIfAny..., algorithm, buffer.data());
  };
  if constexpr (std::is_integral_v<T>) return run(divisor);
  else return run();
}

template <class T>
std::unique_ptr<TestImage<T>> convolved(const TestImage<T>& a, const TestImage<T>& b, ConvAlgType algorithm,
                                        int divisor = 1) {
  // Sides of 10 and 7 give 4 valid results or 16 full ones.
  const auto side = [&](int m, int n) { return algorithm & kuvConvValid ? std::abs(m - n) + 1 : m + n - 1; };
  auto dst = std::make_unique<TestImage<T>>(side(a.width, b.width), side(a.height, b.height), a.channels, 3, 9);
  EXPECT_EQ(convolve(a, b, dst->data(), dst->step(), divisor, algorithm), kuvStatusOk);
  return dst;
}

// The products of element k of result row y, by the kernel's column and row; 0 outside image or kernel.
template <class T>
struct ProductsAt {
  const TestImage<T>&image, &kernel;
  int x, y, channel;  // in the full shape

  ProductsAt(const TestImage<T>& i, const TestImage<T>& k, ConvAlgType algorithm, int element, int row)
      : image(i), kernel(k), x(element / i.channels), y(row), channel(element % i.channels) {
    // Valid result 0 is full result width - 1: with 7 columns x becomes 6, where column 0 meets
    // pixel 6 and column 6 meets pixel 0.
    if (algorithm & kuvConvValid) x += k.width - 1, y += k.height - 1;
  }
  bool hasRow(int row) const { return y - row >= 0 && y - row < image.height; }
  bool has(int column) const {
    return column >= 0 && column < kernel.width && x - column >= 0 && x - column < image.width;
  }
  double tap(int column, int row) const { return kernel.get(column * image.channels + channel, row); }
  // A double holds the product of two floats, shorts or bytes exactly, so callers can round it
  // once and add in the order they test.
  double operator()(int column, int row) const {
    if (!hasRow(row) || !has(column)) return 0;
    return image.get((x - column) * image.channels + channel, y - row) * tap(column, row);
  }
  double sumOfRow(int row) const {
    double sum = 0;
    for (int column = 0; column < kernel.width; ++column) sum += (*this)(column, row);
    return sum;
  }
  double sum() const {
    double sum = 0;
    for (int row = 0; row < kernel.height; ++row) sum += sumOfRow(row);
    return sum;
  }
};

template <class T>
T saturatedTo(double value) {
  // nearbyint follows the current rounding mode, by default ties to even, so 2.5 gives 2. The
  // clamp comes before the cast because converting a double outside T's range is undefined.
  return static_cast<T>(
      std::clamp<double>(std::nearbyint(value), std::numeric_limits<T>::lowest(), std::numeric_limits<T>::max()));
}

template <class T>
T divided(float sum, int divisor) {
  // The reciprocal is rounded before the product is, so the result can differ from that of a true
  // division.
  return saturatedTo<T>(sum * (1 / static_cast<float>(divisor)));
}
