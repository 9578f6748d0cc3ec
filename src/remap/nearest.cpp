// Nearest neighbour: a copy of the pixel at the rounded point, bit for bit.
#include <algorithm>

#include "interpolation/window.h"
#include "remap/sampler.h"

namespace kuvi::remap {
namespace {

template <Ties ties, class V>
i32x4 nearestIndex(const V& coordinate) {
  // The sum is rounded before it is cut, so the float just below 0.5 gives 1.
  return ties == Ties::up ? truncate(coordinate + 0.5f) : toInteger(coordinate);
}

template <int PixelBytes, int WrittenBytes, class F, Ties ties>
void nearest(const SampledImage& image, const Four<F>& x, const Four<F>& y, uint8_t* dst) {
  // Floats can't tell the bounds of a very large region from their neighbours, and a region may exceed the image.
  const Box& r = image.region;
  const i32x4 column = limited(nearestIndex<ties>(x), std::max<int>(r.x0, 0), std::min<int>(r.x1, image.xLast));
  const i32x4 row = limited(nearestIndex<ties>(y), std::max<int>(r.y0, 0), std::min<int>(r.y1, image.yLast));
  const Addresses pixel = addresses<PixelBytes>(image, column, row);
  for (int k = 0; k < 4; ++k) store(dst + k * PixelBytes, load<Pixel<WrittenBytes>>(pixel[k]));
}

template <class T, class L, class F, Ties ties>
constexpr Sampler nearestOf = samplerOf<T, L, F, nearest<L::channels * sizeof(T), L::written * sizeof(T), F, ties>>;

}  // namespace

Sampler nearestSampler(Format format, Precision points, Ties ties) {
  return withFormat(format, [=]<class T, class L>() {
    if constexpr (!isWarped<T>) return nearestOf<T, L, Real<T>, Ties::up>;  // all that the remap asks for
    else if (points == Precision::floats)
      return ties == Ties::up ? nearestOf<T, L, float, Ties::up> : nearestOf<T, L, float, Ties::toEven>;
    else return ties == Ties::up ? nearestOf<T, L, double, Ties::up> : nearestOf<T, L, double, Ties::toEven>;
  });
}

}  // namespace kuvi::remap
