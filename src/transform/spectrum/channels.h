// A check for firstError, in the size queries of functions that exist for one channel and for three.
#pragma once

#include "kuvi/status.h"

namespace kuvi::spectrum {

inline kuvStatus oneOrThree(int channels) {
  return channels == 1 || channels == 3 ? kuvStatusOk : kuvStatusBadChannelCount;
}

}  // namespace kuvi::spectrum
