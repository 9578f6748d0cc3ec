// The specification of kuviFilterBorder, the general filter: a header, and behind it the taps in the form that their
// sums read.
#pragma once

#include "filter/integer_sums.h"
#include "frame/block.h"
#include "kuvi/filter.h"

namespace kuvi::filter {

// What the taps are. The codes are unlike anything that fresh memory holds.
enum class Kind : uint32_t {
  integersOn8u = 0x4B464230,  // int16_t
  integersOn16s,              // the same
  floats,                     // f32x4: each tap in all lanes
  doubles                     // double, the last tap first
};

struct Spec {
  Kind kind;
  kuviSize kernelSize;
  kuviRoundMode roundMode;  // without the accurate flag
  bool accurate, mayBeAccurate;
  bool mayHaveOffset;
  int32_t offset;

  // Integer taps.
  int32_t divisor;
  float reciprocal;
  TapRange range;

  // Float taps: the sum of their magnitudes.
  float weight;

  static constexpr int tapsAt = 128;
  template <class Tap> Tap* taps() { return reinterpret_cast<Tap*>(specAtPointer(this) + tapsAt); }
  template <class Tap> const Tap* taps() const { return reinterpret_cast<const Tap*>(specAtPointer(this) + tapsAt); }
};
static_assert(sizeof(Spec) <= Spec::tapsAt);

// What the size query counts for the header, and for bringing it to a multiple of 64 bytes.
inline constexpr int specHeaderBytes = Spec::tapsAt + 63;

// Whether a kernel of integers is applied as such. Otherwise Init divides it by its divisor and keeps floats.
inline bool staysInteger(kuviDataType dataType, kuviSize kernelSize, int channels) {
  if (dataType == kuvDataType16u) return false;
  if (dataType != kuvDataType16s) return true;
  return channels <= 2 && kernelSize.height > 1 && kernelSize.width > (channels == 1 ? 2 : 1);
}

// A check for firstError. Two channels pass, though no run takes them.
inline kuvStatus channelsUpTo(int most, int channels) {
  return require(channels >= 1 && channels <= most, kuvStatusBadChannel);
}

}  // namespace kuvi::filter
