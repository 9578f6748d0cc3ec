// Planar images as operands of mapImage: one pointer for each channel, one step for all. A block is one register for
// each channel.
#pragma once

#include <array>

#include "frame/map.h"

namespace kuvi {

template <class T, int C>
struct PlanarSource {
  using Element = T;
  // Addresses are kept as bytes, so that rows are found by a step in bytes whatever T is.
  std::array<const uint8_t*, C> plane;
  ptrdiff_t step;

  template <class Any>
  PlanarSource(const Any* const* p, ptrdiff_t s) : step(s) {
    // A null array leaves every plane null instead of being read, so `planes` finds a missing
    // array and a missing plane by the same test.
    for (int c = 0; c < C; ++c) plane[c] = p ? reinterpret_cast<const uint8_t*>(p[c]) : nullptr;
  }
  // Whether each plane's rows follow one another without a gap: 5 elements of 2 bytes need a step
  // of exactly 10. A negative step never counts as joined.
  bool joined(ptrdiff_t width) const { return step == width * static_cast<ptrdiff_t>(sizeof(T)); }
};

template <class T, int C>
struct PlanarTarget {
  using Element = T;
  using Layout = C1;
  std::array<uint8_t*, C> plane;
  ptrdiff_t step;

  template <class Any>
  PlanarTarget(Any* const* p, ptrdiff_t s) : step(s) {
    // The cast cannot remove const, so planes of const elements do not compile as a target.
    for (int c = 0; c < C; ++c) plane[c] = p ? reinterpret_cast<uint8_t*>(p[c]) : nullptr;
  }
  bool joined(ptrdiff_t width) const { return step == width * static_cast<ptrdiff_t>(sizeof(T)); }
};

// The check for a planar image: its array of planes and every plane in it.
template <class Image>
kuvStatus planes(const Image& image) {
  for (auto* plane : image.plane)
    if (plane == nullptr) return kuvStatusNullPointer;
  return kuvStatusOk;
}

template <class T, int C>
struct PlanarRowReader {
  static constexpr int period = 1;
  std::array<RowReader<T>, C> row;

  template <int N>
  Wide<Vec<T>, C> load(ptrdiff_t i, ptrdiff_t phase) const {
    Wide<Vec<T>, C> v;
    // Every plane is read at the same i and phase; register c of the result holds channel c alone.
    for (int c = 0; c < C; ++c) v.r[c] = row[c].template load<N>(i, phase);
    return v;
  }
  template <int N>
  Wide<Vec<T>, C> loadShort(ptrdiff_t n) const {
    Wide<Vec<T>, C> v;
    for (int c = 0; c < C; ++c) v.r[c] = row[c].template loadShort<N>(n);
    return v;
  }
};

template <class T, int C>
struct PlanarRowWriter {
  static constexpr int period = 1;
  std::array<RowWriter<T, C1>, C> row;

  template <int N>
  void store(ptrdiff_t i, ptrdiff_t phase, const Wide<Vec<T>, C>& v) const {
    for (int c = 0; c < C; ++c) row[c].template store<N>(i, phase, v.r[c]);
  }
  template <int N>
  void storeShort(ptrdiff_t n, const Wide<Vec<T>, C>& v) const {
    // The same n goes to every plane, as in loadShort, so the channels end at the same pixel.
    for (int c = 0; c < C; ++c) row[c].template storeShort<N>(n, v.r[c]);
  }
};

template <class T, int C>
PlanarRowReader<T, C> reader(const PlanarSource<T, C>& image, ptrdiff_t y) {
  PlanarRowReader<T, C> r;
  // The one step serves all planes: row y begins y * step bytes behind each plane's own start.
  for (int c = 0; c < C; ++c) r.row[c].p = image.plane[c] + y * image.step;
  return r;
}
template <class T, int C>
PlanarRowWriter<T, C> writer(const PlanarTarget<T, C>& image, ptrdiff_t y) {
  PlanarRowWriter<T, C> w;
  for (int c = 0; c < C; ++c) w.row[c].p = image.plane[c] + y * image.step;
  return w;
}

}  // namespace kuvi
