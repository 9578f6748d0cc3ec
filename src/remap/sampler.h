// Samplers: from a run of points in a source image to a run of destination pixels. A sampler knows no geometry; the
// remap reads its points from maps, and the bilinear warps compute theirs. Pixel centres lie on whole numbers.
#pragma once

#include <array>
#include <bit>
#include <optional>

#include "frame/block.h"
#include "geometry/quad.h"
#include "interpolation/dispatch.h"
#include "interpolation/lanes.h"

namespace kuvi::remap {

// The pixels of a call.
struct Format {
  kuviDataType type;
  int channels, written;

  int pixelBytes() const { return channels * elementBytes(type); }
};

template <class T, class L>
constexpr Format formatOf = {dataTypeOf<T>, L::channels, L::written};

// Calls work.operator()<T, L>() with the element type and the layout of a format.
template <class Work>
auto withFormat(Format format, Work work) {
  return withElement(format.type, [&]<class T>() {
    if (format.channels == 1) return work.template operator()<T, C1>();
    if (format.channels == 3) return work.template operator()<T, C3>();
    return format.written == 4 ? work.template operator()<T, C4>() : work.template operator()<T, AC4>();
  });
}

// The region decides which points count. Their taps go beyond it, but never beyond the image.
struct SampledImage {
  const uint8_t* data;  // pixel (0, 0)
  ptrdiff_t step;
  int xLast, yLast;
  Box region;

  // A negative step counts as a huge one.
  bool isCompact() const { return int64_t{yLast} * uint32_t(step) + int64_t{xLast} * largestPixel <= INT32_MAX; }

  // For points that lie in the image but for their rounding: all of them count.
  SampledImage untested() const { return {data, step, xLast, yLast, {-1, -1, xLast + 1, yLast + 1}}; }
};

// Coordinates in the precision that the sampler asks for, at any address.
struct Points {
  const uint8_t *x, *y;
};

struct Sampler {
  // Writes those of `count` pixels, at least four, whose points lie in the region. They are taken in fours, the last of
  // which may overlap the one before. `others` gets the places of the fours with a point outside; answers their number.
  int (*whereInside)(const SampledImage& image, Points points, int count, uint8_t* dst, int* others);
  bool takesDoubles;
  Format format;
  // What becomes of a pixel whose point is at most one pixel outside the region, or has a NaN; if null, nothing.
  void (*atRim)(const SampledImage& image, double x, double y, uint8_t* pixel) = nullptr;
};

// Writes those of `count` pixels whose points lie in the region or at its rim.
void sample(const Sampler& sampler, const SampledImage& image, Points points, ptrdiff_t count, uint8_t* dst);

// --- The interpolations. Unless they say otherwise they take doubles for 64f images and floats for all others.

enum class Precision { floats, doubles };
enum class Ties { up, toEven };
Sampler nearestSampler(Format format, Precision points, Ties ties);

// Each user of linear interpolation has promised its own last bits. The image has at least 2 x 2 pixels.
enum class Linear {
  plain,
  smoothEdge,
  affine,         // 8u, 16u and 32f; takes doubles, but floats for 8u C1
  affineChannels  // the same with one arithmetic for all layouts: that of three channels
};
Sampler linearSampler(Format format, Linear use);

// Where the last pixel in a row of a warp differs from `plain`: in 16u C1 and 32f C1 it goes down first.
std::optional<Sampler> endOfWarpedRowSampler(Format format);

// The image has at least 4 x 4 pixels.
Sampler lagrangeSampler(Format format, bool smoothEdge);

Sampler catmullRomSampler(Format format);
Sampler affineCatmullRomSampler(Format format);  // 8u, 16u and 32f; takes doubles
Sampler lanczosSampler(Format format);

// The interpolation that an image of this size has enough pixels for. Catmull-Rom is left to the caller: it can do with
// any image.
kuviInterpolation loweredFor(kuviSize size, kuviInterpolation code);

// --- For the interpolations' own files: a sampler from a function that writes four pixels.

template <class F>
int lanesInRegion(const Box& r, const Four<F>& x, const Four<F>& y) {
  return lanesOf(within(x, F(r.x0), F(r.x1)) & within(y, F(r.y0), F(r.y1)));
}

// For each set of lanes, those that stand in for all four: the first of the set for each that isn't in it.
inline constexpr auto standIns = [] {
  std::array<std::array<uint8_t, 4>, 16> lanes{};
  for (unsigned set = 1; set < 16; ++set)
    for (int k = 0; k < 4; ++k) lanes[set][k] = set >> k & 1 ? k : std::countr_zero(set);
  return lanes;
}();

template <class F>
Four<F> standInsAt(const uint8_t* coordinates, int set) {
  const auto at = [&](int k) { return load<F>(coordinates + standIns[set][k] * sizeof(F)); };
  return Four<F>{at(0), at(1), at(2), at(3)};
}

template <class F, int PixelBytes, int WrittenBytes, auto fourPixels>
[[gnu::flatten]] int whereInside(const SampledImage& shared, Points points, int count, uint8_t* dst, int* others) {
  const SampledImage image = shared;  // a copy, which the stores can't change
  // Where only some of four points lie inside, these stand in for the others, and the pixels go to `spare`. They wait
  // there until it is needed again, which costs the usual four nothing.
  uint8_t spare[4 * PixelBytes], *place = nullptr;
  int waiting = 0;
  const auto emptySpare = [&] {
    for (int k = 0; waiting && k < 4; ++k)
      std::memcpy(place + standIns[waiting][k] * PixelBytes, spare + k * PixelBytes, WrittenBytes);
  };
  int listed = 0;
  // Other forms of this loop have kept fewer constants in registers, and taken half as long again.
  for (ptrdiff_t i = 0, end = count - count % 4; i < count;) {
    for (; i < end; i += 4) {
      const uint8_t *const xs = points.x + i * sizeof(F), *const ys = points.y + i * sizeof(F);
      Four<F> x = loadFour<F>(xs), y = loadFour<F>(ys);
      uint8_t* pixels = dst + i * PixelBytes;
      const int inside = lanesInRegion<F>(image.region, x, y);
      if (inside != allLanes) [[unlikely]] {
        others[listed++] = static_cast<int>(i);
        if (inside == 0) continue;
        emptySpare();
        waiting = inside;
        place = pixels;
        x = standInsAt<F>(xs, inside);
        y = standInsAt<F>(ys, inside);
        pixels = spare;
      }
      fourPixels(image, x, y, pixels);
    }
    if (end < count) i = (end = count) - 4;  // the last four, if they haven't had their turn
  }
  emptySpare();
  return listed;
}

template <class T, class L, class F, auto fourPixels>
constexpr Sampler samplerOf = {whereInside<F, L::channels * sizeof(T), L::written * sizeof(T), fourPixels>,
                               std::is_same_v<F, double>, formatOf<T, L>};

// The element types of the bilinear warps.
template <class T>
constexpr bool isWarped = !std::is_same_v<T, int16_t> && !std::is_same_v<T, double>;

}  // namespace kuvi::remap
