// The argument list that the calls with a border have in common, for the tables at the foot of their files.
#pragma once

#include "resize/tile.h"

// RUN<type, channels>(Call) for one type, with 1, 3 and 4 channels, and with sizes of 32 and of 64 bits.
#define KUVI_RESIZE_CALL(NAME, RUN, T, C, L)                                                                          \
  kuvStatus NAME##_##T##_C##C##R##L(const px_##T* pSrc, Int##L srcStep, px_##T* pDst, Int##L dstStep,                 \
                                    Offset##L dstOffset, Roi##L dstSize, kuviBorderType border, const px_##T*,        \
                                    const ResizeSpec* pSpec, uint8_t* pBuffer) {                                      \
    return RUN<px_##T, C>({specId##L, pSrc, srcStep, pDst, dstStep, dstOffset, dstSize, border, pSpec, pBuffer});     \
  }
#define KUVI_RESIZE_CALLS(NAME, RUN, T) \
  KUVI_RESIZE_CALL(NAME, RUN, T, 1, )   \
  KUVI_RESIZE_CALL(NAME, RUN, T, 3, )   \
  KUVI_RESIZE_CALL(NAME, RUN, T, 4, )   \
  KUVI_RESIZE_CALL(NAME, RUN, T, 1, _L) \
  KUVI_RESIZE_CALL(NAME, RUN, T, 3, _L) \
  KUVI_RESIZE_CALL(NAME, RUN, T, 4, _L)
