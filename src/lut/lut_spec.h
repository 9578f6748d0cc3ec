// What a lookup-table specification holds. The caller's block needs no alignment and may be copied: places are
// distances from its beginning, and the header is read and written as bytes.
#pragma once

#include <cstring>

#include "frame/block.h"
#include "kuvi/lut.h"

namespace kuvi {

struct LutChannel {
  int64_t values, levels;  // the caller's, copied; of integer tables only where the mapping is nearest
  int64_t coefficients;    // of 32f: for each interval the slope, or all cubic, then all square, then all linear terms
  int32_t count;           // of levels
  int32_t rising;          // of 32f: whether no level is below the one before it, nor a NaN
};

struct LutHeader {
  uint32_t id;
  int32_t unused;
  int64_t table;  // of integers: every channel's results, one for each value of the type
  LutChannel channel[4];
};
static_assert(sizeof(LutHeader) <= 224);

// Tells interpolation, type and layout, so that a call finds out whether the specification is meant for it.
inline uint32_t lutId(kuviInterpolation interpolation, kuviDataType type, kuviChannelCode channels) {
  const int kind = interpolation == kuvInterpNearest ? 0 : interpolation == kuvInterpLinear ? 1 : 2;
  const int element = type == kuvDataType8u ? 0 : type == kuvDataType16u ? 1 : type == kuvDataType16s ? 2 : 3;
  const int layout = channels == kuvChannelsC1 ? 0 : channels == kuvChannelsC3 ? 1 : channels == kuvChannelsC4 ? 2 : 3;
  return 0x01234567 + 16 * kind + 4 * element + layout;
}

}  // namespace kuvi
