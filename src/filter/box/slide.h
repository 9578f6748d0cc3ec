// Exact sums of `maskWidth` neighbouring pixels at every place of a row of integers: of the source, or of column sums.
#pragma once

#include <array>

#include "filter/box/finish.h"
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

// A running sum for each channel over a row's elements, four at a time. It may wrap on its way.
template <int Channels>
class PrefixSums {
 public:
  explicit PrefixSums(const std::array<uint32_t, Channels>& start)
      : before{start[0], start[1 % Channels], start[2 % Channels], start[3 % Channels]} {}

  u32x4 add(u32x4 terms) {
    if constexpr (Channels < 4) terms += movedUp<Channels>(terms);
    if constexpr (Channels == 1) terms += movedUp<2>(terms);
    const u32x4 sums = before + terms;
    // Each lane goes on from the last element of its channel.
    if constexpr (Channels == 1) before += (u32x4)_mm_shuffle_epi32((__m128i)terms, _MM_SHUFFLE(3, 3, 3, 3));
    else if constexpr (Channels == 3) before = (u32x4)_mm_shuffle_epi32((__m128i)sums, _MM_SHUFFLE(1, 3, 2, 1));
    else before = sums;
    return sums;
  }

 private:
  template <int N>
  static u32x4 movedUp(u32x4 v) {
    return (u32x4)_mm_slli_si128((__m128i)v, 4 * N);
  }

  u32x4 before;
};

}  // namespace detail

// Sums that fit into 32 bits. The running sum holds a window without its first pixel, so nothing beyond the row's
// width + maskWidth - 1 pixels is read.
template <class Column, class L, class Finish>
[[gnu::flatten]] void slideIn32Bits(const uint8_t* row, ptrdiff_t width, ptrdiff_t maskWidth, Finish finish,
                                    uint8_t* results) {
  using Result = typename Finish::Result;
  constexpr int N = detail::slideBlock;
  detail::PrefixSums<L::channels> running(
      detail::leadingSums<uint32_t, L::channels, Column>(row, maskWidth - 1, finish.offset));
  const auto block = [&](const Lanes<Column, N>& firstOfEach, const Lanes<Column, N>& lastOfEach) {
    const auto window = [&](i32x4 first, i32x4 last) {
      return as<i32x4>(running.add(as<u32x4>(last) - as<u32x4>(first)) + as<u32x4>(first));
    };
    return finish(eachRegister(window, integers(firstOfEach), integers(lastOfEach)));
  };

  RowReader<Column> first{row}, last{row + L::elements(maskWidth - 1) * sizeof(Column)};
  RowWriter<Result, L> out{results};
  const ptrdiff_t n = L::elements(width), whole = n / N * N, rest = n - whole;
  for (ptrdiff_t i = 0; i < whole; i += N)
    out.template store<N>(i, 0, block(first.template load<N>(i, 0), last.template load<N>(i, 0)));
  if (rest == 0) return;
  const RowReader<Column> restOfFirst{first.p + whole * sizeof(Column)}, restOfLast{last.p + whole * sizeof(Column)};
  RowWriter<Result, L>{results + whole * sizeof(Result)}.template storeShort<N>(
      rest, block(restOfFirst.template loadShort<N>(rest), restOfLast.template loadShort<N>(rest)));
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
        sums[L::elements(x) + c] = static_cast<Input>(std::is_integral_v<Input> ? std::min<int64_t>(sum, INT32_MAX)
                                                                                : sum);
      }
    }
    mapRow<detail::slideBlock>(L::elements(count), finish,
                               RowWriter<Result, L>{results + L::elements(begin) * sizeof(Result)},
                               RowReader<Input>{reinterpret_cast<const uint8_t*>(sums)});
  }
}

}  // namespace kuvi::box
