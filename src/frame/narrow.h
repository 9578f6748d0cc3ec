// Regions narrower than a block of results.
//
// A filter computes blocks of neighbouring results and reads nothing but their windows, so a narrow region would go
// result by result. Instead it is copied to where there is room for blocks: strips of its rows lie side by side, as
// many as fill one. What the filter makes of the space between them is dropped.
//
//   SideBySide strips(block, region, reach, sizeof(T), sizeof(T));
//   while (strips.next(source, target)) filter(strips.windows(), strips.results(), strips.size());
#pragma once

#include "frame/bordered.h"

namespace kuvi {

// How many rows of the source, and of the results, belong together.
struct RowGroup {
  ptrdiff_t in = 1, out = 1;
};

class SideBySide {
 public:
  // `blockLength` and `region` count elements of the results and groups of rows. The windows of a row cover reach.width
  // elements more, those of a column reach.height rows more. Elements have so many bytes.
  SideBySide(ptrdiff_t blockLength, Size region, Size reach, ptrdiff_t sourceBytes, ptrdiff_t resultBytes,
             RowGroup group = {});

  // Not if the windows are too large, or if blocks would hold too few results to be worth it. In place, the next windows
  // must not reach the results before the last, which are written already.
  bool serve(InPlace inPlace = InPlace::no) const {
    return height > 0 && (inPlace == InPlace::no || strips * height >= std::min(reach.height, region.height));
  }

  // Writes the last results, and takes the windows of the next rows; false behind the last. A source without a border
  // begins with the region's first window.
  bool next(Source<uint8_t> source, Target<uint8_t> target);
  bool next(const WindowRows& source, Target<uint8_t> target);
  bool next(const BorderedSource& source, Target<uint8_t> target);

  Source<uint8_t> windows() const { return {memory, windowStep}; }
  Target<uint8_t> results() { return {memory + windowRows(height) * windowStep, resultStep}; }
  // Of the results: a block, and groups of rows.
  Size size() const { return {block, height}; }

 private:
  static constexpr ptrdiff_t room = 6144;

  ptrdiff_t windowRows(ptrdiff_t groups) const { return groups * group.in + reach.height; }
  template <class F>
  void eachStrip(ptrdiff_t top, F f) const;
  template <class Read>
  bool next(Target<uint8_t> target, Read read);

  const ptrdiff_t block;
  const Size region, reach;
  const RowGroup group;
  const ptrdiff_t sourceBytes, resultBytes, windowStep, resultStep;
  const ptrdiff_t pitch;  // from strip to strip, in elements
  const ptrdiff_t strips;
  ptrdiff_t height = 0, nextTop = 0;
  uint8_t memory[room];
};

enum class Strips : bool { no, yes };

// Calls kernel(rows, count, dst) for runs of `count` results, as eachWindowRow does, or for the strips of a narrow region.
template <class D, class L, class Kernel>
void filterByRows(const BorderedSource& source, Target<D, L> target, uint8_t* buffer, InPlace inPlace,
                  const Kernel& kernel, Strips allowed = Strips::yes) {
  constexpr int C = L::channels;
  const ptrdiff_t element = source.pixelBytes / C,
                  blockPixels = (16 / std::min<ptrdiff_t>(element, sizeof(D)) + C - 1) / C;
  const Size size = source.size, mask = source.reach.mask();
  if (L::written == C && size.width < blockPixels && allowed == Strips::yes) {
    SideBySide strips(blockPixels * C, {size.width * C, size.height}, {(mask.width - 1) * C, mask.height - 1}, element,
                      sizeof(D));
    if (strips.serve(inPlace)) {
      while (strips.next(source, {target.data, target.step}))
        for (ptrdiff_t y = 0; y < strips.size().height; ++y)
          kernel({strips.windows().row(y), strips.windows().step, mask.height}, blockPixels, strips.results().row(y));
      return;
    }
  }
  eachWindowRow(source, buffer, inPlace, [&](const WindowRows& rows, ptrdiff_t x, ptrdiff_t y, ptrdiff_t count) {
    kernel(rows, count, target.row(y) + x * C * sizeof(D));
  });
}

}  // namespace kuvi
