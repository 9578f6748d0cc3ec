// Maps between images that may share memory in any way.
#pragma once

#include "frame/map.h"

namespace kuvi {

// mapImage, with the results of a walk from the first element to the last in which each is written right after its
// sources were read. Blocks give the same where a target's row begins with a source's row or shares nothing with it;
// other rows are walked. `op` may look at the whole pixel of an element.
template <class T, class L, class Op, class... S>
void mapOverlapping(Size size, Op op, const Target<T, L>& target, const Source<S, L>&... sources) {
  constexpr int N = 16 / sizeof(T), pixelBytes = L::channels * sizeof(T);
  eachRow(size, [&](ptrdiff_t width, uint8_t* dst, auto... src) {
    const ptrdiff_t bytes = width * pixelBytes;
    if (((src == dst || src + bytes <= dst || dst + bytes <= src) && ...))
      return mapRow<N>(L::elements(width), op, RowWriter<T, L>{dst}, RowReader<T>{src}...);
    for (ptrdiff_t i = 0; i < bytes; i += pixelBytes)
      for (size_t element = 0; element < L::written; ++element) {
        const Vec<T> pixel = op(RowReader<T>{src + i}.template loadShort<N>(L::channels)...);
        const T value = pixel[element];
        std::memcpy(dst + i + element * sizeof(T), &value, sizeof(T));
      }
  }, target, sources...);
}

}  // namespace kuvi
