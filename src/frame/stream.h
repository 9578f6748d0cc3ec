// Stores past the caches. A call whose data don't fit into them gains by not fetching the lines that it overwrites.
#pragma once

#include "frame/planar.h"
#include "platform/cache.h"

namespace kuvi {

// The one rule, for calls that don't work in place: `bytes` are those read and those written.
inline bool exceedsCaches(ptrdiff_t bytes) {
  const ptrdiff_t cache = largestCacheBytes();
  return cache > 0 && bytes >= cache;
}

// --- What streaming asks of an operand: the bytes of a pixel, and the image from pixel (x, y) on.

template <class Image>
constexpr ptrdiff_t pixelBytesOf = 0;
template <template <class, class> class Image, class T, class L>
constexpr ptrdiff_t pixelBytesOf<Image<T, L>> = sizeof(T) * L::channels;
template <template <class, int> class Planar, class T, int C>
constexpr ptrdiff_t pixelBytesOf<Planar<T, C>> = sizeof(T) * C;

template <template <class, class> class Image, class T, class L>
Image<T, L> imageFrom(Image<T, L> image, ptrdiff_t x, ptrdiff_t y) {
  image.data += y * image.step + x * pixelBytesOf<Image<T, L>>;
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
  for (ptrdiff_t i = 0; i < count; i += period)
    for (int phase = 0; phase < period; phase += N) {
      uint8_t block[Planes * bytes];
      store(block, op(in.template load<N>(i + phase, phase)...));
      for (size_t k = 0; k < sizeof block; k += 16)
        storePastCaches(planes[k / bytes] + (i + phase) * sizeof(T) + k % bytes, load<u8x16>(block + k));
    }
}

// As mapImage. Whole lines of memory go past the caches; a row's ends, and rows whose pixels never begin a line, don't.
template <int N = 0, class Op, class Out, class... In>
[[gnu::noinline]] void streamImage(Size size, const Op& op, const Out& out, const In&... in) {
  using T = typename Out::Element;
  using L = typename Out::Layout;
  static_assert(L::written == L::channels, "a target that is also read stays in the caches");
  constexpr int length = N ? N : blockLength<T, typename In::Element...>;
  constexpr ptrdiff_t line = 64;
  const auto beginsLines = [&](ptrdiff_t x, ptrdiff_t y) {
    uintptr_t addresses = 0;
    for (uint8_t* plane : planesOf(imageFrom(out, x, y))) addresses |= reinterpret_cast<uintptr_t>(plane);
    return addresses % line == 0;
  };

  if (out.joined(size.width) && (in.joined(size.width) && ...)) size = {size.width * size.height, 1};
  for (ptrdiff_t y = 0; y < size.height; ++y) {
    ptrdiff_t head = 0;
    while (head < size.width && !beginsLines(head, y)) head = head < line ? head + 1 : size.width;
    const ptrdiff_t streamed = (size.width - head) / line * line, tail = head + streamed;
    for (const auto& [x, count] : {std::pair{ptrdiff_t{0}, head}, std::pair{tail, size.width - tail}})
      if (count > 0) mapImage<length>({count, 1}, op, imageFrom(out, x, y), imageFrom(in, x, y)...);
    streamLines<length, T>(L::elements(streamed), op, planesOf(imageFrom(out, head, y)),
                           reader(imageFrom(in, head, y), 0)...);
  }
  _mm_sfence();
}

// As mapImage, and past the caches where the rule says so. Operands behind the first source are constants.
template <int N = 0, class Op, class Out, class In, class... Constants>
void mapLargeImage(Size size, const Op& op, const Out& out, const In& in, const Constants&... constants) {
  if constexpr (Out::Layout::written == Out::Layout::channels) {
    bool inPlace = false;
    if constexpr (requires { in.data == out.data; }) inPlace = in.data == out.data;
    if (!inPlace && exceedsCaches(size.width * size.height * (pixelBytesOf<Out> + pixelBytesOf<In>)))
      return streamImage<N>(size, op, out, in, constants...);
  }
  mapImage<N>(size, op, out, in, constants...);
}

}  // namespace kuvi
