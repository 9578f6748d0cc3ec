// The cubic resize of volumes, in floats for every type. Inside, four products are added in pairs. The frame adds them
// one by one; its top rows (along y) and its side columns (along x) first add the weights of taps that coincide.
#include "frame/float_control.h"
#include "frame/rearrange.h"
#include "interpolation/cubic_kernels.h"
#include "interpolation/orders.h"
#include "interpolation/ring.h"
#include "volume/resize.h"

namespace kuvi::volume {
namespace {

using Weights = std::array<float, 4>;
using Products = PerTap<4>;
constexpr auto inPairs = kuvi::inPairs<4>, oneByOne = kuvi::oneByOne<4>, alternating = lastColumnsAcross<4>;

// The different source voxels under the four taps of a position, each with the weights of its taps added up.
class MergedTaps {
 public:
  MergedTaps(const Axis<Weights>& axis, ptrdiff_t i) : first(axis.tap(i, -1)), last(axis.tap(i, 2)) {
    for (int k = 0; k < 4; ++k) {
      float& merged = weight[axis.tap(i, k - 1) - first];
      const bool coincides = k > 0 && axis.tap(i, k - 1) == axis.tap(i, k - 2);
      merged = coincides ? merged + axis.weight[i][k] : axis.weight[i][k];
    }
  }

  template <class ValueAt>
  f32x4 weigh(ValueAt valueAt) const {
    f32x4 sum = weight[0] * valueAt(first);
    for (ptrdiff_t tap = first + 1; tap <= last; ++tap) sum += weight[tap - first] * valueAt(tap);
    return sum;
  }

 private:
  ptrdiff_t first, last;
  Weights weight = {};
};

// The four lines, or planes, of a ring that a position of an axis weighs.
struct RingTaps {
  std::array<const uint8_t*, 4> line;
  Products weight;

  RingTaps(const LineRing& ring, const Axis<Weights>& axis, ptrdiff_t position) {
    for (int k = 0; k < 4; ++k) {
      line[k] = ring.line(axis.tap(position, k - 1));
      weight[k] = splat<f32x4>(axis.weight[position][k]);
    }
  }

  // The formula of the row that begins `offset` bytes into the lines.
  template <auto order, auto finish = resultInside<float>>
  auto sum(ptrdiff_t offset = 0) const {
    return [*this, offset](ptrdiff_t i, auto lanes) {
      Products values;
      for (int k = 0; k < 4; ++k) values[k] = lanesAt<float>(line[k] + offset, i, lanes);
      return finish(order(values * weight));
    };
  }
};

template <class T>
class CubicResize {
 public:
  explicit CubicResize(const Resize& resize)
      : call(resize),
        carver(call.buffer),
        x(table(call.x)),
        y(table(call.y)),
        z(table(call.z)),
        lineStep(roundedUp(x.count * sizeof(float), 16)),
        lineMemory(carver.bytes(4 * lineStep, 16)),
        sideTaps(carver.array<MergedTaps>(x.count)) {
    for (ptrdiff_t i = 0; i < x.count; ++i)
      if (!x.inner.holds(i)) sideTaps[i] = MergedTaps(x, i);
  }

  void run() {
    LineRing planes(carver.bytes(4 * y.count * lineStep, 16), 4, y.count * lineStep);
    for (ptrdiff_t k = 0; k < z.count; ++k) {
      planes.hold(z.tap(k, -1), z.tap(k, 2), [&](ptrdiff_t number, uint8_t* kept) {
        resampleFrameRows(call.sourcePlane<T>(number), {kept, lineStep});
        resampleInnerRows(call.sourcePlane<T>(number), {kept, lineStep});
      });
      alongZ(RingTaps(planes, z, k), call.targetPlane<T>(k));
    }
  }

 private:
  Axis<Weights> table(const Mapping& mapping) {
    return tabulate<4>(mapping, carver,
                       [&](double fraction) { return cubicWeights(call.interpolation, static_cast<float>(fraction)); });
  }

  // The formula of a source row along x.
  template <auto order>
  auto across(const uint8_t* row) const {
    return [row, x = x]<class Lanes>(ptrdiff_t i, Lanes) {
      if constexpr (std::is_same_v<Lanes, OneLane>) {
        Products products;
        for (int k = 0; k < 4; ++k) products[k] = voxelAsFloat<T>(row, x.tap(i, k - 1)) * f32x4{x.weight[i][k]};
        return order(products);
      } else {
        const auto column = [&](ptrdiff_t c) {
          return loadFloats<T, 4>(row + (x.index[c] - 1) * sizeof(T)) * std::bit_cast<f32x4>(x.weight[c]);
        };
        return order(transposeWords(Products{{column(i), column(i + 1), column(i + 2), column(i + 3)}}));
      }
    };
  }

  [[gnu::flatten, gnu::noinline]] void resampleFrameRows(Source<T> src, Target<float> kept) const {
    LineRing lines(lineMemory, 4, lineStep);
    for (ptrdiff_t j = 0; j < y.count; ++j) {
      if (y.inner.holds(j)) continue;
      lines.hold(y.tap(j, -1), y.tap(j, 2), [&](ptrdiff_t row, uint8_t* line) {
        writeInnerRow<float>(line, x, across<oneByOne>(src.row(row)), across<oneByOne>(src.row(row)));
      });
      if (y.before().holds(j)) {
        writeColumns<float>(kept.row(j), x.all(), [&, taps = MergedTaps(y, j)](ptrdiff_t i, auto lanes) {
          return taps.weigh([&](ptrdiff_t row) { return lanesAt<float>(lines.line(row), i, lanes); });
        });
      } else {
        writeColumns<float>(kept.row(j), x.all(), RingTaps(lines, y, j).sum<oneByOne>());
      }
    }
  }

  [[gnu::flatten, gnu::noinline]] void resampleInnerRows(Source<T> src, Target<float> kept) const {
    LineRing lines(lineMemory, 4, lineStep);
    for (ptrdiff_t j = y.inner.first; j < y.inner.end; ++j) {
      lines.hold(y.tap(j, -1), y.tap(j, 2), [&](ptrdiff_t row, uint8_t* line) { resampleRow(src.row(row), line); });
      const RingTaps taps(lines, y, j);
      writeInnerRow<float>(kept.row(j), x, taps.sum<oneByOne>(), taps.sum<inPairs>());
    }
  }

  // The inner columns that make no whole group of four have an order of their own.
  void resampleRow(const uint8_t* row, uint8_t* line) const {
    const auto atSide = [&](ptrdiff_t i, OneLane) {
      return sideTaps[i].weigh([&](ptrdiff_t column) { return voxelAsFloat<T>(row, column); });
    };
    const ptrdiff_t endOfFours = x.inner.end - x.inner.count() % 4;
    writeSingly<float>(line, x.before(), atSide);
    writeColumns<float>(line, {x.inner.first, endOfFours}, across<inPairs>(row));
    writeSingly<float>(line, {endOfFours, x.inner.end}, across<alternating>(row));
    writeSingly<float>(line, x.behind(), atSide);
  }

  [[gnu::flatten, gnu::noinline]] void alongZ(const RingTaps planes, Target<T> out) const {
    for (ptrdiff_t j = 0; j < y.count; ++j) {
      const auto inFrame = planes.sum<oneByOne, resultInFrame<T>>(j * lineStep);
      if (y.inner.holds(j))
        writeInnerRow<T>(out.row(j), x, inFrame, planes.sum<inPairs, resultInside<T>>(j * lineStep));
      else writeColumns<T>(out.row(j), x.all(), inFrame);
    }
  }

  const Resize& call;
  Carver carver;
  const Axis<Weights> x, y, z;
  const ptrdiff_t lineStep;  // of the four lines, and of the rows of kept planes
  uint8_t* const lineMemory;
  MergedTaps* const sideTaps;  // by column; only those of the frame are filled
};

}  // namespace

template <class T>
void resizeCubic(const Resize& call) {
  const FlushingScope scope;
  CubicResize<T>(call).run();
}

template void resizeCubic<uint8_t>(const Resize&);
template void resizeCubic<uint16_t>(const Resize&);
template void resizeCubic<int16_t>(const Resize&);
template void resizeCubic<float>(const Resize&);

}  // namespace kuvi::volume
