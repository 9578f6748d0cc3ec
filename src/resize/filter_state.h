// The state of the filter resize: a header at the caller's pointer, whatever its alignment, then tables and a work
// area.
#pragma once

#include "frame/block.h"
#include "kuvi/resize.h"

namespace kuvi::resize {

// For the Hann kernel and for Lanczos.
constexpr uint32_t kuvSpecIdResizeFilter0 = 0x4B617378, kuvSpecIdResizeFilter1 = 0x4B617379;

// An axis repeats itself every srcPeriod source and dstPeriod destination pixels; each pixel of a period is a phase.
// The taps of a phase go from its base index - radius to its base index + radius. Tables are distances from the header.
struct ResizeFilterAxis {
  ptrdiff_t srcLen, dstLen, srcPeriod, dstPeriod, radius;
  ptrdiff_t baseIndex;  // an int32_t for each phase
  // For each phase a zero and the weight of each tap, in 512ths, as int16_t. The first `coarseCount` destination pixels
  // take `coarseWeights`, which are rounded to 256ths.
  ptrdiff_t weights, coarseWeights, coarseCount;

  ptrdiff_t taps() const { return 2 * radius + 1; }
  ptrdiff_t phaseBytes() const { return 2 * (taps() + 1); }
  bool scaled() const { return srcLen != dstLen; }
};

struct FilterHeader {
  uint32_t id;
  ResizeFilterAxis vertical, horizontal;
  ptrdiff_t work;
};

}  // namespace kuvi::resize
