// A check for firstError, in the families that want every row to begin a whole number of elements after the last.
#pragma once

#include "frame/image.h"

namespace kuvi {

template <class T, class... Step>
kuvStatus stepsAligned(Step... s) {
  return ((s % static_cast<ptrdiff_t>(sizeof(T)) != 0) || ...) ? kuvStatusStepNotAligned : kuvStatusOk;
}

}  // namespace kuvi
