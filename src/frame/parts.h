// The rectangles into which a filter cuts its region, where its results show that cut: float sums start afresh in each
// part, and a part's width chooses their order. Each part goes to the kernel through BorderedSource::blockFor.
#pragma once

#include "frame/block.h"
#include "frame/bordered.h"

namespace kuvi {

// At most five rectangles, in the order in which they are computed.
class Parts {
 public:
  void add(Rect part) {
    if (!part.empty()) parts[count++] = part;
  }
  const Rect* begin() const { return parts; }
  const Rect* end() const { return parts + count; }

 private:
  Rect parts[5];
  int count = 0;
};

// How thick the bands along the sides are whose masks leave the caller's memory. A mirrored one has 2 lines or more.
inline Reach borderBands(Reach reach, kuviBorderType type) {
  const auto farBand = [type](ptrdiff_t nearReach, ptrdiff_t farReach) {
    return kindOf(type) == kuvBorderMirror && nearReach == 0 && farReach == 1 ? 2 : farReach;
  };
  return {type & kuvBorderInMemLeft ? 0 : reach.left, type & kuvBorderInMemTop ? 0 : reach.top,
          type & kuvBorderInMemRight ? 0 : farBand(reach.left, reach.right),
          type & kuvBorderInMemBottom ? 0 : farBand(reach.top, reach.bottom)};
}

// A region that is no larger than its mask in one direction is not cut.
inline bool isOnePart(Size size, Reach reach, kuviBorderType type) {
  return sidesInMemory(type) == kuvBorderInMem || size.width <= reach.mask().width ||
         size.height <= reach.mask().height;
}

// For size queries: the pixels of the larger of two bands with their borders, one along the rows and one along the
// columns, for results as thick as the mask's reach and `more`. A region that is not cut counts whole.
inline ByteCount bandPixels(Size size, Size mask, int more = 0) {
  const ByteCount width = size.width + mask.width - 1, height = size.height + mask.height - 1;
  if (size.width <= mask.width || size.height <= mask.height) return width * height;
  return std::max(width * (mask.height / 2 + more + mask.height - 1),
                  height * (mask.width / 2 + more + mask.width - 1));
}

// The general filter's cut: top, bottom, left, right, interior. A side in memory has no band.
inline Parts bandsAndInterior(Size size, Reach reach, kuviBorderType type) {
  const Reach band = isOnePart(size, reach, type) ? Reach{} : borderBands(reach, type);
  const ptrdiff_t height = size.height - band.top - band.bottom;
  Parts parts;
  parts.add({0, 0, size.width, band.top});
  parts.add({0, size.height - band.bottom, size.width, band.bottom});
  parts.add({0, band.top, band.left, height});
  parts.add({size.width - band.right, band.top, band.right, height});
  parts.add({band.left, band.top, size.width - band.left - band.right, height});
  return parts;
}

// The box filter's cut: interior, top, bottom, left, right. A side in memory has a section, too; at the top and bottom
// it leaves the corners to the left and right ones. Where a mirrored band of two columns overlaps it, the band stands.
inline Parts interiorAndSections(Size size, Reach reach, kuviBorderType type) {
  Parts parts;
  if (isOnePart(size, reach, type)) {
    parts.add({0, 0, size.width, size.height});
    return parts;
  }
  const Reach band = borderBands(reach, type);
  const ptrdiff_t right = std::max(band.right, reach.right), bottom = std::max(band.bottom, reach.bottom);
  const auto across = [&](ptrdiff_t y, ptrdiff_t rows, bool inMemory) {
    return inMemory ? Rect{reach.left, y, size.width - reach.left - reach.right, rows} : Rect{0, y, size.width, rows};
  };
  const ptrdiff_t sideHeight = size.height - band.top - band.bottom;
  parts.add({reach.left, reach.top, size.width - reach.left - right, size.height - reach.top - bottom});
  parts.add(across(0, reach.top, type & kuvBorderInMemTop));
  parts.add(across(size.height - bottom, bottom, type & kuvBorderInMemBottom));
  parts.add({0, band.top, reach.left, sideHeight});
  parts.add({size.width - right, band.top, right, sideHeight});
  return parts;
}

}  // namespace kuvi
