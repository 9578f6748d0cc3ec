// Rotations beside a plain loop with the same arithmetic; the other warps beside what they come down to.
#include <emmintrin.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <string>

#include "yardstick.h"

namespace {

// Times affine and perspective warps against a plain loop, each other, a copy, a fill or a resize.
// A Scene owns the images, specification and work buffer of one warp and draws its destination
// when called. Its constructor does all the preparation, so that `compare` times only the drawing.
// Scenes are built inside the benchmark bodies, not at registration, and go to `compare` through
// std::ref, because it takes callables by value and a Scene can't be copied.
template <class T>
using WarpFunction = kuvStatus (*)(const T*, int32_t, T*, int32_t, kuviPoint, kuviSize, const WarpSpec*, uint8_t*);

struct Map {
  double c[3][3];  // backwards; affine if c[2][0] is 0
};

// By 30 degrees, from a square destination into the middle of a source half as large again.
Map rotation(int side) {
  // The last column makes the destination's middle land on the source's: for side 512, (256, 256)
  // goes to (384, 384). The corners lie at most 256 * (0.866 + 0.5), about 350, from there on each
  // axis, so the turned square stays inside the 768 pixels.
  const double cos = std::sqrt(0.75), sin = 0.5, from = side / 2.0, to = side * 0.75;
  return {{{cos, -sin, to - from * (cos - sin)}, {sin, cos, to - from * (sin + cos)}, {0, 0, 1}}};
}

// Square images, and one warp between them.
template <class T, int C>
struct Scene {
  // Declared before the images, whose sizes are taken from these members.
  const int srcSide, side;
  const Buffer<T> src, dst;
  std::vector<uint8_t> spec, buffer;
  const WarpFunction<T> function;

  Scene(WarpFunction<T> f, kuviInterpolation code, const Map& map, int sourceSide, int dstSide,
        kuviBorderType border = kuvBorderConstant)
      : srcSide(sourceSide), side(dstSide), src(srcSide, srcSide, C), dst(side, side, C), function(f) {
    const kuviDataType type = sizeof(T) == 1 ? kuvDataType8u : kuvDataType32f;
    const kuviSize from = {srcSide, srcSide}, to = {side, side};
    // Both kinds of warp share these steps and differ in `images`: the affine calls take the two
    // sizes, the perspective ones also a rectangle between them.
    const auto prepare = [&](auto getSize, auto nearest, auto linear, auto cubic, auto... images) {
      const double value[4] = {};
      int32_t specBytes, initBytes, bufferBytes;
      getSize(images..., type, map.c, code, kuvWarpBackward, border, &specBytes, &initBytes);
      // The specification must have its memory before warpSpec() is passed to an initialiser.
      // `buffer` serves the initialiser first and is resized for drawing afterwards.
      spec.resize(specBytes), buffer.resize(initBytes);
      // Only the cubic initialiser takes two coefficients and a buffer. 0 and 0.5 are the
      // Catmull-Rom cubic, whose weights the plain loop uses too.
      if (code == kuvInterpCubic)
        cubic(images..., type, map.c, kuvWarpBackward, C, 0, 0.5, border, value, 0, warpSpec(), buffer.data());
      else
        (code == kuvInterpLinear ? linear : nearest)(images..., type, map.c, kuvWarpBackward, C, border, value, 0,
                                                     warpSpec());
      // Must follow the initialiser, since the size is read from the finished specification.
      kuviWarpGetBufferSize(warpSpec(), to, &bufferBytes);
      buffer.resize(bufferBytes);
    };
    // Only this element decides, so the caller has to pass a function of the same kind as the map:
    // a perspective one if it isn't 0.
    if (map.c[2][0] == 0)
      prepare(kuviWarpAffineGetSize, kuviWarpAffineNearestInit, kuviWarpAffineLinearInit, kuviWarpAffineCubicInit, from,
              to);
    else
      prepare(kuviWarpPerspectiveGetSize, kuviWarpPerspectiveNearestInit, kuviWarpPerspectiveLinearInit,
              kuviWarpPerspectiveCubicInit, from, kuviWarpGetRectInfinite(), to);
  }

  WarpSpec* warpSpec() { return reinterpret_cast<WarpSpec*>(spec.data()); }
  // `tile` must divide `side`, as each call asks for a full tile. The destination pointer is moved
  // to the tile's first pixel and the offset {x, y} is passed beside it. Tiles of 64 on a side of
  // 512 make 64 calls.
  void drawInTiles(int tile) {
    for (int y = 0; y < side; y += tile)
      for (int x = 0; x < side; x += tile)
        function(src.pixels, src.step, dst.pixels + (y * side + x) * C, dst.step, {x, y}, {tile, tile}, warpSpec(),
                 buffer.data());
  }
  void operator()() { drawInTiles(side); }
};

// --- The plain loop. It keeps its cells in the source as the library does, and knows no border.

template <class T>
T stored(float v) {
  // The conversion rounds by the current mode, by default to the nearest integer and ties to even:
  // 2.5 becomes 2 and 3.5 becomes 4. Cubic weights can overshoot, hence the clamp.
  if constexpr (sizeof(T) == 1) return static_cast<T>(std::clamp(_mm_cvtss_si32(_mm_set_ss(v)), 0, 255));
  else return v;
}

std::array<float, 4> cubicWeights(float t, const float* k) {
  t = std::abs(t) > 1e-16f ? t : 0;
  const float t2 = std::abs(t) > 1e-8f ? t * t : 0, t3 = std::abs(t) > 4.6416e-6f ? t * t * t : 0;
  return {k[0] - k[1] * t + k[2] * t2 + k[3] * t3, k[4] * t2 + k[5] + k[6] * t3,
          k[1] * t + k[0] - k[7] * t2 - k[6] * t3, -(k[3] * t3) - k[8] * t2};
}

template <kuviInterpolation code, class T, int C>
void plainWarp(const Scene<T, C>& scene, const Map map) {
  float filter[9] = {0, 0.5f, 1, -0.5f, -2.5f, 1, 1.5f, -2, 0.5f};
  // Keeps the compiler from folding the coefficients into the loop as constants.
  benchmark::DoNotOptimize(filter);
  const ptrdiff_t step = scene.srcSide * C, side = scene.side;
  // Limits of the cell that keep every pixel read inside the source. Of 768 pixels, nearest may
  // use cells 0 to 767, linear 0 to 766, and cubic 1 to 765, because it reads one before and two
  // after.
  const int first = code == kuvInterpCubic, last = scene.srcSide - (code == kuvInterpNearest ? 1 : 2 + first);
  const T* const src = scene.src.pixels;
  T* dst = scene.dst.pixels;
  for (ptrdiff_t row = 0; row < side; ++row) {
    // Each row starts afresh from the map, so the rounding errors of the additions along a row
    // don't carry over to the next.
    double x = map.c[0][1] * row + map.c[0][2], y = map.c[1][1] * row + map.c[1][2];
    for (ptrdiff_t column = 0; column < side; ++column, x += map.c[0][0], y += map.c[1][0], dst += C) {
      // The cast truncates, so nearest adds a half first: 3.6 becomes 4.1 and then 4.
      const double half = code == kuvInterpNearest ? 0.5 : 0;
      const int i = std::clamp(int(x + half), first, last), j = std::clamp(int(y + half), first, last);
      const T* p = src + j * step + i * C;
      const float fx = float(x - i), fy = float(y - j);
      if constexpr (code == kuvInterpNearest) {
        for (int c = 0; c < C; ++c) dst[c] = p[c];
      } else if constexpr (code == kuvInterpLinear) {
        for (int c = 0; c < C; ++c, ++p) {
          // `p[C]` is the same channel of the next pixel. For 10, 20 above 30, 40 and both
          // fractions 0.5, `top` is 15 and the result 15 + 0.5 * (15 + 5) = 25.
          const float top = p[0] + (p[C] - p[0]) * fx;
          dst[c] = stored<T>(top + fy * ((p[step] - top) + (p[step + C] - p[step]) * fx));
        }
      } else {
        const auto u = cubicWeights(fx, filter), v = cubicWeights(fy, filter);
        for (int c = 0; c < C; ++c, ++p) {
          const auto along = [&](const T* q) { return q[-C] * u[0] + q[0] * u[1] + q[C] * u[2] + q[2 * C] * u[3]; };
          dst[c] =
              stored<T>(along(p) * v[1] + along(p + step) * v[2] + along(p - step) * v[0] + along(p + 2 * step) * v[3]);
        }
      }
    }
  }
}

// --- The benchmarks.

constexpr int side = 512, sourceSide = side * 3 / 2;

template <class Work>
void add(const std::string& name, Work work) {
  benchmark::RegisterBenchmark(name.c_str(), work);
}

template <kuviInterpolation code, class T, int C>
void rotations(const std::string& name, WarpFunction<T> affine, WarpFunction<T> perspective) {
  add("kuviWarpAffine" + name + " beside a plain loop", [=](benchmark::State& state) {
    Scene<T, C> scene(affine, code, rotation(side), sourceSide, side);
    compare(state, std::ref(scene), [&] { plainWarp<code>(scene, rotation(side)); });
    state.SetItemsProcessed(state.iterations() * side * side);
  });
  add("kuviWarpPerspective" + name + " beside affine", [=](benchmark::State& state) {
    Map tilted = rotation(side);
    // Small enough to keep nearly the same points, as the divisor reaches only about 1.005 at
    // column 511, yet not 0, so the Scene prepares a perspective warp.
    tilted.c[2][0] = 1e-5;
    Scene<T, C> scene(perspective, code, tilted, sourceSide, side),
        other(affine, code, rotation(side), sourceSide, side);
    compare(state, std::ref(scene), std::ref(other));
  });
  if constexpr (code == kuvInterpLinear) {
    add("kuviWarpAffine" + name + " in tiles of 64 beside whole", [=](benchmark::State& state) {
      Scene<T, C> scene(affine, code, rotation(side), sourceSide, side);
      compare(state, [&] { scene.drawInTiles(64); }, std::ref(scene));
    });
    add("kuviWarpAffine" + name + " replicated, half outside, beside inside", [=](benchmark::State& state) {
      // The source shrinks to 448 pixels, but the map still turns about (384, 384) and reaches to
      // about 734, so many points fall past the far edges.
      Scene<T, C> scene(affine, code, rotation(side), side * 7 / 8, side, kuvBorderReplicate);
      Scene<T, C> other(affine, code, rotation(side), sourceSide, side);
      compare(state, std::ref(scene), std::ref(other));
    });
  }
  add("kuviWarpAffine" + name + " beside as many pixels in the cache/side:4096", [=](benchmark::State& state) {
    Scene<T, C> scene(affine, code, rotation(4096), 6144, 4096), other(affine, code, rotation(side), sourceSide, side);
    compare(state, std::ref(scene), [&] {
      // 64 warps of 512 by 512 draw as many pixels as one of 4096 by 4096.
      for (int k = 0; k < 64; ++k) other();
    });
  });
}

void shift(benchmark::State& state) {
  Scene<uint8_t, 3> scene(kuviWarpAffineLinear_8u_C3R, kuvInterpLinear, {{{1, 0, 7}, {0, 1, 9}}}, sourceSide, side);
  compare(state, std::ref(scene), [&] {
    // The map takes destination (0, 0) to source (7, 9), so the copy starts there, (9 * 768 + 7) *
    // 3 = 20757 elements in.
    kuviCopy_8u_C3R(scene.src.pixels + (9 * sourceSide + 7) * 3, scene.src.step, scene.dst.pixels, scene.dst.step,
                    {side, side});
  });
}

void outside(benchmark::State& state) {
  Map map = rotation(side);
  // Moves every point to x above 2000, past the 768 columns of the source, which leaves only the
  // constant border of zeros to draw.
  map.c[0][2] += 2000;
  Scene<uint8_t, 3> scene(kuviWarpAffineLinear_8u_C3R, kuvInterpLinear, map, sourceSide, side);
  const uint8_t value[3] = {};
  compare(state, std::ref(scene), [&] { kuviSet_8u_C3R(value, scene.dst.pixels, scene.dst.step, {side, side}); });
}

// From 400 to 512 pixels each way; `init` fills the specification of the resize.
template <class T, class GetSize, class Init, class GetBufferSize, class Resize>
void onAxes(const char* name, WarpFunction<T> warp, kuviInterpolation code, GetSize getSize, Init init,
            GetBufferSize getBufferSize, Resize resize) {
  add(name, [=](benchmark::State& state) {
    constexpr kuviSize from = {400, 400}, to = {side, side};
    // Aligns pixel centres: (x + 0.5) * ratio - 0.5 equals x * ratio + offset. Here ratio is
    // 0.78125 and offset -0.109375, so the outermost points fall just outside the source and need
    // the replicated border.
    constexpr double ratio = 400.0 / side, offset = (ratio - 1) / 2;
    Scene<T, 1> scene(warp, code, {{{ratio, 0, offset}, {0, ratio, offset}}}, from.width, side, kuvBorderReplicate);
    int32_t specBytes, initBytes, bufferBytes;
    getSize(from, to, code, 0, &specBytes, &initBytes);
    // The extra byte keeps the buffer from being empty when the initialiser needs none.
    std::vector<uint8_t> block(specBytes), buffer(initBytes + 1);
    ResizeSpec* const spec = reinterpret_cast<ResizeSpec*>(block.data());
    init(from, to, spec, buffer.data());
    getBufferSize(spec, to, 1, &bufferBytes);
    buffer.resize(bufferBytes);
    compare(state, std::ref(scene), [&] {
      resize(scene.src.pixels, scene.src.step, scene.dst.pixels, scene.dst.step, {0, 0}, to, kuvBorderReplicate,
             nullptr, spec, buffer.data());
    });
  });
}

// `T` is the C++ type and `TYPE` the spelling in function names: (Linear, uint8_t, 8u, 3) yields
// kuviWarpAffineLinear_8u_C3R and its perspective twin.
#define ROTATIONS(METHOD, T, TYPE, C) \
  rotations<kuvInterp##METHOD, T, C>(#METHOD "_" #TYPE "_C" #C "R", kuviWarpAffine##METHOD##_##TYPE##_C##C##R, \
                                     kuviWarpPerspective##METHOD##_##TYPE##_C##C##R)
#define FORMATS(METHOD) \
  ROTATIONS(METHOD, uint8_t, 8u, 1), ROTATIONS(METHOD, uint8_t, 8u, 3), ROTATIONS(METHOD, uint8_t, 8u, 4), \
  ROTATIONS(METHOD, float, 32f, 1)

const bool table = [] {
  FORMATS(Nearest);
  FORMATS(Linear);
  FORMATS(Cubic);
  add("kuviWarpAffineLinear_8u_C3R shift beside a copy", shift);
  add("kuviWarpAffineLinear_8u_C3R outside beside kuviSet", outside);
  onAxes<float>("kuviWarpAffineLinear_32f_C1R scaling beside the resizer", kuviWarpAffineLinear_32f_C1R,
                kuvInterpLinear, kuviResizeGetSize_32f, [](kuviSize from, kuviSize to, ResizeSpec* spec, uint8_t*) {
    kuviResizeLinearInit_32f(from, to, spec);
  }, kuviResizeGetBufferSize_32f, kuviResizeLinear_32f_C1R);
  onAxes<uint8_t>("kuviWarpAffineCubic_8u_C1R scaling beside the resizer", kuviWarpAffineCubic_8u_C1R, kuvInterpCubic,
                  kuviResizeGetSize_8u, [](kuviSize from, kuviSize to, ResizeSpec* spec, uint8_t* buffer) {
    kuviResizeCubicInit_8u(from, to, 0, 0.5, spec, buffer);
  }, kuviResizeGetBufferSize_8u, kuviResizeCubic_8u_C1R);
  return true;
}();

}  // namespace
