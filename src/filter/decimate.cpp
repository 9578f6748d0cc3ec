// Decimation: fewer rows or fewer columns, by one of five fractions, with a low-pass filter for each.
#include <array>
#include <utility>

#include "frame/map.h"
#include "kuvi/core.h"
#include "kuvi/filter.h"

namespace kuvi {
namespace {

// --- The filters. A line is a row or a column; `lines` of them make a group, which gives one result for each phase.

constexpr int tapCount = 10, pairCount = tapCount / 2;

// Its taps add up to 256. The two in the middle are the heaviest, and meet the group's lines `centre` and the next.
struct Phase {
  int centre;
  int taps[tapCount];

  static constexpr int before = 4;  // taps before the middle ones
  constexpr int line(int tap) const { return centre - before + tap; }
};

struct Fraction {
  int results, lines;
  int linesBefore, linesBehind;  // that taps other than 0 reach outside a group
  Phase phases[7];
};

// clang-format off
constexpr Fraction fractions[] = {
    {1, 2, 4, 4,  {{0, {2,  -6, -15,  33, 114, 114,  33, -15,  -6, 2}}}},
    {3, 5, 4, 3,  {{0, {1,  -2, -18,  49, 151,  92, -10,  -9,   2, 0}},
                   {1, {0,   2,  -9, -10,  92, 151,  49, -18,  -2, 1}},
                   {3, {0,   1, -16,  13, 130, 130,  13, -16,   1, 0}}}},
    {2, 3, 3, 3,  {{0, {0,   2, -18,  27, 163, 102, -16,  -5,   1, 0}},
                   {1, {0,   1,  -5, -16, 102, 163,  27, -18,   2, 0}}}},
    {7, 10, 3, 3, {{0, {0,   3, -17,  25, 171,  94, -20,  -1,   1, 0}},
                   {1, {0,   1,  -5, -15, 119, 160,   7, -13,   2, 0}},
                   {3, {0,   2, -21,  46, 180,  70, -22,   1,   0, 0}},
                   {4, {0,   2,  -9,  -6, 141, 141,  -6,  -9,   2, 0}},
                   {5, {0,   0,   1, -22,  70, 180,  46, -21,   2, 0}},
                   {7, {0,   2, -13,   7, 160, 119, -15,  -5,   1, 0}},
                   {8, {0,   1,  -1, -20,  94, 171,  25, -17,   3, 0}}}},
    {3, 4, 3, 3,  {{0, {0,   2, -15,  22, 187,  81, -23,   2,   0, 0}},
                   {1, {0,   1,  -4, -14, 145, 145, -14,  -4,   1, 0}},
                   {2, {0,   0,   2, -23,  81, 187,  22, -15,   2, 0}}}}};
// clang-format on

// --- Eight results: the sum of the products over 256, halves rounded up.
//
// Taps and sums are too large for bytes and 16 bits, but not once 128 is taken from each of the two middle taps. What
// that leaves out is half the sum of the two middle pixels.
class Weights {
 public:
  // Lane k computes phaseOf(k).
  explicit Weights(auto phaseOf) {
    for (int lane = 0; lane < 8; ++lane)
      for (int tap = 0; tap < tapCount; ++tap)
        pairs[tap / 2][2 * lane + tap % 2] = static_cast<int8_t>(phaseOf(lane).taps[tap] - (tap / 2 == middle) * 128);
  }

  // pixels(k) has, side by side in each lane, the pixels of pair k of its taps.
  i16x8 operator()(auto pixels) const {
    i16x8 rest{};
    for (int k = 0; k < pairCount; ++k) rest += multiplyPairs(as<u8x16>(pixels(k)), pairs[k]);
    const i16x8 doubled = multiplyPairs(as<u8x16>(pixels(middle)), splat<i8x16>(1)) + (rest >> 7);
    return multiplyRounded(doubled, splat<i16x8>(1 << 14));
  }

 private:
  static constexpr int middle = Phase::before / 2;

  i8x16 pairs[pairCount];
};

// --- Fewer rows: lanes are columns.

template <size_t... Tap>
void weighRows(const Phase& phase, const Weights& weights, Source<uint8_t> group, uint8_t* dst, ptrdiff_t width,
               std::index_sequence<Tap...>) {
  const auto weighed = [weights](auto... lines) {
    const u8x16 line[] = {lines...};
    const auto half = [&](int h) {
      return weights([&](int k) { return interleave(line[2 * k], line[2 * k + 1])[h]; });
    };
    return narrow<u8x16>(half(0), half(1));
  };
  // The row of a tap of 0 may not exist.
  mapRow<16>(width, weighed, RowWriter<uint8_t, C1>{dst},
             RowReader<uint8_t>{group.row(phase.taps[Tap] ? phase.line(Tap) : phase.centre)}...);
}

[[gnu::flatten, gnu::noinline]] void weighGroups(Source<uint8_t> src, Size groups, Target<uint8_t> dst,
                                                 const Fraction& fraction) {
  const auto weights = [&]<size_t... K>(std::index_sequence<K...>) {
    return std::array{Weights([&](int) { return fraction.phases[K]; })...};
  }(std::make_index_sequence<std::size(Fraction().phases)>());
  for (ptrdiff_t group = 0; group < groups.height; ++group)
    for (int k = 0; k < fraction.results; ++k)
      weighRows(fraction.phases[k], weights[k], {src.row(group * fraction.lines), src.step},
                dst.row(group * fraction.results + k), groups.width, std::make_index_sequence<tapCount>());
}

void decimateColumns(Source<uint8_t> src, Size size, Target<uint8_t> dst, const Fraction& fraction) {
  constexpr ptrdiff_t block = 16, groupsAtOnce = 40, mostLines = 10, mostResults = 7;  // of a group
  const ptrdiff_t groups = size.height / fraction.lines;
  if (size.width >= block) return weighGroups(src, {size.width, groups}, dst, fraction);

  // Rows shorter than a block are copied to where there is room for one.
  uint8_t in[groupsAtOnce * mostLines + 8][block] = {}, out[groupsAtOnce * mostResults][block];
  const auto copy = [width = size.width](Source<uint8_t> from, Target<uint8_t> to, ptrdiff_t rows) {
    kuviCopy_8u_C1R_L(from.data, from.step, to.data, to.step, {width, rows});
  };
  for (ptrdiff_t top = 0; top < groups; top += groupsAtOnce) {
    const ptrdiff_t count = std::min(groupsAtOnce, groups - top);
    copy({src.row(top * fraction.lines - fraction.linesBefore), src.step}, {in, block},
         fraction.linesBefore + count * fraction.lines + fraction.linesBehind);
    weighGroups({in[fraction.linesBefore], block}, {block, count}, {out, block}, fraction);
    copy({out, block}, {dst.row(top * fraction.results), dst.step}, count * fraction.results);
  }
}

// --- Fewer columns: lanes are the results of a block, which is as many whole groups as give no more than eight.

void decimateRows(Source<uint8_t> src, Size size, Target<uint8_t> dst, const Fraction& fraction) {
  const int blockGroups = 8 / fraction.results;
  const ptrdiff_t blockLines = blockGroups * fraction.lines, blockResults = blockGroups * fraction.results;
  const Weights weights([&](int lane) { return fraction.phases[lane % fraction.results]; });
  u8x16 centres{};
  for (int lane = 0; lane < blockResults; ++lane) {
    const int centre = lane / fraction.results * fraction.lines + fraction.phases[lane % fraction.results].centre;
    centres[2 * lane] = static_cast<uint8_t>(centre);
    centres[2 * lane + 1] = static_cast<uint8_t>(centre + 1);
  }
  // Reads `span` pixels, from Phase::before to the left of the block on.
  constexpr ptrdiff_t span = 16 + tapCount - 2;
  const auto block = [=](const uint8_t* first) {
    const i16x8 results = weights([&](int k) { return shuffle(load<u8x16>(first + 2 * k), centres); });
    return as<u64x2>(narrow<u8x16>(results, results))[0];
  };

  const ptrdiff_t groups = size.width / fraction.lines, count = groups * fraction.results;
  const ptrdiff_t begin = -fraction.linesBefore, end = groups * fraction.lines + fraction.linesBehind;
  for (ptrdiff_t y = 0; y < size.height && count > 0; ++y) {
    const uint8_t* const in = src.row(y);
    uint8_t* const out = dst.row(y);
    ptrdiff_t x = -Phase::before, done = 0;
    // At the ends of the row a block reads a copy of the pixels that exist, and writes only its own results.
    const auto cutBlock = [&] {
      uint8_t copy[span] = {};
      const ptrdiff_t from = std::max(x, begin);
      std::memcpy(copy + (from - x), in + from, std::min(x + span, end) - from);
      const uint64_t results = block(copy);
      std::memcpy(out + done, &results, std::min(blockResults, count - done));
      x += blockLines, done += blockResults;
    };
    if (x < begin) cutBlock();
    for (; x + span <= end && done + 8 <= count; x += blockLines, done += blockResults)
      store(out + done, block(in + x));
    while (done < count) cutBlock();
  }
}

kuvStatus decimate(Source<uint8_t> src, Size srcRoiSize, Target<uint8_t> dst, kuviFraction fraction, auto direction) {
  if (kuvStatus error = firstError(pointers(src.data, dst.data), steps(src.step, dst.step), size(srcRoiSize)))
    return error;
  if (fraction < 0 || fraction >= std::ssize(fractions)) return kuvStatusBadFraction;
  direction(src, srcRoiSize, dst, fractions[fraction]);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

kuvStatus kuviDecimateFilterColumn_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize srcRoiSize, uint8_t* pDst,
                                          int32_t dstStep, kuviFraction fraction) {
  return decimate({pSrc, srcStep}, srcRoiSize, {pDst, dstStep}, fraction, decimateColumns);
}

kuvStatus kuviDecimateFilterRow_8u_C1R(const uint8_t* pSrc, int32_t srcStep, kuviSize srcRoiSize, uint8_t* pDst,
                                       int32_t dstStep, kuviFraction fraction) {
  return decimate({pSrc, srcStep}, srcRoiSize, {pDst, dstStep}, fraction, decimateRows);
}
