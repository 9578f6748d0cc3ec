// The passes in floats, put together for every type, layout and number of taps.
#include "interpolation/interior.h"

#include "interpolation/close_taps.h"
#include "interpolation/passes.h"
#include "interpolation/ring.h"

namespace kuvi {
namespace {

// across(row, line) filters a source row into n elements.
template <class T, int N, class Across>
void acrossAndDown(Source<T> src, Target<T> dst, ptrdiff_t n, Taps rows, uint8_t* buffer, Across across) {
  // The ring lasts for one call, so its buffer can be used again by the next. Its padding is
  // needed: a line of n = 6 floats takes 24 bytes, rounded up to 32, because `down` loads whole
  // registers and reads elements 4 to 7.
  LineRing ring(buffer, N, n * sizeof(float));
  // Default edges leave each tap's row as it is. `across` runs just for rows that the ring doesn't
  // hold yet, so a step down by one source row filters one new line.
  throughRing(rows, SourceEdges{}, ring, [&](ptrdiff_t y, uint8_t* line) {
    across(src.row(y), line);
  }, [&](ptrdiff_t j, auto line) { down<T, N, interiorDown<N>>(lines<N>(line), rows.weightsOf(j), n, dst.row(j)); });
}

// Two taps share a single fraction, hence one weight for N = 2 and N otherwise.
template <class T, int C, int N>
using Close = CloseTaps<T, C, N, 1, Weights<N>::count>;

template <class T, int C, int N>
[[gnu::noinline]] void acrossClose(const uint8_t* row, const Close<T, C, N>& strip, uint8_t* __restrict line) {
#pragma GCC unroll 2
  for (const auto& group : strip) {
    PerTap<N> taps;
    for (int k = 0; k < N; ++k) taps[k] = toFloat(group.taps(row, k));
    // The weights travel through the strip as 32-bit patterns and become floats again here,
    // without a conversion.
    store(line, weighted<interiorAcross<C, N>>(taps, as<f32x4>(group.weights)));
    line += 16;
  }
}

// Out of line, so that only these calls have a strip on their stack.
template <class T, int C, int N>
[[gnu::noinline]] void inCloseStrips(Source<T> src, Target<T> dst, Taps columns, Taps rows, uint8_t* buffer) {
  const auto weight = [&](ptrdiff_t x, int k) { return load<uint32_t>(columns.weightsOf(x) + k * sizeof(float)); };
  const ptrdiff_t width = Close<T, C, N>::stripWidth(columns.count);
  for (ptrdiff_t x = 0; x < columns.count; x += width) {
    const Taps part = columns.part(x, std::min(width, columns.count - x));
    const Close<T, C, N> strip(columns, x, part.count, weight);
    // A strip is finished over all rows before the next starts. Its target begins x * C elements
    // further on: at x = 100, three channels of 16 bits give 600 bytes.
    acrossAndDown<T, N>(src, {dst.data + x * C * sizeof(T), dst.step}, part.count * C, rows, buffer,
                        [&](const uint8_t* row, uint8_t* line) {
      strip.prefetch(row + 2 * src.step);
      acrossClose<T, C, N>(row, strip, line);
      // The count % 4 last columns take the order of lastColumnsAcross, as in acrossElements. Two
      // taps are blended, so they have no order to keep.
      if constexpr (C == 1 && N > 2) acrossLastColumns<T, N>(row, part, line);
    });
  }
}

}  // namespace

template <class T, int C, int N>
void resizeInterior(Source<T> src, Target<T> dst, Taps columns, Taps rows, uint8_t* buffer) {
  // Whether strips can exist is settled at compile time, whether they suit these taps at run time.
  // Both ways sum with interiorAcross<C, N>.
  if constexpr (Close<T, C, N>::possible)
    if (Close<T, C, N>::suit(columns, rows)) return inCloseStrips<T, C, N>(src, dst, columns, rows, buffer);
  acrossAndDown<T, N>(src, dst, columns.count * C, rows, buffer,
                      [&](const uint8_t* row, uint8_t* line) { across<T, C, N>(row, columns, line); });
}

// The template's body is in this source file, so other files can link only to the combinations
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

}  // namespace kuvi
