// What a call says about its volumes: their sizes, and where their planes begin.
#pragma once

#include "frame/image.h"

namespace kuvi {

// A size in voxels, from either form of an export.
struct Extent {
  ptrdiff_t width, height, depth;
  Extent(ptrdiff_t w, ptrdiff_t h, ptrdiff_t d) : width(w), height(h), depth(d) {}
  Extent(VolumeSize s) : width(s.width), height(s.height), depth(s.depth) {}
  Extent(VolumeSizeL s) : width(s.width), height(s.height), depth(s.depth) {}
  Size plane() const { return {width, height}; }
};

// A check for firstError.
inline kuvStatus volumeSize(Extent s) { return s.depth < 1 ? kuvStatusBadSize : size(s.plane()); }

// Planes that lie a step apart (C1V) or have a pointer each (C1PV). Steps are in bytes; positions may be negative.
template <class Byte>
class Planes {
  using Void = std::conditional_t<std::is_const_v<Byte>, const void, void>;

 public:
  static Planes stacked(Void* first, ptrdiff_t planeStep, ptrdiff_t rowStep) {
    return {static_cast<Byte*>(first), planeStep, nullptr, rowStep};
  }
  template <class T>
  static Planes listed(T* const* pointers, ptrdiff_t rowStep) {
    return {nullptr, 0, reinterpret_cast<const uint8_t*>(pointers), rowStep};
  }

  Byte* plane(ptrdiff_t z) const {
    return list ? load<Byte*>(list + z * ptrdiff_t{sizeof(Byte*)}) : first + z * planeStep;
  }
  Byte* row(ptrdiff_t y, ptrdiff_t z) const { return plane(z) + y * step; }

  Byte* first;
  ptrdiff_t planeStep;
  const uint8_t* list;
  ptrdiff_t step;  // of rows
};

using SourcePlanes = Planes<const uint8_t>;
using TargetPlanes = Planes<uint8_t>;

}  // namespace kuvi
