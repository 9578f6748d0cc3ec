// Memory that the caller owns and the library sizes and fills: work buffers and specifications.
//
// A size query computes its formula as a ByteCount and hands it to `report`; the run cuts its parts from the buffer
// with a Carver. A specification holds distances from its beginning, never pointers, so that a copy of it works. A
// block may lie at any address: unless it was aligned here, its fields go through `load` and `store`.
#pragma once

#include <algorithm>
#include <compare>
#include <limits>

#include "frame/image.h"

namespace kuvi {

// --- What a query is told about pixels.

template <class T>
constexpr kuviDataType dataTypeOf = std::is_same_v<T, uint8_t>    ? kuvDataType8u
                                    : std::is_same_v<T, uint16_t> ? kuvDataType16u
                                    : std::is_same_v<T, int16_t>  ? kuvDataType16s
                                    : std::is_same_v<T, float>    ? kuvDataType32f
                                                                  : kuvDataType64f;

// 0 for a code that names no type.
constexpr int elementBytes(kuviDataType type) {
  switch (type) {
    case kuvDataType8u: return 1;
    case kuvDataType16u:
    case kuvDataType16s: return 2;
    case kuvDataType32f: return 4;
    case kuvDataType64f: return 8;
    default: return 0;
  }
}

// Checks for firstError.
template <class... T>
kuvStatus dataTypeAmong(kuviDataType type) {
  return require(((type == dataTypeOf<T>) || ...), kuvStatusBadDataType);
}
inline kuvStatus channelCount(int channels, kuvStatus error = kuvStatusBadChannelCount) {
  return require(channels == 1 || channels == 3 || channels == 4, error);
}
inline kuvStatus oneChannel(int channels, kuvStatus error = kuvStatusBadChannelCount) {
  return require(channels == 1, error);
}
inline kuvStatus oneOrThreeChannels(int channels) {
  return require(channels == 1 || channels == 3, kuvStatusBadChannelCount);
}

// The longest side that the warps take, and the resizers with 64-bit sizes.
inline kuvStatus sideLimit(Size s) { return require(std::max(s.width, s.height) < 1 << 25, kuvStatusSizeTooLarge); }
inline kuvStatus sideLimit(Size src, Size dst) { return firstError(sideLimit(src), sideLimit(dst)); }

// --- Sizes.

constexpr ptrdiff_t cacheLine = 64;

constexpr ptrdiff_t roundedUp(ptrdiff_t n, ptrdiff_t multiple) { return (n + multiple - 1) / multiple * multiple; }

constexpr bool isPowerOfTwo(int64_t n) { return n > 0 && (n & (n - 1)) == 0; }

// A number of bytes, not below 0. Sums and products that 64 bits can't hold become a number that fits no output.
class ByteCount {
 public:
  constexpr ByteCount(int64_t n = 0) : count(n) {}

  friend constexpr ByteCount operator+(ByteCount a, ByteCount b) {
    return __builtin_add_overflow(a.count, b.count, &a.count) ? endless : a.count;
  }
  friend constexpr ByteCount operator*(ByteCount a, ByteCount b) {
    return __builtin_mul_overflow(a.count, b.count, &a.count) ? endless : a.count;
  }
  constexpr ByteCount& operator+=(ByteCount more) { return *this = *this + more; }
  friend constexpr auto operator<=>(ByteCount, ByteCount) = default;

  constexpr ByteCount roundedUp(int64_t multiple) const {
    return count % multiple == 0 ? *this : *this + (multiple - count % multiple);
  }
  template <class Out = int32_t>
  constexpr bool fits() const {
    return count < endless && count <= std::numeric_limits<Out>::max();
  }
  constexpr int64_t value() const { return count; }

 private:
  static constexpr int64_t endless = std::numeric_limits<int64_t>::max();
  int64_t count;
};

// Writes a query's answer into an output of 32 or 64 bits; if it doesn't fit, nothing.
template <class Out>
kuvStatus report(ByteCount bytes, Out* pSize, kuvStatus tooLarge = kuvStatusSizeTooLarge) {
  if (!bytes.fits<Out>()) return tooLarge;
  *pSize = static_cast<Out>(bytes.value());
  return kuvStatusOk;
}

// Two answers, written in this order; if one of them doesn't fit, neither.
template <class Out>
kuvStatus reportBoth(ByteCount first, Out* pFirst, ByteCount second, Out* pSecond) {
  if (!first.fits<Out>() || !second.fits<Out>()) return kuvStatusSizeTooLarge;
  report(first, pFirst);
  return report(second, pSecond);
}

// --- Work buffers.

// The first address from p on that is a multiple of `alignment`, a power of two.
template <class Byte>
Byte* alignedUp(Byte* p, ptrdiff_t alignment) {
  static_assert(sizeof(Byte) == 1);
  return p + (-reinterpret_cast<uintptr_t>(p) & (alignment - 1));
}

// Hands out the parts of a buffer, one behind the other. The query's formula must have room for the alignments.
class Carver {
 public:
  explicit Carver(void* buffer) : first(static_cast<uint8_t*>(buffer)), next(first) {}

  uint8_t* bytes(ptrdiff_t count, ptrdiff_t alignment = 1) {
    uint8_t* const part = alignedUp(next, alignment);
    next = part + count;
    return part;
  }
  template <class T>
  T* array(ptrdiff_t count, ptrdiff_t alignment = alignof(T)) {
    return reinterpret_cast<T*>(bytes(count * static_cast<ptrdiff_t>(sizeof(T)), alignment));
  }
  ptrdiff_t used() const { return next - first; }

 private:
  uint8_t* first;
  uint8_t* next;
};

// --- The three places of a specification in the caller's block. The bytes are const if the block is.

template <class Block>
auto specAtPointer(Block* block) {
  return reinterpret_cast<std::conditional_t<std::is_const_v<Block>, const uint8_t, uint8_t>*>(block);
}

// At the next multiple of 64.
template <class Block>
auto specOnCacheLine(Block* block) {
  return alignedUp(specAtPointer(block), cacheLine);
}

// At the next multiple of 8 behind the block's first byte, which holds the distance. Init places the specification;
// a run finds it, or null where that byte is no such distance.
inline uint8_t* placeSpecBehindDistance(void* block) {
  uint8_t* const first = specAtPointer(block);
  uint8_t* const spec = alignedUp(first + 1, 8);
  *first = static_cast<uint8_t>(spec - first);
  return spec;
}
inline const uint8_t* specBehindDistance(const void* block) {
  const uint8_t* const first = specAtPointer(block);
  return *first >= 1 && *first <= 8 ? first + *first : nullptr;
}

}  // namespace kuvi
