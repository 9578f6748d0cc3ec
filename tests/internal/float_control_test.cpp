// The scoped control word.
#include "frame/float_control.h"

#include <gtest/gtest.h>
#include <xmmintrin.h>

#include <limits>

using namespace kuvi;

namespace {

// Each test puts a chosen control word in place with Word, opens a scope of the library or calls
// its classifiers, and then reads the word again to see which bits changed. Word restores the
// earlier setting on leaving, even after a failed assertion.
struct Word {
  const unsigned before = _mm_getcsr();
  explicit Word(unsigned word) { _mm_setcsr(word); }
  ~Word() { _mm_setcsr(before); }
};

// An inexact result below the normal range.
void underflow() {
  // volatile keeps the product from being computed at compile time, so it runs under the current
  // control word.
  volatile float tiny = std::numeric_limits<float>::min();
  tiny = tiny * 0.3f;
}

}  // namespace

TEST(FloatControl, FlushLeavesNoUnderflowBehind) {
  // The underflow flag starts clear, then set; the scope must neither add nor remove it.
  for (unsigned flag : {0u, 0x10u}) {
    const Word word(0x1F80 | flag);
    {
      const FlushingScope scope;
      EXPECT_EQ(_mm_getcsr(), 0x9F80 | flag);
      underflow();
    }
    EXPECT_EQ(_mm_getcsr(), 0x1FA0 | flag);  // the result was inexact, and that is all one sees
  }
}

TEST(FloatControl, RoundingFieldComesBackAlone) {
  const Word word(0x5F80);
  {
    const FloatControl scope(roundingField, roundingField, roundingField);
    EXPECT_EQ(_mm_getcsr(), 0x7F80u);
    underflow();
  }
  // Only the rounding bits return to 0x5F80; the flags raised inside, 0x30, stay.
  EXPECT_EQ(_mm_getcsr(), 0x5FB0u);
}

TEST(FloatControl, ClassifiesByBits) {
  using Limits = std::numeric_limits<double>;
  const double signalling = std::bit_cast<double>(0x7FF0000000000001u);
  const Word word(0x1F80);
  for (double nan : {Limits::quiet_NaN(), -Limits::quiet_NaN(), signalling}) {
    EXPECT_TRUE(isNan(nan));
    EXPECT_FALSE(isFinite(nan));
  }
  for (double infinite : {Limits::infinity(), -Limits::infinity()}) {
    EXPECT_FALSE(isNan(infinite));
    EXPECT_FALSE(isFinite(infinite));
  }
  for (double number : {0.0, -0.0, Limits::max(), Limits::denorm_min()}) {
    EXPECT_FALSE(isNan(number));
    EXPECT_TRUE(isFinite(number));
  }
  // An ordinary comparison with the signalling NaN would have raised a flag here.
  EXPECT_EQ(_mm_getcsr(), 0x1F80u);
}
