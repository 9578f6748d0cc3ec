// The kernels find the median of floats by whatever method is fastest. Where a window holds a NaN or both zeros, the
// contract names the comparisons, and so the result. A rule makes them for one window.
#pragma once

#include "filter/median/kernels.h"

namespace kuvi::median {

// The result of the first of the windows, which belongs to pixel x of its row. `scratch` is that of a Kernel.
using Rule = float (*)(const Windows& window, ptrdiff_t x, uint8_t* scratch);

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
  ptrdiff_t rowsToCheck = 0;  // until the last source row with a NaN or a -0 has left the windows
};

}  // namespace kuvi::median
