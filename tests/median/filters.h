// What the tests of median, minimum and maximum filters share: one way to call those with a border, windows as lists,
// awkward floats.
#pragma once

#include <algorithm>
#include <bit>
#include <cmath>
#include <functional>
#include <random>
#include <utility>

#include "kuvi.h"
#include "support/bordered.h"
#include "support/data_type.h"

using Query = kuvStatus (*)(kuviSize, kuviSize, kuviDataType, int32_t, int32_t*);

struct Layout {
  int channels, written;
};
constexpr Layout C1{1, 1}, C3{3, 3}, C4{4, 4}, AC4{4, 3};

// A filter with a border, whether it takes its constant by value or by pointer.
template <class T>
struct BorderFilter {
  template <class Value>
  using Export = kuvStatus (*)(const T*, int32_t, T*, int32_t, kuviSize, kuviSize, kuviBorderType, Value, uint8_t*);

  BorderFilter(Query q, Export<T> f) : query(q), layout(C1), function(reinterpret_cast<void (*)()>(f)) {
    call = [f](const T* src, int srcStep, T* dst, int dstStep, kuviSize roi, kuviSize mask, int border, const T* value,
               uint8_t* buffer) { return f(src, srcStep, dst, dstStep, roi, mask, border, *value, buffer); };
  }
  BorderFilter(Query q, Export<const T*> f, Layout l)
      : query(q), layout(l), function(reinterpret_cast<void (*)()>(f)), call(f) {}

  // With a buffer of the size asked, and no more values than the layout has.
  void run(const T* src, int srcStep, T* dst, int dstStep, const BorderedImage<T>& image, kuviSize mask) const {
    int32_t bytes = -1;
    ASSERT_EQ(query(image.size, mask, typeOf<T>, layout.channels, &bytes), kuvStatusOk);
    const GuardedBlock buffer(bytes);
    const std::vector<T> value(image.value.begin(), image.value.begin() + layout.written);
    ASSERT_EQ(call(src, srcStep, dst, dstStep, image.size, mask, image.type, value.data(), buffer.data()), kuvStatusOk);
  }

  // Element k of row y becomes expected(x, y, channel).
  void check(const BorderedImage<T>& image, kuviSize mask, const std::function<T(int, int, int)>& expected) const {
    const Tested tested(function);
    const int channels = layout.channels;
    const TestImage<T> dst(image.size.width, image.size.height, channels, image.memory.stepBytes % 8, 7);
    run(image.data(), image.step(), dst.data(), dst.step(), image, mask);
    ASSERT_TRUE(dst.holds([&](int k, int y) {
      return k % channels < layout.written ? expected(k / channels, y, k % channels) : dst.old(k, y);
    })) << "type "
        << typeOf<T> << ", mask " << mask.width << " x " << mask.height << ", border " << image.type;
  }

  Query query;
  Layout layout;
  void (*function)();  // the export, for its name
  std::function<kuvStatus(const T*, int, T*, int, kuviSize, kuviSize, int, const T*, uint8_t*)> call;
};

// The values of channel c under the mask of pixel (x, y), in row order.
template <class T>
std::vector<T> windowOf(const BorderedImage<T>& image, kuviSize mask, int x, int y, int c) {
  const Margins reach = marginsOf(mask);
  std::vector<T> values;
  values.reserve(mask.width * mask.height);
  for (int dy = -reach.top; dy <= reach.bottom; ++dy)
    for (int dx = -reach.left; dx <= reach.right; ++dx) values.push_back(image.extended(x + dx, y + dy, c));
  return values;
}

template <class T>
T middleOf(std::vector<T> values) {
  std::nth_element(values.begin(), values.begin() + values.size() / 2, values.end());
  return values[values.size() / 2];
}

// Sets every element to value(a number that looks random).
template <class T, class F>
void refill(TestImage<T>& image, F value) {
  std::mt19937_64 random(image.width);
  for (int y = 0; y < image.height; ++y)
    for (int k = 0; k < image.width * image.channels; ++k) image.set(k, y, static_cast<T>(value(random())));
  image.remember();
}

// Small numbers and many zeros of both signs; one in `rarity` is a NaN, each with a payload of its own.
template <class T>
void makeAwkward(TestImage<T>& image, int rarity) {
  refill(image, [rarity](uint64_t n) -> T {
    const T few[] = {-0.0, 0.0, -0.0, 0.0, -1, 1, -2, 2, std::numeric_limits<T>::infinity(), -3};
    if ((n >> 8) % rarity != 0) return few[(n >> 24) % 10];
    return std::bit_cast<float>(static_cast<uint32_t>(n >> 32) | 0x7FC00000);
  });
}

// The two-operand extrema of the contract.
template <class T>
T larger(T a, T b) {
  return a > b ? a : b;
}
template <class T>
T smaller(T a, T b) {
  return a < b ? a : b;
}

// Zero and negative steps: a source read upwards into a destination written upwards, and one row read again and again.
// `pick` makes the result of a window's values.
template <class T, class Pick>
void checkStepsBelowOne(const BorderFilter<T>& filter, kuviSize mask, Pick pick) {
  const Tested tested(filter.function);
  const int channels = filter.layout.channels, width = 21, height = 9;
  BorderedImage<T> image({width, height}, channels, marginsOf(mask), kuvBorderReplicate);
  const TestImage<T> dst(width, height, channels);
  const auto expected = [&](int k, int y) { return pick(windowOf(image, mask, k / channels, y, k % channels)); };
  filter.run(image.memory.at(0, height - 1), -image.step(), dst.at(0, height - 1), -dst.step(), image, mask);
  EXPECT_TRUE(dst.holds(expected));

  filter.run(image.data(), 0, dst.data(), dst.step(), image, mask);
  for (int y = 1; y < height; ++y) std::memcpy(image.memory.at(0, y), image.data(), image.step());
  image.memory.remember();
  EXPECT_TRUE(dst.holds(expected));
}
