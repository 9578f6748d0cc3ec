// The passes in floats, put together for every type, layout and number of taps.
#include "resize/interior.h"

#include "resize/passes.h"
#include "resize/ring.h"

namespace kuvi::resize {

template <class T, int C, int N>
void resizeInterior(Source<T> src, Target<T> dst, Taps columns, Taps rows, uint8_t* buffer) {
  // A line holds n floats whatever T is: 100 columns of 3 channels make 300 floats, or 1200 bytes,
  // and the ring gets N such lines. The first callback fills a line from source row y, the second
  // combines N of them into destination row j.
  const ptrdiff_t n = columns.count * C;
  throughRing(rows, SourceEdges{}, LineRing(buffer, N, n * sizeof(float)), [&](ptrdiff_t y, uint8_t* line) {
    across<T, C, N>(src.row(y), columns, line);
  }, [&](ptrdiff_t j, auto line) { down<T, N, interiorDown<N>>(lines<N>(line), rows.weightsOf(j), n, dst.row(j)); });
}

// The template's body is in this file alone, so other files can only link to the combinations
// instantiated here.
#define KUVI_INTERIOR(T, C)                                                          \
  template void resizeInterior<T, C, 2>(Source<T>, Target<T>, Taps, Taps, uint8_t*); \
  template void resizeInterior<T, C, 4>(Source<T>, Target<T>, Taps, Taps, uint8_t*); \
  template void resizeInterior<T, C, 6>(Source<T>, Target<T>, Taps, Taps, uint8_t*);
#define KUVI_INTERIORS(T) KUVI_INTERIOR(T, 1) KUVI_INTERIOR(T, 3) KUVI_INTERIOR(T, 4)
KUVI_INTERIORS(px_8u)
KUVI_INTERIORS(px_16u)
KUVI_INTERIORS(px_16s)
KUVI_INTERIORS(px_32f)
template void resizeInterior<px_8u, 2, 4>(Source<px_8u>, Target<px_8u>, Taps, Taps, uint8_t*);
template void resizeInterior<px_8u, 2, 6>(Source<px_8u>, Target<px_8u>, Taps, Taps, uint8_t*);
#undef KUVI_INTERIORS
#undef KUVI_INTERIOR

}  // namespace kuvi::resize
