// The scoped control word. These functions are not inlined, so that no arithmetic moves past them.
#include "frame/float_control.h"

#include <xmmintrin.h>

namespace kuvi {

// Bits that have their values already needn't be put back.
FloatControl::FloatControl(uint32_t bits, uint32_t mask, uint32_t restoredBits)
    : before(_mm_getcsr()), restored((before & mask) == bits ? restoredBits & ~mask : restoredBits) {
  const uint32_t word = (before & ~mask) | (bits & mask);
  if (word != before) _mm_setcsr(word);
}

FloatControl::~FloatControl() {
  if (restored == 0) return;
  const uint32_t now = _mm_getcsr(), word = (now & ~restored) | (before & restored);
  if (word != now) _mm_setcsr(word);
}

bool roundsToNearest() { return _MM_GET_ROUNDING_MODE() == _MM_ROUND_NEAREST; }

float neutralZero() { return _MM_GET_ROUNDING_MODE() == _MM_ROUND_DOWN ? 0.0f : -0.0f; }

}  // namespace kuvi
