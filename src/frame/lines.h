// An operand of mapRow that is any number of lines at once. The operation gets a function: line(i) is the block of
// line i, loaded where it is used.
#pragma once

#include "frame/map.h"

namespace kuvi {

// lines[i] is the address of line i, whose elements are of type T.
template <class T, class Lines>
struct LinesReader {
  using Element = T;
  static constexpr int period = 1;
  Lines lines;

  template <int N> auto load(ptrdiff_t x, ptrdiff_t) const {
    return [this, x](ptrdiff_t i) { return line(i).template load<N>(x, 0); };
  }
  template <int N> auto loadShort(ptrdiff_t n) const {
    return [this, n](ptrdiff_t i) { return line(i).template loadShort<N>(n); };
  }
  RowReader<T> line(ptrdiff_t i) const { return {reinterpret_cast<const uint8_t*>(lines[i])}; }
};

}  // namespace kuvi
