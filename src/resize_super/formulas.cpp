// The formulas by which the 16-bit types compute whole periods of the small ratios. They differ from the table, and
// from each other, only in the last bit of a sum; callers compare results, so every parenthesis here is meant.
// 2:1, 3:1, 3:2 and 5:4 have none: the table gives their bits.
#include "resize_super/across.h"

namespace kuvi::resize {
namespace {

// One channel of a period's source pixels.
struct Period {
  const f32x4* first;
  int channels, channel;
  f32x4 operator[](int pixel) const { return first[pixel * channels + channel]; }
};

// The sums of one channel at the Q positions of a period. They are not divided by the ratio: the
// shares of a position add up to about p / q, as the table's weights do, so four pixels of 10 give
// 40 at 4:1.
template <int Q>
using Sums = std::array<f32x4, Q>;

// Both lie below the exact values, so s * twoThirds and rest(s, third) can differ in the last bit
// and must not be swapped.
constexpr float third = lowThird, twoThirds = lowTwoThirds;

// A pixel that two positions share, in the formulas of four channels: the other position has taken `share`.
f32x4 rest(f32x4 s, float share) { return s - s * share; }

// clang-format off
Sums<1> fourToOne(Period s) { return {(s[0] + s[1]) + (s[2] + s[3])}; }

// Even pixels are added apart from odd ones. Within each half, the pairs lie four pixels apart
// here and two apart in eightToOneByTwos.
Sums<1> eightToOneByFours(Period s) { return {((s[0] + s[4]) + (s[2] + s[6])) + ((s[1] + s[5]) + (s[3] + s[7]))}; }
Sums<1> eightToOneByTwos(Period s) { return {((s[0] + s[2]) + (s[4] + s[6])) + ((s[1] + s[3]) + (s[5] + s[7]))}; }

// The border between the positions lies at 2.5 and halves pixel 2. Its half comes last in both
// sums here, but before the second whole pixel in fiveToTwoAlone.
Sums<2> fiveToTwo(Period s) { return {(s[0] + s[1]) + s[2] * 0.5f, (s[3] + s[4]) + s[2] * 0.5f}; }
Sums<2> fiveToTwoAlone(Period s) { return {(s[0] + s[2] * 0.5f) + s[1], (s[2] * 0.5f + s[3]) + s[4]}; }
// The order of the second sum depends on the channel: channel 0 adds pixels 3 and 4 first,
// channels 1 and 2 begin with the half of pixel 2.
Sums<2> fiveToTwoC3(Period s) { return {fiveToTwo(s)[0], s.channel == 0 ? fiveToTwo(s)[1] : fiveToTwoAlone(s)[1]}; }

Sums<2> sevenToTwo(Period s) { return {(s[0] + s[1]) + (s[2] + s[3] * 0.5f), (s[4] + s[5]) + (s[6] + s[3] * 0.5f)}; }
Sums<2> sevenToTwoAlone(Period s) {
  return {((s[0] + s[3] * 0.5f) + s[1]) + s[2], ((s[3] * 0.5f + s[6]) + s[5]) + s[4]};
}
Sums<2> sevenToTwoC4(Period s) { return {((s[0] + s[1]) + s[2]) + s[3] * 0.5f, s[3] * 0.5f + (s[6] + (s[4] + s[5]))}; }

// Each position covers 4/3 pixels, so the borders cut pixel 1 after one third and pixel 2 after
// two thirds. Pixels 3, 6, 9 and 12 give about 5, 10 and 15.
Sums<3> fourToThree(Period s) {
  return {s[0] + s[1] * third, s[1] * twoThirds + s[2] * twoThirds, s[2] * third + s[3]};
}
// The middle sum is rounded before its one multiplication, where fourToThree rounds two products
// and then adds them.
Sums<3> fourToThreeAlone(Period s) { return {s[0] + s[1] * third, (s[1] + s[2]) * twoThirds, s[2] * third + s[3]}; }

Sums<3> fiveToThree(Period s) {
  return {s[0] + s[1] * twoThirds, (s[2] + s[1] * third) + s[3] * third, s[4] + s[3] * twoThirds};
}
Sums<3> fiveToThreeAlone(Period s) {
  return {s[0] + s[1] * twoThirds, (s[1] + s[3]) * third + s[2], s[4] + s[3] * twoThirds};
}
Sums<3> fiveToThreeC4(Period s) {
  return {rest(s[1], third) + s[0], (s[1] * third + s[3] * third) + s[2], s[4] + rest(s[3], third)};
}

Sums<3> sevenToThree(Period s) {
  return {(s[0] + s[1]) + s[2] * third, (s[3] + s[2] * twoThirds) + s[4] * twoThirds, (s[5] + s[4] * third) + s[6]};
}
Sums<3> sevenToThreeAlone(Period s) {
  return {(s[0] + s[1]) + s[2] * third, (s[2] + s[4]) * twoThirds + s[3], (s[5] + s[6]) + s[4] * third};
}
Sums<3> sevenToThreeC4(Period s) {
  return {(s[0] + s[1]) + s[2] * third, (rest(s[2], third) + s[3]) + rest(s[4], third), (s[5] + s[6]) + s[4] * third};
}

// The outer sums are common to three of the formulas. The caller's middle holds pixels 3 and 4 and
// a third each of pixels 2 and 5.
Sums<3> eightToThreeAround(Period s, f32x4 middle) {
  return {(s[0] + s[1]) + s[2] * twoThirds, middle, (s[6] + s[7]) + s[5] * twoThirds};
}
Sums<3> eightToThreeFirst(Period s) { return eightToThreeAround(s, (s[3] + s[4]) + (s[5] * third + s[2] * third)); }
Sums<3> eightToThreeAlone(Period s) { return eightToThreeAround(s, (s[3] + s[4]) + (s[2] + s[5]) * third); }
Sums<3> eightToThreeC4(Period s) {
  return eightToThreeAround(s, ((s[3] + s[4]) + rest(s[2], twoThirds)) + rest(s[5], twoThirds));
}
// The last sum runs from left to right here, so eightToThreeAround does not fit.
Sums<3> eightToThreeSecond(Period s) {
  return {(s[0] + s[1]) + s[2] * twoThirds,
          (s[2] * third + s[3]) + (s[4] + s[5] * third),
          (s[5] * twoThirds + s[6]) + s[7]};
}

Sums<4> nineToFour(Period s) {
  return {(s[0] + s[1]) + s[2] * 0.25f,        (s[3] + s[2] * 0.75f) + s[4] * 0.5f,
          (s[5] + s[4] * 0.5f) + s[6] * 0.75f, (s[7] + s[6] * 0.25f) + s[8]};
}
Sums<4> nineToFourAlone(Period s) {
  return {(s[0] + s[1]) + s[2] * 0.25f,        (s[2] * 0.75f + s[4] * 0.5f) + s[3],
          (s[4] * 0.5f + s[6] * 0.75f) + s[5], (s[7] + s[8]) + s[6] * 0.25f};
}
// A quarter of a float is exact, short of underflow, so rest(s[2], 0.25f) has the bits of s[2] *
// 0.75f. What differs from the formulas above is the order of the additions.
Sums<4> nineToFourC4(Period s) {
  return {(s[0] + s[1]) + s[2] * 0.25f,             (rest(s[2], 0.25f) + s[3]) + s[4] * 0.5f,
          s[4] * 0.5f + (rest(s[6], 0.25f) + s[5]), (s[7] + s[8]) + s[6] * 0.25f};
}

Sums<5> sixToFiveAround(Period s, f32x4 middle) {
  return {s[0] + s[1] * 0.2f, s[1] * 0.8f + s[2] * 0.4f, middle, s[3] * 0.4f + s[4] * 0.8f, s[4] * 0.2f + s[5]};
}
Sums<5> sixToFive(Period s) { return sixToFiveAround(s, s[2] * 0.6f + s[3] * 0.6f); }
Sums<5> sixToFiveAlone(Period s) { return sixToFiveAround(s, (s[2] + s[3]) * 0.6f); }
Sums<5> sixToFiveC4(Period s) {
  return {s[0] + s[1] * 0.2f,             rest(s[1], 0.2f) + s[2] * 0.4f, rest(s[2], 0.4f) + rest(s[3], 0.4f),
          s[3] * 0.4f + rest(s[4], 0.2f), s[5] + s[4] * 0.2f};
}

constexpr float sevenths[] = {0, 1.0f / 7, 2.0f / 7, 3.0f / 7, 4.0f / 7, 5.0f / 7, 6.0f / 7};
// With a whole pixel counted as 7, the numerators of each position make 10: 7 + 3, 4 + 6, 1 + 7 +
// 2, 5 + 5, then the same mirrored.
Sums<7> tenToSeven(Period s) {
  const auto& w = sevenths;
  return {s[0] + s[1] * w[3],                 s[1] * w[4] + s[2] * w[6],
          s[3] + (s[2] * w[1] + s[4] * w[2]), s[4] * w[5] + s[5] * w[5],
          s[6] + (s[5] * w[2] + s[7] * w[1]), s[7] * w[6] + s[8] * w[4],
          s[9] + s[8] * w[3]};
}
// The remainder is not tied to one side: pixel 1 leaves it to the right position, pixel 5 to the
// left one. The share given to rest must be the one in the other position's product.
Sums<7> tenToSevenC4(Period s) {
  const auto& w = sevenths;
  return {s[0] + s[1] * w[3],                      rest(s[1], w[3]) + s[2] * w[6],
          (rest(s[2], w[6]) + s[3]) + s[4] * w[2], rest(s[4], w[2]) + rest(s[5], w[2]),
          (s[6] + s[5] * w[2]) + rest(s[7], w[6]), s[7] * w[6] + rest(s[8], w[3]),
          s[9] + s[8] * w[3]};
}

Sums<8> nineToEightC4(Period s) {
  return {s[0] + s[1] * 0.125f,              rest(s[1], 0.125f) + s[2] * 0.25f,
          rest(s[2], 0.25f) + s[3] * 0.375f, rest(s[3], 0.375f) + s[4] * 0.5f,
          s[4] * 0.5f + rest(s[5], 0.375f),  s[5] * 0.375f + rest(s[6], 0.25f),
          s[6] * 0.25f + rest(s[7], 0.125f), s[8] + s[7] * 0.125f};
}
// clang-format on

// The periods of a group, of P source pixels with C channels, each by its own function.
template <int P, int C, auto... Functions>
[[gnu::flatten]] void eachGroup(const f32x4* __restrict strip, ptrdiff_t groups, f32x4* __restrict results) {
  const auto period = [&](auto function) {
    constexpr int q = std::tuple_size_v<decltype(function(Period{}))>;
    for (int c = 0; c < C; ++c) {
      const Sums<q> sums = function(Period{strip, C, c});
      for (int x = 0; x < q; ++x) results[x * C + c] = sums[x];
    }
    // Both pointers are captured by reference, so each period leaves them where the next begins.
    // At 5:2 with three channels they move by 15 and 6 registers.
    strip += P * C;
    results += q * C;
  };
  // The comma fold runs from left to right, so the listed order of the functions is that of the
  // periods. A lambda around each gives it a type of its own, which keeps the function known at
  // compile time inside period.
  for (ptrdiff_t g = 0; g < groups; ++g) (period([](Period s) { return Functions(s); }), ...);
}

// Repeated functions count as periods of their own. At 8:1, seven periods make one group of four
// and one of two, and the table gets the last.
template <int P, int C, auto... Functions>
constexpr Formula group = {sizeof...(Functions), eachGroup<P, C, Functions...>};

// clang-format off
constexpr RatioFormulas ratios[] = {
    {4, 1, 1, {group<4, 1, fourToOne, fourToOne, fourToOne, fourToOne>}},
    {4, 1, 3, {group<4, 3, fourToOne, fourToOne>}},
    {4, 1, 4, {group<4, 4, fourToOne, fourToOne>}},
    {8, 1, 1, {group<8, 1, eightToOneByFours, eightToOneByFours, eightToOneByTwos, eightToOneByTwos>,
               group<8, 1, eightToOneByTwos, eightToOneByTwos>}},
    {5, 2, 1, {group<5, 1, fiveToTwo, fiveToTwo>, group<5, 1, fiveToTwoAlone>}},
    {5, 2, 3, {group<5, 3, fiveToTwoC3>}},
    {5, 2, 4, {group<5, 4, fiveToTwo>}},
    {7, 2, 1, {group<7, 1, sevenToTwo, sevenToTwo>, group<7, 1, sevenToTwoAlone>}},
    {7, 2, 4, {group<7, 4, sevenToTwoC4>}},
    {4, 3, 1, {group<4, 1, fourToThree, fourToThree, fourToThree, fourToThree>, group<4, 1, fourToThreeAlone>}},
    {4, 3, 3, {group<4, 3, fourToThree>}},
    {4, 3, 4, {group<4, 4, fourToThree>}},
    {5, 3, 1, {group<5, 1, fiveToThree, fiveToThree>, group<5, 1, fiveToThreeAlone>}},
    {5, 3, 3, {group<5, 3, fiveToThree>}, Order::firstLast},
    {5, 3, 4, {group<5, 4, fiveToThreeC4>}, Order::firstLast},
    {7, 3, 1, {group<7, 1, sevenToThree, sevenToThree>, group<7, 1, sevenToThreeAlone>}},
    {7, 3, 3, {group<7, 3, sevenToThree>}, Order::firstLast},
    {7, 3, 4, {group<7, 4, sevenToThreeC4>}, Order::firstLast},
    {8, 3, 1, {group<8, 1, eightToThreeFirst, eightToThreeSecond>, group<8, 1, eightToThreeAlone>},
     Order::inPairs, Order::inPairs},
    {8, 3, 4, {group<8, 4, eightToThreeC4>}, Order::firstLast},
    {9, 4, 1, {group<9, 1, nineToFour, nineToFour>, group<9, 1, nineToFourAlone>}},
    {9, 4, 4, {group<9, 4, nineToFourC4>}, Order::firstLast},
    {6, 5, 1, {group<6, 1, sixToFive, sixToFive>, group<6, 1, sixToFiveAlone>}},
    {6, 5, 4, {group<6, 4, sixToFiveC4>}},
    {10, 7, 1, {group<10, 1, tenToSeven>}},
    {10, 7, 4, {group<10, 4, tenToSevenC4>}, Order::firstLast},
    {9, 8, 4, {group<9, 4, nineToEightC4>}},
};
// clang-format on

}  // namespace

// The terms must be the lowest: 8 and 2 find nothing, though 4 and 1 do. The result points into a
// constant table that lasts as long as the program, so it is not to be freed.
const RatioFormulas* formulasFor(ptrdiff_t p, ptrdiff_t q, int channels) {
  for (const RatioFormulas& ratio : ratios)
    if (ratio.p == p && ratio.q == q && ratio.channels == channels) return &ratio;
  // Two channels end here at every ratio, and so does 8:1 with more than one.
  return nullptr;
}

}  // namespace kuvi::resize
