// The sizes that the queries report for one line. Callers know these numbers, so they are formulas of their own and do
// not follow from what a plan takes, which is never more.
#pragma once

#include <cstdint>

#include "frame/block.h"

namespace kuvi::fourier {

struct Sizes {
  int64_t spec = 0, init = 0, work = 0;
};

enum class Data { complex, real };

// The longest lines: a real one may be twice as long.
inline constexpr int largestOrder = 28;

// Each answers with an error if the length is beyond its methods.
kuvStatus fftSizes(Data data, int order, Sizes& sizes);
kuvStatus dftSizes(Data data, int64_t length, Sizes& sizes);
kuvStatus dctSizes(int64_t length, Sizes& sizes);

inline int64_t wholeLines(int64_t bytes) { return roundedUp(bytes, cacheLine); }

// Each block that is needed gets room to begin on a cache line.
inline Sizes withMargins(Sizes s) {
  for (int64_t* bytes : {&s.spec, &s.init, &s.work}) *bytes = *bytes > 0 ? wholeLines(*bytes) + cacheLine : 0;
  return s;
}

inline bool fit(Sizes s) { return std::max({s.spec, s.init, s.work}) <= INT32_MAX; }

// For sizes that fit.
inline kuvStatus report(Sizes s, int32_t* pSpecSize, int32_t* pInitSize, int32_t* pBufferSize) {
  *pSpecSize = static_cast<int32_t>(s.spec);
  *pInitSize = static_cast<int32_t>(s.init);
  *pBufferSize = static_cast<int32_t>(s.work);
  return kuvStatusOk;
}

}  // namespace kuvi::fourier
