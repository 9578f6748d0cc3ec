// What the interpolations of the volume resize share: a checked call, the table of an axis, and the writing of rows.
//
// Linear and cubic resample a source plane along x and y into a ring of whole planes, and make each destination plane
// from two or four of those. Positions whose taps all lie in the source are inner ones; the rest of a plane, with a
// clamped tap along x or y, is its frame. The frame has arithmetic of its own, which shows in the last bit of results.
#pragma once

#include <cmath>

#include "frame/block.h"
#include "interpolation/window.h"
#include "volume/region.h"

namespace kuvi::volume {

// One axis of a call. Voxel i covers the coordinates from i to i + 1.
struct Mapping {
  Range written;  // of the destination
  ptrdiff_t sourceLast;
  double inverse, offset;  // from the destination's coordinates to the source's

  // Where the centre of the i-th voxel written lies in the source, less `bias`; limited, and a NaN gives `least`.
  double centre(ptrdiff_t i, double bias, double least, double most) const {
    const double u = (static_cast<double>(written.first + i) + 0.5) * inverse + (offset - bias);
    return u > least ? std::min(u, most) : least;
  }
};

struct Resize {
  SourcePlanes src;
  TargetPlanes dst;
  Mapping x, y, z;
  kuviInterpolation interpolation;
  uint8_t* buffer;

  template <class T>
  Source<T> sourcePlane(ptrdiff_t number) const {
    return {src.plane(number), src.step};
  }
  // What the call writes of its k-th plane.
  template <class T>
  Target<T> targetPlane(ptrdiff_t k) const {
    return {dst.row(y.written.first, z.written.first + k) + x.written.first * ptrdiff_t{sizeof(T)}, dst.step};
  }

  // Both copy with memmove, since a step may be 0.
  template <class T>
  void repeatRow(Target<T> plane, ptrdiff_t j) const {
    std::memmove(plane.row(j), plane.row(j - 1), x.written.count() * sizeof(T));
  }
  template <class T>
  void repeatPlane(ptrdiff_t k) const {
    const Target<T> from = targetPlane<T>(k - 1), to = targetPlane<T>(k);
    for (ptrdiff_t j = 0; j < y.written.count(); ++j)
      std::memmove(to.row(j), from.row(j), x.written.count() * sizeof(T));
  }
};

template <class T> void resizeLinear(const Resize& call);
template <class T> void resizeCubic(const Resize& call);

// --- The table of an axis, in the work buffer. Positions count from the first one written.

template <class Weight>
struct Axis {
  ptrdiff_t count, sourceLast;
  Range inner;
  const int32_t* index;  // of the last source voxel whose centre is not behind the position's; -1 if there is none
  const Weight* weight;

  Range all() const { return {0, count}; }
  Range before() const { return {0, inner.first}; }
  Range behind() const { return {inner.end, count}; }
  // The source voxel that lies `distance` behind a position's index, or the nearest that exists.
  ptrdiff_t tap(ptrdiff_t i, ptrdiff_t distance) const {
    return std::clamp<ptrdiff_t>(index[i] + distance, 0, sourceLast);
  }
};

// weightOf(fraction) is told how far a position lies behind its index.
template <int Taps, class WeightOf, class Weight = std::invoke_result_t<WeightOf, double>>
Axis<Weight> tabulate(const Mapping& mapping, Carver& carver, WeightOf weightOf) {
  const ptrdiff_t count = mapping.written.count();
  int32_t* const index = carver.array<int32_t>(count, 16);
  Weight* const weight = carver.array<Weight>(count, 16);
  Range inner = {0, 0};
  for (ptrdiff_t i = 0; i < count; ++i) {
    const double u = mapping.centre(i, 0.5, -1, static_cast<double>(mapping.sourceLast + 1)), whole = std::floor(u);
    index[i] = static_cast<int32_t>(whole);
    weight[i] = weightOf(u - whole);
    if (index[i] < Taps / 2 - 1) inner.first = inner.end = i + 1;
    else if (index[i] <= mapping.sourceLast - Taps / 2) inner.end = i + 1;
  }
  return {count, mapping.sourceLast, inner, index, weight};
}

// --- Rows. A formula is a function of a column i and one of these tags. It answers with a register that holds the
// result of column i in its first lane, or those of the columns from i on in all lanes.

struct OneLane {};
struct AllLanes {};

template <class E> Vec<E> lanesAt(const void* row, ptrdiff_t i, OneLane) {
  return Vec<E>{load<E>(static_cast<const uint8_t*>(row) + i * sizeof(E))};
}
template <class E> Vec<E> lanesAt(const void* row, ptrdiff_t i, AllLanes) {
  return load<Vec<E>>(static_cast<const uint8_t*>(row) + i * sizeof(E));
}

// A source voxel, in the first lane.
template <class T>
f32x4 voxelAsFloat(const uint8_t* row, ptrdiff_t column) {
  return f32x4{static_cast<float>(load<T>(row + column * sizeof(T)))};
}

template <class T, class Formula>
[[gnu::always_inline]] inline void writeSingly(uint8_t* row, Range columns, Formula formula) {
  for (ptrdiff_t i = columns.first; i < columns.end; ++i)
    store<T>(row + i * sizeof(T), packed<T>(formula(i, OneLane{}))[0]);
}

template <class T, class Formula>
[[gnu::always_inline]] inline void writeColumns(uint8_t* row, Range columns, Formula formula) {
  using V = decltype(formula(0, AllLanes{}));
  constexpr ptrdiff_t lanes = sizeof(V) / sizeof(V{}[0]);
  if (columns.count() < lanes) return writeSingly<T>(row, columns, formula);
  const auto write = [&](ptrdiff_t i) {
    storeBytes<lanes * sizeof(T)>(row + i * sizeof(T), packed<T>(formula(i, AllLanes{})));
  };
#pragma GCC unroll 2
  for (ptrdiff_t i = columns.first; i < columns.end - lanes; i += lanes) write(i);
  write(columns.end - lanes);
}

// A row that crosses the inner rectangle. The frame's formula is asked for one lane only.
template <class T, class Weight, class Frame, class Inside>
[[gnu::always_inline]] inline void writeInnerRow(uint8_t* row, const Axis<Weight>& x, Frame frame, Inside inside) {
  writeSingly<T>(row, x.before(), frame);
  writeColumns<T>(row, x.inner, inside);
  writeSingly<T>(row, x.behind(), frame);
}

// --- Results. Halves go away from zero. The frame adds the half in doubles, so 2.4999998 gives 2 there and 3 inside.

template <class T, class V>
V plusHalf(V v) {
  const V half = splat<V>(generousHalf);
  return v + (std::is_signed_v<T> ? bySign(v, half, -half) : half);
}

template <class T>
auto resultInside(f32x4 v) {
  if constexpr (std::is_floating_point_v<T>) return v;
  else return truncate(plusHalf<T>(v));
}

template <class T>
auto resultInFrame(f32x4 v) {
  if constexpr (std::is_floating_point_v<T>) return v;
  else return truncate(plusHalf<T>(widen(v)[0]), plusHalf<T>(widen(v)[1]));
}

}  // namespace kuvi::volume
