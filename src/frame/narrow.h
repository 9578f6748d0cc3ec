// Regions narrower than a block of results.
//
// A filter computes blocks of neighbouring results and reads nothing but their windows, so a narrow region would go
// result by result. Instead the rows under its windows are laid side by side, as one long row. Where a window has its
// next row, so have all others, and what the filter makes of the places between the results is dropped.
//
//   SideBySide rows(block, region, reach, sizeof(T), sizeof(T));
//   while (rows.next(source, target)) filter(rows.windows(), rows.results(), rows.length());
#pragma once

#include "frame/bordered.h"

namespace kuvi {

class SideBySide {
 public:
  // `blockLength` and `region` count elements of the results. The windows of a row cover reach.width elements more,
  // those of a column reach.height rows more. Elements have so many bytes.
  SideBySide(ptrdiff_t blockLength, Size region, Size reach, ptrdiff_t sourceBytes, ptrdiff_t resultBytes);

  // Not if the windows are too large, or if blocks would hold too few results to be worth it. In place, the next
  // windows must not reach the results before the last, which are written already.
  bool serve(InPlace inPlace = InPlace::no) const {
    return rowsAtOnce > 0 && (inPlace == InPlace::no || rowsAtOnce >= std::min(reach.height, region.height));
  }

  // Writes the last results, and takes the windows of the next rows; false behind the last. A source without a border
  // begins with the region's first window.
  bool next(Source<uint8_t> source, Target<uint8_t> target);
  bool next(const WindowRows& source, Target<uint8_t> target);
  bool next(const BorderedSource& source, Target<uint8_t> target);

  // The first window, with the distance of its rows.
  Source<uint8_t> windows() const { return {first, pitch * sourceBytes}; }
  uint8_t* results() { return memory + room - resultRoom; }
  // Of the row of results: a block at least.
  ptrdiff_t length() const { return std::max(block, (rows - 1) * pitch + region.width); }

 private:
  static constexpr ptrdiff_t room = 6144;

  template <class Read>
  bool next(Target<uint8_t> target, Read read);

  const ptrdiff_t block;
  const Size region, reach;
  const ptrdiff_t sourceBytes, resultBytes;
  const ptrdiff_t pitch;  // from row to row, in elements
  ptrdiff_t rowsAtOnce = 0, resultRoom = 0;
  ptrdiff_t top = 0, rows = 0;  // of the results that the windows belong to
  const uint8_t* first = memory;
  uint8_t memory[room];
};

// Calls kernel(rows, count, dst) for runs of `count` results, as eachWindowRow does, or for the long rows of a narrow
// region.
template <class D, class L, class Kernel>
void filterByRows(const BorderedSource& source, Target<D, L> target, uint8_t* buffer, InPlace inPlace,
                  const Kernel& kernel) {
  constexpr int C = L::channels;
  const ptrdiff_t element = source.pixelBytes / C,
                  blockPixels = (16 / std::min<ptrdiff_t>(element, sizeof(D)) + C - 1) / C;
  const Size size = source.size, mask = source.reach.mask();
  if (L::written == C && size.width < blockPixels) {
    SideBySide joined(blockPixels * C, {size.width * C, size.height}, {(mask.width - 1) * C, mask.height - 1}, element,
                      sizeof(D));
    if (joined.serve(inPlace)) {
      while (joined.next(source, {target.data, target.step}))
        kernel({joined.windows().data, joined.windows().step, mask.height}, joined.length() / C, joined.results());
      return;
    }
  }
  eachWindowRow(source, buffer, inPlace, [&](const WindowRows& rows, ptrdiff_t x, ptrdiff_t y, ptrdiff_t count) {
    kernel(rows, count, target.row(y) + x * C * sizeof(D));
  });
}

}  // namespace kuvi
