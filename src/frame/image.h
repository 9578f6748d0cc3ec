// What a call says about its images: sizes, rows and layouts, and the checks that every export begins with.
#pragma once

#include <cstddef>
#include <cstdint>

#include "frame/vec.h"
#include "kuvi/status.h"
#include "kuvi/types.h"

namespace kuvi {

// Element types under the names that exports carry, for the tables at the foot of each file.
using px_8u = uint8_t;
using px_8s = int8_t;
using px_16u = uint16_t;
using px_16s = int16_t;
using px_32u = uint32_t;
using px_32s = int32_t;
using px_32f = float;
using px_64f = double;
using px_32sc = kuv32sc;
using px_32fc = kuv32fc;

// Arguments of the 32-bit and of the 64-bit (`_L`) form of one export: the table pastes `_L` or nothing to the name.
using Int = int32_t;
using Int_L = int64_t;
using Roi = kuviSize;
using Roi_L = kuviSizeL;

struct Size {
  ptrdiff_t width, height;
  Size(ptrdiff_t w, ptrdiff_t h) : width(w), height(h) {}
  Size(kuviSize s) : width(s.width), height(s.height) {}
  Size(kuviSizeL s) : width(s.width), height(s.height) {}
};

// For an export that does part of the work, or for a specification. The sides are known to fit.
inline kuviSize asRoi(Size s) { return {static_cast<int32_t>(s.width), static_cast<int32_t>(s.height)}; }

// Neighbouring positions of one axis: from `first` up to, but without, `end`.
struct Range {
  ptrdiff_t first, end;
  ptrdiff_t count() const { return end - first; }
  ptrdiff_t last() const { return end - 1; }
  bool empty() const { return end <= first; }
  bool holds(ptrdiff_t position) const { return position >= first && position < end; }
};

struct Rect {
  ptrdiff_t x, y, width, height;
  Size size() const { return {width, height}; }
  bool empty() const { return width < 1 || height < 1; }
};

// --- Layouts. `channels` elements make a pixel; the first `written` of them take results, the others keep what the
// destination holds.
template <int Channels, int Written = Channels>
struct Layout {
  static constexpr int channels = Channels;
  static constexpr int written = Written;
  // How many elements of a row belong to the call.
  static ptrdiff_t elements(ptrdiff_t width) { return width * Channels; }
};
using C1 = Layout<1>;
using C2 = Layout<2>;
using C3 = Layout<3>;
using C4 = Layout<4>;
using AC4 = Layout<4, 3>;

// One channel of several: the caller's pointer stands on it, so a row ends with the last pixel's element of that
// channel. The memory behind may not be the caller's.
template <int Channels>
struct ChannelOf : Layout<Channels, 1> {
  static ptrdiff_t elements(ptrdiff_t width) { return (width - 1) * Channels + 1; }
};

// --- Images. Rows lie `step` bytes apart, which may be any number; addresses need no alignment, so elements are read
// and written through bytes.
template <class T, class L = C1>
struct Source {
  using Element = T;
  const uint8_t* data;
  ptrdiff_t step;

  Source(const void* p, ptrdiff_t s) : data(static_cast<const uint8_t*>(p)), step(s) {}
  bool joined(ptrdiff_t width) const { return step == width * L::channels * static_cast<ptrdiff_t>(sizeof(T)); }
  const uint8_t* row(ptrdiff_t y) const { return data + y * step; }
};

template <class T, class L = C1>
struct Target {
  using Element = T;
  using Layout = L;
  uint8_t* data;
  ptrdiff_t step;

  Target(void* p, ptrdiff_t s) : data(static_cast<uint8_t*>(p)), step(s) {}
  bool joined(ptrdiff_t width) const { return step == width * L::channels * static_cast<ptrdiff_t>(sizeof(T)); }
  uint8_t* row(ptrdiff_t y) const { return data + y * step; }
};

// Calls row(width, row of each image) from the top down; once, with all pixels, when the rows of every image lie end to
// end. A row function that must see each row on its own walks the rows itself.
template <class Row, class... Images>
void eachRow(Size size, Row&& row, const Images&... images) {
  if ((images.joined(size.width) && ...)) {
    size.width *= size.height;
    size.height = 1;
  }
  for (ptrdiff_t y = 0; y < size.height; ++y) row(size.width, images.row(y)...);
}

// For scratch of a fixed size: calls work(x, count) for pieces of at most `longest` that together are the columns 0 to
// width - 1, from left to right. They are about equally long, so none is left too short for a register.
template <class Work>
void eachPiece(ptrdiff_t width, ptrdiff_t longest, Work&& work) {
  if (width <= longest) return work(ptrdiff_t{0}, width);
  const ptrdiff_t pieces = (width + longest - 1) / longest;
  for (ptrdiff_t i = 0, x = 0; i < pieces; ++i) {
    const ptrdiff_t end = width * (i + 1) / pieces;
    work(x, end - x);
    x = end;
  }
}

// --- Checks. Each answers 0 or its error; firstError names them in the order that its family promises:
//   if (kuvStatus error = firstError(pointers(pSrc, pDst), size(roiSize))) return error;
template <class... P>
kuvStatus pointers(const P*... p) {
  return ((p == nullptr) || ...) ? kuvStatusNullPointer : kuvStatusOk;
}

template <class... Step>
kuvStatus steps(Step... s) {
  return ((s < 1) || ...) ? kuvStatusBadStep : kuvStatusOk;
}

// For the families that want every row to begin a whole number of elements after the last.
template <class T, class... Step> kuvStatus stepsAligned(Step... s) {
  return ((s % static_cast<ptrdiff_t>(sizeof(T)) != 0) || ...) ? kuvStatusStepNotAligned : kuvStatusOk;
}

inline kuvStatus require(bool condition, kuvStatus otherwise) { return condition ? kuvStatusOk : otherwise; }

inline kuvStatus size(Size s) { return s.width < 1 || s.height < 1 ? kuvStatusBadSize : kuvStatusOk; }

template <class... Check>
kuvStatus firstError(Check... check) {
  kuvStatus first = kuvStatusOk;
  ((first = first ? first : check), ...);
  return first;
}

}  // namespace kuvi
