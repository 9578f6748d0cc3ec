// A part of the general filter's region, and the walk over its results.
//
// A run cuts its region into bands along the edges and an interior. How a result is rounded and in which order its
// products are added depends on the width of the part that holds it, and on its place there.
#pragma once

#include <algorithm>

#include "frame/block.h"
#include "frame/narrow.h"
#include "frame/prefetch.h"

namespace kuvi::filter {

// How the source elements of one result lie in memory, from the top left one.
struct Window {
  Size size;
  ptrdiff_t step, pixelBytes;

  ptrdiff_t offset(ptrdiff_t row, ptrdiff_t column) const { return row * step + column * pixelBytes; }

  // Calls f(address) for each row of the window that begins at `first`, or for each of its elements.
  void eachRow(const uint8_t* first, auto f) const {
    for (ptrdiff_t row = 0; row < size.height; ++row) f(first + row * step);
  }
  template <class>
  void eachElement(const uint8_t* first, auto f) const {
    const ptrdiff_t toNextRow = offset(1, 1 - size.width);
    ptrdiff_t at = 0, left = size.width;
#pragma GCC unroll 2  // for callers that take the elements in pairs
    for (ptrdiff_t k = 0; k < size.width * size.height; ++k) {
      f(first + at);
      at += --left ? pixelBytes : toNextRow;
      left = left ? left : size.width;
    }
  }
};

// Results from elements of type In. The channels of a pixel are neighbouring results like any others.
template <class In, class Out = In>
struct Part {
  const uint8_t* src;  // where the first window begins
  ptrdiff_t srcStep;
  uint8_t* dst;
  ptrdiff_t dstStep;
  Size size;  // in elements
  int channels;

  ptrdiff_t pixels() const { return size.width / channels; }
  Window window(Size kernelSize) const { return {kernelSize, srcStep, channels * ptrdiff_t{sizeof(In)}}; }

  Part columns(ptrdiff_t first, ptrdiff_t count) const {
    return {src + first * sizeof(In), srcStep, dst + first * sizeof(Out), dstStep, {count, size.height}, channels};
  }
  Part rows(ptrdiff_t first, ptrdiff_t count) const {
    return {src + first * srcStep, srcStep, dst + first * dstStep, dstStep, {size.width, count}, channels};
  }
  Part allButLast(ptrdiff_t count) const { return columns(0, size.width - count); }
  Part last(ptrdiff_t count) const { return columns(size.width - count, count); }
};

// N neighbouring values: registers, or a single one as it is.
template <class T, int N>
using Values = std::conditional_t<N == 1, T, Lanes<T, N>>;

// Computes a row of n results. `results.at<N>(window)` gives N of them, where N is `longBlock`, `shortBlock` or 1.
// Long blocks keep the processor busy; short ones do what would fill no more than half of one. The last block overlaps
// the one before it.
template <class In, class Out, class Results>
[[gnu::flatten, gnu::noinline]] void filterRow(const Results& shared, const uint8_t* src, uint8_t* dst, ptrdiff_t n) {
  constexpr int longBlock = Results::longBlock, shortBlock = Results::shortBlock;
  const Results results = shared;  // out of reach of the stores
  const auto compute = [&]<int N>(ptrdiff_t i) {
    store<Values<Out, N>>(dst + i * sizeof(Out), results.template at<N>(src + i * sizeof(In)));
  };
  ptrdiff_t i = 0;
  if (shortBlock > 1 && n < shortBlock) {
    for (; i < n; ++i) compute.template operator()<1>(i);
    return;
  }
  if constexpr (longBlock > shortBlock)
    for (; n >= longBlock && n - i > longBlock / 2; i += longBlock) {
      // Images of smaller elements don't wait for the memory.
      if constexpr (std::is_same_v<In, Out> && std::is_floating_point_v<In>) {
        prefetch(src + results.window.offset(results.window.size.height - 1, 0) + i * sizeof(In),
                 longBlock * sizeof(In));
        prefetch(dst + i * sizeof(Out), longBlock * sizeof(Out));
      }
      compute.template operator()<longBlock>(std::min(i, n - longBlock));
    }
  for (; i < n; i += shortBlock) compute.template operator()<shortBlock>(std::min(i, n - shortBlock));
}

// Computes a part. The bands at the left and right edges are too narrow for a block. Some wider parts, too, fill longer
// blocks or fewer of them as one row.
template <class In, class Out, class Results>
void filterPart(const Part<In, Out>& part, Results results) {
  constexpr ptrdiff_t longBlock = Results::longBlock, block = Results::shortBlock;
  const ptrdiff_t n = part.size.width;
  const Size reach{(results.window.size.width - 1) * part.channels, results.window.size.height - 1};
  if (n < block || (n < longBlock && (longBlock > 2 * block || n + reach.width <= roundedUp(n, block)))) {
    SideBySide rows(block, part.size, reach, sizeof(In), sizeof(Out));
    if (rows.serve()) {
      results.window.step = rows.windows().step;
      while (rows.next(Source<uint8_t>(part.src, part.srcStep), {part.dst, part.dstStep}))
        filterRow<In, Out>(results, rows.windows().data, rows.results(), rows.length());
      return;
    }
  }
  for (ptrdiff_t y = 0; y < part.size.height; ++y)
    filterRow<In, Out>(results, part.src + y * part.srcStep, part.dst + y * part.dstStep, n);
}

// --- The arithmetic for each kind of kernel.

struct Spec;

template <class T> void applyIntegers(const Spec& spec, const Part<T>& part);          // 8u, 16s
template <class T> void applyFloatsToIntegers(const Spec& spec, const Part<T>& part);  // 8u, 16u, 16s
void applyFloats(const Spec& spec, const Part<float>& part);
// The first element of a window meets the last tap.
void applyDoubles(const double* taps, Size kernelSize, const Part<double>& part);

}  // namespace kuvi::filter
