// The cosine transform of a block of 8 x 8 integers, columns first; and the zigzag order of its coefficients.
#include "dct/dct8x8.h"
#include "frame/rearrange.h"
#include "kuvi/dct.h"

namespace kuvi::fourier {
namespace {

// The results carry three bits behind the point.
Block alongColumns(const Block& z) {
  // Products are rounded down; a lowest bit of 1 makes up for that on average.
  const auto odd = [](Row r) { return Row{r.v | 1}; };
  const Row s0 = z[0] + z[7], s1 = z[1] + z[6], s2 = z[2] + z[5], s3 = z[3] + z[4];
  const Row d0 = z[0] - z[7], d1 = z[1] - z[6], d2 = z[2] - z[5], d3 = z[3] - z[4];
  const Row outer = (s0 + s3) << 3, outerSlope = (s0 - s3) << 3;
  const Row inner = (s1 << 3) + (s2 << 3), innerSlope = (s1 << 3) - (s2 << 3);
  const Row e = odd(((d1 << 4) + (d2 << 4)).times<cos4 / 2>()), w = ((d1 << 4) - (d2 << 4)).times<cos4 / 2>();
  const Row p = (d3 << 3) + w, q = (d3 << 3) - w, r = (d0 << 3) + e, s = (d0 << 3) - e;
  return {outer + inner, odd(p.times<tan1>() + r), odd(innerSlope.times<tan2>() + outerSlope), s - q.times<tan3>(),
          outer - inner, s.times<tan3>() + q,      odd(outerSlope.times<tan2>() - innerSlope), r.times<tan1>() - p};
}

// A row is folded into sums s and differences d, which lie as (s0 s1, d0 d1, s2 s3, d2 d3). The four pairs meet the
// weights of four frequencies; then once more, with the halves exchanged.
constexpr RowWeights weights([](int v, int index, int lane) {
  return rowWeight(v, index / 2 * 4 + lane / 2, (lane / 4 + index) % 2 * 2 + lane % 2);
});

i16x8 alongRow(int v, Row row) {
  const Row mirrored{__builtin_shufflevector(row.v, row.v, 7, 6, 5, 4, 3, 2, 1, 0)};
  const i16x8 folded = __builtin_shufflevector((row + mirrored).v, (row - mirrored).v, 0, 1, 8, 9, 2, 3, 10, 11);
  const i16x8 exchanged = __builtin_shufflevector(folded, folded, 4, 5, 6, 7, 0, 1, 2, 3);
  const auto four = [&](int index) {
    return as<i32x4>(weights.times(v, index, folded) + weights.times(v, index + 1, exchanged) + (1 << 19)) >> 20;
  };
  return narrow<i16x8>(four(0), four(2));
}

// `level` is added to every sample, and wraps.
template <class T>
[[gnu::flatten]] kuvStatus forward(Source<T> src, int16_t* pDst, int16_t level = 0) {
  if (kuvStatus error = firstError(pointers(src.data, pDst), steps(src.step))) return error;
  Block block;
  for (int y = 0; y < 8; ++y) {
    if constexpr (sizeof(T) == 2) block[y].v = load<i16x8>(src.row(y));
    else block[y].v = as<i16x8>(as<u16x8>(widen(loadBytes<8>(src.row(y)))[0]) + splat<u16x8>(level));
  }
  block = alongColumns(block);
  const Target<int16_t> dst(pDst, 16);
#pragma GCC unroll 8
  for (int v = 0; v < 8; ++v) store(dst.row(v), alongRow(v, block[v]));
  return kuvStatusOk;
}

// --- Zigzag: along the diagonals from the top left, up and down in turn.

struct Zigzag {
  int indexAt[64], placeOf[64];

  constexpr Zigzag() {
    int place = 0;
    for (int diagonal = 0; diagonal < 15; ++diagonal) {
      for (int i = 0; i <= diagonal; ++i) {
        const int v = diagonal % 2 == 1 ? i : diagonal - i, u = diagonal - v;
        if (u >= 8 || v >= 8) continue;
        indexAt[place] = 8 * v + u;
        placeOf[8 * v + u] = place++;
      }
    }
  }
};
constexpr Zigzag zigzag;

// Byte k of the destination is byte from(k) of the source.
template <class From>
kuvStatus reorder(const int16_t* pSrc, int16_t* pDst, From from) {
  if (kuvStatus error = pointers(pSrc, pDst)) return error;
  const auto block = load<Bytes<8>>(pSrc);
  store(pDst, rearrange<8>(block, from));
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::fourier

using namespace kuvi::fourier;

kuvStatus kuviDCT8x8Fwd_16s_C1(const int16_t* pSrc, int16_t* pDst) { return forward<int16_t>({pSrc, 16}, pDst); }
kuvStatus kuviDCT8x8Fwd_16s_C1I(int16_t* pSrcDst) { return forward<int16_t>({pSrcDst, 16}, pSrcDst); }
kuvStatus kuviDCT8x8Fwd_16s_C1R(const int16_t* pSrc, int32_t srcStep, int16_t* pDst) {
  return forward<int16_t>({pSrc, srcStep}, pDst);
}
kuvStatus kuviDCT8x8Fwd_8u16s_C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst) {
  return forward<uint8_t>({pSrc, srcStep}, pDst);
}
kuvStatus kuviDCT8x8FwdLS_8u16s_C1R(const uint8_t* pSrc, int32_t srcStep, int16_t* pDst, int16_t addVal) {
  return forward<uint8_t>({pSrc, srcStep}, pDst, addVal);
}

kuvStatus kuviZigzagFwd8x8_16s_C1(const int16_t* pSrc, int16_t* pDst) {
  return reorder(pSrc, pDst, [](int k) { return 2 * zigzag.indexAt[k / 2] + k % 2; });
}
kuvStatus kuviZigzagInv8x8_16s_C1(const int16_t* pSrc, int16_t* pDst) {
  return reorder(pSrc, pDst, [](int k) { return 2 * zigzag.placeOf[k / 2] + k % 2; });
}
