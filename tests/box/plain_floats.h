// The orders in which floats and doubles are added, one pixel at a time.
#pragma once

#include <stdint.h>

#include <algorithm>
#include <vector>

#include "kuvi/types.h"

template <class T>
using Row = std::vector<T>;
template <class T>
using Plane = std::vector<Row<T>>;

// Eight partial sums, the first of which begins with `start`; then the rest backwards.
template <class T>
T inEights(T start, const T* x, int n) {
  // The first partial sum takes start, the others begin at 0. With 10 values the eight sums are
  // filled once, then x[9] and x[8] follow; with fewer than 8, all are added to start, last one
  // first.
  T s[8] = {start};
  for (int i = 0; i < n / 8 * 8; ++i) s[i % 8] += x[i];
  T sum = n < 8 ? start : ((s[0] + s[1]) + (s[2] + s[3])) + ((s[4] + s[5]) + (s[6] + s[7]));
  for (int i = n - 1; i >= n / 8 * 8; --i) sum += x[i];
  return sum;
}

// --- Three and four channels: one of them.

inline Plane<float> columnsFirst(const Plane<float>& src, kuviSize mask, float scale) {
  const int n = static_cast<int>(src[0].size()), height = static_cast<int>(src.size()) - mask.height + 1;
  // The extra column stays 0. After the last window x + mask.width is n, and the update of the sum
  // reads it.
  Row<float> columns(n + 1);
  Plane<float> results(height);
  for (int y = 0; y < height; ++y) {
    for (int i = 0; i < n; ++i) {
      // The difference is formed first and then added; adding and subtracting one after the other
      // would round differently.
      if (y > 0) columns[i] += src[y - 1 + mask.height][i] - src[y - 1][i];
      else
        for (int j = 0; j < mask.height; ++j) columns[i] += src[j][i];
    }
    float sum = inEights(0.0f, columns.data(), mask.width);
    for (int x = 0; x + mask.width <= n; ++x) {
      results[y].push_back(scale * sum);
      sum += columns[x + mask.width] - columns[x];
    }
  }
  return results;
}

// --- One channel. sumsOf(j, isLast) gives the sums along source row j.

template <class T, class SumsOf>
Plane<T> rowsFirst(int height, int maskHeight, T scale, SumsOf sumsOf) {
  Plane<T> h;
  for (int j = 0; j < height + maskHeight - 1; ++j) h.push_back(sumsOf(j, j == height + maskHeight - 2));
  Plane<T> results(height);
  for (size_t x = 0; x < h[0].size(); ++x) {
    // Sum of the window's rows without the lowest, which is added last. Under a mask 3 high it is
    // h[0] + h[1]; adding h[2] gives the sum, and taking off h[0] prepares it for h[3]. With a
    // height of 1 it isn't used.
    T above = h[0][x];
    for (int j = 1; j < maskHeight - 1; ++j) above += h[j][x];
    for (int y = 0; y < height; ++y) {
      const T sum = maskHeight == 1 ? h[y][x] : above + h[y + maskHeight - 1][x];
      results[y].push_back(sum * scale);
      above = sum - h[y][x];
    }
  }
  return results;
}

template <class T>
Row<T> running(const Row<T>& x, int mw, T lead) {
  Row<T> h;
  // lead has to be the sum of the first mw - 1 values. Later sums first lose the value that
  // leaves, then gain the new one, so rounding errors are carried along the row.
  for (size_t c = 0; c + mw <= x.size(); ++c) h.push_back((c == 0 ? lead : h[c - 1] - x[c - 1]) + x[c + mw - 1]);
  return h;
}

// Window sums of floats, of a row at this address; from left to right if that is odd.
inline Row<float> runningFloats(const Row<float>& x, int mw, uintptr_t address = 1) {
  if (mw == 1) return x;
  // Values are added singly up to an address that is a multiple of 16, which an odd address never
  // reaches. If x[0] is at such a multiple and mw is 20, x[0] to x[3] are added singly, x[4] to
  // x[11] in eight sums and x[12] to x[18] singly again; running adds x[19].
  float lead = x[0];
  int i = 1;
  while (i < mw - 1 && (address + 4 * i) % 16 != 0) lead += x[i++];
  if (i + 8 <= mw - 1) {
    float s[8] = {lead};
    for (; i + 8 <= mw - 1; i += 8)
      for (int k = 0; k < 8; ++k) s[k] += x[i + k];
    lead = ((s[0] + s[4]) + (s[2] + s[6])) + ((s[1] + s[5]) + (s[3] + s[7]));
  }
  while (i < mw - 1) lead += x[i++];
  return running(x, mw, lead);
}

// Means of floats, in a section of 5 x 2 pixels or more under a mask of 2 x 2 or more.
inline Row<float> groupedFloats(const Row<float>& row, int mw, bool last) {
  const int w = static_cast<int>(row.size()) - mw + 1, w4 = w & ~3, K = mw & ~3;
  Row<float> h(w);
  for (int c = 0; c < w; ++c) {
    const float* const x = &row[c];
    const auto pair = [x](int i) { return x[i] + x[i + 1]; };
    const auto quad = [x](int i) { return (x[i] + x[i + 1]) + (x[i + 2] + x[i + 3]); };
    const auto quads = [&](int count) {
      float s = 0;
      for (int k = 0; k < count; ++k) s += quad(4 * k);
      return s;
    };
    // Except under masks of 3, 5 and 7, the first four sums are made afresh and the others go on
    // from the sum four columns back. So quad(-4), which lies before x, is read only from c = 4
    // on.
    const bool first = c < 4, tail = c >= w4, third = c == w4 + 2, single = w % 2 == 1 && c == w - 1;
    float& s = h[c];
    if (mw == 3) {
      s = last && tail ? (x[1] + x[2]) + x[0] : (x[0] + x[1]) + x[2];
    } else if (mw == 5) {
      s = single ? x[4] + quad(0) : pair(0) + (pair(2) + x[4]);
    } else if (mw == 7) {
      s = (first ? quad(0) : x[3] + (pair(0) + x[2])) + (last && single ? x[4] + pair(5) : pair(4) + x[6]);
    } else if (mw % 4 == 0) {
      s = first ? quads(K / 4) : (h[c - 4] - quad(-4)) + quad(K - 4);
    } else if (mw % 4 == 1 && last) {
      s = ((x[K - 3] + x[K]) + (x[K - 2] + x[K - 1])) + (first ? quads(K / 4 - 1) + x[K - 4] : h[c - 4] - quad(-4));
    } else if (mw % 4 == 1) {
      s = (first ? quads(K / 4) : (h[c - 4] - quad(-4)) + ((x[K - 2] + x[K - 1]) + x[K - 3])) + x[K];
      // This does something in floats: taking x[K] off and adding it again rounds twice and can
      // change the last bits.
      if (third) s = (s - x[K]) + x[K];
    } else if (mw % 4 == 2) {
      s = (first ? quads(K / 4) : (h[c - 4] + pair(K - 2)) - quad(-4)) + pair(K);
      if (third) s = (s - pair(K)) + pair(K);
    } else {
      // h[c - 4] covers x[-4] to x[K - 2]; with x[K - 1] added and quad(-4) taken off, the K
      // values from x[0] remain. The last three values follow in an order that depends on the
      // column.
      const float t = pair(K) + x[K + 2], most = first ? quads(K / 4) : (x[K - 1] + h[c - 4]) - quad(-4);
      s = !tail || (last && w % 4 == 1) ? (most + x[K + 2]) + pair(K) : most + t;
      if (third) s = last ? ((s - t) + x[K + 2]) + pair(K) : (s - t) + t;
    }
  }
  return h;
}

inline Row<double> sumsOfDoubles(const Row<double>& row, kuviSize mask, bool last) {
  const int mw = mask.width;
  // inEights adds mw - 2 values to row[0], which makes the mw - 1 values that running needs as
  // lead.
  if (mw <= 2 || mask.height == 1) return running(row, mw, mw == 1 ? 0.0 : inEights(row[0], row.data() + 1, mw - 2));
  Row<double> q(row.size() - mw + 1);
  for (size_t c = 0; c < q.size(); ++c) {
    const double* const s = &row[c];
    const auto pairs = [s](double sum, int from, int count) {
      for (int k = 0; k < count; ++k) sum += s[from + 2 * k] + s[from + 2 * k + 1];
      return sum;
    };
    // The two values at the end of the window. Except under masks of 3 and 5, sums from the third
    // on continue from two columns back, so even and odd columns carry separate rounding errors;
    // the last row adds a and b as a pair.
    const double a = s[mw - 2], b = s[mw - 1];
    if (mw == 3) q[c] = (s[0] + s[1]) + s[2];
    else if (mw == 5) q[c] = ((s[0] + s[1]) + (s[2] + s[3])) + s[4];
    else if (c >= 2) q[c] = last ? (q[c - 2] - (s[-2] + s[-1])) + (a + b) : ((q[c - 2] + a) - (s[-2] + s[-1])) + b;
    else if (mw % 2 == 1) q[c] = last ? pairs(s[0], 1, (mw - 3) / 2) + (a + b) : (pairs(s[0], 1, (mw - 3) / 2) + a) + b;
    else q[c] = last ? pairs(0.0, 0, (mw - 2) / 2) + (a + b) : pairs(s[0], 1, (mw - 2) / 2) + b;
  }
  return q;
}
