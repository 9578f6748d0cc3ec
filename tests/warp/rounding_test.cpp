// What a query promises in one floating-point mode holds in every other: callers may ask on one thread and run on
// another.
#include <xmmintrin.h>

#include <cmath>

#include "warp/warps.h"

namespace {

// A geometry that looks random, and calls that each run in a mode of their own.
class Trial {
 public:
  explicit Trial(int number) : seed(uint64_t(number) * 1000) {}

  int below(int end) { return int((testValue<uint64_t>(++seed) * 0x9E3779B97F4A7C15u >> 33) % end); }
  int oneOf(std::initializer_list<int> choices) { return choices.begin()[below(int(choices.size()))]; }
  double tenths(int first, int last) { return (first + below(last - first + 1)) / 10.0; }
  // A coefficient that is 0 in some modes only.
  double tiny() { return below(2) * 1e-310; }
  kuviSize size() { return {2 + below(60), 2 + below(60)}; }

  template <class Call>
  kuvStatus run(Call call) {
    constexpr unsigned usual = _MM_MASK_MASK, tinyIsZero = _MM_FLUSH_ZERO_ON | 0x40;
    _mm_setcsr(usual | oneOf({_MM_ROUND_NEAREST, _MM_ROUND_DOWN, _MM_ROUND_UP, _MM_ROUND_TOWARD_ZERO}) |
               (below(2) ? tinyIsZero : 0));
    const kuvStatus status = call();
    _mm_setcsr(usual);
    return status;
  }

 private:
  uint64_t seed;
};

kuviRect whole(kuviSize s) { return {0, 0, s.width, s.height}; }

// Under this map the source becomes narrower than a column. Its last corner meets a column but for rounding, which so
// decides whether it covers a pixel in each row or none at all.
Matrix sliver(Trial& t, kuviSize src, kuviSize dst) {
  const double perColumn = t.tenths(1, 9) / 100, perRow = t.tenths(0, 9) / 100;
  const double last = perColumn * (src.width - 1) + perRow * (src.height - 1);
  return {{{perColumn, perRow, t.below(dst.width) - last},
           {t.tenths(-9, 9), t.tenths(5, 30), t.tenths(-99, 99)},
           {0, 0, 1}}};
}

struct Corners {
  double p[4][2];
  Corners(kuviSize image, const Matrix& map) { kuviGetPerspectiveQuad(whole(image), p, map.c); }
};

// `getSizes` and `init` get their results' places.
template <class GetSizes, class Init>
void expectRoom(Trial& t, const Settings& s, GetSizes getSizes, Init init) {
  Sizes sizes{};
  if (t.run([&] { return getSizes(sizes), sizes.status; }) < 0) return;
  const GuardedBlock spec(sizes.spec), initBuffer(sizes.init);
  const kuvStatus status = t.run([&] { return init(spec.as<WarpSpec>(), initBuffer.data()); });
  ASSERT_GE(status, 0) << s;

  int32_t bytes = 0;
  ASSERT_EQ(t.run([&] { return kuviWarpGetBufferSize(spec.as<WarpSpec>(), s.dst, &bytes); }), 0) << s;
  const GuardedBlock buffer(bytes);
  const BorderedImage<uint8_t> src = sourceFor<uint8_t>(s);
  const TestImage<uint8_t> dst(s.dst.width, s.dst.height);
  const Images images{src.data(), src.step(), dst.data(), dst.step()};
  ASSERT_GE(t.run([&] { return callExport(s, images, s.whole(), spec.as<WarpSpec>(), buffer.data()); }), 0) << s;
}

Settings anySettings(Trial& t, bool perspective) {
  Settings s{};
  s.src = t.size(), s.dst = t.size(), s.direction = kuvWarpForward, s.perspective = perspective;
  s.interpolation = t.oneOf({kuvInterpNearest, kuvInterpLinear, kuvInterpCubic});
  s.map = t.below(3) ? sliver(t, s.src, s.dst) : Matrix{{{2, t.tiny(), t.tiny()}, {t.tiny(), 2, 0}, {0, 0, 1}}};
  return s;
}

void warpByMatrix(Trial& t) {
  Settings s = anySettings(t, t.below(2));
  s.border = t.oneOf({kuvBorderReplicate, kuvBorderConstant, kuvBorderTransparent, kuvBorderInMem, 0x31, 0x57, 0xF6});
  expectRoom(t, s, [&](Sizes& sizes) { sizes = querySizes(s); },
             [&](WarpSpec* spec, uint8_t* initBuffer) { return initSpec(s, spec, initBuffer); });
}

void warpByQuadrangles(Trial& t) {
  SCOPED_TRACE("by quadrangles");
  const Settings s = anySettings(t, true);
  const Corners from(s.src, {{{t.tenths(5, 15), 0, t.tenths(-50, 50)}, {0, t.tenths(5, 15), 0.3}, {0, 0, 1}}});
  const Corners to(s.src, s.map);
  const int kind = t.oneOf({kuvWarpAffine, kuvWarpPerspective});
  const auto getSizes = [&](Sizes& sizes) {
    int32_t spec = 0, init = 0;
    sizes.status = kuviWarpQuadGetSize(s.src, from.p, s.dst, to.p, kind, s.type, s.interpolation, s.border, &spec,
                                       &init);
    sizes.spec = spec, sizes.init = init;
  };
  expectRoom(t, s, getSizes, [&](WarpQuadSpec* spec, uint8_t* initBuffer) {
    if (s.interpolation == kuvInterpCubic)
      return kuviWarpQuadCubicInit(s.src, from.p, s.dst, to.p, kind, s.type, 1, 0, 0.5, s.border, nullptr, 0, spec,
                                   initBuffer);
    return (s.interpolation == kuvInterpNearest ? kuviWarpQuadNearestInit : kuviWarpQuadLinearInit)(
        s.src, from.p, s.dst, to.p, kind, s.type, 1, s.border, nullptr, 0, spec);
  });
}

template <class GetSize, class Warp>
void expectBuffer(Trial& t, kuviSize dstSize, GetSize getSize, Warp warp) {
  const TestImage<uint8_t> dst(dstSize.width, dstSize.height);
  int32_t bytes = 0;
  const kuvStatus status = t.run([&] { return getSize(&bytes); });
  const GuardedBlock buffer(bytes);
  // Only the call looks where a map that isn't affine leads.
  ASSERT_GE(t.run([&] { return warp(dst.data(), dst.step(), buffer.data()); }), status);
}

void bilinearWarp(Trial& t) {
  const TestImage<uint8_t> src(20, 20);
  const kuviSize srcSize = {20, 20}, dstSize = t.size();
  const auto [c] = sliver(t, srcSize, dstSize);
  const double d = c[0][0] * c[1][1] - c[0][1] * c[1][0];
  const double forth[2][4] = {{t.tiny(), c[0][0], c[0][1], c[0][2]}, {0, c[1][0], c[1][1], c[1][2]}};
  const double back[2][4] = {{t.tiny(), c[1][1] / d, -c[0][1] / d, (c[0][1] * c[1][2] - c[1][1] * c[0][2]) / d},
                             {0, -c[1][0] / d, c[0][0] / d, (c[1][0] * c[0][2] - c[0][0] * c[1][2]) / d}};
  const bool forward = t.below(2);
  const auto coeffs = forward ? forth : back;
  const auto warp = forward ? kuviWarpBilinear_8u_C1R : kuviWarpBilinearBack_8u_C1R;
  const Tested tested(warp);
  expectBuffer(t, dstSize, [&](int32_t* bytes) {
    return kuviWarpBilinearGetBufferSize(srcSize, whole(srcSize), whole(dstSize),
                                         forward ? kuvWarpForward : kuvWarpBackward, coeffs, kuvInterpLinear, bytes);
  }, [&](uint8_t* dst, int step, uint8_t* buffer) {
    return warp(src.data(), srcSize, src.step(), whole(srcSize), dst, step, whole(dstSize), coeffs, kuvInterpLinear,
                buffer);
  });
}

// A rectangle needs room for a row, any other quadrangle for a column. Here a side is off by 1e-10 of its place, which
// is just allowed, but for rounding.
void bilinearRectangle(Trial& t) {
  const Tested tested(kuviWarpBilinearQuad_8u_C1R);
  const TestImage<uint8_t> src(20, 20);
  const kuviSize srcSize = {20, 20}, dstSize = {16, 400};
  const double off = (800000 + t.below(100000)) * 0x1p-49, right = std::nextafter(off / 1e-10, 0);
  const double from[4][2] = {{0, 0}, {19, 0}, {19, 19}, {0, 19}};
  const double to[4][2] = {{0, 0}, {right, 0}, {right - off, 399}, {0, 399}};
  expectBuffer(t, dstSize, [&](int32_t* bytes) {
    return kuviWarpBilinearQuadGetBufferSize(srcSize, whole(srcSize), from, whole(dstSize), to, kuvInterpLinear, bytes);
  }, [&](uint8_t* dst, int step, uint8_t* buffer) {
    return kuviWarpBilinearQuad_8u_C1R(src.data(), srcSize, src.step(), whole(srcSize), from, dst, step, whole(dstSize),
                                       to, kuvInterpLinear, buffer);
  });
}

// Regions that callers make room for: a source's whose points lie on the tolerance, and that of a resized volume.
void regions(Trial& t) {
  const double tolerance = 1e-7, column = t.below(50) + tolerance, shift = t.below(50) + 0.4999999999;
  const double coeffs[2][3] = {{1, 0, column}, {0, 1, column}};
  kuviRect source[2];
  VolumeRegion cuboid[2];
  for (int k : {0, 1}) {
    t.run([&] { return kuviGetAffineSrcRoi({99, 99}, coeffs, kuvWarpBackward, {0, 0}, {9, 9}, source + k); });
    t.run([&] { return kuvrGetResizeCuboid({0, 0, 0, 9, 9, 9}, cuboid + k, 1, 1, 1, shift, shift, shift, 1); });
  }
  ASSERT_EQ(std::memcmp(source, source + 1, sizeof *source), 0);
  ASSERT_EQ(std::memcmp(cuboid, cuboid + 1, sizeof *cuboid), 0);
}

TEST(RoundingModes, WhatIsAskedForInOneHoldsInTheOthers) {
  for (auto* attempt : {warpByMatrix, warpByQuadrangles, bilinearWarp, bilinearRectangle, regions})
    for (int number = 0; number < 300; ++number) {
      Trial t(number);
      attempt(t);
    }
}

}  // namespace
