// The warps, pixel by pixel and channel by channel. Zones come from inequalities along each row, not from polygons, so
// a map whose points fall on a bound must be exact in doubles. Maps go backwards, with a positive denominator.
#pragma once

#include <algorithm>
#include <cmath>

#include "warp/warps.h"

// Rounded to the nearest, halves to even, and saturated.
template <class T>
T asElement(double v) {
  using Limits = std::numeric_limits<T>;
  return static_cast<T>(Limits::is_integer ? std::clamp<double>(std::nearbyint(v), Limits::min(), Limits::max()) : v);
}

// The constructor does all the work: drawRows picks the columns of each row, sample turns a point
// into taps and weights, and tap reads memory or the border. Formulas that agree on paper are kept
// apart because they round differently. The source is held by reference and must outlive the
// object.
template <class T>
class PlainWarp {
 public:
  using Real = std::conditional_t<std::is_same_v<T, double>, double, float>;

  // Draws a tile; pixels that stay as they are have no value.
  PlainWarp(const Settings& settings, const BorderedImage<T>& source, kuviRect drawn)
      : s(settings), src(source), tile(drawn), values(tile.width * tile.height * s.channels) {
    // Must come before the fill and drawRows, which both read kind. With a region, points outside
    // it aren't extended; a cubic warp keeps a kind other than replicate for taps that leave the
    // window.
    if (s.hasRegion() && (!cubic || kind == kuvBorderReplicate)) kind = kuvBorderTransparent;
    if (kind == kuvBorderConstant && !s.hasRegion())
      for (size_t k = 0; k < values.size(); ++k) values[k] = asElement<T>(s.value[k % s.channels]);
    drawRows();
  }

  bool sampledAny = false;

  // Element k of row y of the tile.
  std::optional<T> at(int k, int y) const { return values[y * tile.width * s.channels + k]; }
  ::testing::AssertionResult isIn(const TestImage<T>& dst) const {
    return dst.holds([&](int k, int y) { return at(k, y).value_or(dst.old(k, y)); });
  }

 private:
  struct Area {
    double x0, y0, x1, y1;
  };
  // Both ends belong to it. {1, 0} stands for none, whereas 3.2 to 3.8 exists although it holds no
  // whole x.
  struct Interval {
    double left, right;
    bool exists() const { return left <= right; }
    bool holds(int x) const { return x >= left && x <= right; }
  };

  const Settings s;
  const BorderedImage<T>& src;
  const kuviRect tile;
  std::vector<std::optional<T>> values;
  // The low four bits of border are the kind, the high four the sides in memory: 0x31 has kind 1
  // and two sides.
  const bool cubic = s.interpolation == kuvInterpCubic, allSides = (s.border & 0xF0) == 0xF0;
  int kind = s.border & 0x0F;

  bool extends() const { return !allSides && (kind == kuvBorderReplicate || kind == kuvBorderConstant); }

  Area window() const {
    const auto more = [&](int side) { return cubic && (s.border & side) ? 1.0 : 0.0; };
    // When the border extends the source, left and top stay at 0 whatever their bits say, while
    // right and bottom follow theirs: a cubic warp of 23 columns with the right side in memory
    // ends at 23, not 22.
    return {extends() ? 0 : -more(kuvBorderInMemLeft), extends() ? 0 : -more(kuvBorderInMemTop),
            s.src.width - 1 + more(kuvBorderInMemRight), s.src.height - 1 + more(kuvBorderInMemBottom)};
  }

  Area sourceArea(double wider) const {
    const kuviRect r = s.hasRegion() ? s.region : kuviRect{0, 0, s.src.width, s.src.height};
    return {r.x - wider, r.y - wider, r.x + r.width - 1 + wider, r.y + r.height - 1 + wider};
  }

  // The part of a destination row, or of a column, whose points lie in an area of the source.
  Interval within(Area a, int line, bool isColumn = false) const {
    Interval part{0, (isColumn ? s.dst.height : s.dst.width) - 1.0};
    if (a.x0 >= a.x1 || a.y0 >= a.y1) return {1, 0};
    const auto keep = [&](int row, double bound, double sign) {
      const auto term = [&](int k) { return sign * (s.map.c[row][k] - bound * s.map.c[2][k]); };
      // As the denominator is positive, a bound can be multiplied out to slope * position + atZero
      // >= 0. For y = 0.5 x - 2.5 and source rows 0 to 13, the lower bound gives left = 2.5 / 0.5
      // = 5 and the upper, with its sign turned, right = 15.5 / 0.5 = 31. Without a slope the line
      // is in or out as a whole.
      const double slope = term(isColumn), atZero = term(!isColumn) * line + term(2);
      if (slope > 0) part.left = std::max(part.left, -atZero / slope);
      else if (slope < 0) part.right = std::min(part.right, -atZero / slope);
      else if (atZero < 0) part = {1, 0};
    };
    keep(0, a.x0, 1), keep(0, a.x1, -1), keep(1, a.y0, 1), keep(1, a.y1, -1);
    return part;
  }

  Area innerArea() const {
    const Area a = sourceArea(0), w = window();
    if (!cubic) return a;
    return {std::max(a.x0, w.x0 + 1), std::max(a.y0, w.y0 + 1), std::min(a.x1, w.x1 - 1), std::min(a.y1, w.y1 - 1)};
  }

  Interval inner(int y) const { return within(innerArea(), y); }

  Interval sampled(int y) const {
    if (!extends() || s.hasRegion()) return within(sourceArea(0), y);
    if (kind == kuvBorderReplicate) return {0, s.dst.width - 1.0};
    // A constant border blends with the source up to 2 pixels away in a cubic warp and 1 in a
    // linear one; farther out, pixels keep the constant from the constructor.
    return within(sourceArea(cubic ? 2 : s.interpolation == kuvInterpLinear ? 1 : 0.5), y);
  }

  // A zone that lies between two columns counts as having no rows.
  bool innerZoneMeetsAColumn() const {
    // inner(y).exists() is also true for a stretch from 3.4 to 3.6. Asking column by column tells
    // whether a whole column crosses the zone; it covers the full destination, so tiles agree on
    // the answer.
    for (int x = 0; x < s.dst.width; ++x)
      if (within(innerArea(), x, true).exists()) return true;
    return false;
  }

  void drawRows() {
    const auto& c = s.map.c;
    const int end = tile.y + tile.height;
    int first = tile.y, lastInner = -1;
    while (first < end && !sampled(first).exists()) ++first;
    if (innerZoneMeetsAColumn())
      for (int y = tile.y; y < end; ++y) lastInner = inner(y).exists() ? y : lastInner;

    const bool afresh = std::is_same_v<T, double> && s.interpolation != kuvInterpNearest;
    double row[3] = {}, sum[3];
    for (int y = first; y < end; ++y) {
      const Interval run = sampled(y), direct = inner(y);
      int x = tile.x;
      while (x < tile.x + tile.width && !run.holds(x)) ++x;
      for (int k = 0; k < 3; ++k) {
        // Added and multiplied starts differ in their last bits: ten times 0.1 adds up to
        // 0.9999999999999999. The sums begin at the tile's first sampled row and step on through
        // later rows even if those draw nothing.
        row[k] = y == first || afresh ? c[k][1] * y + c[k][2] : row[k] + c[k][1];
        sum[k] = c[k][0] * x + row[k];
      }
      for (; x < tile.x + tile.width && run.holds(x); ++x) {
        const double r = 1 / sum[2];
        for (int ch = 0; ch < s.channels; ++ch)
          values[((y - tile.y) * tile.width + x - tile.x) * s.channels + ch] = sample(sum[0] * r, sum[1] * r, ch,
                                                                                      direct.holds(x), y > lastInner);
        for (int k = 0; k < 3; ++k) sum[k] += c[k][0];
        sampledAny = true;
      }
    }
  }

  T tap(double x, double y, int channel) const {
    const Area w = window();
    const double column = std::clamp(x, w.x0, w.x1), row = std::clamp(y, w.y0, w.y1);
    // The clamp alone makes a replicated border. Beside a constant one, a tap that it moved takes
    // the border value. Nearest is exempt: 22.5 rounds to 23 but still counts as the last of 23
    // columns.
    if (kind == kuvBorderConstant && s.interpolation != kuvInterpNearest && (column != x || row != y))
      return asElement<T>(s.value[channel]);
    return src.memory.old((int(column) + src.margins.left) * s.channels + channel, int(row) + src.margins.top);
  }

  T sample(double x, double y, int channel, bool direct, bool belowInner) const {
    if (s.interpolation == kuvInterpNearest) {
      const auto nearest = [&](double v) {
        return s.perspective ? std::floor(v) + (v - std::floor(v) >= 0.5) : std::trunc(v + 0.5);
      };
      return tap(nearest(x), nearest(y), channel);
    }
    const Area w = window();
    // A direct point on the far bound would tap past the window, so its cell moves back: with
    // columns 0 to 22, a linear point at 22 uses 21 and 22 with a fraction of 1.
    const double i = direct ? std::clamp(std::floor(x), w.x0 + cubic, w.x1 - 1 - cubic) : std::floor(x);
    const double j = direct ? std::clamp(std::floor(y), w.y0 + cubic, w.y1 - 1 - cubic) : std::floor(y);
    const auto at = [&](int right, int down) { return Real(tap(i + right, j + down, channel)); };
    const Real fx = Real(x - i), fy = Real(y - j);
    return asElement<T>(cubic ? cubicValue(at, fx, fy, channel, direct, belowInner) : linearValue(at, fx, fy, direct));
  }

  template <class At>
  Real linearValue(At at, Real fx, Real fy, bool direct) const {
    // a, b and c are the same difference between the lower and the upper row, added in different
    // orders. In floats, top = left = 1e8 and rise = 1 give a = 1 but b = c = 0.
    const Real top = at(0, 0) + (at(1, 0) - at(0, 0)) * fx, left = at(0, 1), rise = (at(1, 1) - left) * fx;
    const Real a = (left - top) + rise, b = (rise - top) + left, c = (left + rise) - top;
    if (s.perspective) return top + fy * c;
    if (s.channels == 1) return top + fy * a;
    if (direct || kind != kuvBorderConstant) return top + fy * b;
    const bool takesA = s.type == kuvDataType64f ||
                        (s.channels == 3 && (s.type == kuvDataType16u || s.type == kuvDataType32f));
    return top + fy * (takesA ? a : c);
  }

  // Weights of the taps at -1, 0, 1 and 2. With b = 0 and c = 0.5, t = 0.5 gives -0.0625, 0.5625,
  // 0.5625 and -0.0625.
  std::array<Real, 4> weights(Real t) const {
    constexpr bool single = std::is_same_v<Real, float>;
    const double b = s.b, c = s.c;
    const auto k1 = Real(0.5 * b + c), k2 = Real(b - 3 + b + c), k3 = Real(2.5 * b - 3 + c + c),
               k4 = Real(c + (0.5 * b + c));
    const auto k5 = Real(-1.5 * b + 2 - c), k6 = Real(b * (-1.0 / 6) - c), k7 = Real(b * (-1.0 / 3) + 1),
               k8 = Real(b * (1.0 / 6));
    // Each power counts as 0 once it falls to about 1e-16, or 1e-32 in double: 4.6416e-6 cubed is
    // 1e-16. The negated test turns a NaN into 0 too.
    if (!(std::abs(t) > Real(single ? 1e-16 : 1e-32))) t = 0;
    const Real t2 = std::abs(t) > Real(single ? 1e-8 : 1e-16) ? t * t : 0;
    const Real t3 = std::abs(t) > Real(single ? 4.6416e-6 : 2.1544e-11) ? t * t * t : 0;
    return {k8 - t * k1 + k4 * t2 + k6 * t3, k2 * t2 + k7 + k5 * t3, t * k1 + k8 - k3 * t2 - k5 * t3,
            -(k6 * t3) - Real(c) * t2};
  }

  template <class At>
  Real cubicValue(At at, Real fx, Real fy, int channel, bool direct, bool belowInner) const {
    // The digits number the taps in the order they are added. Each tap keeps its own weight, so
    // the order changes nothing but the rounding.
    constexpr const char *plain = "0123", *middle = "1203", *last = "3012";
    const char *top = plain, *along = plain, *down = plain;
    if (!s.perspective && direct) {
      down = s.channels == 1 ? middle : last;
      if (extends() && channel > 0 && std::is_floating_point_v<T>) top = middle;
    } else if (!s.perspective && kind != kuvBorderConstant) {
      top = along = middle;
      if (s.channels == 1) down = middle;
      if (extends() && belowInner && s.channels == 4 && s.type == kuvDataType32f) down = last;
    }
    const auto sum = [](const char* order, const std::array<Real, 4>& w, auto value) {
      const auto term = [&](int n) { return value(order[n] - '0') * w[order[n] - '0']; };
      return term(0) + term(1) + term(2) + term(3);
    };
    const std::array<Real, 4> wx = weights(fx), wy = weights(fy);
    return sum(down, wy, [&](int m) { return sum(m == 0 ? top : along, wx, [&](int k) { return at(k - 1, m - 1); }); });
  }
};

// What a call answers for a tile inside the destination that goes through the samplers.
inline kuvStatus plainStatus(const Settings& s, bool sampledAny) {
  const int kind = s.border & 0x0F;
  const bool allSides = (s.border & 0xF0) == 0xF0, cubic = s.interpolation == kuvInterpCubic;
  bool tells = allSides || kind == kuvBorderTransparent;
  // An empty tile isn't reported on all paths: with a transparent border, an affine nearest warp
  // answers Ok where the perspective one answers QuadEmpty.
  if (s.perspective) tells = cubic ? allSides : tells || s.hasRegion();
  else if (!cubic) tells &= s.interpolation == kuvInterpLinear && s.type != kuvDataType8u && s.type != kuvDataType64f;
  return tells && !sampledAny ? kuvStatusQuadEmpty : kuvStatusOk;
}

// The library draws each tile as the plain warp does, bit for bit.
template <class T>
void expectPlain(const Settings& s, std::initializer_list<kuviRect> tiles) {
  const Warp warp(s);
  ASSERT_EQ(warp.initStatus, 0) << s;
  const BorderedImage<T> src = sourceFor<T>(s);
  const T* first = s.hasRegion() ? src.memory.at(src.margins.left + s.region.x, src.margins.top + s.region.y)
                                 : src.data();
  for (kuviRect tile : tiles) {
    const TestImage<T> dst(tile.width, tile.height, s.channels, 3 * sizeof(T), 9);
    // The constructor has already drawn, so sampledAny is ready for the next line; isIn has to
    // wait for the library's draw.
    const PlainWarp<T> plain(s, src, tile);
    ASSERT_EQ(warp.draw({first, src.step(), dst.data(), dst.step()}, tile), plainStatus(s, plain.sampledAny)) << s;
    ASSERT_TRUE(plain.isIn(dst)) << s << ", tile at " << tile.x << ", " << tile.y;
  }
}
