// The borders of the resizers: one function from a tap's position to the position that is read.
#pragma once

#include "frame/bordered.h"

namespace kuvi {

// The ends of the source along one axis. By default every tap is read where it lies.
struct SourceEdges {
  ptrdiff_t length = 0;
  int kind = kuvBorderReplicate;
  bool lowInMemory = true, highInMemory = true;

  ptrdiff_t operator()(ptrdiff_t tap) const {
    const bool outside = (tap < 0 && !lowInMemory) || (tap >= length && !highInMemory);
    return outside ? broughtInside(kind, tap, length, lowInMemory || highInMemory) : tap;
  }

 private:
  // Out of line: it is rare, and every tap of every zone would have a copy.
  [[gnu::noinline]] static ptrdiff_t broughtInside(int kind, ptrdiff_t tap, ptrdiff_t length, bool otherSideInMemory) {
    const ptrdiff_t repeated = kind == kuvBorderMirrorEdge;
    if (!otherSideInMemory || (kind != kuvBorderMirror && !repeated)) return borderPosition(kind, tap, length);
    // A filter may be wider than the source. Its mirrored taps then go on into the memory beyond the other side.
    return tap < 0 ? -tap - repeated : 2 * (length - 1) + repeated - tap;
  }
};

}  // namespace kuvi
