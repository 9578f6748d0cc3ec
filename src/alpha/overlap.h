// Maps between images that may share memory in any way.
#pragma once

#include "frame/map.h"

namespace kuvi {

// A row from its first element to the last, each written right after its sources were read. `op` may look at the whole
// pixel of an element.
template <class T, class L, class Op, class... Row>
[[gnu::noinline]] void walkRow(ptrdiff_t width, Op op, uint8_t* dst, Row... src) {
  for (; width > 0; --width, dst += L::channels * sizeof(T), ((src += L::channels * sizeof(T)), ...))
    for (size_t k = 0; k < L::written; ++k) {
      const T value = op(RowReader<T>{src}.template loadShort<16 / sizeof(T)>(L::channels)...)[k];
      std::memcpy(dst + k * sizeof(T), &value, sizeof(T));
    }
}

// mapImage, with the results of such a walk over all rows. Blocks give the same where a target's row begins with a
// source's row or shares nothing with it.
template <class T, class L, class Op, class... S>
void mapOverlapping(Size size, Op op, const Target<T, L>& target, const Source<S, L>&... sources) {
  eachRow(size, [&](ptrdiff_t width, uint8_t* dst, auto... src) {
    const ptrdiff_t bytes = width * L::channels * sizeof(T);
    if (((src == dst || src + bytes <= dst || dst + bytes <= src) && ...))
      mapRow<16 / sizeof(T)>(L::elements(width), op, RowWriter<T, L>{dst}, RowReader<T>{src}...);
    else
      walkRow<T, L>(width, op, dst, src...);
  }, target, sources...);
}

}  // namespace kuvi
