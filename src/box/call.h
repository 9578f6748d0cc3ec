// What the box filter and the window sums with a border share: their checks, and a call's arguments after them.
#pragma once

#include "frame/block.h"
#include "frame/parts.h"

namespace kuvi::box {

// Four forms look at the border type after the mask, the others before all else.
template <class T, class L>
kuvStatus checkCall(Source<T, L> src, Target<uint8_t> dst, Size roi, Size mask, kuviBorderType type, const T* pValue,
                    const uint8_t* pBuffer) {
  constexpr bool borderLast = (std::is_same_v<L, C1> && sizeof(T) != 2) ||
                              (std::is_same_v<L, AC4> && std::is_unsigned_v<T>);
  const kuvStatus border = borderWithMirror(type);
  return firstError(borderLast ? kuvStatusOk : border, pointers(src.data, dst.data, pBuffer), steps(src.step, dst.step),
                    size(roi), maskSides(mask), border, borderValue(type, pValue));
}

struct Call {
  BorderedSource source;
  Target<uint8_t> results;
  uint8_t* buffer;  // buffer_size.cpp says what it has room for
  bool inPlace;

  Size mask() const { return source.reach.mask(); }
  int64_t area() const { return mask().width * mask().height; }
  // The interior, or the whole region if it is not cut, comes first.
  Parts parts() const { return interiorAndSections(source.size, source.reach, source.type); }
};

// Whether the region is less than twice as wide or as high as the mask.
inline bool isSmall(Size roi, Size mask) { return roi.width < 2 * mask.width || roi.height < 2 * mask.height; }

}  // namespace kuvi::box
