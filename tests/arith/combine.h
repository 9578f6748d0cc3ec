// Checks every export of an operation that combines an image with another image or with a constant.
#pragma once

#include "kuvi.h"
#include "support/guarded.h"
#include "support/scaled.h"

// Runs an operation on images and constants, into a separate destination and in place, and
// compares the results with the same operation in double. CHECK_COMBINE puts the export names
// together; checkImages and checkConstant deduce the element type, the step type and the presence
// of a scale factor from the function pointers. Both sweep factors and widths through
// forFactorsAndWidths, and stored brings the exact result to the element type. Floats ignore the
// factor there.
template <class T>
T stored(double exact, int scaleFactor) {
  if constexpr (std::is_same_v<T, float>) return static_cast<float>(exact);
  else return scaled<T>(exact, scaleFactor);
}

// The factors reach from saturation to nothing but zeros.
template <class Work>
void forFactorsAndWidths(bool haveFactor, Work work) {
  // Exports without a factor run just the round for 0, so each width is tested once for them.
  for (int factor :
       {0, 1, 2, 8, 9, 10, 16, 17, 18, 30, 31, 32, 33, 40, INT32_MAX, -1, -3, -7, -8, -15, -16, -40, INT32_MIN})
    for (int width : testWidths)
      if (haveFactor || factor == 0) work(factor, width);
}

// `Scale` is empty or one type, so `Scale(factor)...` passes nothing or the factor. The in-place
// form overwrites the second operand, which is why `both` is built with the same arguments as `b`
// and held to the same results.
template <class T, class Exact, class Int, class Size, class... Scale>
void checkImages(int channels, int written, Exact exact,
                 kuvStatus (*call)(const T*, Int, const T*, Int, T*, Int, Size, Scale...),
                 kuvStatus (*inPlace)(const T*, Int, T*, Int, Size, Scale...)) {
  const Tested tested(call);
  forFactorsAndWidths(sizeof...(Scale) > 0, [&](int factor, int width) {
    const TestImage<T> a(width, 2, channels, 3, 1), b(width, 2, channels, 0, 2);
    TestImage<T> dst(width, 2, channels, 5, 3), both(width, 2, channels, 0, 2);
    const auto expected = [&](const auto& to) {
      return [&](int k, int y) {
        // k counts elements, not pixels. In AC4, 3 of 4 channels are written, so k = 7 is an alpha
        // and must keep what its own image held before.
        return k % channels < written ? stored<T>(exact(a.old(k, y), b.old(k, y)), factor) : to.old(k, y);
      };
    };
    // A failed ASSERT leaves this lambda only; the sweep goes on with the next width or factor.
    ASSERT_EQ(call(a.data(), a.step(), b.data(), b.step(), dst.data(), dst.step(), {width, 2}, Scale(factor)...), 0);
    ASSERT_TRUE(dst.holds(expected(dst))) << "factor " << factor;
    ASSERT_EQ(inPlace(a.data(), a.step(), both.data(), both.step(), {width, 2}, Scale(factor)...), 0);
    ASSERT_TRUE(both.holds(expected(both))) << "in place, factor " << factor;
  });
}

// `Value` is the constant itself for images of one channel, a pointer to one for each written channel for others.
template <class T, class Exact, class Int, class Size, class Value, class... Scale>
void checkConstant(int channels, int written, Exact exact,
                   kuvStatus (*call)(const T*, Int, Value, T*, Int, Size, Scale...),
                   kuvStatus (*inPlace)(Value, T*, Int, Size, Scale...)) {
  const Tested tested(call);
  forFactorsAndWidths(sizeof...(Scale) > 0, [&](int factor, int width) {
    // The constants are one pixel of `written` elements, so an AC4 call gets three and none for
    // alpha.
    const TestImage<T> constants(1, 1, written, 0, width), src(width, 2, channels, 3, 1);
    TestImage<T> dst(width, 2, channels, 5, 3), both(width, 2, channels, 3, 1);
    const auto expected = [&](const auto& to) {
      return [&](int k, int y) {
        const int c = k % channels;
        return c < written ? stored<T>(exact(constants.old(c, 0), src.old(k, y)), factor) : to.old(k, y);
      };
    };
    Value value;
    if constexpr (std::is_pointer_v<Value>) value = constants.data();
    else value = constants.old(0, 0);
    ASSERT_EQ(call(src.data(), src.step(), value, dst.data(), dst.step(), {width, 2}, Scale(factor)...), 0);
    ASSERT_TRUE(dst.holds(expected(dst))) << "constant, factor " << factor;
    ASSERT_EQ(inPlace(value, both.data(), both.step(), {width, 2}, Scale(factor)...), 0);
    ASSERT_TRUE(both.holds(expected(both))) << "constant, in place, factor " << factor;
  });
}

// Add, 16s, C3, Sfs and _L name kuviAdd_16s_C3RSfs_L and its IR form, and the same two with AddC.
// SFS and L may be empty, as 32f has no factor. The semicolons belong to the macro, so
// CHECK_COMBINE is used without one.
#define CHECK_COMBINE_LAYOUT(OP, EXACT, T, LAYOUT, C, W, SFS, L)                                                  \
  checkImages(C, W, EXACT, kuvi##OP##_##T##_##LAYOUT##R##SFS##L, kuvi##OP##_##T##_##LAYOUT##IR##SFS##L);          \
  checkConstant(C, W, EXACT, kuvi##OP##C_##T##_##LAYOUT##R##SFS##L, kuvi##OP##C_##T##_##LAYOUT##IR##SFS##L);
#define CHECK_COMBINE_TYPE(OP, EXACT, T, SFS, L)          \
  CHECK_COMBINE_LAYOUT(OP, EXACT, T, C1, 1, 1, SFS, L)    \
  CHECK_COMBINE_LAYOUT(OP, EXACT, T, C3, 3, 3, SFS, L)    \
  CHECK_COMBINE_LAYOUT(OP, EXACT, T, C4, 4, 4, SFS, L)    \
  CHECK_COMBINE_LAYOUT(OP, EXACT, T, AC4, 4, 3, SFS, L)
#define CHECK_COMBINE_SIZES(OP, EXACT, L)       \
  CHECK_COMBINE_TYPE(OP, EXACT, 8u, Sfs, L)     \
  CHECK_COMBINE_TYPE(OP, EXACT, 16u, Sfs, L)    \
  CHECK_COMBINE_TYPE(OP, EXACT, 16s, Sfs, L)    \
  CHECK_COMBINE_TYPE(OP, EXACT, 32f, , L)
// `exact` tells what OP makes of a first and a second element; a constant is the first.
#define CHECK_COMBINE(OP, EXACT) CHECK_COMBINE_SIZES(OP, EXACT, ) CHECK_COMBINE_SIZES(OP, EXACT, _L)
