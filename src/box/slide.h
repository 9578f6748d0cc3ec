// Exact sums of `maskWidth` neighbouring pixels at every place of a row of integers: of the source, or of column sums.
#pragma once

#include <array>
#include <utility>

#include "box/finish.h"
#include "frame/map.h"

namespace kuvi::box {

// Whether any sum of so many pixels of type T fits into 32 bits, also when it is counted from T's lowest value.
template <class T>
constexpr bool fits32Bits(int64_t pixels) {
  return pixels <= INT32_MAX / std::numeric_limits<std::make_unsigned_t<T>>::max();
}

namespace detail {

constexpr int slideBlock = 16;

// For each channel, `offset` plus the first pixels of a row.
template <class S, int Channels, class Column>
std::array<S, Channels> leadingSums(const uint8_t* row, ptrdiff_t pixels, int64_t offset) {
  std::array<S, Channels> sums;
  sums.fill(static_cast<S>(offset));
  for (ptrdiff_t x = 0; x < pixels; ++x)
    for (int c = 0; c < Channels; ++c) sums[c] += load<Column>(row + (x * Channels + c) * sizeof(Column));
  return sums;
}

// A running sum for each channel over a row's elements, a register at a time.
// Each sum is the one four pixels before it plus four terms, so that no register waits for the lanes of another.
// The lanes have a sign so that the compiler keeps this grouping; no partial sum exceeds a difference of two windows.
template <int Channels>
class PrefixSums {
 public:
  explicit PrefixSums(const std::array<int32_t, Channels>& start) {
    for (int k = 0; k < 4 * distance; ++k) sums[k / 4][k % 4] = start[k % Channels];
  }

  i32x4 add(i32x4 terms) {
    const i32x4 sum = sums[0] + (Channels == 4 ? terms : withThreePixelsBefore(terms));
    for (int k = 1; k < distance; ++k) sums[k - 1] = sums[k];
    return sums[distance - 1] = sum;
  }

 private:
  // In registers. Four channels line up with one register, and need only the pixel before.
  static constexpr int distance = Channels == 3 ? 3 : 1;

  // The elements that lie N before those of v.
  template <int N>
  static i32x4 earlier(i32x4 before, i32x4 v) {
    return (i32x4)_mm_alignr_epi8((__m128i)v, (__m128i)before, 16 - 4 * N);
  }

  i32x4 withThreePixelsBefore(i32x4 terms) {
    const i32x4 pairs = terms + earlier<Channels>(lastTerms, terms);
    const i32x4 earlierPairs = Channels == 1 ? earlier<2>(lastPairs, pairs) : earlier<2>(olderPairs, lastPairs);
    lastTerms = terms;
    olderPairs = std::exchange(lastPairs, pairs);
    return pairs + earlierPairs;
  }

  i32x4 sums[distance] = {}, lastTerms{}, lastPairs{}, olderPairs{};
};

}  // namespace detail

// Sums that fit into 32 bits. The running sum holds a window without its first pixel, so nothing beyond the row's
// width + maskWidth - 1 pixels is read.
template <class Column, class L, class Finish>
[[gnu::flatten]] void slideIn32Bits(const uint8_t* row, ptrdiff_t width, ptrdiff_t maskWidth, Finish finish,
                                    uint8_t* results) {
  using Result = typename Finish::Result;
  constexpr int N = detail::slideBlock;
  using Block = Lanes<Column, N>;
  detail::PrefixSums<L::channels> running(
      detail::leadingSums<int32_t, L::channels, Column>(row, maskWidth - 1, finish.offset));
  const auto block = [&](const Block& firstOfEach, const Block& lastOfEach) {
    const auto window = [&](i32x4 first, i32x4 last) { return running.add(last - first) + first; };
    return finish(eachRegister(window, integers(firstOfEach), integers(lastOfEach)));
  };

  const uint8_t *const first = row, *const last = row + L::elements(maskWidth - 1) * sizeof(Column);
  const ptrdiff_t n = L::elements(width), whole = n / N * N, rest = n - whole;
  for (ptrdiff_t i = 0; i < whole; i += N) {
    const ptrdiff_t at = i * sizeof(Column);
    RowWriter<Result, L>{results}.template store<N>(i, 0, block(load<Block>(first + at), load<Block>(last + at)));
  }
  if (rest == 0) return;
  const auto restOf = [&](const uint8_t* p) {
    return RowReader<Column>{p + whole * sizeof(Column)}.template loadShort<N>(rest);
  };
  const RowWriter<Result, L> end{results + whole * sizeof(Result)};
  end.template storeShort<N>(rest, block(restOf(first), restOf(last)));
}

// Any sums, one after the other.
template <class Column, class L, class Finish>
void slideIn64Bits(const uint8_t* row, ptrdiff_t width, ptrdiff_t maskWidth, Finish finish, uint8_t* results) {
  using Result = typename Finish::Result;
  using Input = typename Finish::Input;
  constexpr ptrdiff_t piece = 256;  // pixels that are summed before they are finished
  const auto column = [row](ptrdiff_t x, int c) { return load<Column>(row + (L::elements(x) + c) * sizeof(Column)); };
  auto running = detail::leadingSums<int64_t, L::channels, Column>(row, maskWidth - 1, finish.offset);
  for (ptrdiff_t begin = 0; begin < width; begin += piece) {
    const ptrdiff_t count = std::min(piece, width - begin);
    Input sums[piece * L::channels];
    for (ptrdiff_t x = 0; x < count; ++x) {
      for (int c = 0; c < L::channels; ++c) {
        const int64_t sum = running[c] + column(begin + x + maskWidth - 1, c);
        running[c] = sum - column(begin + x, c);
        const int64_t limited = std::is_integral_v<Input> ? std::min<int64_t>(sum, INT32_MAX) : sum;
        sums[L::elements(x) + c] = static_cast<Input>(limited);
      }
    }
    mapRow<detail::slideBlock>(L::elements(count), finish,
                               RowWriter<Result, L>{results + L::elements(begin) * sizeof(Result)},
                               RowReader<Input>{reinterpret_cast<const uint8_t*>(sums)});
  }
}

}  // namespace kuvi::box
