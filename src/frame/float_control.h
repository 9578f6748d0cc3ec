// The processor's floating-point control word, changed for a scope; and doubles classified by their bits.
#pragma once

#include <bit>
#include <cstdint>

namespace kuvi {

// Bits of the word.
enum FloatControlBits : uint32_t {
  invalidFlag = 0x0001,
  divideByZeroFlag = 0x0004,
  underflowFlag = 0x0010,
  allFlags = 0x003F,
  denormalsAreZero = 0x0040,
  underflowMask = 0x0800,
  allMasks = 0x1F80,
  roundingField = 0x6000,  // all ones: toward zero; none: to the nearest
  flushToZero = 0x8000
};

// For work that needs settings of its own: gives the bits in `mask` the values in `bits`, and puts the bits in
// `restored` back when the scope ends, on every way out of it. The word is written only where that changes it. The
// functions are never inlined, so the compiler moves no arithmetic past them.
class FloatControl {
 public:
  FloatControl(uint32_t bits, uint32_t mask, uint32_t restored);
  ~FloatControl();
  FloatControl(const FloatControl&) = delete;
  FloatControl& operator=(const FloatControl&) = delete;

 private:
  const uint32_t before, restored;
};

// In this scope, results below the normal range become 0, without a trap and without a trace.
class FlushingScope : FloatControl {
 public:
  FlushingScope() : FloatControl(flush, flush, flush | underflowFlag) {}

 private:
  static constexpr uint32_t flush = flushToZero | underflowMask;
};

// In this scope, arithmetic rounds to the nearest, and numbers below the normal range are no zeros. Whatever decides a
// size, an offset or which memory is touched is computed in one: a caller may ask for sizes in one mode and run in
// another.
class NearestScope : FloatControl {
 public:
  NearestScope() : FloatControl(0, modes, modes) {}

 private:
  static constexpr uint32_t modes = roundingField | flushToZero | denormalsAreZero;
};

bool roundsToNearest();

// The zero that changes no sum, not even a zero: -0.0, but +0.0 while the caller rounds downward. It stands for a term
// that is left out, and for a sum that hasn't begun.
float neutralZero();

// These raise no flag, whatever x holds.
inline bool isFinite(double x) { return (std::bit_cast<uint64_t>(x) >> 52 & 0x7FF) != 0x7FF; }
inline bool isNan(double x) { return std::bit_cast<uint64_t>(x) << 1 > 0x7FFull << 53; }
// Numbers below the normal range are none, whatever the control word says.
inline bool isZero(double x) { return std::bit_cast<uint64_t>(x) << 1 == 0; }

}  // namespace kuvi
