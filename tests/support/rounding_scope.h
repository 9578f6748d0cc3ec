// Calls under test in another rounding mode: FE_UPWARD and its like.
#pragma once

#include <cfenv>

struct RoundingScope {
  explicit RoundingScope(int mode) { std::fesetround(mode); }
  ~RoundingScope() { std::fesetround(FE_TONEAREST); }
};
