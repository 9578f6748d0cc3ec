// The kernels find the median of floats by whatever method is fastest. Where a window holds a NaN or both zeros, the
// contract names the comparisons, and so the result. A rule makes them.
#pragma once

#include "frame/unordered.h"
#include "median/kernels.h"

namespace kuvi::median {

// Writes the results of the windows from pixel x of their row on. `seen` tells what they hold, and `dst` has the
// medians that a kernel found. `scratch` is that of a Kernel.
using Rule = void (*)(const Windows& windows, ptrdiff_t x, ptrdiff_t count, const Unordered<float>& seen, uint8_t* dst,
                      uint8_t* scratch);

// Those of kuviFilterMedianBorder and of kuviFilterMedian.
Rule oneChannelRule(Size mask);
Rule colourRule(Size mask);

// Applies a rule to those of a row's windows that need it, after a kernel has written their medians.
class RuleCheck {
 public:
  explicit RuleCheck(Rule rule) : rule(rule) {}
  // To be called for each row of results from the top down.
  void correct(const Windows& windows, ptrdiff_t count, uint8_t* dst, uint8_t* scratch);

 private:
  Rule rule;
  bool begun = false;
  UnorderedRows<float> rows;
};

}  // namespace kuvi::median
