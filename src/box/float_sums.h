// Means and window sums of floats with a border.
#pragma once

#include "box/call.h"

namespace kuvi::box {

enum class Outcome { mean, sum };

// For C1, C3, C4 and AC4.
template <class L>
void sumFloats(const Call& call, Outcome outcome);

}  // namespace kuvi::box
