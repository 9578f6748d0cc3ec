// Borders around images: constant, replicated, mirrored, wrapped. Values only move, so a function knows an element by
// its size E and serves every type of that size.
#include "frame/copy.h"
#include "frame/fill.h"
#include "kuvi/border.h"

namespace kuvi {
namespace {

// Where an image lies in the frame around it.
struct Place {
  // The image's and the frame's sizes in pixels, and the image's first pixel counted from the
  // frame's. What remains is the border on the other sides: an image 5 wide at left 2 in a frame
  // 10 wide has right() 3.
  Size image, frame;
  ptrdiff_t top, left;
  ptrdiff_t right() const { return frame.width - left - image.width; }
  ptrdiff_t bottom() const { return frame.height - top - image.height; }
};

// Guards all pointer arithmetic below: once it passes, neither right() nor bottom() is negative.
// An image larger than its frame fails as well, since the difference is then negative while top
// and left must be at least 0. Borders of width 0 are valid.
kuvStatus size(const Place& p) {
  if (kuvStatus error = firstError(size(p.image), size(p.frame))) return error;
  const bool fits = p.top >= 0 && p.left >= 0 && p.left <= p.frame.width - p.image.width &&
                    p.top <= p.frame.height - p.image.height;
  return require(fits, kuvStatusBadSize);
}

// --- Borders made from the image. A border pixel copies one that lies further in, so a border grows outwards from the
// image and may be wider than it.
struct Extension {
  // A mirrored row of 4 pixels has reflected 3 and period 6. The pixel 1 outside reaches 2 inwards
  // and so copies the one 1 inside the edge. The pixel 4 outside reaches 6 and copies the one 2
  // inside.
  ptrdiff_t reflected;  // the first pixels outside copy the one as far inside the edge as they are outside,
  ptrdiff_t period;     // all others the one this much further in
  ptrdiff_t reach(ptrdiff_t distance) const { return distance <= reflected ? 2 * distance : period; }
};

// With a period of 1, each border pixel copies its inner neighbour, so the edge value is handed on
// outwards.
struct Replicate {
  static Extension of(ptrdiff_t) { return {0, 1}; }
};
// The edge pixel itself isn't repeated. A single pixel needs the special case: 2 * length - 2
// would be a period of 0, by which extendRow divides.
struct Mirror {
  static Extension of(ptrdiff_t length) { return {length - 1, length == 1 ? 1 : 2 * length - 2}; }
};
// One length further in from the first pixel outside lies the pixel at the opposite end of the
// image.
struct Wrap {
  static Extension of(ptrdiff_t length) { return {0, length}; }
};

// Extends a row at `edge`, one of its end pixels, by `count` pixels in direction `out` (-1 or 1).
template <int E, class L>
void extendRow(uint8_t* edge, int out, ptrdiff_t count, Extension extension) {
  // P is the distance between pixels and counts all channels, whereas the memcpy below moves only
  // the L::written first ones. The channel that a layout doesn't write thus keeps its value.
  constexpr ptrdiff_t P = L::channels * E;
  ptrdiff_t i = 1;
  // Reflected pixels, and the few of a usual border, one by one.
  for (; i <= std::min(count, std::max<ptrdiff_t>(extension.reflected, 8)); ++i) {
    // The pixels have to go outwards, since the source may be a border pixel that an earlier step
    // wrote. Reflected ones reverse their order, which a run couldn't do.
    uint8_t* pixel = edge + out * i * P;
    std::memcpy(pixel, pixel - out * extension.reach(i) * P, L::written * E);
  }
  // The rest in runs, each as long as all periods that stand already.
  while (i <= count) {
    // Whole periods keep the pattern in phase, and a run no longer than them can't overlap its
    // source. Replicating starts here at i = 9 with whole = 9, so pixels 9 to 17 copy the edge and
    // pixels 1 to 8; the next run may have 18. A mirrored row of 4 starts with whole = 6 and goes
    // on at i = 15 with 12.
    const ptrdiff_t whole = ((i - extension.reflected - 1) / extension.period + 1) * extension.period;
    const ptrdiff_t run = std::min(whole, count + 1 - i);
    // The address is the run's lowest in either direction. To the left the run covers distances i
    // to i + run - 1, so it begins at the farthest, while its source lies `whole` pixels towards
    // the image.
    uint8_t* pixels = edge + (out > 0 ? i : 1 - i - run) * P;
    copyPixels<E, L>(run, pixels - out * whole * P, pixels);
    i += run;
  }
}

// Fills the frame around the image at `origin`; a copying form first brings the image there, row by row.
template <int E, class L, class Kind, class Bring>
void extendImage(uint8_t* origin, ptrdiff_t step, const Place& place, Bring bring) {
  constexpr ptrdiff_t P = L::channels * E;
  const Extension columns = Kind::of(place.image.width), rows = Kind::of(place.image.height);
  for (ptrdiff_t y = 0; y < place.image.height; ++y) {
    uint8_t* row = origin + y * step;
    // The row must be in place before its ends are extended, because both sides read image pixels
    // from it.
    bring(y, row);
    extendRow<E, L>(row, -1, place.left, columns);
    extendRow<E, L>(row + (place.image.width - 1) * P, 1, place.right(), columns);
  }
  // From here on whole frame rows are copied, with the left and right borders they already have.
  // That fills the corners too, so these loops must follow the one above. They also go outwards,
  // since a border row may copy a border row nearer to the image.
  uint8_t* first = origin - place.left * P;
  uint8_t* last = first + (place.image.height - 1) * step;
  for (ptrdiff_t i = 1; i <= place.top; ++i)
    copyPixels<E, L>(place.frame.width, first + (rows.reach(i) - i) * step, first - i * step);
  for (ptrdiff_t i = 1; i <= place.bottom(); ++i)
    copyPixels<E, L>(place.frame.width, last + (i - rows.reach(i)) * step, last + i * step);
}

// The pointer is to the image's first pixel, not the frame's. The top and left borders are written
// at lower addresses, which must belong to the caller's memory.
template <int E, class L, class Kind>
kuvStatus extendInPlace(void* pSrcDst, ptrdiff_t step, const Place& place) {
  if (kuvStatus error = firstError(pointers(pSrcDst), steps(step), size(place))) return error;
  extendImage<E, L, Kind>(static_cast<uint8_t*>(pSrcDst), step, place, [](ptrdiff_t, uint8_t*) {});
  return kuvStatusOk;
}

template <int E, class L, class Kind>
kuvStatus copyExtended(const void* pSrc, ptrdiff_t srcStep, void* pDst, ptrdiff_t dstStep, const Place& place) {
  // The same image is extended in place. Only the wrapped border looks at the source's step first.
  constexpr bool checksFirst = std::is_same_v<Kind, Wrap>;
  // In this case pDst marks the image's first pixel, and srcStep goes unused. Otherwise pDst is
  // the frame's first pixel.
  if (pSrc == pDst && !checksFirst) return extendInPlace<E, L, Kind>(pDst, dstStep, place);
  if (kuvStatus error = firstError(pointers(pSrc, pDst), steps(srcStep, dstStep), size(place))) return error;
  if (pSrc == pDst) return extendInPlace<E, L, Kind>(pDst, dstStep, place);

  const Source<Pixel<E>, L> source(pSrc, srcStep);
  // Moves from the frame's first pixel down by the top border and right by the left one, to where
  // the image begins.
  uint8_t* origin = static_cast<uint8_t*>(pDst) + place.top * dstStep + place.left * L::channels * E;
  extendImage<E, L, Kind>(origin, dstStep, place,
                          [&](ptrdiff_t y, uint8_t* row) { copyPixels<E, L>(place.image.width, source.row(y), row); });
  return kuvStatusOk;
}

// --- Constant borders.
template <int E, class L>
class Painter {
  // Pixels written as a whole can be filled as plain bytes. If a channel must be kept, the
  // elements go through a RowWriter that knows the layout.
  static constexpr bool whole = L::written == L::channels;
  static constexpr ptrdiff_t P = L::channels * E;
  std::conditional_t<whole, PixelRun<P>, Constant<Pixel<E>, L>> value;

 public:
  // No later call may ask for more than `longest` pixels, as the run is prepared for that many.
  // paintAround passes the frame's width, its longest fill.
  Painter(const void* pValue, ptrdiff_t longest)
      : value([&] {
          if constexpr (whole) return PixelRun<P>(pValue, longest * P);
          else return Constant<Pixel<E>, L>(static_cast<const Pixel<E>*>(pValue));
        }()) {}

  void operator()(uint8_t* pixels, ptrdiff_t count) const {
    if (count == 0) return;
    if constexpr (whole) {
      value.fill(pixels, count * P);
    } else {
      constexpr auto same = [](auto v) { return v; };
      // Counts the elements of all channels, including the one left alone, in steps of 16 bytes:
      // 16 elements of one byte or 4 of four.
      mapRow<16 / E>(count * L::channels, same, RowWriter<Pixel<E>, L>{pixels}, value);
    }
  }
};

template <int E, class L, class Bring>
void paintAround(uint8_t* first, ptrdiff_t step, const Place& place, const void* pValue, Bring bring) {
  constexpr ptrdiff_t P = L::channels * E;
  const Painter<E, L> paint(pValue, place.frame.width);
  for (ptrdiff_t y = 0; y < place.frame.height; ++y) {
    uint8_t* row = first + y * step;
    // Rows above and below the image are painted over their full width, the others only beside it.
    // As no paint touches the image's own pixels, the form in place needs no copy.
    if (y < place.top || y >= place.top + place.image.height) {
      paint(row, place.frame.width);
    } else {
      paint(row, place.left);
      bring(y - place.top, row + place.left * P);
      paint(row + (place.left + place.image.width) * P, place.right());
    }
  }
}

template <int E, class L>
kuvStatus paintInPlace(void* pSrcDst, ptrdiff_t step, const Place& place, const void* pValue) {
  if (kuvStatus error = firstError(pointers(pSrcDst, pValue), steps(step), size(place))) return error;
  // Steps back from the image to the frame's first pixel, which paintAround expects. The place has
  // to be checked before.
  uint8_t* first = static_cast<uint8_t*>(pSrcDst) - place.top * step - place.left * L::channels * E;
  paintAround<E, L>(first, step, place, pValue, [](ptrdiff_t, uint8_t*) {});
  return kuvStatusOk;
}

template <int E, class L>
kuvStatus copyPainted(const void* pSrc, ptrdiff_t srcStep, void* pDst, ptrdiff_t dstStep, const Place& place,
                      const void* pValue) {
  // The value's pointer comes last here but first in paintInPlace, which matters for the status
  // when several arguments are bad.
  if (kuvStatus error = firstError(pointers(pSrc, pDst), steps(srcStep, dstStep), size(place), pointers(pValue)))
    return error;
  const Source<Pixel<E>, L> source(pSrc, srcStep);
  paintAround<E, L>(static_cast<uint8_t*>(pDst), dstStep, place, pValue,
                    [&](ptrdiff_t y, uint8_t* row) { copyPixels<E, L>(place.image.width, source.row(y), row); });
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// Follows the order of Place's members and uses the parameter names of the functions below, so
// those names must stay the same in every form.
#define KUVI_PLACE {srcRoiSize, dstRoiSize, topBorderHeight, leftBorderWidth}

// L is empty or _L and selects the integer and size types along with the name's ending: Wrap, 32f,
// C1 and _L give kuviCopyWrapBorder_32f_C1R_L.
#define KUVI_EXTEND_FORMS(KIND, T, LAYOUT, L)                                                                     \
  kuvStatus kuviCopy##KIND##Border_##T##_##LAYOUT##R##L(                                                          \
      const px_##T* pSrc, Int##L srcStep, Roi##L srcRoiSize, px_##T* pDst, Int##L dstStep, Roi##L dstRoiSize,     \
      Int##L topBorderHeight, Int##L leftBorderWidth) {                                                           \
    return copyExtended<sizeof(px_##T), LAYOUT, KIND>(pSrc, srcStep, pDst, dstStep, KUVI_PLACE);                  \
  }                                                                                                               \
  kuvStatus kuviCopy##KIND##Border_##T##_##LAYOUT##IR##L(px_##T* pSrcDst, Int##L srcDstStep, Roi##L srcRoiSize,   \
                                                         Roi##L dstRoiSize, Int##L topBorderHeight,               \
                                                         Int##L leftBorderWidth) {                                \
    return extendInPlace<sizeof(px_##T), LAYOUT, KIND>(pSrcDst, srcDstStep, KUVI_PLACE);                          \
  }
#define KUVI_EXTEND(KIND, T, LAYOUT) KUVI_EXTEND_FORMS(KIND, T, LAYOUT, ) KUVI_EXTEND_FORMS(KIND, T, LAYOUT, _L)

// ARGUMENT declares the last parameter and VALUE is the pointer made from it. Single channels take
// their value directly and pass its address, which is valid until the call returns.
#define KUVI_PAINT_FORMS(T, LAYOUT, L, ARGUMENT, VALUE)                                                           \
  kuvStatus kuviCopyConstBorder_##T##_##LAYOUT##R##L(                                                             \
      const px_##T* pSrc, Int##L srcStep, Roi##L srcRoiSize, px_##T* pDst, Int##L dstStep, Roi##L dstRoiSize,     \
      Int##L topBorderHeight, Int##L leftBorderWidth, ARGUMENT) {                                                 \
    return copyPainted<sizeof(px_##T), LAYOUT>(pSrc, srcStep, pDst, dstStep, KUVI_PLACE, VALUE);                  \
  }                                                                                                               \
  kuvStatus kuviCopyConstBorder_##T##_##LAYOUT##IR##L(px_##T* pSrcDst, Int##L srcDstStep, Roi##L srcRoiSize,      \
                                                      Roi##L dstRoiSize, Int##L topBorderHeight,                  \
                                                      Int##L leftBorderWidth, ARGUMENT) {                         \
    return paintInPlace<sizeof(px_##T), LAYOUT>(pSrcDst, srcDstStep, KUVI_PLACE, VALUE);                          \
  }
#define KUVI_PAINT(T, LAYOUT, ARGUMENT, VALUE) \
  KUVI_PAINT_FORMS(T, LAYOUT, , ARGUMENT, VALUE) KUVI_PAINT_FORMS(T, LAYOUT, _L, ARGUMENT, VALUE)

#define KUVI_BORDERS(T)                                                                                           \
  KUVI_EXTEND(Replicate, T, C1) KUVI_EXTEND(Replicate, T, C3)                                                     \
  KUVI_EXTEND(Replicate, T, C4) KUVI_EXTEND(Replicate, T, AC4)                                                    \
  KUVI_EXTEND(Mirror, T, C1) KUVI_EXTEND(Mirror, T, C3) KUVI_EXTEND(Mirror, T, C4)                                \
  KUVI_PAINT(T, C1, px_##T value, &value)                                                                         \
  KUVI_PAINT(T, C3, const px_##T* pValue, pValue)                                                                 \
  KUVI_PAINT(T, C4, const px_##T* pValue, pValue)                                                                 \
  KUVI_PAINT(T, AC4, const px_##T* pValue, pValue)

// Types of equal size, such as 16u and 16s, end in the same template instances.
KUVI_BORDERS(8u)
KUVI_BORDERS(16u)
KUVI_BORDERS(16s)
KUVI_BORDERS(32s)
KUVI_BORDERS(32f)
KUVI_EXTEND(Wrap, 32s, C1)
KUVI_EXTEND(Wrap, 32f, C1)
