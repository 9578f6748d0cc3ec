// Images and blocks for tests: memory that touches an unreadable page, and that tells what a call changed.
#pragma once

#include <gtest/gtest.h>
#include <stddef.h>
#include <stdint.h>

#include <cstring>
#include <limits>
#include <type_traits>
#include <vector>

#include "support/tested.h"

#ifdef _WIN32
#include <windows.h>
#undef near
#undef far
#undef small
#else
#include <sys/mman.h>
#endif

// Bytes with an unreadable page before `begin` and another at `end`. There are at least as many as were asked for.
class GuardedBytes {
 public:
  explicit GuardedBytes(size_t bytes) : pages((bytes + page - 1) / page * page) {
#ifdef _WIN32
    all = static_cast<uint8_t*>(VirtualAlloc(nullptr, pages + 2 * page, MEM_RESERVE | MEM_COMMIT, PAGE_NOACCESS));
    DWORD before;
    VirtualProtect(all + page, pages, PAGE_READWRITE, &before);
#else
    all = static_cast<uint8_t*>(mmap(nullptr, pages + 2 * page, PROT_NONE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0));
    mprotect(all + page, pages, PROT_READ | PROT_WRITE);
#endif
    begin = all + page;
    end = begin + pages;
  }
  ~GuardedBytes() {
#ifdef _WIN32
    VirtualFree(all, 0, MEM_RELEASE);
#else
    munmap(all, pages + 2 * page);
#endif
  }
  GuardedBytes(const GuardedBytes&) = delete;
  GuardedBytes& operator=(const GuardedBytes&) = delete;

  uint8_t *begin, *end;

 private:
  static constexpr size_t page = 4096;
  size_t pages;
  uint8_t* all;
};

// Numbers that look random and are the same everywhere; small ones, and the ends of each type's range, come often.
template <class T>
T testValue(uint64_t seed) {
  uint64_t x = (seed + 1) * 0x9E3779B97F4A7C15u;
  x = (x ^ (x >> 29)) * 0xBF58476D1CE4E5B9u;
  x ^= x >> 32;
  if constexpr (std::is_floating_point_v<T>) {
    return static_cast<T>(static_cast<int64_t>(x % 200001) - 100000) / 64;
  } else {
    switch (x >> 60) {
      case 0: return std::numeric_limits<T>::max();
      case 1: return std::numeric_limits<T>::lowest();
      case 2: return static_cast<T>((x >> 8) % 4);
      default: return static_cast<T>(x >> 8);
    }
  }
}

// A specification or a work buffer of exactly the size that a query gave: full of rubbish, at an odd address, and at
// most one byte from the unreadable page. The test fails if a byte around it has changed when it goes.
class GuardedBlock {
 public:
  explicit GuardedBlock(int64_t bytes) : size(bytes), memory(bytes + 2 * margin), first(memory.end - (bytes | 1)) {
    for (uint8_t* p = first - margin; p < memory.end; ++p) *p = rubbish(p);
  }
  // The same bytes at another address, which is the same modulo 64.
  GuardedBlock(const GuardedBlock& other) : GuardedBlock(other.size) { std::memcpy(first, other.first, size); }
  ~GuardedBlock() {
    EXPECT_TRUE(intact(first - margin, first)) << "bytes before a block have changed";
    EXPECT_TRUE(intact(first + size, memory.end)) << "bytes behind a block have changed";
  }

  uint8_t* data() const { return first; }
  template <class Spec>
  Spec* as() const {
    return reinterpret_cast<Spec*>(first);
  }
  bool untouched() const { return intact(first, first + size); }

  const int64_t size;

 private:
  static constexpr int margin = 64;
  uint8_t rubbish(const uint8_t* p) const { return static_cast<uint8_t>((p - first) * 37 + 0xC9); }
  bool intact(const uint8_t* from, const uint8_t* to) const {
    for (; from < to; ++from)
      if (*from != rubbish(from)) return false;
    return true;
  }

  GuardedBytes memory;
  uint8_t* const first;
};

// Which byte of an image touches an unreadable page.
enum class Guard { last, first };

// An image of width x height pixels of `channels` elements. `padding` bytes lie between rows; an odd number of them
// puts wider elements at odd addresses. The image ends with the last pixel of its last row.
template <class T>
class TestImage {
 public:
  const int width, height, channels;
  const ptrdiff_t stepBytes;

  TestImage(int w, int h, int c = 1, int padding = 0, uint64_t seed = 1, Guard guard = Guard::last)
      : width(w),
        height(h),
        channels(c),
        stepBytes(ptrdiff_t(w) * c * sizeof(T) + padding),
        size((h - 1) * stepBytes + ptrdiff_t(w) * c * sizeof(T)),
        memory(size),
        origin(guard == Guard::first ? memory.begin : memory.end - size) {
    std::memset(bytes(), 0xA5, size);
    for (int y = 0; y < height; ++y)
      for (int k = 0; k < width * channels; ++k) set(k, y, testValue<T>(seed * 1000003 + y * 4099 + k));
    remember();
  }

  T* data() const { return reinterpret_cast<T*>(bytes()); }
  int step() const { return static_cast<int>(stepBytes); }
  // The pixel at column x of row y.
  T* at(int x, int y) const { return reinterpret_cast<T*>(address(x * channels, y)); }

  // Element k of row y; elements of a pixel follow each other.
  T get(int k, int y) const { return read(address(k, y)); }
  void set(int k, int y, T value) { std::memcpy(address(k, y), &value, sizeof value); }

  // The image as it was when it was made, or when remember() was last called.
  T old(int k, int y) const { return read(before.data() + (address(k, y) - bytes())); }
  void remember() { before.assign(bytes(), bytes() + size); }

  // Every element equals expected(k, y), bit for bit, and no byte between the rows has changed.
  template <class Expected>
  ::testing::AssertionResult holds(Expected expected) const {
    for (int y = 0; y < height; ++y) {
      for (int k = 0; k < width * channels; ++k) {
        const T want = expected(k, y), have = get(k, y);
        if (std::memcmp(&want, &have, sizeof want) != 0)
          return ::testing::AssertionFailure() << "row " << y << ", element " << k << " (of " << width << " x "
                                               << channels << "): " << +have << " instead of " << +want;
      }
      const uint8_t* gap = address(width * channels, y);
      if (y + 1 < height && std::memcmp(gap, before.data() + (gap - bytes()), address(0, y + 1) - gap) != 0)
        return ::testing::AssertionFailure() << "bytes behind row " << y << " have changed";
    }
    return ::testing::AssertionSuccess();
  }
  ::testing::AssertionResult unchanged() const {
    return holds([this](int k, int y) { return old(k, y); });
  }

 private:
  static T read(const uint8_t* p) {
    T value;
    std::memcpy(&value, p, sizeof value);
    return value;
  }
  uint8_t* bytes() const { return origin; }
  uint8_t* address(int k, int y) const { return bytes() + y * stepBytes + k * static_cast<ptrdiff_t>(sizeof(T)); }

  const ptrdiff_t size;
  GuardedBytes memory;
  uint8_t* const origin;
  std::vector<uint8_t> before;
};

// Widths around the lengths of vectors, where most faults live.
inline constexpr int testWidths[] = {1, 2, 7, 15, 16, 17, 33, 100};
