// Reductions of images of integers. Neighbouring elements fill a register on the way down but not on the way across, so
// the rows are added first, and only their sums are filtered across. Four destination rows go together: they share most
// of their source rows, and on the way across each has a lane.
//
// The sums down are exact, in integers: a weight has two parts of 16 bits, and each product takes two taps.
#include "frame/float_control.h"
#include "interpolation/floats.h"
#include "resize_antialias/passes.h"

namespace kuvi::resize::antialias {
namespace {

constexpr ptrdiff_t block = 16, rowBytes = 2 * block, pairBytes = 2 * rowBytes;  // elements; in 16 bits each
constexpr ptrdiff_t mostTaps = 168, mostWidth = 8 * block;
constexpr ptrdiff_t mostSums = 4 * mostTaps + mostWidth;  // what four channels leave for the next strip, and that strip
// Under four destination rows. A strip has room for two blocks of so many: narrower ones would read the source's cache
// lines too often.
constexpr ptrdiff_t mostRows = 256, stripBytes = 2 * mostRows * rowBytes;

// A whole ratio gives all positions the same weights, which are symmetric. So taps are added in pairs from both ends,
// and only then weighed. One in the middle is its own partner, and counts half.
struct PairWeights {
  ptrdiff_t last, count;  // the last tap that isn't 0; pairs, an even number of them
  float weights[mostTaps / 2 + 1]{};

  PairWeights(const uint8_t* all, ptrdiff_t taps, ptrdiff_t ratio)
      : last(taps - 1 - ratio % 2), count(roundedUp(last / 2 + 1, 2)) {
    for (ptrdiff_t k = 0; 2 * k <= last; ++k) weights[k] = load<float>(all + 4 * k) * (2 * k == last ? 0.5f : 1.0f);
  }
  const uint8_t* data() const { return reinterpret_cast<const uint8_t*>(weights); }
};

// The weights of one destination row, each in an upper part, which counts 2^-14, and a lower one.
template <class T>
class RowWeights {
 public:
  // The sums of the lower parts fit 32 bits, too.
  static constexpr ptrdiff_t mostTaps = sizeof(T) == 1 ? antialias::mostTaps : 62;

  // The first tap is row `row` of a strip. Multiplications take two rows at once, from an even one on.
  void set(const uint8_t* weights, ptrdiff_t taps, ptrdiff_t row) {
    // Few bytes leave room for both parts in one sum of 32 bits.
    joined = sizeof(T) == 1 && taps <= 64;
    const int lowBits = joined ? 8 : sizeof(T) == 1 ? 15 : 10;
    unit = 0x1p-14f / static_cast<float>(1 << lowBits);
    while (taps > 1 && load<float>(weights + 4 * (taps - 1)) == 0) --taps;
    for (; taps > 1 && load<float>(weights) == 0; --taps, ++row) weights += 4;
    firstPair = row / 2;
    count = (row % 2 + taps + 1) / 2;
    upperOnly = joined;
    highStart = lowStart = 0;
    for (ptrdiff_t k = 0; k < count; ++k) {
      int high[2], low[2];
      for (int i = 0; i < 2; ++i) {
        const ptrdiff_t tap = 2 * k + i - row % 2;
        const float weight = tap >= 0 && tap < taps ? load<float>(weights + 4 * tap) : 0;
        const int whole = toInteger(f32x4{weight / unit})[0];
        high[i] = (whole + (1 << (lowBits - 1))) >> lowBits;
        low[i] = whole - high[i] * (1 << lowBits);
        upperOnly &= low[i] == 0;
        if (!std::is_same_v<T, uint16_t>) continue;
        highStart += high[i] * 32768;  // 16u is laid out as 16s, 32768 lower
        lowStart += low[i] * 32768;
      }
      const auto both = [](const int* w) { return as<i16x8>(splat<i32x4>((w[0] & 0xFFFF) | w[1] * 65536)); };
      parts[k] = {both(high), both(low)};
    }
  }

  // A block's sums, in units. rows(k, i) are the elements 4i to 4i + 7 of the k-th pair of rows, in turn.
  template <class Rows>
  [[gnu::always_inline]] Wide<f32x4, 4> sum(Rows rows) const {
    if (upperOnly) return floats(sums<false>(rows).high) * 256.0f;
    const auto [high, low] = sums<true>(rows);
    if (joined) return floats(eachRegister([](i32x4 h, i32x4 l) { return (h << 8) + l; }, high, low));
    return floats(high) * (0x1p-14f / unit) + floats(low);
  }

  struct Parts {
    i16x8 high, low;
  };
  Parts* parts;  // taps / 2 + 1 of them
  ptrdiff_t firstPair;
  float unit;

 private:
  struct Sums {
    Wide<i32x4, 4> high, low;
  };
  template <bool Lower, class Rows>
  [[gnu::always_inline]] Sums sums(Rows rows) const {
    Sums s;
    for (int i = 0; i < 4; ++i) {
      s.high[i] = splat<i32x4>(highStart);
      s.low[i] = splat<i32x4>(lowStart);
    }
    for (ptrdiff_t k = 0; k < count; ++k) {
      const auto [h, l] = parts[k];
      for (int i = 0; i < 4; i += 2) {
        const Wide<i16x8, 2> two = rows(k, i);
        for (int j = 0; j < 2; ++j) {
          const i16x8 v = settled(two[j]);
          s.high[i + j] += multiplyPairs(v, h);
          if (Lower) s.low[i + j] += multiplyPairs(v, l);
        }
      }
    }
    return s;
  }

  ptrdiff_t count;
  int32_t highStart, lowStart;
  bool joined, upperOnly;
};

// The source rows of a group, from the first tap of the first column on.
struct SourceRows {
  Source<uint8_t> src;
  ptrdiff_t rows, elements;

  ptrdiff_t pairs() const { return (rows + 1) / 2; }
  // The last block overlaps the one before it, if there is one.
  ptrdiff_t blockAt(ptrdiff_t i) const { return std::max<ptrdiff_t>(std::min(i, elements - block), 0); }
};

// The elements of two rows: in turn, or bytes in one row after the other.
template <class T, bool InTurn>
Wide<i16x8, 4> twoRows(Lanes<T, block> a, Lanes<T, block> b) {
  Wide<i16x8, 2> left, right;
  if constexpr (!InTurn) {
    left = widen(a);
    right = widen(b);
  } else if constexpr (sizeof(T) == 1) {
    const auto pairs = interleave(a, b);
    left = widen(as<u8x16>(pairs[0]));
    right = widen(as<u8x16>(pairs[1]));
  } else {
    const uint16_t lowest = std::is_signed_v<T> ? 0 : 0x8000;
    const auto half = [&](int i) { return interleave(as<u16x8>(a[i]) ^ lowest, as<u16x8>(b[i]) ^ lowest); };
    left = as<i16x8>(half(0));
    right = as<i16x8>(half(1));
  }
  return {{left[0], left[1], right[0], right[1]}};
}

// The blocks from element `from` to `end`. All rows of a block lie together, so that no step of the source lets them
// fight for a place in the cache.
template <class T, bool InTurn>
[[gnu::noinline]] void layOut(SourceRows source, ptrdiff_t from, ptrdiff_t end, uint8_t* strip) {
  constexpr ptrdiff_t elementBytes = sizeof(T);
  const ptrdiff_t pairs = source.pairs(), lastBlock = source.blockAt(source.elements);
  for (ptrdiff_t k = 0; k < pairs; ++k) {
    const uint8_t *upper = source.src.row(2 * k), *lower = source.src.row(std::min(2 * k + 1, source.rows - 1));
    uint8_t few[2][block * elementBytes];
    if (source.elements < block) {
      upper = static_cast<uint8_t*>(std::memcpy(few[0], upper, source.elements * elementBytes));
      lower = static_cast<uint8_t*>(std::memcpy(few[1], lower, source.elements * elementBytes));
    }
    uint8_t* out = strip + k * pairBytes;
    for (ptrdiff_t next = from; next < end; next += block, out += pairs * pairBytes) {
      const ptrdiff_t at = std::min(next, lastBlock) * elementBytes;
      store(out, twoRows<T, InTurn>(load<Lanes<T, block>>(upper + at), load<Lanes<T, block>>(lower + at)));
    }
  }
}

// From four elements of each row to a register for each element, and back. Four channels fill a register as they are.
template <int C>
Wide<f32x4, 4> turned(const Wide<f32x4, 4>& v) {
  return C == 4 ? v : transposeWords(v);
}

// The sums of a block, for up to four destination rows.
template <int C, class SumOfRow>
[[gnu::always_inline]] inline void storeSums(ptrdiff_t height, SumOfRow sumOfRow, uint8_t* sums) {
  Wide<f32x4, 4> row[4];
  for (ptrdiff_t r = 0; r < 4; ++r) row[r] = r < height ? sumOfRow(r) : row[0];
  for (int k = 0; k < 4; ++k) store(sums + 64 * k, turned<C>({{row[0][k], row[1][k], row[2][k], row[3][k]}}));
}

template <class T, int C>
[[gnu::noinline]] void sumDown(const uint8_t* rows, const RowWeights<T>* weights, ptrdiff_t height, uint8_t* sums) {
  storeSums<C>(height, [=](ptrdiff_t r) {
    const uint8_t* const first = rows + weights[r].firstPair * pairBytes;
    return weights[r].sum([=](ptrdiff_t k, int i) { return load<Wide<i16x8, 2>>(first + k * pairBytes + i * 16); });
  }, sums);
}

// The same for a whole ratio, where each row begins `distance` bytes behind the one before it.
template <int C>
[[gnu::noinline]] void sumPairsDown(const uint8_t* rows, const RowWeights<uint8_t>& weights, ptrdiff_t last,
                                    ptrdiff_t distance, ptrdiff_t height, uint8_t* sums) {
  storeSums<C>(height, [=, &weights](ptrdiff_t r) {
    const ptrdiff_t left = weights.firstPair * pairBytes;
    const uint8_t *const first = rows + r * distance + left, *const end = first + last * rowBytes - 2 * left;
    return weights.sum([=](ptrdiff_t k, int i) {
      const auto pair = [=](ptrdiff_t tap) {
        const ptrdiff_t at = tap * rowBytes;
        return as<u16x8>(load<i16x8>(first + at + i * 8) + load<i16x8>(end - at + i * 8));
      };
      return as<i16x8>(interleave(pair(2 * k), pair(2 * k + 1)));
    });
  }, sums);
}

// A pixel's sums of all rows; taps(k) are those of one tap.
template <int C, class SumsOfTap>
[[gnu::always_inline]] inline Wide<f32x4, C> weighTaps(const uint8_t* weights, ptrdiff_t count, SumsOfTap taps) {
  Wide<f32x4, C> even{}, odd{};
  for (ptrdiff_t k = 0; k < count; k += 2) {
    const f32x4 w = as<f32x4>(loadBytes<8>(weights + 4 * k));
    even = even + taps(k) * inAllLanes<0>(w);
    odd = odd + taps(k + 1) * inAllLanes<1>(w);
  }
  return even + odd;
}

// Across, in place, since a result lies before the taps of the next one. `sums` begins with source pixel `left`.
template <int C>
[[gnu::noinline]] void sumAcross(uint8_t* sums, ptrdiff_t left, Taps columns, ptrdiff_t taps) {
  const auto sum = [=](ptrdiff_t n) __attribute__((always_inline)) {
    for (ptrdiff_t x = 0; x < columns.count; ++x) {
      const uint8_t* const first = sums + (columns.firstTap(x, n) - left) * C * 16;
      store(sums + x * C * 16, weighTaps<C>(columns.weightsOf(x), n,
                                            [=](ptrdiff_t k) { return load<Wide<f32x4, C>>(first + k * C * 16); }));
    }
  };
  // The commonest numbers are too small to pay for a loop.
  if (taps == 10) sum(10);
  else if (C == 1 && taps == 16) sum(16);
  else sum(taps);
}

template <int C>
[[gnu::noinline]] void sumPairsAcross(uint8_t* sums, const PairWeights& pairs, ptrdiff_t ratio, ptrdiff_t columns) {
  const auto sum = [=, &pairs](ptrdiff_t count) __attribute__((always_inline)) {
    for (ptrdiff_t x = 0; x < columns; ++x) {
      const uint8_t *const first = sums + x * ratio * C * 16, *const end = first + pairs.last * C * 16;
      store(sums + x * C * 16, weighTaps<C>(pairs.data(), count, [=](ptrdiff_t k) {
        return load<Wide<f32x4, C>>(first + k * C * 16) + load<Wide<f32x4, C>>(end - k * C * 16);
      }));
    }
  };
  if (pairs.count == 6) sum(6);
  else if (pairs.count == 10) sum(10);
  else sum(pairs.count);
}

// n elements of each row.
template <class T, int C>
[[gnu::noinline]] void writeRows(const uint8_t* results, ptrdiff_t n, float unit, Target<uint8_t> dst,
                                 ptrdiff_t height) {
  for (ptrdiff_t next = 0; next < n; next += block) {
    const ptrdiff_t i = std::max<ptrdiff_t>(std::min(next, n - block), 0);
    Wide<f32x4, 4> row[4];
    for (int k = 0; k < 4; ++k) {
      const auto four = turned<C>(load<Wide<f32x4, 4>>(results + (i + 4 * k) * 16));
      for (int r = 0; r < 4; ++r) row[r][k] = four[r];
    }
    for (ptrdiff_t r = 0; r < height; ++r) {
      const auto elements = roundedTo<T, Rounding::callers>(row[r] * unit);
      uint8_t* const p = dst.row(r) + i * sizeof(T);
      if (n < block) std::memcpy(p, &elements, n * sizeof(T));
      else store(p, elements);
    }
  }
}

// `Whole`: both ratios are.
template <class T, int C, bool Whole>
void reduce(const Tile& tile, uint8_t* buffer) {
  constexpr bool pairsDown = Whole && sizeof(T) == 1;
  constexpr ptrdiff_t pixelBytes = C * sizeof(T);
  const Piece piece = tile.piece(tile.interior());
  const Taps &columns = piece.columns, &rows = piece.rows;
  const ptrdiff_t ratioX = tile.spec.axisX.srcLenReduced, ratioY = tile.spec.axisY.srcLenReduced;
  const ptrdiff_t tapsX = ptrdiff_t{2} * tile.spec.axisX.halfLen, tapsY = ptrdiff_t{2} * tile.spec.axisY.halfLen;
  const ptrdiff_t left = columns.firstTap(0, tapsX);
  // Elements count from the first tap of the first column.
  const auto firstElement = [&](ptrdiff_t x) { return (columns.firstTap(x, tapsX) - left) * C; };
  const auto endElement = [&](ptrdiff_t x) { return firstElement(x) + tapsX * C; };

  alignas(cacheLine) uint8_t strip[stripBytes], allSums[(block + mostSums) * 16];
  uint8_t* const sums = allSums + block * 16;  // the last block may begin before the sums that are left
  const PairWeights pairsX(columns.weights, Whole ? tapsX : 0, ratioX),
      pairsY(rows.weights, pairsDown ? tapsY : 0, ratioY);
  // The buffer has 32 bytes for each tap down, and 64 from nine elements on: those of two and of four rows.
  const ptrdiff_t group = columns.count * C > 8 ? 4 : 2;
  RowWeights<T> weights[4];
  Carver memory(buffer);
  for (ptrdiff_t r = 0; r < group; ++r) weights[r].parts = memory.array<typename RowWeights<T>::Parts>(tapsY / 2 + 1);
  if (pairsDown) weights[0].set(pairsY.data(), pairsY.count, 0);

  for (ptrdiff_t y = 0; y < rows.count; y += group) {
    const ptrdiff_t height = std::min(rows.count - y, group), top = rows.firstTap(y, tapsY);
    const SourceRows source{{piece.src.row(top) + left * pixelBytes, piece.src.step},
                            rows.firstTap(y + height - 1, tapsY) + tapsY - top,
                            endElement(columns.count - 1)};
    for (ptrdiff_t r = 0; r < height && !pairsDown; ++r)
      weights[r].set(rows.weightsOf(y + r), tapsY, rows.firstTap(y + r, tapsY) - top);
    const ptrdiff_t blockBytes = source.pairs() * pairBytes,
                    width = std::min(stripBytes / blockBytes * block, mostWidth);
    // More sums at a time would only fall out of the first cache.
    const ptrdiff_t room = std::max<ptrdiff_t>(tapsX * C + width, 640);

    // The sums from `begin` to `end` are there.
    ptrdiff_t begin = 0, end = 0;
    for (ptrdiff_t x = 0, next; x < columns.count; x = next) {
      while (end < source.elements && end - begin + width <= room) {
        const ptrdiff_t stripEnd = std::min(end + width, source.elements);
        layOut<T, !pairsDown>(source, end, stripEnd, strip);
        for (const uint8_t* rowPairs = strip; end < stripEnd; end += block, rowPairs += blockBytes) {
          uint8_t* const blockSums = sums + (source.blockAt(end) - begin) * 16;
          if constexpr (pairsDown)
            sumPairsDown<C>(rowPairs, weights[0], pairsY.last, ratioY * rowBytes, height, blockSums);
          else sumDown<T, C>(rowPairs, weights, height, blockSums);
        }
        end = stripEnd;
      }
      // About as many columns as the ratio makes of the sums; then exactly those that have all taps.
      next = std::min(x + (end - begin) * tile.spec.axisX.dstLenReduced / (ratioX * C), columns.count);
      while (endElement(next - 1) > end) --next;
      while (next < columns.count && endElement(next) <= end) ++next;
      if constexpr (Whole) sumPairsAcross<C>(sums, pairsX, ratioX, next - x);
      else sumAcross<C>(sums, left + begin / C, columns.part(x, next - x), tapsX);
      writeRows<T, C>(sums, (next - x) * C, weights[0].unit, {piece.dst.row(y) + x * pixelBytes, piece.dst.step},
                      height);
      if (next == columns.count) break;
      const ptrdiff_t used = firstElement(next) - begin;
      std::memmove(sums, sums + used * 16, (end - begin - used) * 16);
      begin += used;
    }
  }
}

// Linear results keep the bits of the other passes. In bytes no order of additions shows where the sums are exact, by
// 2, 4 and 8, nor where none comes near a half, by 3 and 5.
template <class T>
bool anyOrderWillDo(const ResizeSpec& spec) {
  if (spec.interpolation != kuvInterpLinear) return true;
  const int ratio = spec.axisX.srcLenReduced;
  const bool exact = ratio == 2 || ratio == 4 || ratio == 8, noHalves = ratio == 3 || ratio == 5;
  return sizeof(T) == 1 && spec.axisY.srcLenReduced == ratio && (exact || (noHalves && roundsToNearest()));
}

}  // namespace

template <class T, int C>
Reduce reduceFor(const ResizeSpec& spec) {
  if constexpr (std::is_integral_v<T>) {
    const ResizeAxisSpec &x = spec.axisX, &y = spec.axisY;
    const bool fits = 2 * x.halfLen <= mostTaps && 2 * y.halfLen <= RowWeights<T>::mostTaps &&
                      2 * y.halfLen + 3 * ptrdiff_t{y.srcLen} / y.dstLen < mostRows;
    if (x.srcLen < x.dstLen || y.srcLen <= y.dstLen || !fits || !spec.ordinaryWeights || !anyOrderWillDo<T>(spec))
      return nullptr;
    if (x.dstLenReduced == 1 && y.dstLenReduced == 1) return reduce<T, C, true>;
    // Fewer rows are filtered across as quickly.
    if (spec.interpolation != kuvInterpLinear && y.halfLen > 4) return reduce<T, C, false>;
  }
  return nullptr;
}

#define KUVI_REDUCE(T)                                \
  template Reduce reduceFor<T, 1>(const ResizeSpec&); \
  template Reduce reduceFor<T, 3>(const ResizeSpec&); \
  template Reduce reduceFor<T, 4>(const ResizeSpec&);
KUVI_REDUCE(px_8u)
KUVI_REDUCE(px_16u)
KUVI_REDUCE(px_16s)
KUVI_REDUCE(px_32f)
#undef KUVI_REDUCE
template Reduce reduceFor<px_64f, 1>(const ResizeSpec&);

}  // namespace kuvi::resize::antialias
