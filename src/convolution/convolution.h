// A convolution: the plan that its size query and its run both make, the call, and the methods that compute it.
#pragma once

#include "convolution/tiles.h"

namespace kuvi::convolution {

enum class Method {
  directFull,
  filterValid,  // one channel goes through the general filter or its like; more channels as directValid
  directValid,  // large kernels with few results
  fft
};

struct Plan {
  bool swapped = false;  // the second operand is the image, the first the kernel
  Size dstSize{0, 0};
  Method method{};
  Tiling tiling;                // of Method::fft
  int32_t filterSpecBytes = 0;  // where the general filter is called
  int32_t bufferBytes = 0;
};

// Fills `plan`, or tells why there is none. Sizes, type, channels and algorithm are checked, each on its own.
kuvStatus makePlan(Size first, Size second, kuviDataType type, int channels, Algorithm algorithm, Plan& plan);

struct Convolution : Plan {
  Operand image, kernel;
  Target<uint8_t> dst;
  int channels;
  bool full;
  int32_t divisor;
  uint8_t* buffer;

  float divisorScale() const { return 1 / static_cast<float>(divisor); }

  // The direct methods count the products of result (x, y) in one way for both shapes: product j of window row i is
  // image(x + direction() * j, imageRow(y, i)) * kernel(tapColumn(j), kh - 1 - i).
  int direction() const { return full ? -1 : 1; }
  ptrdiff_t imageRow(ptrdiff_t y, ptrdiff_t i) const { return full ? y + i - (kernel.size.height - 1) : y + i; }
  ptrdiff_t tapColumn(ptrdiff_t j) const { return full ? j : kernel.size.width - 1 - j; }
  const uint8_t* taps(ptrdiff_t i) const { return kernel.row(kernel.size.height - 1 - i); }

  // The window rows of result row y that lie in the image.
  ptrdiff_t firstWindowRow(ptrdiff_t y) const { return std::max<ptrdiff_t>(0, -imageRow(y, 0)); }
  ptrdiff_t endWindowRow(ptrdiff_t y) const { return std::min(kernel.size.height, image.size.height - imageRow(y, 0)); }
};

// 32f in the full shape, and in the valid one with three or four channels.
void convolveFloats(const Convolution& call);
// 8u and 16s directly.
void convolveBytes(const Convolution& call);
void convolveShorts(const Convolution& call);
// The valid shape of one channel: 32f or 16s at once, and 32f kernel row by kernel row.
template <class T> kuvStatus convolveByFilter(const Convolution& call);
kuvStatus convolveByRowFilters(const Convolution& call);
// 8u, 16s or 32f.
template <class T> kuvStatus convolveByFft(const Convolution& call);

}  // namespace kuvi::convolution
