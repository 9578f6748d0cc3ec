// The fast road of the direct 8u and 16s convolutions. Taps are taken in pairs, window row by window row, and the
// processor gives each pair's two products as one exact sum. Those of 8u are added as integers, those of 16s as floats.
//
// A source row is first rewritten as a pair row: each element beside the same channel of the next pixel, both in 16
// bits, with zeros outside the image. From there on no layout, edge or row's end needs a thought. The destination is
// walked in strips so narrow that the pair rows of one window stay on the stack, where each serves all its results.
#pragma once

#include "filter/convolution/convolution.h"
#include "filter/general/integer_sums.h"
#include "frame/map.h"

namespace kuvi::convolution {

template <class T>
class PairSums {
 public:
  using Sum = std::conditional_t<sizeof(T) == 1, int32_t, float>;

  explicit PairSums(const Convolution& convolution)
      : call(convolution), pairs((call.kernel.size.width + 1) / 2), pieceRows(call.kernel.size.height) {
    if (pairs * pieceRows > mostTerms || stripLength() < 2 * block) pieceRows = 1;
    if (isWhole()) packTaps(0, pieceRows, 0);
  }

  // Writes every result. `finish` turns a block of sums into a register of T.
  template <class Finish>
  void convolve(const Finish& finish) {
    const ptrdiff_t elements = call.dstSize.width * call.channels, length = stripLength();
    for (ptrdiff_t first = 0; first < elements; first += length) {
      const Strip strip{first, std::min(length, elements - first)};
      for (ptrdiff_t y = 0; y < call.dstSize.height; ++y) {
        if (isWhole()) sumWholeKernel(strip, y);
        else sumInPieces(strip, y);
        mapRow<16 / sizeof(T)>(strip.count, finish, RowWriter<T, C1>{call.dst.row(y) + first * sizeof(T)},
                               RowReader<Sum>{sums()});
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

  // --- The room holds a strip's sums, and behind them the pair rows for a piece of the kernel. That piece is the whole
  // kernel if it fits, else a row or part of one.

  ptrdiff_t piecePairs() const { return std::min(pairs, mostTerms); }
  bool isWhole() const { return pieceRows == call.kernel.size.height && pairs <= mostTerms; }
  // By how many elements a pair row is longer than its strip.
  ptrdiff_t reach() const { return 2 * (piecePairs() - 1) * call.channels; }
  ptrdiff_t stripLength() const { return (roomWords - pieceRows * reach()) / (pieceRows + 1) / block * block; }
  uint8_t* sums() { return room; }
  uint8_t* pairRow(ptrdiff_t slot) { return room + 4 * (stripLength() + slot * (stripLength() + reach())); }

  // The pixel where pair q begins, counted from the result's column; and the same for the leftmost pair of a piece.
  ptrdiff_t pairColumn(ptrdiff_t q) const { return call.full ? -2 * q - 1 : 2 * q; }
  ptrdiff_t leftColumn(ptrdiff_t firstPair) const { return pairColumn(firstPair + (call.full ? piecePairs() - 1 : 0)); }
  ptrdiff_t pairsFrom(ptrdiff_t firstPair) const { return std::min(piecePairs(), pairs - firstPair); }

  // The pair rows are a ring, in which each source row is written once.
  void sumWholeKernel(Strip strip, ptrdiff_t y) {
    const ptrdiff_t first = call.firstWindowRow(y), end = call.endWindowRow(y);
    ptrdiff_t slot = call.imageRow(y, first) % pieceRows;
    for (ptrdiff_t i = first; i < end; ++i, slot = slot + 1 < pieceRows ? slot + 1 : 0) {
      if (y == 0 || i == pieceRows - 1) writePairRow(pairRow(slot), call.imageRow(y, i), strip, 0);
      pointTerms(i * pairs, pairRow(slot), 0);
    }
    addTerms(first * pairs, end * pairs, strip.count, false);
  }

  void sumInPieces(Strip strip, ptrdiff_t y) {
    bool begun = false;
    for (ptrdiff_t i = call.firstWindowRow(y); i < call.endWindowRow(y); ++i)
      for (ptrdiff_t firstPair = 0; firstPair < pairs; firstPair += mostTerms, begun = true) {
        packTaps(i, i + 1, firstPair);
        writePairRow(pairRow(0), call.imageRow(y, i), strip, firstPair);
        pointTerms(0, pairRow(0), firstPair);
        addTerms(0, pairsFrom(firstPair), strip.count, begun);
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
  [[gnu::noinline]] void addTerms(ptrdiff_t begin, ptrdiff_t end, ptrdiff_t count, bool begun) {
    for (ptrdiff_t at = 0; at < 4 * count; at += 4 * block) {
      Vec<Sum> total[registers];
#pragma GCC unroll 12
      for (int k = 0; k < registers; ++k) total[k] = begun ? load<Vec<Sum>>(sums() + at + 16 * k) : Vec<Sum>{};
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
      for (int k = 0; k < registers; ++k) store(sums() + at + 16 * k, total[k]);
    }
  }

  // --- Pair rows.

  void writePairRow(uint8_t* out, ptrdiff_t imageRow, Strip strip, ptrdiff_t firstPair) const {
    const uint8_t* const row = call.image.row(imageRow);
    const ptrdiff_t C = call.channels, elements = call.image.size.width * C;
    const ptrdiff_t begin = strip.first + leftColumn(firstPair) * C, end = begin + strip.count + reach();
    const ptrdiff_t inside = std::clamp<ptrdiff_t>(0, begin, end), outside = std::clamp(elements - C, inside, end);
    if (inside < outside)
      mapRow<16 / sizeof(T)>(outside - inside, [](Vec<T> a, Vec<T> b) { return as<u32x4>(general::paired(a, b)); },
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
  const ptrdiff_t pairs;  // of one kernel row
  ptrdiff_t pieceRows;
  Wide<i16x8, 3> weights[mostTerms];  // for twelve elements, after which the channels repeat
  const uint8_t* places[mostTerms];
  alignas(64) uint8_t room[4 * roomWords] = {};
};

}  // namespace kuvi::convolution
