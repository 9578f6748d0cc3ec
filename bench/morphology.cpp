// Maximum filters and a dilation beside a copy of the same bytes.
#include "per_window.h"

namespace {

const bool table = [] {
  const Query max = kuviFilterMaxBorderGetBufferSize;
  bordered("kuviFilterMaxBorder_8u_C1R", kuviFilterMaxBorder_8u_C1R, max, kuvDataType8u, 1, {3, 15, 101});
  bordered("kuviFilterMaxBorder_32f_C1R", kuviFilterMaxBorder_32f_C1R, max, kuvDataType32f, 1, {3, 15});
  unbordered("kuviDilate3x3_64f_C1R", kuviDilate3x3_64f_C1R, 1);
  return true;
}();

}  // namespace
