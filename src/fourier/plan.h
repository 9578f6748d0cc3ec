// Plans: all that the transform of one line needs to know beforehand. A plan lies in the caller's specification, with
// its tables behind it; it finds them by their distance, so the block may be copied as a whole.
#pragma once

#include <new>

#include "fourier/complex.h"
#include "fourier/lengths.h"
#include "frame/block.h"

namespace kuvi::fourier {

// An array, or one object, elsewhere in the same block.
template <class T>
class Link {
 public:
  Link() = default;
  Link(const Link&) = delete;
  Link& operator=(const Link&) = delete;

  void operator=(const T* target) {
    distance = static_cast<int32_t>(reinterpret_cast<intptr_t>(target) - reinterpret_cast<intptr_t>(this));
  }
  explicit operator bool() const { return distance != 0; }
  const T* get() const { return reinterpret_cast<const T*>(reinterpret_cast<intptr_t>(this) + distance); }
  const T& operator*() const { return *get(); }
  const T* operator->() const { return get(); }
  const T& operator[](ptrdiff_t n) const { return get()[n]; }

 private:
  int32_t distance = 0;
};

// One stage joins `radix` neighbouring transforms of `span` values into one, again and again along the line.
struct Stage {
  int32_t radix, span;
  // For each four butterflies and each leg but the first, four real parts and four imaginary parts.
  // Where hasPairs(), for each butterfly and each leg but the first, a real and an imaginary part.
  Link<float> twiddles;
  // Of the radix, if it is a large prime.
  Link<Complex<float>> roots;
  // The longest stages have twiddles for one stretch of butterflies only. For each stretch and each leg but the first,
  // this is the factor that turns them into that stretch's own.
  Link<Complex<float>> turns;

  // A large prime has no room to fill its last four butterflies up.
  bool hasPairs() const { return radix >= firstLargePrime && span % 4 != 0; }

  static constexpr int stretch = 64;
  static ptrdiff_t twiddleIndex(int radix, ptrdiff_t butterfly) {
    return butterfly / 4 * 8 * (radix - 1) + butterfly % 4;
  }
};

enum class Method : int32_t {
  shortFlow,
  stages,
  chirp,      // the inverse reverses the output of the forward transform
  chirpOfDct  // the inverse reverses its input
};

// For a line of complex values.
struct Plan {
  int32_t length;
  Method method;
  int32_t room;  // the values that a line takes while it is transformed

  // Stages want value h * fineCount + l at position coarse[h] + fine[l]: its digits reversed.
  int32_t stageCount, fineCount;
  Link<Stage> stages;
  Link<int32_t> fine, coarse;
  const Stage& lastStage() const { return stages[stageCount - 1]; }

  // exp(-πi n² / length), the spectrum that it is convolved with, and the plan of that convolution.
  Link<Complex<float>> chirp, filter;
  Link<Plan> convolution;
};

// exp(-2πi k / N) for k up to N / 4. Of the longest lines, a product of two entries.
struct SplitRoots {
  static constexpr int fineCount = 1024;
  Link<Complex<float>> fine, coarse;

  // A function of k.
  auto view() const {
    return [low = fine.get(), high = coarse ? coarse.get() : nullptr](size_t k) {
      return high ? high[k / fineCount] * low[k % fineCount] : low[k];
    };
  }
};

// For a line of real values. An even length is transformed as half as many complex values, and the result split.
struct RealPlan {
  int32_t length;
  Plan core;
  SplitRoots roots;
};

// These real lengths have a flow of their own, which needs no core.
inline constexpr int longestShortReal = 13;
inline bool isShortReal(int64_t length) { return length <= 8 || length == 11 || length == longestShortReal; }

// Fills plans, and lays their tables end to end. It takes no more memory than sizes.h reports.
class Planner {
 public:
  Planner(void* memory, uint8_t* initMemory) : tables(memory), scratch(initMemory) {}

  void plan(Plan& plan, int length);
  void plan(RealPlan& plan, int length);
  void planChirp(Plan& plan, int length, int convolutionLength, Method method);

  template <class T>
  T* take(ptrdiff_t count = 1, ptrdiff_t alignment = alignof(T)) {
    T* const first = tables.array<T>(count, alignment);
    for (ptrdiff_t i = 0; i < count; ++i) new (first + i) T;
    return first;
  }

  // A table of entry(0), entry(1) and so on.
  template <class Entry>
  auto* table(ptrdiff_t count, Entry entry) {
    auto* const entries = take<decltype(entry(0))>(count);
    for (ptrdiff_t i = 0; i < count; ++i) entries[i] = entry(i);
    return entries;
  }

 private:
  class Roots;
  void plan(Plan& plan, int length, const Roots& roots);
  void planStage(Stage& stage, const Roots& roots, bool ofPowerOfTwo);
  void planPositions(Plan& plan, const Radices& radices);

  Carver tables;
  uint8_t* const scratch;
};

// Calls place(n, position) for the first `count` values of a line, in order: where each belongs before the line is
// transformed. Value length - 1 - n belongs at length - 1 - position.
template <class Place>
[[gnu::always_inline]] inline void eachPosition(const Plan& plan, ptrdiff_t count, Place place) {
  if (plan.method != Method::stages) {
    for (ptrdiff_t n = 0; n < count; ++n) place(n, n);
    return;
  }
  const int32_t *fine = plan.fine.get(), *coarse = plan.coarse.get();
  const ptrdiff_t fineCount = plan.fineCount;
  for (ptrdiff_t first = 0; first < count; first += fineCount) {
    const ptrdiff_t base = *coarse++, run = count - first < fineCount ? count - first : fineCount;
    for (ptrdiff_t l = 0; l < run; ++l) place(first + l, base + fine[l]);
  }
}

inline constexpr int threeBitsReversed[] = {0, 4, 2, 6, 1, 5, 3, 7};

// The same for all values, but where 8 divides the length, those of eight neighbouring positions one after the other:
// so a long line fills whole cache lines at once.
template <class Place>
[[gnu::always_inline]] inline void eachPositionByEights(const Plan& plan, Place place) {
  if (plan.method != Method::stages || plan.length % 8 != 0) return eachPosition(plan, plan.length, place);
  const ptrdiff_t eighth = plan.length / 8;
  eachPosition(plan, eighth, [&](ptrdiff_t n, ptrdiff_t position) {
#pragma GCC unroll 8
    for (int i = 0; i < 8; ++i) place(n + threeBitsReversed[i] * eighth, position + i);
  });
}

}  // namespace kuvi::fourier
