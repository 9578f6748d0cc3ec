// Bitwise logic and shifts.
#include <functional>

#include "kuvi.h"
#include "support/guarded.h"

namespace {

// Compares the logic calls, out of place and in place, with a scalar operation applied to each
// channel value. Calls on two images are checked here; those with constants are wrapped so that
// they fit the check for one image, which Not and Complement use directly. Channels from `written`
// on must keep what the destination held before, as AC4 demands of its fourth. The macros further
// down build the function names and run these checks for each type and layout, and the last test
// covers the status codes.
template <class T, class Call, class InPlace, class Op>
void checkImages(int channels, int written, Call call, InPlace inPlace, Op op) {
  const Tested tested(call);
  for (int width : testWidths) {
    const TestImage<T> a(width, 2, channels, 3, 1), b(width, 2, channels, 0, 2);
    // `both` is built with the arguments of `b`, so it starts with the same pixels. That lets one
    // expectation, written in terms of `b`, serve the in-place call too, which takes its second
    // operand from the image it overwrites.
    TestImage<T> dst(width, 2, channels, 5, 3), both(width, 2, channels, 0, 2);
    const auto expected = [&](const auto& to) {
      return [&](int k, int y) {
        return k % channels < written ? static_cast<T>(op(a.old(k, y), b.old(k, y))) : to.old(k, y);
      };
    };
    ASSERT_EQ(call(a.data(), a.step(), b.data(), b.step(), dst.data(), dst.step(), {width, 2}), 0);
    ASSERT_TRUE(dst.holds(expected(dst)));
    ASSERT_EQ(inPlace(a.data(), a.step(), both.data(), both.step(), {width, 2}), 0);
    ASSERT_TRUE(both.holds(expected(both)));
  }
}

// One image, with what else the calls take between it and the destination.
template <class T, class Call, class InPlace, class Expected>
void checkOneImage(int channels, int written, Call call, InPlace inPlace, Expected expected) {
  for (int width : testWidths) {
    TestImage<T> src(width, 2, channels, 3, 1), dst(width, 2, channels, 5, 2);
    const auto result = [&](const auto& to) {
      return [&](int k, int y) {
        return k % channels < written ? static_cast<T>(expected(src.old(k, y), k % channels)) : to.old(k, y);
      };
    };
    ASSERT_EQ(call(src.data(), src.step(), dst.data(), dst.step(), {width, 2}), 0);
    ASSERT_TRUE(dst.holds(result(dst)));
    // This has to come last, as it overwrites the source. The expectation reads old(), so it still
    // sees the pixels from before the call.
    ASSERT_EQ(inPlace(src.data(), src.step(), {width, 2}), 0);
    ASSERT_TRUE(src.holds(result(src)));
  }
}

// `values` holds one constant for each written channel, and no more.
template <class T, class V, size_t W, class Call, class InPlace, class Op>
void checkConstants(int channels, const V (&values)[W], Call call, InPlace inPlace, Op op) {
  const Tested tested(call);
  const GuardedBytes memory(sizeof values);
  // The constants end exactly where the memory ends, so a kernel that loads a fourth constant for
  // AC4 reads past the end instead of finding a harmless value.
  const V* atEnd = reinterpret_cast<const V*>(memory.end - sizeof values);
  std::memcpy(memory.end - sizeof values, values, sizeof values);
  // One-channel calls take their constant by value, the others take a pointer. The length of the
  // braced list sets W, which is also the number of channels written: three constants with four
  // channels mean AC4.
  const auto argument = [&] {
    if constexpr (W == 1) return *atEnd;
    else return atEnd;
  }();
  checkOneImage<T>(channels, W, [&](const T* src, int srcStep, T* dst, int dstStep, kuviSize size) {
    return call(src, srcStep, argument, dst, dstStep, size);
  }, [&](T* image, int step, kuviSize size) { return inPlace(argument, image, step, size); }, [&](T x, int channel) {
    return op(x, values[channel]);
  });
}

}  // namespace

// clang-format off
TEST(Logic, ImagesAndConstants) {
// The constants come last because the preprocessor splits a braced list at its commas; only
// __VA_ARGS__ puts it together again.
#define BITWISE(NAME, OP, TYPE, T, LAYOUT, C, W, ...)                                                        \
  checkImages<T>(C, W, kuvi##NAME##_##TYPE##_##LAYOUT##R, kuvi##NAME##_##TYPE##_##LAYOUT##IR, OP<T>());      \
  checkConstants<T, T>(C, __VA_ARGS__, kuvi##NAME##C_##TYPE##_##LAYOUT##R,                                   \
                       kuvi##NAME##C_##TYPE##_##LAYOUT##IR, OP<T>());
// The casts cut each constant to the type: 0x5AC33C96 becomes 0x96 in 8 bits and 0x3C96 in 16, and
// -2 becomes 0xFE and 0xFFFE.
#define LAYOUTS(NAME, OP, TYPE, T)                                        \
  BITWISE(NAME, OP, TYPE, T, C1, 1, 1, {T(0x5AC33C96)})                   \
  BITWISE(NAME, OP, TYPE, T, C3, 3, 3, {T(0x5AC33C96), 0, T(-2)})         \
  BITWISE(NAME, OP, TYPE, T, C4, 4, 4, {T(0x5AC33C96), 0, T(-2), 7})      \
  BITWISE(NAME, OP, TYPE, T, AC4, 4, 3, {T(0x5AC33C96), 0, T(-2)})
#define TYPES(NAME, OP) LAYOUTS(NAME, OP, 8u, uint8_t) LAYOUTS(NAME, OP, 16u, uint16_t) LAYOUTS(NAME, OP, 32s, int32_t)
  TYPES(And, std::bit_and)
  TYPES(Or, std::bit_or)
  TYPES(Xor, std::bit_xor)
}  // clang-format on

TEST(Logic, Not) {
  const auto check = [](int channels, int written, auto call, auto inPlace) {
    const Tested tested(call);
    // ~x is an int and negative here; the cast in checkOneImage brings it back to a byte, so 0x0F
    // gives -16 and then 0xF0.
    checkOneImage<uint8_t>(channels, written, call, inPlace, [](uint8_t x, int) { return ~x; });
  };
  check(1, 1, kuviNot_8u_C1R, kuviNot_8u_C1IR);
  check(3, 3, kuviNot_8u_C3R, kuviNot_8u_C3IR);
  check(4, 4, kuviNot_8u_C4R, kuviNot_8u_C4IR);
  check(4, 3, kuviNot_8u_AC4R, kuviNot_8u_AC4IR);
}

TEST(Logic, Shifts) {
  // In 64 bits no shift is too far, once the count is cut to what empties every type.
  const auto left = [](auto x, uint32_t count) { return uint64_t(x) << std::min(count, 32u); };
  // Widening keeps the sign, so a negative value shifted too far ends at -1 and an unsigned or
  // positive one at 0.
  const auto right = [](auto x, uint32_t count) { return int64_t(x) >> std::min(count, 32u); };
  // The counts lie on both sides of 8, 16 and 32 bits. The last two would be negative if a kernel
  // took them as signed.
  for (uint32_t n : {0u, 1u, 7u, 8u, 15u, 16u, 17u, 31u, 32u, 33u, 0x80000000u, 0xFFFFFFFFu}) {
#define SHIFT(NAME, OP, TYPE, T, LAYOUT, C, ...)                                 \
  checkConstants<T, uint32_t>(C, __VA_ARGS__, kuvi##NAME##_##TYPE##_##LAYOUT##R, \
                              kuvi##NAME##_##TYPE##_##LAYOUT##IR, OP);
// The lists with unequal counts show whether each channel gets its own: 20 empties 8 and 16 bits
// on a left shift, but not 32.
#define SHIFTS(NAME, OP, TYPE, T)                       \
  SHIFT(NAME, OP, TYPE, T, C1, 1, {n})                  \
  SHIFT(NAME, OP, TYPE, T, C3, 3, {n, n, n})            \
  SHIFT(NAME, OP, TYPE, T, C3, 3, {n, 3, 0})            \
  SHIFT(NAME, OP, TYPE, T, C4, 4, {n, n, n, n})         \
  SHIFT(NAME, OP, TYPE, T, C4, 4, {0, n, 20, 3})        \
  SHIFT(NAME, OP, TYPE, T, AC4, 4, {n, n, n})           \
  SHIFT(NAME, OP, TYPE, T, AC4, 4, {2, 0, n})
    SHIFTS(LShiftC, left, 8u, uint8_t)
    SHIFTS(LShiftC, left, 16u, uint16_t)
    SHIFTS(LShiftC, left, 32s, int32_t)
    SHIFTS(RShiftC, right, 8u, uint8_t)
    SHIFTS(RShiftC, right, 16u, uint16_t)
    SHIFTS(RShiftC, right, 16s, int16_t)
    SHIFTS(RShiftC, right, 32s, int32_t)
  }
}

TEST(Logic, Complement) {
  // `zero` only carries the pixel type, which the generic lambda could not be given otherwise.
  const auto check = [](auto zero, int channels, int written, auto call, auto inPlace) {
    const Tested tested(call);
    using T = decltype(zero);
    checkOneImage<T>(channels, written, call, inPlace, [](T x, int) {
      const int64_t lowest = std::numeric_limits<T>::min();
      // A negative value keeps its sign bit and has the rest negated: for 8 bits -5 gives -128 + 5
      // = -123, which is 0x85. The lowest value would give 0 and is expected to stay as it is.
      return x < 0 && x != lowest ? lowest - x : x;
    });
  };
#define COMPLEMENT(TYPE, T)                                                     \
  check(T(), 1, 1, kuviComplement_##TYPE##_C1R, kuviComplement_##TYPE##_C1IR);  \
  check(T(), 3, 3, kuviComplement_##TYPE##_C3R, kuviComplement_##TYPE##_C3IR);  \
  check(T(), 4, 4, kuviComplement_##TYPE##_C4R, kuviComplement_##TYPE##_C4IR);  \
  check(T(), 4, 3, kuviComplement_##TYPE##_AC4R, kuviComplement_##TYPE##_AC4IR);
  COMPLEMENT(8s, int8_t)
  COMPLEMENT(16s, int16_t)
  COMPLEMENT(32s, int32_t)
}

TEST(Logic, OrderOfChecks) {
  uint8_t a[4] = {}, b[4] = {};
  int8_t s[4] = {};
  const uint32_t counts[4] = {};
  // Most calls have more than one fault, so the status tells which check comes first: pointers,
  // the constants' pointer included, then steps, then the size. A width or height of 0 is an error
  // too, not an empty success.
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviAnd_8u_C3R(nullptr, 0, a, 1, b, 1, {0, 1}), kuvStatusNullPointer},
      {kuviAnd_8u_C3IR(a, 0, b, 1, {0, 1}), kuvStatusBadStep},
      {kuviAnd_8u_AC4IR(a, 4, b, 4, {1, 0}), kuvStatusBadSize},
      {kuviXorC_8u_C3IR(nullptr, a, 0, {0, 1}), kuvStatusNullPointer},
      {kuviXorC_8u_C1R(a, 1, 5, b, 0, {0, 1}), kuvStatusBadStep},
      {kuviNot_8u_C4IR(a, 4, {-1, 1}), kuvStatusBadSize},
      {kuviLShiftC_8u_C4R(a, 0, nullptr, b, 1, {0, 1}), kuvStatusNullPointer},
      {kuviLShiftC_8u_C4IR(counts, b, -4, {0, 1}), kuvStatusBadStep},
      {kuviRShiftC_8u_C1IR(3, b, 4, {0, 1}), kuvStatusBadSize},
      {kuviComplement_8s_C1R(s, 0, nullptr, 4, {0, 1}), kuvStatusNullPointer},
      {kuviComplement_8s_C3IR(s, 0, {0, 1}), kuvStatusBadStep},
      // Three times this width is 1 in 32 bits.
      {kuviComplement_8s_C3IR(s, 4, {-1431655765, 1}), kuvStatusBadSize},
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
}
