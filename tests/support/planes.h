// What the tests of the transforms share: a channel of an image in doubles, sums over its rows and columns, and blocks
// of exactly the sizes that a query gave.
#pragma once

#include <algorithm>
#include <cmath>
#include <complex>
#include <numbers>
#include <vector>

#include "kuvi.h"
#include "support/guarded.h"

using Number = std::complex<double>;
inline constexpr double pi = std::numbers::pi;

enum Way { forward, inverse };

struct Plane {
  int width, height;
  std::vector<Number> values;

  template <class Value>
  Plane(int w, int h, Value value) : width(w), height(h), values(size_t(w) * h) {
    for (int y = 0; y < h; ++y)
      for (int x = 0; x < w; ++x) values[size_t(y) * w + x] = value(x, y);
  }
  Number operator()(int x, int y) const { return values[size_t(y) * width + x]; }
};

inline Plane channelOf(const TestImage<float>& image, int channel) {
  return {image.width, image.height, [&](int x, int y) { return image.get(x * image.channels + channel, y); }};
}

// Rows, then columns. weights(length) gives a function of the output's and the input's index.
template <class Weights>
Plane separableSums(const Plane& source, Weights weights) {
  const auto transposedSums = [&](const Plane& plane) {
    const auto weight = weights(plane.width);
    return Plane(plane.height, plane.width, [&](int y, int k) {
      Number sum;
      for (int n = 0; n < plane.width; ++n) sum += plane(n, y) * weight(k, n);
      return sum;
    });
  };
  return transposedSums(transposedSums(source));
}

inline Plane cosineSums(const Plane& source, Way way) {
  return separableSums(source, [way](int length) {
    const Plane cosines(4 * length, 1,
                        [&](int j, int) { return std::cos(pi * j / (2 * length)) * std::sqrt(2.0 / length); });
    return [=](int output, int input) {
      const int k = way == forward ? output : input, n = way == forward ? input : output;
      return k == 0 ? 1 / std::sqrt(length) : cosines((2 * n + 1) * k % (4 * length), 0).real();
    };
  });
}

// The Euclidean distance, in units of the expected plane's norm.
inline double relativeError(const Plane& have, const Plane& want) {
  double error = 0, norm = 0;
  for (size_t i = 0; i < want.values.size(); ++i) {
    error += std::norm(have.values[i] - want.values[i]);
    norm += std::norm(want.values[i]);
  }
  return std::sqrt(error / norm);
}

struct BlockSizes {
  int32_t spec = -1, init = -1, buffer = -1;
  bool operator==(const BlockSizes&) const = default;
};
inline void PrintTo(BlockSizes s, std::ostream* out) { *out << s.spec << ", " << s.init << ", " << s.buffer; }

// A specification and a work buffer. fill(spec, init) fills another block, which is copied and then gone.
struct Blocks {
  GuardedBlock spec, buffer;

  template <class Fill>
  Blocks(BlockSizes sizes, Fill fill) : spec(sizes.spec), buffer(sizes.buffer) {
    const GuardedBlock first(sizes.spec), init(sizes.init);
    EXPECT_EQ(fill(first, sizes.init > 0 ? init.data() : nullptr), kuvStatusOk);
    std::memcpy(spec.data(), first.data(), sizes.spec);
  }
};

inline Blocks dctBlocks(Way way, kuviSize size) {
  BlockSizes s;
  EXPECT_EQ((way == forward ? kuviDCTFwdGetSize_32f : kuviDCTInvGetSize_32f)(size, &s.spec, &s.init, &s.buffer),
            kuvStatusOk);
  return {s, [&](const GuardedBlock& spec, uint8_t* memory) {
    return (way == forward ? kuviDCTFwdInit_32f : kuviDCTInvInit_32f)(spec.as<DCT2DSpec>(), size, memory);
  }};
}

// Equal as numbers, so that the signs of zeros are free.
inline ::testing::AssertionResult equalValues(const TestImage<float>& have, const TestImage<float>& want) {
  return have.holds([&](int k, int y) { return have.get(k, y) == want.get(k, y) ? have.get(k, y) : want.get(k, y); });
}

// The other channels of a pixel of four keep what they held, and so do the bytes between rows.
inline ::testing::AssertionResult keepsAllBut(const TestImage<float>& image, int written) {
  return image.holds([&](int k, int y) { return k % image.channels < written ? image.get(k, y) : image.old(k, y); });
}
