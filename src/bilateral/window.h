// The walk of both bilateral filters: a region is computed in blocks of neighbouring pixels, their channels apart. A
// kernel gets the Window around a block and returns the block's results; it knows no border and no layout.
#pragma once

#include <array>
#include <utility>

#include "frame/bordered.h"
#include "frame/copy.h"
#include "frame/rearrange.h"

namespace kuvi::bilateral {

// One channel of a block. Floats take several registers, so that one's exponential runs while another's waits.
template <class T>
constexpr int registersOf = sizeof(T) == 1 ? 1 : 3;
template <class T>
using Channel = Wide<Vec<T>, registersOf<T>>;
template <class T, size_t C>
using Block = std::array<Channel<T>, C>;

// Pixels of C channels that lie in one plane, or each in a plane of its own.
template <class T, int C, int Planes = 1>
struct Format {
  using Element = T;
  using PlaneLayout = Layout<C / Planes>;
  using Pixels = Block<T, C>;
  static constexpr int channels = C, planes = Planes;
  static constexpr bool interleaved = C > Planes;
  static constexpr ptrdiff_t blockPixels = sizeof(Channel<T>) / sizeof(T);
  static constexpr ptrdiff_t pixelBytes = sizeof(T) * C / Planes;  // in one plane
};

struct Plane {
  const void* src;
  ptrdiff_t srcStep;
  void* dst;
  ptrdiff_t dstStep;
};

// What a run is told, apart from its specification.
template <class F>
struct Call {
  std::array<Plane, F::planes> planes;
  Size size;
  kuviBorderType borderType;
  const typename F::Element* pBorderValue;
  uint8_t* pBuffer;  // has room for the bordered rows of one window
};

// The array of make(0), make(1) ..., called in this order.
template <int N, class Make>
auto arrayOf(Make make) {
  return [&]<int... i>(std::integer_sequence<int, i...>) {
    return std::array<decltype(make(0)), N>{make(i)...};
  }(std::make_integer_sequence<int, N>());
}

// --- Blocks in memory. In a region narrower than a block, only the first `bytes` of each plane are the caller's.

template <class V, int K>
[[gnu::noinline]] Wide<V, K> loadPart(const uint8_t* p, ptrdiff_t bytes) {
  Wide<V, K> part;
  for (int k = 0; k < K; ++k) part[k] = (V)loadRest(p + 16 * k, bytes - 16 * k);
  return part;
}
template <class V, int K>
Wide<V, K> loadAtMost(const uint8_t* p, ptrdiff_t bytes) {
  if (bytes < 16 * K) [[unlikely]]
    return loadPart<V, K>(p, bytes);
  return load<Wide<V, K>>(p);
}
template <class V>
void storeAtMost(uint8_t* p, ptrdiff_t bytes, const V& v) {
  if (bytes < ptrdiff_t{sizeof(V)}) std::memcpy(p, &v, bytes);
  else store(p, v);
}

template <class F>
typename F::Pixels loadBlock(const std::array<const uint8_t*, F::planes>& rows, ptrdiff_t x, ptrdiff_t bytes) {
  using T = typename F::Element;
  if constexpr (F::interleaved) {
    constexpr int K = registersOf<T>;
    const auto pixels = loadAtMost<u8x16, 3 * K>(rows[0] + x * F::pixelBytes, bytes);
    typename F::Pixels block;
    for (int k = 0; k < K; ++k) {
      const auto channels = split<sizeof(T), 3>({{pixels[3 * k], pixels[3 * k + 1], pixels[3 * k + 2]}});
      for (int c = 0; c < 3; ++c) block[c][k] = as<Vec<T>>(channels[c]);
    }
    return block;
  } else {
    return arrayOf<F::channels>(
        [&](int c) { return loadAtMost<Vec<T>, registersOf<T>>(rows[c] + x * F::pixelBytes, bytes); });
  }
}

template <class F>
void storeBlock(const std::array<uint8_t*, F::planes>& rows, ptrdiff_t x, ptrdiff_t bytes,
                const typename F::Pixels& pixels) {
  using T = typename F::Element;
  if constexpr (F::interleaved) {
    const auto joined = arrayOf<registersOf<T>>([&](int k) {
      return join<sizeof(T), 3>({{as<u8x16>(pixels[0][k]), as<u8x16>(pixels[1][k]), as<u8x16>(pixels[2][k])}});
    });
    storeAtMost(rows[0] + x * F::pixelBytes, bytes, joined);
  } else {
    for (int c = 0; c < F::channels; ++c) storeAtMost(rows[c] + x * F::pixelBytes, bytes, pixels[c]);
  }
}

// The neighbours of a block: at(dx, dy) are the pixels dx to the right of its own and dy rows below them.
template <class F>
struct Window {
  const std::array<WindowRows, F::planes>& rows;
  ptrdiff_t radius;
  ptrdiff_t x;      // of the block in the region
  ptrdiff_t bytes;  // of the block in one plane

  // at(dx, dy) as a function of dx.
  auto row(ptrdiff_t dy) const {
    const auto start = [&](int p) { return rows[p][radius + dy] + (radius + x) * F::pixelBytes; };
    return [under = arrayOf<F::planes>(start), bytes = bytes](ptrdiff_t dx) { return loadBlock<F>(under, dx, bytes); };
  }
  typename F::Pixels at(ptrdiff_t dx, ptrdiff_t dy) const { return row(dy)(dx); }
};

// --- The walk.

// The last block overlaps the one before it.
template <class F, class Kernel>
[[gnu::flatten, gnu::noinline]] void filterRow(std::array<WindowRows, F::planes> rows, ptrdiff_t radius,
                                               std::array<uint8_t*, F::planes> dst, ptrdiff_t width, Kernel kernel) {
  const ptrdiff_t count = std::min(width, F::blockPixels), bytes = count * F::pixelBytes;
  for (ptrdiff_t next = 0; next < width; next += count) {
    const ptrdiff_t x = std::min(next, width - count);
    storeBlock<F>(dst, x, bytes, kernel(Window<F>{rows, radius, x, bytes}));
  }
}

// Unless all sides are in memory, whole rows go through rings: beside the work on its taps, a pixel's copy is free.
template <class F, class Kernel>
void filterRegion(const Call<F>& call, ptrdiff_t radius, const Kernel& kernel) {
  const auto sources = arrayOf<F::planes>([&](int p) {
    const Source<typename F::Element, typename F::PlaneLayout> image(call.planes[p].src, call.planes[p].srcStep);
    const auto* const pValue = call.pBorderValue ? call.pBorderValue + p : nullptr;
    return BorderedSource(image, call.size, Reach::around(radius), call.borderType, pValue);
  });
  uint8_t* unused = call.pBuffer;
  auto rings = arrayOf<F::planes>([&](int p) {
    const RowRing ring(sources[p], unused);
    unused += ring.bytes();
    return ring;
  });

  for (ptrdiff_t y = 0; y < call.size.height; ++y) {
    const auto window = [&](int p) { return rings[p].next(); };
    const auto result = [&](int p) { return static_cast<uint8_t*>(call.planes[p].dst) + y * call.planes[p].dstStep; };
    filterRow<F>(arrayOf<F::planes>(window), radius, arrayOf<F::planes>(result), call.size.width, kernel);
  }
}

template <class F>
void copySource(const Call<F>& call) {
  using T = typename F::Element;
  using L = typename F::PlaneLayout;
  for (const Plane& plane : call.planes)
    copyRegion(Source<T, L>(plane.src, plane.srcStep), Target<T, L>(plane.dst, plane.dstStep), call.size);
}

}  // namespace kuvi::bilateral
