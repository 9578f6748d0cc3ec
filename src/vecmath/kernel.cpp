// The control word while a vector function works: the default settings, and the caller's afterwards.
#include "vecmath/kernel.h"

#include "frame/float_control.h"

namespace kuvi {
namespace {
constexpr uint32_t settings = 0xFFC0, inexactFlag = 0x0020;
}

DefaultArithmetic::DefaultArithmetic() : before(_mm_getcsr()) {
  if ((before & settings) != allMasks) _mm_setcsr((before & ~settings) | allMasks);
}

DefaultArithmetic::~DefaultArithmetic() {
  if ((before & settings) != allMasks) _mm_setcsr(before);
  else if (const uint32_t now = _mm_getcsr(); now & allFlags & ~inexactFlag) _mm_setcsr(allMasks | (now & inexactFlag));
}

}  // namespace kuvi
