// The bilinear warps against the plain formulas, at source points that Newton's method finds.
#include <xmmintrin.h>

#include <optional>

#include "kuvi.h"
#include "remap/formulas.h"

namespace {

constexpr int nearest = kuvInterpNearest, linearCode = kuvInterpLinear, lagrangeCubic = kuvInterpCubicLagrange;
constexpr int smooth = kuvInterpSmoothEdge;

struct Point {
  double x, y;
};
struct Coefficients {
  // For each coordinate the factors of x * y, x and y, then the constant, as apply() reads them.
  // With 0 in front the map is affine.
  double c[2][4];
};
struct Quad {
  double p[4][2];
};

Point apply(const Coefficients& map, Point p) {
  const auto row = [&](const double* c) { return c[0] * p.x * p.y + c[1] * p.x + c[2] * p.y + c[3]; };
  return {row(map.c[0]), row(map.c[1])};
}

// The point that the map takes to `target`, sought from `p`.
Point solve(const Coefficients& map, Point target, Point p) {
  for (int round = 0; round < 12; ++round) {
    const Point at = apply(map, p);
    // The map's partial derivatives at p: a and b are those of the first coordinate by x and y, c
    // and d those of the second. The step below is the inverse of this 2 by 2 matrix times the
    // remaining error.
    const double a = map.c[0][0] * p.y + map.c[0][1], b = map.c[0][0] * p.x + map.c[0][2];
    const double c = map.c[1][0] * p.y + map.c[1][1], d = map.c[1][0] * p.x + map.c[1][2];
    const double dx = target.x - at.x, dy = target.y - at.y, det = a * d - b * c;
    p = {p.x + (d * dx - b * dy) / det, p.y + (a * dy - c * dx) / det};
  }
  const Point at = apply(map, p);
  // A search that has not arrived, or has divided by a det of 0, yields NAN. Comparisons with NAN
  // are false, so holds() rejects the point and the pixel counts as having no source.
  return std::hypot(at.x - target.x, at.y - target.y) < 1e-9 ? p : Point{NAN, NAN};
}

// The map that takes (0, 0), (1, 0), (1, 1) and (0, 1) to the quad's corners in turn. For
// `upright` the x row is 5.3 - 40.7 + 40.7 - 5.3, which is 0 up to rounding, then 35.4, 0 and 5.3:
// a rectangle comes out affine.
Coefficients fromSquare(const Quad& q) {
  Coefficients map;
  for (int k = 0; k < 2; ++k) {
    const double a = q.p[0][k], b = q.p[1][k], c = q.p[2][k], d = q.p[3][k];
    map.c[k][0] = a - b + c - d, map.c[k][1] = b - a, map.c[k][2] = d - a, map.c[k][3] = a;
  }
  return map;
}

// Pixels count by their centres, so the far edge is at x + width - 1. The slack of 1e-11 keeps a
// point that rounding has pushed off the edge.
bool holds(kuviRect r, Point p) {
  constexpr double slack = 1e-11;
  return p.x >= r.x - slack && p.y >= r.y - slack && p.x <= r.x + r.width - 1 + slack &&
         p.y <= r.y + r.height - 1 + slack;
}

// --- One warp, and what it should draw.

enum class Kind { forward, backward, quad };
// Affine; all points inside the source region, in a zone or in a rectangle; or each point tested.
enum class Arithmetic { affine, inside, insideRectangle, tested };

// `arithmetic` is not worked out from the numbers: the table states it, and value() picks its
// formula by it. `coeffs` serves the first two kinds and the quads serve the third.
struct Warp {
  Kind kind;
  Arithmetic arithmetic;
  // Forward, they lead from source to destination and have to be solved for a pixel; backward,
  // they lead from destination to source and are applied directly.
  Coefficients coeffs = {};
  Quad srcQuad = {}, dstQuad = {};
  kuviSize srcSize = {23, 19};
  kuviRect srcRoi = {2, 1, 30, 16}, dstRoi = {3, 2, 34, 27};

  // With the defaults, the region of 30 columns from column 2 overruns the 23 of the source and is
  // cut to 21, while its 16 rows fit.
  kuviRect cutRoi() const {
    return {srcRoi.x, srcRoi.y, std::min(srcRoi.width, srcSize.width - srcRoi.x),
            std::min(srcRoi.height, srcSize.height - srcRoi.y)};
  }

  // None for a pixel that stays as it is.
  std::optional<Point> sourcePoint(int x, int y) const {
    const Point pixel = {double(x), double(y)};
    Point p = apply(coeffs, pixel);
    if (kind == Kind::forward) p = solve(coeffs, pixel, {srcSize.width / 2.0, srcSize.height / 2.0});
    if (kind == Kind::quad) {
      const Point inSquare = solve(fromSquare(dstQuad), pixel, {0.5, 0.5});
      if (!holds({0, 0, 2, 2}, inSquare)) return {};
      p = apply(fromSquare(srcQuad), inSquare);
    }
    if (!holds(dstRoi, pixel) || !holds(cutRoi(), p)) return {};
    // Values a hair off 0 become 0, so that rounding in the solver does not decide about the first
    // row or column.
    return Point{std::abs(p.x) < 1e-11 ? 0 : p.x, std::abs(p.y) < 1e-11 ? 0 : p.y};
  }

  kuvStatus bufferSize(int interpolation, int32_t* bytes) const {
    if (kind == Kind::quad)
      return kuviWarpBilinearQuadGetBufferSize(srcSize, srcRoi, srcQuad.p, dstRoi, dstQuad.p, interpolation, bytes);
    return kuviWarpBilinearGetBufferSize(srcSize, srcRoi, dstRoi, kind == Kind::backward, coeffs.c, interpolation,
                                         bytes);
  }
};

template <class T>
struct Functions {
  int channels;
  using ByCoefficients = kuvStatus (*)(const T*, kuviSize, int32_t, kuviRect, T*, int32_t, kuviRect, const double[2][4],
                                       kuviInterpolation, uint8_t*);
  ByCoefficients forward, backward;
  kuvStatus (*quad)(const T*, kuviSize, int32_t, kuviRect, const double[4][2], T*, int32_t, kuviRect,
                    const double[4][2], kuviInterpolation, uint8_t*);

  kuvStatus call(const Warp& w, const T* src, int srcStep, T* dst, int dstStep, int interpolation,
                 uint8_t* buffer) const {
    if (w.kind == Kind::quad)
      return quad(src, w.srcSize, srcStep, w.srcRoi, w.srcQuad.p, dst, dstStep, w.dstRoi, w.dstQuad.p, interpolation,
                  buffer);
    return (w.kind == Kind::forward ? forward : backward)(src, w.srcSize, srcStep, w.srcRoi, dst, dstStep, w.dstRoi,
                                                          w.coeffs.c, interpolation, buffer);
  }

  Tested tested(const Warp& w) const {
    return w.kind == Kind::quad ? Tested(quad) : Tested(w.kind == Kind::forward ? forward : backward);
  }

  // The buffer has just the size that the query named. A failed ASSERT leaves this function and
  // not its caller, which goes on to compare the picture.
  void run(const Warp& w, const TestImage<T>& src, const TestImage<T>& dst, int interpolation) const {
    int32_t bytes = 0;
    ASSERT_EQ(w.bufferSize(interpolation, &bytes), kuvStatusOk);
    const GuardedBlock buffer(bytes);
    ASSERT_EQ(call(w, src.data(), src.step(), dst.data(), dst.step(), interpolation, buffer.data()), kuvStatusOk);
  }
};

#define FUNCTIONS(T, NAME, C)                                                                   \
  Functions<T>{C, kuviWarpBilinear_##NAME##_C##C##R, kuviWarpBilinearBack_##NAME##_C##C##R, \
               kuviWarpBilinearQuad_##NAME##_C##C##R}
const auto grey = FUNCTIONS(uint8_t, 8u, 1);
const auto greyFloats = FUNCTIONS(float, 32f, 1);

template <class T>
T affineValue(Channel<T> p, Point at, int code) {
  // Halves go up, as the points are not negative here: 2.5 takes column 3. For warps that are not
  // affine, value() uses lrint, which takes that tie to the even column 2.
  if (code == nearest) return p(int(at.x + 0.5), int(at.y + 0.5));
  if (code == kuvInterpCubic) {
    // The nudge of 1e-7 lifts a point just short of a pixel onto it: 2.99999995 splits into column
    // 3. The fraction is taken from the float, so it can come out as 1 when the conversion rounds
    // u up to the next whole number.
    const double u = at.x + 1e-7, w = at.y + 1e-7;
    return catmullRom(p, int(u), int(w), float(u) - int(u), float(w) - int(w));
  }
  if (sizeof(T) == 1 && p.alone())
    return linear(p, float(at.x), float(at.y), Form::differenceHalvesUp, p.xLast(), p.yLast());
  // Bytes get here when p.alone() is false, since the other case has returned. Of the wider types,
  // those not alone take the difference form; alone, 16-bit values go down first and floats are
  // weighted.
  const Form form = sizeof(T) == 1   ? Form::roundedBytes
                    : !p.alone()     ? Form::difference
                    : sizeof(T) == 2 ? Form::downFirst
                                     : Form::weighted;
  return linear(p, at.x, at.y, form, p.xLast(), p.yLast());
}

template <class T>
T value(const Warp& w, Channel<T> p, Point at, int code, bool endOfRow) {
  const int side = std::min(w.srcSize.width, w.srcSize.height);
  // Small sources change the method before anything else is decided: in the source of 23 by 1 each
  // method becomes nearest, and in the one of 3 by 2 Lagrange becomes linear while the other cubic
  // stays.
  if (side == 1) code = nearest;
  if (side < 4 && code == lagrangeCubic) code = linearCode;
  const float x = float(at.x), y = float(at.y);
  if (code == lagrangeCubic) return lagrange(p, x, y, false);
  if (w.arithmetic == Arithmetic::affine) return affineValue(p, at, code);
  // The two roundings differ in precision. In the warp with the constant 1 - 1e-10, column 5 comes
  // from about 3.4999999999: as a double that rounds to 3, as a float it is 3.5 and goes to the
  // even 4.
  if (code == nearest && w.arithmetic == Arithmetic::insideRectangle) return p(std::lrint(at.x), std::lrint(at.y));
  if (code == nearest) return p(std::lrint(x), std::lrint(y));
  const kuviRect r = w.cutRoi();
  // A tested warp takes its neighbours from within the cut region, the others up to the last
  // column and row that p gives.
  if (w.arithmetic == Arithmetic::tested) return linear(p, x, y, plainForm(p), r.x + r.width - 1, r.y + r.height - 1);
  return linear(p, x, y, endOfRow && plainForm(p) == Form::weighted ? Form::downFirst : plainForm(p), p.xLast(),
                p.yLast());
}

// Points are either exact in binary, and then full of ties, or nowhere near a tie.
constexpr Quad innerQuad = {{{3.13, 2.21}, {20.37, 1.59}, {21.71, 15.33}, {2.47, 14.19}}};
constexpr Quad outerQuad = {{{-2.13, 2.21}, {20.37, -1.59}, {25.71, 19.33}, {2.47, 14.19}}};
constexpr Quad kite = {{{7.31, -1.17}, {39.43, 6.29}, {30.11, 30.77}, {1.93, 21.41}}};
constexpr Quad upright = {{{5.3, 4.5}, {40.7, 4.5}, {40.7, 25}, {5.3, 25}}};
constexpr Quad wholeSource = {{{0, 0}, {22, 0}, {22, 18}, {0, 18}}};

// The position n of a warp is passed to its images and, when odd, adds a spare row and column to
// the destination. The first one has to stay affine and forward: the underflow test draws it as
// warps[0].
const Warp warps[] = {
    {Kind::forward, Arithmetic::affine, {{{0, 1.3137, -0.4219, 8.171}, {0, 0.3871, 1.2931, -1.373}}}},
    {Kind::forward, Arithmetic::affine, {{{0, -2, 0, 45}, {0, 0, 2, 1}}}, {}, {}, {23, 19}, {0, 0, 17, 17}},
    {Kind::forward,
     Arithmetic::affine,
     {{{0, 9.713, 1.131, 4.1}, {0, -1.377, 8.919, 5.3}}},
     {},
     {},
     {3, 2},
     {0, 0, 3, 2}},
    {Kind::forward, Arithmetic::inside, {{{0.0213, 1.1371, -0.3119, 6.171}, {-0.0117, 0.2871, 1.5931, -1.373}}}},
    {Kind::forward, Arithmetic::inside, {{{0.0171, -1.7371, 0.1119, 40.171}, {0, 0.1871, 1.3931, 0.373}}}},  // mirrored
    {Kind::forward, Arithmetic::inside, {{{1e-16, 1.3137, 0, 1.171}, {0, 0.3871, 1.2931, -1.373}}}},
    {Kind::backward, Arithmetic::affine, {{{0, 0.75, 0.25, -3.125}, {0, -0.25, 0.5, 6.5}}}},
    {Kind::backward, Arithmetic::insideRectangle, {{{0x1p-8, 0.375, 0.0625, 2}, {-0x1p-9, 0.0625, 0.5, 0.5}}}},
    {Kind::backward,
     Arithmetic::insideRectangle,
     {{{0x1p-50, 0.5, 0, 1 - 1e-10}, {0, 0, 0.5, 1}}}},  // ties only as floats
    {Kind::backward, Arithmetic::tested, {{{0x1p-6, -1.25, 0.125, 33}, {0x1p-7, 0.125, 0.75, -4}}}},
    {Kind::backward, Arithmetic::tested, {{{0x1p-6, 0.75, 0, -4}, {0, 0, 0.75, -4}}}, {}, {}, {23, 19}, {0, 0, 20, 12}},
    {Kind::backward, Arithmetic::tested, {{{0x1p-6, 0.5, 0, 0}, {0, 0, 1, -7}}}, {}, {}, {23, 1}, {0, 0, 23, 1}},
    {Kind::quad, Arithmetic::inside, {}, innerQuad, kite},
    {Kind::quad, Arithmetic::tested, {}, outerQuad, kite},
    {Kind::quad, Arithmetic::insideRectangle, {}, innerQuad, upright},
    {Kind::quad, Arithmetic::tested, {}, outerQuad, upright},
    {Kind::quad, Arithmetic::inside, {}, wholeSource, kite, {23, 19}, {0, 0, 23, 19}},
    {Kind::quad,
     Arithmetic::inside,
     {},
     innerQuad,
     {{{13, 4}, {27, 4}, {36, 26 + 1e-14}, {3, 26}}}},  // all but parallel
    {Kind::quad, Arithmetic::inside, {}, innerQuad, {{{5, 5}, {5, 25}, {30, 25}, {30, 5}}}},
    {Kind::quad,
     Arithmetic::inside,
     {},
     innerQuad,
     {{{30.5, 5.5}, {30.5 + 4e-15, 25.5}, {5.5, 25.5}, {5.5, 5.5 + 1e-15}}}},  // a quarter turn
    // Column 10 and row 9 come from the source's first ones, which no quotient hits exactly.
    {Kind::quad,
     Arithmetic::tested,
     {},
     {{{-7, -7}, {-7, 23}, {23, 23}, {23, -7}}},
     {{{3, 2}, {3, 32}, {33, 32}, {33, 2}}},
     {23, 19},
     {0, 0, 23, 19}},
    // Rows of several pieces.
    {Kind::backward,
     Arithmetic::insideRectangle,
     {{{0x1p-14, 0x1p-6, 0.5, 2}, {0, 0x1p-9, 1.25, 1}}},
     {},
     {},
     {23, 19},
     {0, 0, 23, 19},
     {1, 0, 1030, 3}},
};

template <class T>
void expectFormulas(const Functions<T>& f) {
  for (const Warp& w : warps) {
    const Tested tested = f.tested(w);
    const int n = int(&w - warps);
    const int width = w.dstRoi.x + w.dstRoi.width + n % 2, height = w.dstRoi.y + w.dstRoi.height + n % 2;
    std::vector<std::optional<Point>> points;
    // One column more than the picture has. That one lies outside dstRoi, so looking at the next
    // point works for the last pixel of a row too, and finds none.
    for (int i = 0; i < (width + 1) * height; ++i) points.push_back(w.sourcePoint(i % (width + 1), i / (width + 1)));
    ASSERT_GT(std::count_if(points.begin(), points.end(), [](auto p) { return p.has_value(); }), 10) << n;

    for (int code : {nearest, linearCode, lagrangeCubic, int{kuvInterpCubic}}) {
      if (code == kuvInterpCubic && (w.kind != Kind::forward || w.arithmetic != Arithmetic::affine)) continue;
      const TestImage<T> src(w.srcSize.width, w.srcSize.height, f.channels, 1, n,
                             code == nearest ? Guard::first : Guard::last);
      const TestImage<T> dst(width, height, f.channels, 3, n + 100);
      // The backward exports get the smooth flag as well and must draw the same values as without
      // it.
      f.run(w, src, dst, w.kind == Kind::backward ? code | smooth : code);
      ASSERT_TRUE(dst.holds([&](int k, int y) {
        const auto* point = &points[y * (width + 1) + k / f.channels];
        return point[0] ? value<T>(w, {src, k % f.channels}, *point[0], code, !point[1]) : dst.old(k, y);
      })) << "warp "
          << n << ", code " << code;
    }
  }
}

#define WARP_TEST(NAME, T)                        \
  TEST(WarpBilinear, FollowsTheFormulas_##NAME) { \
    expectFormulas(FUNCTIONS(T, NAME, 1));        \
    expectFormulas(FUNCTIONS(T, NAME, 3));        \
    expectFormulas(FUNCTIONS(T, NAME, 4));        \
  }
WARP_TEST(8u, uint8_t)
WARP_TEST(16u, uint16_t)
WARP_TEST(32f, float)

TEST(WarpBilinear, ReachesItsRowsByAddition) {
  // 55 times 0.1 is 5.5, a tie; added up, it falls short of that.
  constexpr int height = 100;
  TestImage<uint8_t> src(23, 19);
  for (int k = 0; k < 23 * 19; ++k) src.set(k % 23, k / 23, uint8_t(k / 23));
  // Without a bend the warp is affine and rounds halves up. The bend of 2^-20 shifts column 4 by
  // less than 0.0004, but brings in the rounding to even.
  for (double bend : {0.0, 0x1p-20}) {
    const Warp w = {Kind::backward,   {}, {{{bend, 1, 0, 0}, {0, 0, 0.1, 0}}}, {}, {}, {23, 19}, {0, 0, 23, 19},
                    {0, 0, 5, height}};
    const TestImage<uint8_t> dst(5, height);
    grey.run(w, src, dst, nearest);
    double row = 0;
    // The sum grows as the warp's own rows should, so row 55 comes to just under 5.5 and takes
    // source row 5 under both roundings, where a product would give 6.
    for (int y = 0; y < height; ++y, row += 0.1)
      ASSERT_EQ(dst.get(4, y), bend == 0 ? int(row + 0.5) : std::lrint(row)) << bend << ", row " << y;
  }
}

// --- Smooth edges.

// A source of 100s drawn on 200s.
template <class T>
std::vector<T> drawnFlat(const Functions<T>& f, const Warp& w, int interpolation) {
  // Both pictures are flat, so in the result 100 means covered, 200 means untouched, and a value
  // between them shows the share of a smoothed pixel.
  TestImage<T> src(w.srcSize.width, w.srcSize.height, f.channels), dst(40, 32, f.channels);
  for (int y = 0; y < 32; ++y) {
    for (int k = 0; k < 40 * f.channels; ++k) dst.set(k, y, 200);
    for (int k = 0; y < src.height && k < src.width * f.channels; ++k) src.set(k, y, 100);
  }
  f.run(w, src, dst, interpolation);
  return {dst.data(), dst.data() + 40 * 32 * f.channels};
}

TEST(WarpBilinear, RoundingTakesNoRowOrColumnOffAPicture) {
  // Source column 0 belongs to column 3, but 0.3 - 3 * 0.1 is a little less than 0.
  const Coefficients mirrored = {{{1e-300, -0.1, 0, 0.3}, {0, 0, 1, 0}}};
  const Quad beside = {{{-1e-16, 0}, {22, 0}, {22, 18 + 1e-14}, {-1e-16, 18 + 1e-14}}};
  // Its sides lie a hair inside columns 3 and 12, and the left side of `beside` lies a hair
  // outside column 0. Columns 3 to 12 and rows 2 to 9 still have to be drawn, which makes 10 * 8 =
  // 80 pixels.
  const Quad plain = {{{3 + 1e-15, 2}, {12 - 1e-14, 2}, {12 - 1e-14, 9}, {3 + 1e-15, 9}}};
  const kuviRect source = {0, 0, 23, 19};
  const struct {
    Warp warp;
    int pixels;
  } cases[] = {{{Kind::backward, {}, mirrored, {}, {}, {23, 19}, source, {0, 0, 4, 19}}, 4 * 19},
               {{Kind::backward, {}, mirrored, {}, {}, {23, 19}, source, {0, 0, 20, 19}}, 4 * 19},
               {{Kind::quad, {}, {}, beside, plain, {23, 19}, source, {0, 0, 20, 19}}, 10 * 8}};
  for (const auto& c : cases)
    for (int code : {nearest, linearCode, lagrangeCubic}) {
      const auto drawn = drawnFlat(grey, c.warp, code);
      EXPECT_EQ(std::count(drawn.begin(), drawn.end(), 100), c.pixels) << "case " << &c - cases << ", code " << code;
    }
}

TEST(WarpBilinear, SmoothsThePixelsJustOutsideSlantedEdges) {
  // Rows 4 to 12 of a parallelogram whose sides pass x = 5 + y / 4 and x = 15 + y / 4, by all three ways.
  const Coefficients shear = {{{0, 1, 0.25, 5}, {0, 0, 1, 0}}}, bent = {{{1e-300, 1, 0.25, 5}, {0, 0, 1, 0}}};
  const kuviRect source = {0, 4, 11, 9}, roi = {0, 0, 18, 32};
  const Warp shears[] = {
      {Kind::forward, {}, shear, {}, {}, {23, 19}, source, roi},
      {Kind::forward, {}, bent, {}, {}, {23, 19}, source, roi},
      {Kind::quad, {}, {}, innerQuad, {{{6, 4}, {8, 12}, {18, 12}, {16, 4}}}, {23, 19}, {0, 0, 23, 19}, roi}};
  for (const Warp& w : shears) {
    SCOPED_TRACE(testing::Message() << "warp " << &w - shears);
    const auto bytes = drawnFlat(FUNCTIONS(uint8_t, 8u, 3), w, nearest | smooth);
    const auto floats = drawnFlat(greyFloats, w, nearest | smooth);
    for (int i = 0; i < 40 * 32; ++i) {
      const int x = i % 40, y = i / 40;
      // How far the pixel lies beyond the nearer side, along the row and at most 1. In row 5 the
      // left side is at 6.25: column 6 is 0.25 outside and becomes 125, column 5 is more than a
      // pixel outside and stays 200.
      const double outside = std::clamp(std::max(5 + y / 4.0 - x, x - 15 - y / 4.0), 0.0, 1.0);
      // The upper and lower edges stay hard: rows 3 and 13 keep their 200, though they lie right
      // beside the parallelogram.
      const double want = y < 4 || y > 12 || x >= roi.width ? 200 : 100 + 100 * outside;
      ASSERT_EQ(floats[i], want) << x << ", " << y;
      ASSERT_EQ(bytes[3 * i + 2], want) << x << ", " << y;
    }
  }
}

TEST(WarpBilinear, LeavesRectanglesAndCutPicturesHard) {
  // A quarter turn with corners 1e-13 off still counts as a rectangle, and so has no slanted edge
  // to smooth.
  const Quad turned = {{{30.5, 5.5}, {30.5 + 1e-13, 25.5}, {5.5, 25.5}, {5.5, 5.5 + 1e-13}}};
  const Coefficients quarterTurn = {{{0, 1e-15, -1, 30.5}, {0, 1, 1e-15, 5.5}}};
  // In all four the smooth flag must change nothing. The outer quad's picture is cut by the source
  // region, and the others are rectangles on the destination.
  for (const Warp& w : {Warp{Kind::quad, {}, {}, innerQuad, upright}, Warp{Kind::quad, {}, {}, innerQuad, turned},
                        Warp{Kind::quad, {}, {}, outerQuad, kite}, Warp{Kind::forward, {}, quarterTurn}})
    EXPECT_EQ(drawnFlat(grey, w, linearCode | smooth), drawnFlat(grey, w, linearCode));
}

TEST(WarpBilinear, AffineWarpMasksUnderflowAndLeavesNoTrace) {
  TestImage<float> src(23, 19);
  // Just above the smallest normal float, about 1.18e-38, so that multiplying by a small weight
  // underflows.
  for (int k = 0; k < 23 * 19; ++k) src.set(k % 23, k / 23, 1.2e-38f);
  const TestImage<float> dst(40, 32);
  // Clears the exception flags (0x3F) and the underflow mask (0x800) of MXCSR. From here on an
  // underflow in the warp traps unless the warp masks it.
  const unsigned before = _mm_getcsr(), unmasked = before & ~0x83Fu;
  _mm_setcsr(unmasked);
  greyFloats.run(warps[0], src, dst, linearCode);
  const unsigned after = _mm_getcsr();
  _mm_setcsr(before);
  // 0x2F covers the sticky flags except underflow's 0x10. So the underflow flag must still be
  // clear and its mask back as it was, whereas flags such as inexact may have been set.
  EXPECT_EQ(after & ~0x2Fu, unmasked);
}

// --- Sizes and statuses.

constexpr Coefficients identity = {{{0, 1, 0, 0}, {0, 0, 1, 0}}}, slightlyBent = {{{1e-4, 1, 0, 0}, {0, 0, 1, 0}}};

TEST(WarpBilinear, ReportsBufferSizes) {
  const kuviSize size = {200, 200};
  const kuviRect tenRows = {0, 10, 100, 10}, roi = {0, 0, 100, 100}, endless = {0, 0, INT32_MAX, 100};
  const Quad slanted = {{{1, 0}, {50, 0}, {55, 9}, {0, 9}}},
             rectangle = {{{10.3, 20.5}, {40.7, 20.5}, {40.7, 50}, {10.3, 50}}};
  const struct {
    Warp warp;
    int interpolation, bytes;
  } cases[] = {{{Kind::forward, {}, identity, {}, {}, size, tenRows, roi}, kuvInterpCubic, 1024},
               {{Kind::forward, {}, slightlyBent, {}, {}, size, {0, 10, 100, 11}, roi}, nearest, 1056},
               {{Kind::backward, {}, identity, {}, {}, size, tenRows, roi}, linearCode, 160},
               {{Kind::backward, {}, identity, {}, {}, size, tenRows, roi}, lagrangeCubic | smooth, 1024},
               {{Kind::backward, {}, {{{1, 0, 0, 0}, {}}}, {}, {}, size, tenRows, roi}, nearest, 928},
               {{Kind::quad, {}, {}, kite, slanted, size, roi, roi}, nearest, 1168},
               {{Kind::quad, {}, {}, kite, rectangle, size, roi, roi}, nearest, 320},
               {{Kind::forward, {}, identity, {}, {}, size, tenRows, endless}, nearest, -1},
               {{Kind::backward, {}, slightlyBent, {}, {}, size, tenRows, endless}, nearest, -1},
               {{Kind::quad, {}, {}, kite, slanted, size, roi, endless}, nearest, -1}};
  for (const auto& c : cases) {
    int32_t bytes = -1;
    // A size of -1 in the table means two things: the query must answer kuvStatusSizeTooLarge, and
    // it must leave the result as it was.
    EXPECT_EQ(c.warp.bufferSize(c.interpolation, &bytes), c.bytes < 0 ? kuvStatusSizeTooLarge : kuvStatusOk);
    EXPECT_EQ(bytes, c.bytes) << &c - cases;
  }
}

TEST(WarpBilinear, ReportsTheFirstBadArgument) {
  struct Call : Warp {
    bool src = true, dst = true, buffer = true;
    int srcStep = 23, dstStep = 40, interpolation = linearCode;
  };
  // The sides of `crossed` intersect. `between` runs from 10.2 to 10.8 and so contains no whole
  // column, which earns a warning instead of an error.
  static constexpr Quad crossed = {{{0, 0}, {9, 9}, {9, 0}, {0, 9}}},
                        between = {{{10.2, 5}, {10.8, 5}, {10.8, 9}, {10.2, 9}}};
  // A backward query looks for the source region first, and at no coefficients but affine ones.
  enum class Query { always, forwardOrAffine, forward };
  // For each of: forward affine, forward, backward affine, backward, quadrangle.
  const struct {
    // Several spoilers add a second fault that comes later in the order: a null destination beside
    // an empty source has to report the pointer, -8.
    void (*spoil)(Call&);
    kuvStatus status[5];
    Query agrees = Query::always;
  } cases[] = {
      // clang-format off
      {[](Call& c) { c.src = false, c.srcStep = 0; }, {-16, -8, -8, -8, -8}},
      {[](Call& c) { c.dst = false, c.srcSize.width = 0; }, {-8, -8, -8, -8, -8}},
      {[](Call& c) { c.buffer = false; }, {-8, -8, -8, -8, -8}},
      {[](Call& c) { c.dstStep = 0, c.srcSize.height = 0; }, {-16, -6, -6, -6, -6}},
      {[](Call& c) { c.dstStep = -1, c.interpolation = 3; }, {-16, -16, -16, -16, -16}},
      {[](Call& c) { c.srcRoi.x = -1, c.interpolation = 3; }, {-6, -6, -6, -6, -6}},
      {[](Call& c) { c.dstRoi.height = 0; }, {-6, -6, -6, -6, -6}},
      {[](Call& c) { c.interpolation = 16, c.srcQuad = crossed, c.coeffs.c[0][1] = 0; }, {-23, -23, -23, -23, -23}},
      {[](Call& c) { c.interpolation = 6 | smooth, c.srcRoi.y = 19; }, {29, -23, -23, -23, -23}},
      {[](Call& c) { c.coeffs.c[0][1] = 0, c.dstQuad = crossed, c.srcRoi.x = 23; },
       {-56, 29, -56, -56, -58}, Query::forward},
      {[](Call& c) { c.srcRoi.x = 23; }, {29, 29, 29, 29, 29}},
      {[](Call& c) { c.srcRoi.x = 22; }, {-57, -57, -56, 0, 30}},
      {[](Call& c) { c.dstRoi.height = 1; }, {0, 0, 0, -56, 0}, Query::forwardOrAffine},
      {[](Call& c) { c.coeffs.c[1][3] = NAN, c.srcQuad.p[2][0] = NAN; },
       {-56, -56, -56, -56, -58}, Query::forwardOrAffine},
      {[](Call& c) { c.coeffs.c[0][2] = INFINITY, c.dstQuad.p[1][0] = INFINITY; },
       {-56, -56, -56, -56, -58}, Query::forwardOrAffine},
      {[](Call& c) { c.coeffs.c[0][0] *= -1000, c.srcQuad = crossed; }, {0, -56, 0, -56, -58}, Query::forwardOrAffine},
      {[](Call& c) { c.coeffs.c[0][3] = 100, c.dstQuad = between; }, {30, 30, 30, 30, 30}, Query::forwardOrAffine},
      {[](Call& c) { c.dstRoi = {36, 28, 4, 4}; }, {30, 30, 30, 30, 30}, Query::forwardOrAffine},
      // clang-format on
  };
  const Warp valid[] = {{Kind::forward, {}, identity},
                        {Kind::forward, {}, slightlyBent},
                        {Kind::backward, {}, identity},
                        {Kind::backward, {}, slightlyBent},
                        {Kind::quad, {}, {}, innerQuad, kite}};
  const TestImage<uint8_t> src(23, 19);
  for (const auto& test : cases) {
    for (int k = 0; k < 5; ++k) {
      SCOPED_TRACE(testing::Message() << "case " << &test - cases << ", warp " << k);
      Call c = {valid[k]};
      test.spoil(c);
      const TestImage<uint8_t> dst(40, 32);
      const GuardedBlock buffer(2000);
      EXPECT_EQ(grey.call(c, c.src ? src.data() : nullptr, c.srcStep, c.dst ? dst.data() : nullptr, c.dstStep,
                          c.interpolation, c.buffer ? buffer.data() : nullptr),
                test.status[k]);
      // A refused call, and one that ends in a warning, may touch neither the picture nor the
      // buffer.
      EXPECT_TRUE(test.status[k] == 0 || (dst.unchanged() && buffer.untouched()));
      if (!c.src || !c.dst || !c.buffer || c.dstStep < 1) continue;
      // The general backward warp is compared where `agrees` is `always`, the affine backward one
      // except where it is `forward`; the other three are compared whatever it says.
      if ((k == 3 && test.agrees != Query::always) || (k == 2 && test.agrees == Query::forward)) continue;
      int32_t bytes = -1;
      EXPECT_EQ(c.bufferSize(c.interpolation, &bytes), test.status[k]);
      EXPECT_EQ(bytes == -1, test.status[k] != 0);
    }
  }

  int32_t bytes;
  uint8_t any[4];
  const kuviRect r = {0, 0, 2, 2};
  EXPECT_EQ(kuviWarpBilinearGetBufferSize({2, 2}, r, r, 2, identity.c, 3, &bytes), kuvStatusBadDirection);
  // The source is empty in these calls too, but a null pointer is reported first. `any` can stay
  // uninitialized, as no call should get as far as reading it.
  EXPECT_EQ(kuviWarpBilinearGetBufferSize({0, 2}, r, r, 0, identity.c, 1, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(kuviWarpBilinearGetBufferSize({0, 2}, r, r, 0, nullptr, 1, &bytes), kuvStatusNullPointer);
  EXPECT_EQ(kuviWarpBilinearQuadGetBufferSize({0, 2}, r, kite.p, r, nullptr, 1, &bytes), kuvStatusNullPointer);
  EXPECT_EQ(grey.forward(any, {0, 2}, 0, r, any, 2, r, nullptr, 1, any), kuvStatusNullPointer);
  EXPECT_EQ(grey.backward(any, {0, 2}, 0, r, any, 2, r, nullptr, 1, any), kuvStatusNullPointer);
  EXPECT_EQ(grey.quad(any, {0, 2}, 0, r, nullptr, any, 2, r, kite.p, 1, any), kuvStatusNullPointer);
}

}  // namespace
