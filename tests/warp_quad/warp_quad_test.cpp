// Specifications from two quadrangles, judged by what the perspective warps draw with them.
#include <array>
#include <cmath>

#include "kuvi.h"
#include "support/guarded.h"

namespace {

// Plain ints, so that tests can combine border codes with | and also pass codes outside these
// names.
constexpr int transparent = kuvBorderTransparent, inMemory = kuvBorderInMem, cubic = kuvInterpCubic;

// Four x, y corners in order round the outline, in either direction; holds() needs that order and
// a convex shape.
struct Quad {
  double p[4][2];
};

constexpr Quad square = {{{2, 2}, {12, 2}, {12, 12}, {2, 12}}};

// The arguments of a query and of its Init, for 32f images.
struct Request {
  // Tests fill these fields by position, so their order is part of every braced Request below.
  Quad srcQuad = square, dstQuad = square;
  int transform = kuvWarpPerspective, interpolation = kuvInterpLinear, border = transparent, smoothEdge = 0;
  kuviSize srcSize = {20, 16}, dstSize = {36, 30};
  int dataType = kuvDataType32f, channels = 1;
  const double* borderValue = nullptr;
  // Without quads, getSize passes a null source quadrangle and init a null destination one; the
  // other pointer stays valid in both.
  bool hasQuads = true, hasInitBuffer = true;

  // Channels, border value and edge smoothing are not passed here, so a bad value in one of them
  // can show up in init alone.
  kuvStatus getSize(int32_t* specBytes, int32_t* initBytes) const {
    return kuviWarpQuadGetSize(srcSize, hasQuads ? srcQuad.p : nullptr, dstSize, dstQuad.p, transform, dataType,
                               interpolation, border, specBytes, initBytes);
  }

  kuvStatus init(WarpQuadSpec* spec) const {
    // ReportsSizesAndEmptyZones checks that the query asks for exactly these 64 bytes.
    uint8_t initBuffer[64];
    const auto to = hasQuads ? dstQuad.p : nullptr;
    if (interpolation == cubic)
      return kuviWarpQuadCubicInit(srcSize, srcQuad.p, dstSize, to, transform, dataType, channels, 0, 0.5, border,
                                   borderValue, smoothEdge, spec, hasInitBuffer ? initBuffer : nullptr);
    // An unknown interpolation code also ends up at the linear Init, which has no such argument to
    // refuse. Code 4 therefore fails in the query, while init reports the next bad argument.
    return (interpolation == kuvInterpNearest ? kuviWarpQuadNearestInit : kuviWarpQuadLinearInit)(
        srcSize, srcQuad.p, dstSize, to, transform, dataType, channels, border, borderValue, smoothEdge, spec);
  }
};

// No source pixel comes near this value: the lowest one, at (-1, -1) in the rim, is -33.
constexpr float untouched = -500;

// Rows step by 32, more than the 22 columns of a source with its rim, so each pixel has its own
// value, held exactly in a float.
float ramp(double x, double y) { return float(x + 32 * y); }

// A ramp, which linear and cubic interpolation keep, drawn with a copy of the specification.
std::vector<float> drawn(const Request& r, kuvStatus initStatus = kuvStatusOk) {
  // In-memory borders may read past the image, so the ramp goes on for one pixel on each side. The
  // plain transparent border gets no rim.
  const int rim = r.border == transparent ? 0 : 1;
  TestImage<float> src(r.srcSize.width + 2 * rim, r.srcSize.height + 2 * rim), dst(r.dstSize.width, r.dstSize.height);
  for (int i = 0; i < src.width * src.height; ++i)
    src.set(i % src.width, i / src.width, ramp(i % src.width - rim, i / src.width - rim));
  std::fill_n(dst.data(), dst.width * dst.height, untouched);

  int32_t specBytes = 0, initBytes = 0, workBytes = 0;
  // Warnings such as kuvStatusQuadEmpty rank above kuvStatusOk and still deliver sizes.
  EXPECT_GE(r.getSize(&specBytes, &initBytes), kuvStatusOk);
  const GuardedBlock original(specBytes);
  EXPECT_EQ(r.init(original.as<WarpQuadSpec>()), initStatus);
  const GuardedBlock spec(original);
  // A pointer that Init had kept into its own block would now lead to zeros and spoil the pixels.
  std::memset(original.data(), 0, specBytes);
  EXPECT_EQ(kuviWarpGetBufferSize(spec.as<WarpSpec>(), r.dstSize, &workBytes), kuvStatusOk);
  const GuardedBlock work(workBytes);
  // Affine requests go through the perspective warps too, so the interpolation alone picks the
  // function.
  const auto warp = r.interpolation == cubic             ? kuviWarpPerspectiveCubic_32f_C1R
                    : r.interpolation == kuvInterpLinear ? kuviWarpPerspectiveLinear_32f_C1R
                                                         : kuviWarpPerspectiveNearest_32f_C1R;
  // The warp repeats the warning about an empty zone, but not the one about a parallelogram.
  EXPECT_EQ(warp(src.at(rim, rim), src.step(), dst.data(), dst.step(), {0, 0}, r.dstSize, spec.as<WarpSpec>(),
                 work.data()),
            initStatus == kuvStatusQuadEmpty ? initStatus : kuvStatusOk);
  return {dst.data(), dst.data() + dst.width * dst.height};
}

// From the destination to the source.
std::array<double, 2> sourcePoint(double x, double y, int transform) {
  // The divisor stays positive over the 36 by 30 destination, with its minimum near 0.79 at (0,
  // 29). For the perspective case, (10, 10) gives w = 1.042 and the source point (4.25, 5.37).
  const double w = transform == kuvWarpAffine ? 1 : 1 + 0.0113 * x - 0.0071 * y;
  return {(0.7131 * x + 0.1517 * y - 4.219) / w, (-0.1193 * x + 0.6317 * y + 0.473) / w};
}

// Counts the edges that have the point strictly on one side. All four or none means inside,
// whichever way the corners run: in square, (7, 7) counts 4, or 0 with the corners reversed, while
// (0, 7) counts 3 and is outside. A point exactly on an edge is inside for one direction and
// outside for the other.
bool holds(const Quad& q, double x, double y) {
  int left = 0;
  for (int k = 0; k < 4; ++k) {
    const double *a = q.p[k], *b = q.p[(k + 1) % 4];
    left += (b[0] - a[0]) * (y - a[1]) > (b[1] - a[1]) * (x - a[0]);
  }
  return left % 4 == 0;
}

// Takes dstQuad apart from the request because the outline to expect can differ from the corners
// passed to Init. The loops assume the default image sizes.
void expectQuadrangle(const Request& r, kuvStatus initStatus, const Quad& dstQuad, float outside) {
  const std::vector<float> pixels = drawn(r, initStatus);
  for (int i = 0; i < 36 * 30; ++i) {
    const auto [x, y] = sourcePoint(i % 36, i / 36, r.transform);
    const bool inside = holds(dstQuad, i % 36, i / 36) && x >= 0 && y >= 0 && x <= 19 && y <= 15;
    // Cubic needs a neighbour on each side beyond the nearest two, and here none exists past the
    // edge. Repeating the edge row bends the ramp: an outer weight of at most 2/27 times the step
    // of 32 is about 2.4, hence the tolerance of 3.
    const bool repeatsEdge = r.interpolation == cubic && r.border == transparent &&
                             (x < 1 || y < 1 || x > 18 || y > 14);
    const float want = !inside                               ? outside
                       : r.interpolation == kuvInterpNearest ? ramp(std::round(x), std::round(y))
                                                             : ramp(x, y);
    ASSERT_NEAR(pixels[i], want, inside && repeatsEdge ? 3 : 1e-3) << i % 36 << ", " << i / 36;
  }
}

TEST(WarpQuad, DrawsTheQuadrangleAndNothingElse) {
  // One whose source lies inside the image; one the other way round, which leaves both images.
  for (const Quad& dstQuad : {Quad{{{8.3, 4.1}, {27.7, 7.4}, {24.2, 21.9}, {6.6, 19.3}}},
                              Quad{{{1.3, -2.1}, {3.6, 33.3}, {39.2, 25.9}, {30.7, 1.4}}}}) {
    for (int transform : {kuvWarpAffine, kuvWarpPerspective}) {
      for (int interpolation : {kuvInterpNearest, kuvInterpLinear, kuvInterpCubic}) {
        SCOPED_TRACE(testing::Message() << dstQuad.p[0][0] << ", kind " << transform << ", code " << interpolation);
        Request r = {{}, dstQuad, transform, interpolation};
        // Deriving the source corners through sourcePoint makes it the very map that Init has to
        // recover.
        for (int k = 0; k < 4; ++k)
          std::memcpy(r.srcQuad.p[k], sourcePoint(dstQuad.p[k][0], dstQuad.p[k][1], transform).data(),
                      sizeof r.srcQuad.p[k]);
        // With no border value given, the constant border fills with 0.
        for (int border : {transparent, inMemory, inMemory | transparent, inMemory | kuvBorderConstant}) {
          r.border = border;
          expectQuadrangle(r, kuvStatusOk, dstQuad, border == (inMemory | kuvBorderConstant) ? 0 : untouched);
        }
        const double value = 7.5;
        // The border is still the constant one from the loop's last round, so the value now
        // replaces 0.
        r.borderValue = &value;
        expectQuadrangle(r, kuvStatusOk, dstQuad, 7.5);

        // Four corner pairs fix a perspective map exactly, but an affine map needs just three.
        // Moving the fourth corner by 2 thus brings a warning, while the map and the outline drawn
        // stay as they were.
        if (transform != kuvWarpAffine) continue;
        r.dstQuad.p[3][0] += 2;
        expectQuadrangle(r, kuvStatusNotParallelogram, dstQuad, 7.5);
      }
    }
  }
}

TEST(WarpQuad, DrawsTheOneColumnThatItTouches) {
  // The source's last column becomes a row. Rounding has put one corner a hair before it.
  const Quad beside = {{{19, 0}, {24, 0}, {24, 15}, {19 - 1e-14, 15}}}, turned = {{{20, 5}, {20, 23}, {5, 23}, {5, 5}}};
  // Source x = 19 becomes row 5, and source y from 0 to 15 becomes x from 20 down to 5, which
  // makes 16 pixels. The default status also demands that the 1e-14 raises no parallelogram
  // warning.
  const std::vector<float> pixels = drawn({beside, turned, kuvWarpAffine});
  EXPECT_EQ(std::count(pixels.begin(), pixels.end(), untouched), 36 * 30 - 16);
}

TEST(WarpQuad, SmoothsOnlyTheOutlineOfTheWholeSource) {
  const Quad slanted = {{{4.3, 3.1}, {30.7, 6.4}, {27.2, 26.9}, {2.6, 22.3}}};
  // The whole source means corners exactly on the outermost pixel centres, 19 and 15 for a 20 by
  // 16 image. Being 0.1 off at one corner already turns smoothing off.
  const std::pair<Quad, bool> cases[] = {{{{{0, 0}, {19, 0}, {19, 15}, {0, 15}}}, true},
                                         {square, false},
                                         {{{{-0.1, 0}, {19, 0}, {19, 15}, {0, 15}}}, false}};
  for (const auto& [srcQuad, smoothed] : cases) {
    const Request hard = {srcQuad, slanted},
                  soft = {srcQuad, slanted, kuvWarpPerspective, kuvInterpLinear, transparent, 1};
    EXPECT_EQ(drawn(hard) != drawn(soft), smoothed);
  }
}

TEST(WarpQuad, ReportsSizesAndEmptyZones) {
  const Quad tall = {{{0, 0}, {9, 0}, {9, 99}, {0, 99}}}, away = {{{40, 2}, {50, 2}, {50, 12}, {40, 12}}};
  const Quad rim = {{{0, 0}, {0.5, 0}, {0.5, 15}, {0, 15}}};
  const struct {
    Request request;
    int specBytes;
    // Kept apart because the calls may disagree: for rim the query warns of an empty zone, yet
    // Init succeeds and pixels are drawn.
    kuvStatus query, init;
  } cases[] = {{{square, tall, kuvWarpAffine, kuvInterpNearest, transparent, 0, {20, 16}, {10, 100}}, 1152, 0, 0},
               {{square, square, kuvWarpAffine, cubic}, 360 + 80 + 24 + 80, 0, 0},
               {{square, away}, 360, kuvStatusQuadEmpty, kuvStatusQuadEmpty},
               {{away, square, kuvWarpAffine, cubic}, 384, kuvStatusQuadEmpty, kuvStatusQuadEmpty},
               {{rim, square, kuvWarpAffine, cubic}, 360 + 24 + 80, kuvStatusQuadEmpty, 0}};
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    int32_t specBytes = 0, initBytes = 0;
    EXPECT_EQ(c.request.getSize(&specBytes, &initBytes), c.query);
    EXPECT_EQ(specBytes, c.specBytes);
    EXPECT_EQ(initBytes, 64);
    const std::vector<float> pixels = drawn(c.request, c.init);
    EXPECT_EQ(pixels == std::vector(pixels.size(), untouched), c.init == kuvStatusQuadEmpty);
  }
}

TEST(WarpQuad, ReportsTheFirstBadArgument) {
  // Many rows spoil two arguments at once to pin which check comes first: a null quadrangle, for
  // one, wins over a zero width. Moving corner 2 of square to (4, 4) puts it inside the line
  // between its neighbours, so the quadrangle is no longer convex.
  const struct {
    void (*spoil)(Request&);
    kuvStatus query, init;
  } cases[] = {{[](Request& r) { r.border = 0x107, r.hasQuads = false; }, -225, -225},
               {[](Request& r) { r.border = 0xF1; }, -225, 0},
               {[](Request& r) { r.border = 0xF1, r.interpolation = kuvInterpNearest; }, -225, -225},
               {[](Request& r) { r.hasQuads = false, r.srcSize.width = 0; }, -8, -8},
               {[](Request& r) { r.dstSize.height = 0, r.srcSize.width = 1 << 25; }, -6, -6},
               {[](Request& r) { r.dstSize.width = 1 << 25, r.dataType = 2; }, -232, -232},
               {[](Request& r) { r.dataType = 2, r.transform = 2; }, -59, -59},
               {[](Request& r) { r.dataType = kuvDataType64f, r.border = 6; }, -59, -59},
               {[](Request& r) { r.dataType = kuvDataType64f, r.transform = kuvWarpAffine; }, 0, 0},
               {[](Request& r) { r.border = 0x17, r.transform = 2, r.channels = 2; }, -233, -225},
               {[](Request& r) { r.border = 6, r.interpolation = 4; }, -23, -225},
               {[](Request& r) { r.border = 6, r.srcSize.width = 1; }, -225, -225},
               {[](Request& r) { r.channels = 2, r.border = 0xF6, r.smoothEdge = 1; }, 0, -53},
               {[](Request& r) { r.border = 0xF6, r.smoothEdge = 1, r.transform = -1; }, -233, -14},
               {[](Request& r) { r.transform = 2, r.interpolation = cubic, r.hasInitBuffer = false; }, -233, -233},
               {[](Request& r) { r.interpolation = cubic, r.hasInitBuffer = false, r.srcSize.height = 1; }, -6, -8},
               {[](Request& r) { r.srcSize.width = 1, r.srcQuad = {}; }, -6, -6},
               {[](Request& r) { r.dstQuad.p[2][0] = r.dstQuad.p[2][1] = 4; }, -58, -58},
               {[](Request& r) { r.srcQuad.p[1][0] = INFINITY; }, -58, -58}};
  for (const auto& test : cases) {
    SCOPED_TRACE(&test - cases);
    Request r;
    test.spoil(r);
    int32_t specBytes = -1, initBytes = -1;
    EXPECT_EQ(r.getSize(&specBytes, &initBytes), test.query);
    // A failed query must leave both outputs alone.
    EXPECT_EQ(specBytes == -1 && initBytes == -1, test.query < 0);
    const GuardedBlock spec(1000);
    EXPECT_EQ(r.init(spec.as<WarpQuadSpec>()), test.init);
    // Errors must leave the specification's bytes as they were, except kuvStatusDegenerateQuad,
    // which is found after Init has begun to write.
    EXPECT_EQ(spec.untouched(), test.init < 0 && test.init != kuvStatusDegenerateQuad);
  }
  int32_t bytes;
  EXPECT_EQ(Request{}.getSize(&bytes, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(Request{}.init(nullptr), kuvStatusNullPointer);
}

}  // namespace
