// The linear resize of volumes: one walk, in fixed point for 8u and in floats for the other types.
#include "interpolation/ring.h"
#include "interpolation/weights.h"
#include "volume/resize.h"

namespace kuvi::volume {
namespace {

// An arithmetic has six ways to blend a and b under the weight of b: in the frame or inside, for a value that is kept
// for the next pass or for a result; and the two of the pass along z.

// Values have six fraction bits and weights fourteen. The frame rounds to whole numbers after every blend.
struct FixedPoint {
  using Value = int16_t;
  static constexpr bool frameDiffersAlongZ = false;

  // Doubled, since the processor's products drop 15 or 16 bits; and negative, since 32768 is no int16_t.
  static int16_t weightOf(double fraction) { return static_cast<int16_t>(-2 * toFixedPoint(fraction)); }

  static i16x8 voxel(const uint8_t* row, ptrdiff_t column) { return i16x8{static_cast<int16_t>(row[column] * 64)}; }
  static std::array<i16x8, 2> neighbours(const uint8_t* row, const int32_t* columns) {
    const auto at = [&](int k) { return load<uint16_t>(row + columns[k]); };
    const u16x8 pairs = {at(0), at(1), at(2), at(3), at(4), at(5), at(6), at(7)};
    return {as<i16x8>((pairs & 0xFF) << 6), as<i16x8>(pairs >> 8 << 6)};
  }

  // (a (16384 - w) + b w + 2^13) >> 14
  static i16x8 keptInside(i16x8 a, i16x8 b, i16x8 w) { return a + multiplyRounded(a - b, w); }
  // (a (16384 - w) + b w + 2^19) >> 20: cut to six fraction bits first, which changes nothing, then rounded.
  static i16x8 finalInside(i16x8 a, i16x8 b, i16x8 w) {
    return multiplyRounded(a + multiplyHigh((a - b) * 2, w), splat<i16x8>(512));
  }
  static i16x8 keptInFrame(i16x8 a, i16x8 b, i16x8 w) { return finalInside(a, b, w) * 64; }
  static constexpr auto finalInFrame = finalInside, alongZInside = finalInside, alongZInFrame = finalInside;
};

template <class T>
struct Floats {
  using Value = float;
  static constexpr bool frameDiffersAlongZ = std::is_integral_v<T>;

  static float weightOf(double fraction) { return static_cast<float>(fraction); }

  static constexpr auto voxel = voxelAsFloat<T>;
  static std::array<f32x4, 2> neighbours(const uint8_t* row, const int32_t* columns) {
    const auto at = [&](int k) { return row + columns[k] * sizeof(T); };
    return TapsOfFourPixels<T>{{at(0), at(1), at(2), at(3)}, 0}.template row<2>(0);
  }

  static constexpr auto keptInside = byDifference<f32x4>, keptInFrame = byShares<f32x4>;
  static auto finalInside(f32x4 a, f32x4 b, f32x4 w) { return resultInside<T>(byDifference(a, b, w)); }
  static auto finalInFrame(f32x4 a, f32x4 b, f32x4 w) { return resultInFrame<T>(byDifference(a, b, w)); }
  static auto alongZInside(f32x4 a, f32x4 b, f32x4 w) { return resultInside<T>(byShares(a, b, w)); }
  static auto alongZInFrame(f32x4 a, f32x4 b, f32x4 w) { return resultInFrame<T>(byShares(a, b, w)); }
};

template <class T, class Arithmetic>
class LinearResize {
  using Value = typename Arithmetic::Value;

 public:
  explicit LinearResize(const Resize& resize)
      : call(resize),
        carver(call.buffer),
        x(tabulate<2>(call.x, carver, Arithmetic::weightOf)),
        y(tabulate<2>(call.y, carver, Arithmetic::weightOf)),
        z(tabulate<2>(call.z, carver, Arithmetic::weightOf)),
        lineStep(roundedUp(x.count * sizeof(Value), 16)),
        lineMemory(carver.bytes(2 * lineStep, 16)) {}

  void run() {
    LineRing planes(carver.bytes(2 * y.count * lineStep, 16), 2, y.count * lineStep);
    for (ptrdiff_t k = 0; k < z.count; ++k) {
      const ptrdiff_t front = z.tap(k, 0);
      if (z.inner.holds(k)) {
        planes.hold(front, front + 1, [&](ptrdiff_t number, uint8_t* kept) {
          resamplePlane<Arithmetic::keptInFrame, Arithmetic::keptInside>(number, Target<Value>(kept, lineStep));
        });
        alongZ({planes.line(front), lineStep}, {planes.line(front + 1), lineStep}, k);
      } else if (k == 0 || k == z.inner.end) {
        // Beyond the centres of the first and the last source plane; a kept plane would be rounded once too often.
        resamplePlane<Arithmetic::finalInFrame, Arithmetic::finalInside>(front, call.targetPlane<T>(k));
      } else {
        call.repeatPlane<T>(k);
      }
    }
  }

 private:
  // --- Formulas.

  template <auto blend>
  auto across(const uint8_t* row) const {
    return [row, x = x]<class Lanes>(ptrdiff_t i, Lanes lanes) {
      const Vec<Value> weight = lanesAt<Value>(x.weight, i, lanes);
      if constexpr (std::is_same_v<Lanes, OneLane>) {
        return blend(Arithmetic::voxel(row, x.tap(i, 0)), Arithmetic::voxel(row, x.tap(i, 1)), weight);
      } else {
        const auto taps = Arithmetic::neighbours(row, x.index + i);
        return blend(taps[0], taps[1], weight);
      }
    };
  }

  template <auto blend>
  static auto between(const uint8_t* a, const uint8_t* b, Value weight) {
    return [a, b, w = splat<Vec<Value>>(weight)](ptrdiff_t i, auto lanes) {
      return blend(lanesAt<Value>(a, i, lanes), lanesAt<Value>(b, i, lanes), w);
    };
  }

  // --- Passes.

  // The frame's rows blend only along x, and its columns only along y.
  template <auto inFrame, auto inside, class Out>
  [[gnu::flatten, gnu::noinline]] void resamplePlane(ptrdiff_t number, Target<Out> out) const {
    const Source<T> src = call.sourcePlane<T>(number);
    LineRing lines(lineMemory, 2, lineStep);
    for (ptrdiff_t j = 0; j < y.count; ++j) {
      const ptrdiff_t top = y.tap(j, 0);
      if (y.inner.holds(j)) {
        lines.hold(top, top + 1, [&](ptrdiff_t row, uint8_t* line) { resampleRow(src.row(row), line); });
        const uint8_t *const a = lines.line(top), *const b = lines.line(top + 1);
        writeInnerRow<Out>(out.row(j), x, between<inFrame>(a, b, y.weight[j]), between<inside>(a, b, y.weight[j]));
      } else if (j == 0 || j == y.inner.end) {
        writeInnerRow<Out>(out.row(j), x, across<inFrame>(src.row(top)), across<inFrame>(src.row(top)));
      } else {
        call.repeatRow(out, j);
      }
    }
  }

  void resampleRow(const uint8_t* row, uint8_t* line) const {
    const auto atEdge = [&](ptrdiff_t i, OneLane) { return Arithmetic::voxel(row, x.tap(i, 0)); };
    writeInnerRow<Value>(line, x, atEdge, across<Arithmetic::keptInside>(row));
  }

  [[gnu::flatten, gnu::noinline]] void alongZ(Source<Value> front, Source<Value> back, ptrdiff_t k) const {
    const Target<T> out = call.targetPlane<T>(k);
    const Value weight = z.weight[k];
    for (ptrdiff_t j = 0; j < y.count; ++j) {
      const auto inFrame = between<Arithmetic::alongZInFrame>(front.row(j), back.row(j), weight);
      const auto inside = between<Arithmetic::alongZInside>(front.row(j), back.row(j), weight);
      if (Arithmetic::frameDiffersAlongZ && y.inner.holds(j)) writeInnerRow<T>(out.row(j), x, inFrame, inside);
      else writeColumns<T>(out.row(j), x.all(), inFrame);
    }
  }

  const Resize& call;
  Carver carver;
  const Axis<Value> x, y, z;
  const ptrdiff_t lineStep;  // of the two lines, and of the rows of kept planes
  uint8_t* const lineMemory;
};

}  // namespace

template <class T>
void resizeLinear(const Resize& call) {
  LinearResize<T, std::conditional_t<sizeof(T) == 1, FixedPoint, Floats<T>>>(call).run();
}

template void resizeLinear<uint8_t>(const Resize&);
template void resizeLinear<uint16_t>(const Resize&);
template void resizeLinear<int16_t>(const Resize&);
template void resizeLinear<float>(const Resize&);

}  // namespace kuvi::volume
