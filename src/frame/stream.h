// Stores past the caches. A call whose data don't fit into them gains by not fetching the lines that it overwrites.
#pragma once

#include <numeric>

#include "frame/block.h"
#include "frame/planar.h"
#include "platform/cache.h"

namespace kuvi {

// The one rule, for calls that don't work in place: `bytes` are those read and those written.
inline bool exceedsCaches(ptrdiff_t bytes) {
  const ptrdiff_t cache = largestCacheBytes();
  return cache > 0 && bytes >= cache;
}

// --- What streaming asks of an operand: the bytes of a pixel, and the image from pixel (x, y) on.

template <template <class, class> class Image, class T, class L>
constexpr ptrdiff_t pixelBytes(const Image<T, L>&) {
  return sizeof(T) * L::channels;
}
template <template <class, int> class Planar, class T, int C>
constexpr ptrdiff_t pixelBytes(const Planar<T, C>&) {
  return sizeof(T) * C;
}

template <template <class, class> class Image, class T, class L>
Image<T, L> imageFrom(Image<T, L> image, ptrdiff_t x, ptrdiff_t y) {
  image.data += y * image.step + x * pixelBytes(image);
  return image;
}
template <template <class, int> class Planar, class T, int C>
Planar<T, C> imageFrom(Planar<T, C> image, ptrdiff_t x, ptrdiff_t y) {
  for (auto*& plane : image.plane) plane += y * image.step + x * static_cast<ptrdiff_t>(sizeof(T));
  return image;
}
template <class T, class L, int N>
const Constant<T, L, N>& imageFrom(const Constant<T, L, N>& constant, ptrdiff_t, ptrdiff_t) {
  return constant;
}

template <class T, class L>
std::array<uint8_t*, 1> planesOf(const Target<T, L>& image) {
  return {image.data};
}
template <class T, int C>
std::array<uint8_t*, C> planesOf(const PlanarTarget<T, C>& image) {
  return image.plane;
}

// `count` elements of type T, which fill whole lines of memory in each plane.
template <int N, class T, class Op, size_t Planes, class... In>
[[gnu::flatten]] void streamLines(ptrdiff_t count, Op op, std::array<uint8_t*, Planes> planes, In... in) {
  constexpr int period = std::max({In::period...}) * N, bytes = N * sizeof(T);
#pragma GCC unroll 4  // with one store a turn, the loop loses up to a third by where it happens to lie
  for (ptrdiff_t i = 0; i < count; i += period)
    for (int phase = 0; phase < period; phase += N) {
      uint8_t block[Planes * bytes];
      store(block, op(in.template load<N>(i + phase, phase)...));
      for (size_t k = 0; k < sizeof block; k += 16)
        storePastCaches(planes[k / bytes] + (i + phase) * sizeof(T) + k % bytes, load<u8x16>(block + k));
    }
}

// The pixels of a row that go past the caches. They begin a line in each plane, and fill whole lines and whole blocks.
struct StreamedPart {
  ptrdiff_t begin, end;
};
template <ptrdiff_t P, ptrdiff_t blockPixels, size_t Planes>
StreamedPart streamedPart(const std::array<uint8_t*, Planes>& row, ptrdiff_t width) {
  constexpr ptrdiff_t cycle = std::lcm(P, cacheLine), unit = std::lcm(cycle / P, blockPixels);
  const auto toNextLine = [](uint8_t* p) -> ptrdiff_t { return -reinterpret_cast<uintptr_t>(p) % cacheLine; };
  ptrdiff_t head = toNextLine(row[0]);
  const bool together = std::all_of(row.begin(), row.end(), [&](uint8_t* p) { return toNextLine(p) == head; });
  while (head % P != 0 && head < cycle) head += cacheLine;
  if (!together || head % P != 0 || head / P > width) return {0, 0};
  return {head / P, width - (width - head / P) % unit};
}

// Stores leave in their order: one that has to wait for its line holds up all the streaming ones behind it. So the ends
// of a row are fetched ahead. (As a call of its own this would count as doing nothing, and be dropped.)
template <ptrdiff_t P, size_t Planes>
[[gnu::always_inline]] inline void fetchEnds(const std::array<uint8_t*, Planes>& row, ptrdiff_t width,
                                             StreamedPart part) {
  if (part.begin == part.end) return;
  for (const uint8_t* p : row) {
    for (ptrdiff_t k = part.begin * P; k > 0; k -= cacheLine) _mm_prefetch(p + k - 1, _MM_HINT_T0);
    for (ptrdiff_t k = part.end * P; k < width * P; k += cacheLine) _mm_prefetch(p + k, _MM_HINT_T0);
  }
}

// As mapImage. Whole lines of memory go past the caches; a row's ends, and rows whose pixels never begin a line, don't.
template <int N = 0, class Op, class Out, class... In>
[[gnu::noinline]] void streamImage(Size size, const Op& op, const Out& out, const In&... in) {
  using T = typename Out::Element;
  using L = typename Out::Layout;
  static_assert(L::written == L::channels, "a target that is also read stays in the caches");
  constexpr int length = N ? N : blockLength<T, typename In::Element...>;
  constexpr ptrdiff_t P = sizeof(T) * L::channels;  // in one plane
  const auto rowOf = [&](ptrdiff_t y) { return planesOf(imageFrom(out, 0, y)); };
  const auto partOf = [&](ptrdiff_t y) { return streamedPart<P, length>(rowOf(y), size.width); };

  if (out.joined(size.width) && (in.joined(size.width) && ...)) size = {size.width * size.height, 1};
  for (ptrdiff_t y = 0; y < size.height; ++y) {
    if (y + 2 < size.height) fetchEnds<P>(rowOf(y + 2), size.width, partOf(y + 2));
    const StreamedPart part = partOf(y);
    streamLines<length, T>(L::elements(part.end - part.begin), op, planesOf(imageFrom(out, part.begin, y)),
                           reader(imageFrom(in, part.begin, y), 0)...);
    // The ends come last: the processor fetches the lines behind ordinary stores, which must be written by then.
    for (const auto& [x, end] : {std::pair{ptrdiff_t{0}, part.begin}, std::pair{part.end, size.width}})
      if (x < end) mapImage<length>({end - x, 1}, op, imageFrom(out, x, y), imageFrom(in, x, y)...);
  }
  _mm_sfence();
}

// As mapImage, and past the caches where the rule says so. Operands behind the first source are constants.
template <int N = 0, class Op, class Out, class In, class... Constants>
void mapLargeImage(Size size, const Op& op, const Out& out, const In& in, const Constants&... constants) {
  if constexpr (Out::Layout::written == Out::Layout::channels) {
    bool inPlace = false;
    if constexpr (requires { in.data == out.data; }) inPlace = in.data == out.data;
    // In short rows the two ends cost more than the lines between them gain.
    const bool longRows = size.width * pixelBytes(out) >= 1024 || (out.joined(size.width) && in.joined(size.width));
    if (!inPlace && longRows && exceedsCaches(size.width * size.height * (pixelBytes(out) + pixelBytes(in))))
      return streamImage<N>(size, op, out, in, constants...);
  }
  mapImage<N>(size, op, out, in, constants...);
}

}  // namespace kuvi
