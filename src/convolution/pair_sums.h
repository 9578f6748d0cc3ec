// The fast road of the direct 8u and 16s convolutions. Taps are taken in pairs, window row by window row, and the
// processor gives each pair's two products as one exact sum. Those of 8u are added as integers, those of 16s as floats.
//
// A source row is first rewritten as a pair row: each element beside the same channel of the next pixel, both in 16
// bits, with zeros outside the image. From there on no layout, edge or row's end needs a thought. The destination is
// walked in strips so narrow that the pair rows of one window stay on the stack, where each serves all its results.
#pragma once

#include "convolution/convolution.h"
#include "filter/integer_sums.h"
#include "frame/map.h"

namespace kuvi::convolution {

template <class T>
class PairSums {
 public:
  using Sum = std::conditional_t<sizeof(T) == 1, int32_t, float>;

  explicit PairSums(const Convolution& convolution)
      : call(convolution), pairs((call.kernel.size.width + 1) / 2), pairRows(call.kernel.size.height) {
    isWhole = pairs * pairRows <= mostTerms && longestStrip() >= block;
    if (isWhole) packTaps(0, pairRows, 0);
    else pairRows = sumRows = roomWords / (4 * block + reach());
    length = longestStrip();
  }

  // Writes every result. `finish` turns a block of sums into a register of T.
  template <class Finish>
  void convolve(const Finish& finish) {
    const ptrdiff_t elements = call.dstSize.width * call.channels, height = call.dstSize.height;
    // The last valid row of four channels begins with the bottom row of its windows. Sums of 8u don't show that.
    const ptrdiff_t fromTop = height - (sizeof(T) == 2 && !call.full && call.channels == 4);
    for (ptrdiff_t first = 0; first < elements; first += length) {
      const Strip strip{first, std::min(length, elements - first)};
      for (ptrdiff_t y = 0, rows; y < height; y += rows) {
        rows = y < fromTop ? std::min(sumRows, fromTop - y) : 1;
        if (isWhole) sumWholeKernel(strip, y, y < fromTop);
        else sumRowByRow(strip, y, rows, y < fromTop);
        for (ptrdiff_t r = 0; r < rows; ++r)
          mapRow<16 / sizeof(T)>(strip.count, finish, RowWriter<T, C1>{call.dst.row(y + r) + first * sizeof(T)},
                                 RowReader<Sum>{sums(r)});
      }
    }
  }

 private:
  static constexpr int registers = 12, block = 4 * registers;  // whole pixels of every layout
  static constexpr ptrdiff_t mostTerms = 192, roomWords = 5120;

  // Elements of a destination row.
  struct Strip {
    ptrdiff_t first, count;
  };

  // --- The room holds a strip's sums, and behind them the pair rows of its windows. If these are too many, it holds
  // the sums of some result rows and one pair row for each of them, and the kernel is taken row by row.

  ptrdiff_t piecePairs() const { return std::min(pairs, mostTerms); }
  // By how many elements a pair row is longer than its strip.
  ptrdiff_t reach() const { return 2 * (piecePairs() - 1) * call.channels; }
  ptrdiff_t longestStrip() const { return (roomWords - pairRows * reach()) / (pairRows + sumRows) / block * block; }
  uint8_t* sums(ptrdiff_t r = 0) { return room + 4 * r * length; }
  uint8_t* pairRow(ptrdiff_t slot) { return sums(sumRows) + 4 * slot * (length + reach()); }

  // The pixel where pair q begins, counted from the result's column; and the same for the leftmost pair of a piece.
  ptrdiff_t pairColumn(ptrdiff_t q) const { return call.full ? -2 * q - 1 : 2 * q; }
  ptrdiff_t leftColumn(ptrdiff_t firstPair) const { return pairColumn(firstPair + (call.full ? piecePairs() - 1 : 0)); }
  ptrdiff_t pairsFrom(ptrdiff_t firstPair) const { return std::min(piecePairs(), pairs - firstPair); }

  // The pair rows are a ring, in which each source row is written once.
  void sumWholeKernel(Strip strip, ptrdiff_t y, bool fromTop) {
    const ptrdiff_t first = call.firstWindowRow(y), end = call.endWindowRow(y), last = fromTop ? end : end - 1;
    ptrdiff_t slot = call.imageRow(y, first) % pairRows;
    for (ptrdiff_t i = first; i < end; ++i, slot = slot + 1 < pairRows ? slot + 1 : 0) {
      if (y == 0 || i == pairRows - 1) writePairRow(pairRow(slot), call.imageRow(y, i), strip, 0);
      pointTerms(i * pairs, pairRow(slot), 0);
    }
    if (!fromTop) addTerms(sums(), last * pairs, end * pairs, strip.count, false);
    addTerms(sums(), first * pairs, last * pairs, strip.count, !fromTop);
  }

  // Of `rows` result rows. Each kernel row is packed once for all of them. They meet it with neighbouring source rows,
  // of which only the last is new.
  void sumRowByRow(Strip strip, ptrdiff_t top, ptrdiff_t rows, bool fromTop) {
    const ptrdiff_t height = call.kernel.size.height;
    ptrdiff_t written = -1;  // the last source row among the pair rows
    for (ptrdiff_t k = 0; k < height; ++k) {
      const ptrdiff_t i = fromTop ? k : (k + height - 1) % height;
      for (ptrdiff_t firstPair = 0; firstPair < pairs; firstPair += mostTerms) {
        packTaps(i, i + 1, firstPair);
        for (ptrdiff_t r = 0; r < rows; ++r) {
          const ptrdiff_t y = top + r, first = call.firstWindowRow(y), row = call.imageRow(y, i);
          if (i < first || i >= call.endWindowRow(y)) continue;
          uint8_t* const place = pairRow(row % pairRows);
          if (row > written || pairs > mostTerms || !fromTop) writePairRow(place, row, strip, firstPair);
          written = std::max(written, row);
          pointTerms(0, place, firstPair);
          addTerms(sums(r), 0, pairsFrom(firstPair), strip.count, k > first || firstPair > 0);
        }
      }
    }
  }

  // --- A term is a pair of taps, and the place in a pair row that it multiplies for a strip's first element.

  // An odd last tap has 0 for a partner.
  void packTaps(ptrdiff_t firstRow, ptrdiff_t endRow, ptrdiff_t firstPair) {
    const int C = call.channels;
    const auto tap = [&](ptrdiff_t i, ptrdiff_t j, int channel) -> uint16_t {
      return j < call.kernel.size.width ? load<T>(call.taps(i) + (call.tapColumn(j) * C + channel) * sizeof(T)) : 0;
    };
    ptrdiff_t term = 0;
    for (ptrdiff_t i = firstRow; i < endRow; ++i)
      for (ptrdiff_t q = firstPair; q < firstPair + pairsFrom(firstPair); ++q, ++term) {
        const ptrdiff_t left = 2 * q + call.full, right = 2 * q + !call.full;
        uint32_t lanes[12];
        for (int k = 0; k < 12; ++k)
          lanes[k] = k < C ? tap(i, left, k) | uint32_t{tap(i, right, k)} << 16 : lanes[k - C];
        std::memcpy(&weights[term], lanes, sizeof lanes);
      }
  }

  void pointTerms(ptrdiff_t firstTerm, const uint8_t* row, ptrdiff_t firstPair) {
    for (ptrdiff_t k = 0; k < pairsFrom(firstPair); ++k)
      places[firstTerm + k] = row + 4 * (pairColumn(firstPair + k) - leftColumn(firstPair)) * call.channels;
  }

  // The last block goes on behind the strip's end, through pairs of no meaning.
  [[gnu::noinline]] void addTerms(uint8_t* sums, ptrdiff_t begin, ptrdiff_t end, ptrdiff_t count, bool begun) {
    for (ptrdiff_t at = 0; at < 4 * count; at += 4 * block) {
      Vec<Sum> total[registers];
#pragma GCC unroll 12
      for (int k = 0; k < registers; ++k) total[k] = settled(begun ? load<Vec<Sum>>(sums + at + 16 * k) : Vec<Sum>{});
      for (ptrdiff_t term = begin; term < end; ++term) {
        const uint8_t* place = places[term] + at;
        asm("" : "+r"(place));  // one address for all registers, where the compiler would keep an index for each
#pragma GCC unroll 12
        for (int k = 0; k < registers; ++k) {
          const i32x4 pairSums = multiplyPairs(load<i16x8>(place + 16 * k), weights[term][k % 3]);
          total[k] += __builtin_convertvector(pairSums, Vec<Sum>);
        }
      }
#pragma GCC unroll 12
      for (int k = 0; k < registers; ++k) store(sums + at + 16 * k, total[k]);
    }
  }

  // --- Pair rows.

  void writePairRow(uint8_t* out, ptrdiff_t imageRow, Strip strip, ptrdiff_t firstPair) const {
    const uint8_t* const row = call.image.row(imageRow);
    const ptrdiff_t C = call.channels, elements = call.image.size.width * C;
    const ptrdiff_t begin = strip.first + leftColumn(firstPair) * C, end = begin + strip.count + reach();
    const ptrdiff_t inside = std::clamp<ptrdiff_t>(0, begin, end), outside = std::clamp(elements - C, inside, end);
    if (inside < outside)
      mapRow<16 / sizeof(T)>(outside - inside, [](Vec<T> a, Vec<T> b) { return as<u32x4>(filter::paired(a, b)); },
                             RowWriter<uint32_t, C1>{out + 4 * (inside - begin)},
                             RowReader<T>{row + inside * sizeof(T)}, RowReader<T>{row + (inside + C) * sizeof(T)});
    const auto element = [&](ptrdiff_t k) -> uint16_t {
      return k >= 0 && k < elements ? load<T>(row + k * sizeof(T)) : 0;
    };
    const auto writeEdge = [&](ptrdiff_t from, ptrdiff_t to) {
      for (ptrdiff_t k = from; k < to; ++k) store(out + 4 * (k - begin), element(k) | uint32_t{element(k + C)} << 16);
    };
    writeEdge(begin, inside);
    writeEdge(outside, end);
  }

  const Convolution& call;
  const ptrdiff_t pairs;              // of one kernel row
  ptrdiff_t pairRows, sumRows = 1;    // that the room holds
  ptrdiff_t length;                   // of a strip
  bool isWhole;                       // whether the pair rows are those of a whole window
  Wide<i16x8, 3> weights[mostTerms];  // for twelve elements, after which the channels repeat
  const uint8_t* places[mostTerms];
  alignas(64) uint8_t room[4 * roomWords] = {};
};

}  // namespace kuvi::convolution
