// What a histogram specification holds. The caller's block needs no alignment and may be copied: places are distances
// from its beginning, and all of it is read and written as bytes.
#pragma once

#include "frame/image.h"
#include "kuvi/histogram.h"

namespace kuvi {

struct HistogramHeader {
  static constexpr uint32_t filled = 0x74736968;  // "hist"

  kuviDataType dataType;
  int32_t channels;
  int32_t uniform;  // 1 if the bins were asked for as equal
  uint32_t tag;
  int32_t count[4];  // of each channel's levels: floats for 32f, else int32_t
  int64_t place[4];
};

// Where the first level is: sizes that users have stored count on it.
constexpr int64_t histogramHeaderBytes = 80;
static_assert(sizeof(HistogramHeader) <= histogramHeaderBytes);

}  // namespace kuvi
