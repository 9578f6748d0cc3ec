// The colour median: the pixel of a window whose distances to all the others have the least sum.
// A row is worked in pieces, a lane for each window. Each distance is computed once and goes into the sums of its two
// pixels with one another's column; a score adds those sums for the columns of its own window, and nothing else.
#include <algorithm>

#include "frame/bordered.h"
#include "kuvi/median.h"

using namespace kuvi;

namespace {

// What holds a score: at most 24 distances of 3 * 255 or 3 * 65535.
template <class T>
using Score =
    std::conditional_t<std::is_same_v<T, uint8_t>, int16_t, std::conditional_t<std::is_integral_v<T>, int32_t, float>>;

template <class T, int Side>
class Piece {
 public:
  static constexpr int length = 64;

  // Takes the pixels under `count` windows, from the top left one of the first on.
  void read(const uint8_t* corner, ptrdiff_t step, int pixelBytes, int count) {
    columns = count + Side - 1;
    for (int y = 0; y < Side; ++y)
      for (int x = 0; x < columns; ++x)
        for (int c = 0; c < 3; ++c) colours[y][c][x] = load<T>(corner + y * step + x * pixelBytes + c * sizeof(T));
    for (int x = 0; x < columns; x += lanes) {
      sumOwnColumn(x);
      for (int dx = 1; dx < Side; ++dx) sumOtherColumn(x, dx);
    }
  }

  // For each window, the place in row order of its first least score.
  void choose(Score<T>* places) const {
    for (int x = 0; x + Side <= columns; x += lanes) {
      V least = score(x, 0, 0), best{};
      for (int place = 1; place < Side * Side; ++place) {
        const V next = score(x, place % Side, place / Side);
        best = next < least ? splat<V>(place) : best;
        least = min(next, least);
      }
      put(places + x, best);
    }
  }

 private:
  using V = Vec<Score<T>>;
  static constexpr int lanes = 16 / sizeof(Score<T>);
  static constexpr int own = Side - 1;
  using Row = Score<T>[length + 2 * (Side - 1) + lanes];  // what lies behind `columns` is computed, but not used

  static V get(const Score<T>* p) { return load<V>(p); }
  static void put(Score<T>* p, V v) { store(p, v); }

  V distance(int x, int y, int otherX, int otherY) const {
    const auto apart = [&](int c) {
      const V difference = get(colours[y][c] + x) - get(colours[otherY][c] + otherX);
      if constexpr (std::is_integral_v<T>) return abs(difference);
      else return magnitude(difference);
    };
    return apart(0) + apart(1) + apart(2);
  }

  // Both functions add each pixel's distances from the top down, so that equal colours get equal sums of floats.
  void sumOwnColumn(int x) {
    V sum[Side] = {};
    for (int y = 0; y < Side; ++y) {
      for (int below = y + 1; below < Side; ++below) {
        const V d = distance(x, y, x, below);
        sum[y] += d;
        sum[below] += d;
      }
      put(sums[y][own] + x, sum[y]);
    }
  }

  void sumOtherColumn(int x, int dx) {
    V left[Side] = {}, right[Side] = {};
    for (int y = 0; y < Side; ++y) {
      for (int otherY = 0; otherY < Side; ++otherY) {
        const V d = distance(x, y, x + dx, otherY);
        left[y] += d;
        right[otherY] += d;
      }
    }
    for (int y = 0; y < Side; ++y) {
      put(sums[y][own + dx] + x, left[y]);
      put(sums[y][own - dx] + x + dx, right[y]);
    }
  }

  // Of the pixel at (column, y) of the windows from x on.
  V score(int x, int column, int y) const {
    V sum = get(sums[y][own - column] + x + column);
    for (int other = 1; other < Side; ++other) sum += get(sums[y][own - column + other] + x + column);
    return sum;
  }

  int columns = 0;
  Row colours[Side][3] = {};
  // sums[y][own + dx][x]: the distances of pixel (x, y) to the pixels of column x + dx.
  Row sums[Side][2 * Side - 1] = {};
};

template <class T, int Side>
void filterColours(Source<T> src, Target<T> dst, Size roi, int pixelBytes) {
  Piece<T, Side> piece;
  Score<T> places[piece.length];
  for (ptrdiff_t y = 0; y < roi.height; ++y) {
    for (ptrdiff_t first = 0; first < roi.width; first += piece.length) {
      const int count = static_cast<int>(std::min<ptrdiff_t>(piece.length, roi.width - first));
      const uint8_t* corner = src.row(y - Side / 2) + (first - Side / 2) * pixelBytes;
      piece.read(corner, src.step, pixelBytes, count);
      piece.choose(places);
      for (int x = 0; x < count; ++x) {
        const int place = static_cast<int>(places[x]);
        std::memcpy(dst.row(y) + (first + x) * pixelBytes,
                    corner + place / Side * src.step + (x + place % Side) * pixelBytes, 3 * sizeof(T));
      }
    }
  }
}

template <class T>
kuvStatus medianColor(Source<T> src, Target<T> dst, Size roi, kuviMaskSize mask, int channels) {
  if (kuvStatus error = firstError(pointers(src.data, dst.data), size(roi), steps(src.step, dst.step),
                                   maskSize3or5(mask)))
    return error;
  const auto filter = mask == kuvMaskSize3x3 ? filterColours<T, 3> : filterColours<T, 5>;
  filter(src, dst, roi, channels * sizeof(T));
  return kuvStatusOk;
}

}  // namespace

#define KUVI_MEDIAN_COLOR(T, LAYOUT)                                                                        \
  kuvStatus kuviFilterMedianColor_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, px_##T* pDst,      \
                                                    int32_t dstStep, kuviSize roiSize, kuviMaskSize mask) { \
    return medianColor<px_##T>({pSrc, srcStep}, {pDst, dstStep}, roiSize, mask, LAYOUT::channels);          \
  }
KUVI_MEDIAN_COLOR(8u, C3)
KUVI_MEDIAN_COLOR(16s, C3)
KUVI_MEDIAN_COLOR(32f, C3)
KUVI_MEDIAN_COLOR(8u, AC4)
KUVI_MEDIAN_COLOR(16s, AC4)
KUVI_MEDIAN_COLOR(32f, AC4)
#undef KUVI_MEDIAN_COLOR
