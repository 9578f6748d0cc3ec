// The specifications of the convolution and of the median. Both lie at the caller's pointer, whatever its alignment.
#pragma once

#include "frame/block.h"
#include "frame/volume.h"

namespace kuvi::volume_filter {

// What a specification was made for.
enum class Kind : uint32_t {
  integersOn8u,
  integersOn16s,
  integersOn16u,
  floatsOn8u,
  floatsOn16s,
  floatsOn16u,
  floatsOn32f,
  doublesOn64f,
  medianOf8u,
  medianOf16u,
  medianOf16s,
  medianOf32f,
  medianOf64f,
  none
};

// The convolution of voxels of one type with taps of another.
constexpr Kind convolutionKind(kuviDataType data, kuviDataType taps) {
  const auto among = [taps](Kind withIntegers, Kind withFloats) {
    return taps == kuvDataType16s ? withIntegers : taps == kuvDataType32f ? withFloats : Kind::none;
  };
  switch (data) {
    case kuvDataType8u: return among(Kind::integersOn8u, Kind::floatsOn8u);
    case kuvDataType16s: return among(Kind::integersOn16s, Kind::floatsOn16s);
    case kuvDataType16u: return among(Kind::integersOn16u, Kind::floatsOn16u);
    case kuvDataType32f: return among(Kind::none, Kind::floatsOn32f);
    case kuvDataType64f: return taps == kuvDataType64f ? Kind::doublesOn64f : Kind::none;
    default: return Kind::none;
  }
}

constexpr Kind medianKind(kuviDataType data) {
  switch (data) {
    case kuvDataType8u: return Kind::medianOf8u;
    case kuvDataType16u: return Kind::medianOf16u;
    case kuvDataType16s: return Kind::medianOf16s;
    case kuvDataType32f: return Kind::medianOf32f;
    case kuvDataType64f: return Kind::medianOf64f;
    default: return Kind::none;
  }
}

struct Spec {
  static constexpr ptrdiff_t bytes = 80;  // the taps of a convolution follow

  Kind kind;
  int32_t divisor;  // of integer taps
  VolumeSizeL window;

  static Spec at(const void* block) { return load<Spec>(specAtPointer(block)); }
};
static_assert(sizeof(Spec) <= Spec::bytes);

}  // namespace kuvi::volume_filter
