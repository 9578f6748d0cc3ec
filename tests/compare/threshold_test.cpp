// Thresholds.
#include <algorithm>
#include <limits>

#include "compare/constants.h"
#include "kuvi.h"

namespace {

// Holds the constants of one pixel layout and checks the threshold functions against plain
// formulas. toValue and others build per-channel constants from the seed and hand each pair of
// functions, with its formula, to check. Channels from `written` on must keep their old contents:
// with channels 4 and written 3, the fourth stays.
template <class T>
struct Threshold {
  int channels, written, seed;

  // Constants of channel c. Some pixels equal the level; `low` and `high` are both, in their order.
  T level(int c) const { return testValue<T>(1000003 + seed + c); }
  T value(int c) const { return testValue<T>(5 * seed + c); }
  // Taking both bounds from the same two numbers keeps low(c) <= high(c) in each channel; the
  // two-sided functions refuse bounds in the wrong order.
  T low(int c) const { return std::min(level(c), value(c)); }
  T high(int c) const { return std::max(level(c), value(c)); }
  // Takes a pointer to one of the four methods above, so the constants a function receives and the
  // formula it is compared with have one source. Inside, the parameter `value` hides the method of
  // that name.
  Constants<T> constants(T (Threshold::*value)(int) const) const {
    return {written, [&](int c) { return (this->*value)(c); }};
  }

  // Both forms of a function against rule(x, channel). `arguments` follow the region's size.
  template <class Rule, class Forms, class... Arguments>
  void check(const char* name, Forms forms, Rule rule, const Arguments&... arguments) const {
    const Tested tested(forms.first);
    for (int width : testWidths) {
      const TestImage<T> src(width, 2, channels, 3);
      // The expected results of `both` are computed from src as well, so these two must start with
      // the same contents and leave out the last argument alike.
      TestImage<T> dst(width, 2, channels, 5, 2), both(width, 2, channels, 1);
      // The image is a parameter because channels that are not written are compared with that
      // image's own old contents. k counts elements, not pixels: with four channels, k = 7 is
      // channel 3 of the second pixel.
      const auto expected = [&](const auto& to) {
        return [&](int k, int y) { return k % channels < written ? rule(src.get(k, y), k % channels) : to.old(k, y); };
      };
      ASSERT_EQ(forms.first(src.data(), src.step(), dst.data(), dst.step(), {width, 2}, arguments...), 0) << name;
      ASSERT_TRUE(dst.holds(expected(dst))) << name;
      ASSERT_EQ(forms.second(both.data(), both.step(), {width, 2}, arguments...), 0) << name;
      ASSERT_TRUE(both.holds(expected(both))) << name << " in place";
    }
  }

  template <class Forms>
  void toValue(Forms above, Forms below) const {
    const auto levels = constants(&Threshold::level), values = constants(&Threshold::value);
    // The comparison is strict: with a level of 9 and a value of 200, a 9 stays and a 10 becomes
    // 200.
    check("GTVal", above, [&](T x, int c) { return x > level(c) ? value(c) : x; }, levels, values);
    check("LTVal", below, [&](T x, int c) { return x < level(c) ? value(c) : x; }, levels, values);
  }
  template <class Kind, class Fixed, class ValueKind, class Band>
  void others(Kind kind, Fixed above, Fixed below, ValueKind valueKind, Band outside) const {
    const auto levels = constants(&Threshold::level), values = constants(&Threshold::value);
    const auto lows = constants(&Threshold::low), highs = constants(&Threshold::high);
    // Replacing what exceeds the level by the level itself is the same as taking the smaller of
    // the two, so the form with a mode and the GT form share this formula.
    const auto smaller = [&](T x, int c) { return std::min(x, level(c)); };
    const auto larger = [&](T x, int c) { return std::max(x, level(c)); };
    check("greater", kind, smaller, levels, kuvCompareGreater);
    check("less", kind, larger, levels, kuvCompareLess);
    check("GT", above, smaller, levels);
    check("LT", below, larger, levels);
    check("Val greater", valueKind, [&](T x, int c) { return x > level(c) ? value(c) : x; }, levels, values,
          kuvCompareGreater);
    check("Val less", valueKind, [&](T x, int c) { return x < level(c) ? value(c) : x; }, levels, values,
          kuvCompareLess);
    // What was replaced on one side lies beyond the other: a second replacement would show.
    check("LTValGTVal", outside,
          [&](T x, int c) {
      // For uint8_t with bounds 50 and 200, a 10 becomes 255 and a 220 becomes 0. lowest() is
      // needed because min() of a float is its smallest positive normal number.
      return x < low(c) ? std::numeric_limits<T>::max() : x > high(c) ? std::numeric_limits<T>::lowest() : x;
    }, lows, Constants<T>(written, [](int) { return std::numeric_limits<T>::max(); }), highs,
          Constants<T>(written, [](int) { return std::numeric_limits<T>::lowest(); }));
  }
};

}  // namespace

TEST(Threshold, ReplacesWhatLiesBeyond) {
// FORMS(_GT, 8u, C3) gives the addresses of kuviThreshold_GT_8u_C3R and kuviThreshold_GT_8u_C3IR.
// An empty NAME gives the forms that take a comparison mode.
#define FORMS(NAME, T, LAYOUT) \
  std::pair(&kuviThreshold##NAME##_##T##_##LAYOUT##R, &kuviThreshold##NAME##_##T##_##LAYOUT##IR)
#define TO_VALUE(TYPE, T, LAYOUT, C, W) \
  Threshold<TYPE>{C, W, seed}.toValue(FORMS(_GTVal, T, LAYOUT), FORMS(_LTVal, T, LAYOUT));
#define ALL(TYPE, T, LAYOUT, C, W)                                                                            \
  TO_VALUE(TYPE, T, LAYOUT, C, W)                                                                             \
  Threshold<TYPE>{C, W, seed}.others(FORMS(, T, LAYOUT), FORMS(_GT, T, LAYOUT), FORMS(_LT, T, LAYOUT),        \
                                     FORMS(_Val, T, LAYOUT), FORMS(_LTValGTVal, T, LAYOUT));
// AC4 has four channels of which three are written. C4 goes through toValue alone.
#define TYPE(TYPE, T) ALL(TYPE, T, C1, 1, 1) ALL(TYPE, T, C3, 3, 3) ALL(TYPE, T, AC4, 4, 3) TO_VALUE(TYPE, T, C4, 4, 4)
  for (int seed = 0; seed < 5; ++seed) {
    TYPE(uint8_t, 8u)
    TYPE(uint16_t, 16u)
    TYPE(int16_t, 16s)
    TYPE(float, 32f)
  }
}

TEST(Threshold, NansAndSignsOfZero) {
  const float nan = std::numeric_limits<float>::quiet_NaN();
  // x is a copy, so each case starts from its own number, which the call changes in place. The
  // check is an EXPECT because an ASSERT cannot stand in a function that returns a value.
  const auto after = [](auto function, float x, auto... constants) {
    const Tested tested(function);
    EXPECT_EQ(function(&x, 4, {1, 1}, constants...), 0);
    return x;
  };
  // With a NaN on either side, or zeros of different sign, the plain forms give the level. GTVal
  // replaces only where x > level holds, so a NaN stays; LTVal replaces unless x >= level holds,
  // so a NaN gives 7.
  const struct {
    float result, expected;
  } cases[] = {
      {after(kuviThreshold_GT_32f_C1IR, nan, 5.f), 5},
      {after(kuviThreshold_LT_32f_C1IR, nan, 5.f), 5},
      {after(kuviThreshold_GT_32f_C1IR, 1, nan), nan},
      {after(kuviThreshold_GT_32f_C1IR, -0.f, 0.f), 0.f},
      {after(kuviThreshold_LT_32f_C1IR, 0.f, -0.f), -0.f},
      {after(kuviThreshold_GTVal_32f_C1IR, nan, 5.f, 7.f), nan},
      {after(kuviThreshold_LTVal_32f_C1IR, nan, 5.f, 7.f), 7},
      {after(kuviThreshold_GTVal_32f_C1IR, 1, nan, 7.f), 1},
      {after(kuviThreshold_LTVal_32f_C1IR, 1, nan, 7.f), 7},
      {after(kuviThreshold_LTVal_32f_C1IR, -0.f, 0.f, 7.f), -0.f},
      {after(kuviThreshold_LTValGTVal_32f_C1IR, nan, 1.f, 2.f, 3.f, 4.f), 2},
      {after(kuviThreshold_LTValGTVal_32f_C1IR, 9, nan, 2.f, 3.f, 4.f), 2},
      {after(kuviThreshold_LTValGTVal_32f_C1IR, 9, 1.f, 2.f, nan, 4.f), 9},
  };
  // Bytes are compared because == takes -0.f for 0.f and rejects an expected NaN. c must be a
  // reference, since its address gives the number of the case.
  for (const auto& c : cases)
    EXPECT_EQ(std::memcmp(&c.result, &c.expected, 4), 0) << "case " << &c - cases << ": " << c.result;
}

TEST(Threshold, OrderOfChecks) {
  uint8_t p[3] = {1, 2, 3};
  // With k below and `lower` above, the third channel has 5 over 4 and is refused. Exchanged, the
  // bounds 5 and 5 of the other channels are equal, which is allowed.
  const uint8_t k[3] = {5, 5, 5}, lower[3] = {5, 5, 4};
  uint8_t* const null = nullptr;
  // A row that breaks several rules shows which is checked first. The plain form looks at the
  // image pointers, the size, the steps, the constants and then the mode, whereas the Val form
  // refuses mode 2 before a null image.
  const struct {
    kuvStatus status, expected;
  } cases[] = {
      {kuviThreshold_8u_C3R(null, 0, p, 0, {0, 1}, null, 2), kuvStatusNullPointer},
      {kuviThreshold_8u_C3R(p, 0, p, 0, {0, 1}, null, 2), kuvStatusBadSize},
      {kuviThreshold_8u_C3R(p, 3, p, 0, {1, 1}, null, 2), kuvStatusBadStep},
      {kuviThreshold_8u_C3R(p, 3, p, 3, {1, 1}, null, 2), kuvStatusNullPointer},
      {kuviThreshold_8u_C3IR(p, 3, {1, 1}, k, 2), kuvStatusBadMode},
      {kuviThreshold_Val_8u_C3R(null, 0, p, 0, {0, 1}, null, null, 2), kuvStatusBadMode},
      {kuviThreshold_Val_8u_C3IR(p, 3, {1, 1}, k, null, kuvCompareLess), kuvStatusNullPointer},
      {kuviThreshold_GTVal_8u_C4IR(p, 0, {1, 1}, k, null), kuvStatusBadStep},
      {kuviThreshold_LTValGTVal_8u_C3IR(p, 3, {1, 1}, k, k, lower, null), kuvStatusNullPointer},
      {kuviThreshold_LTValGTVal_8u_C3IR(p, 3, {1, 1}, k, k, lower, k), kuvStatusThresholdOrder},
      {kuviThreshold_LTValGTVal_8u_C3IR(p, 3, {1, 1}, lower, k, k, k), kuvStatusOk},
  };
  for (const auto& c : cases) EXPECT_EQ(c.status, c.expected) << "case " << &c - cases;
}
