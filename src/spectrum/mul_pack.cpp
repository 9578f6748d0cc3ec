// Products of two packed spectra, value by value. Every value is read whole before its result is written, so the
// destination may be either source, or both.
#include "frame/map.h"
#include "kuvi/spectrum.h"
#include "spectrum/pack.h"

namespace kuvi::spectrum {
namespace {

using Values = Complex<f32x4>;

struct Product {
  static Values of(Values a, Values b) { return a * b; }
};

struct ConjugateProduct {
  static Values of(Values a, Values b) { return {a.re * b.re + a.im * b.im, a.im * b.re - a.re * b.im}; }
};

// The inner columns of one row.
template <class Op, class L>
void multiplyInner(const uint8_t* a, const uint8_t* b, uint8_t* dst, ptrdiff_t pairs) {
  if constexpr (L::channels > 1) {
#pragma GCC unroll 2  // with one pair a turn, the loop loses up to a third by where it happens to lie
    for (ptrdiff_t v = 1; v <= pairs; ++v) storePair<L>(dst, v, Op::of(loadPair<L>(a, v), loadPair<L>(b, v)));
  } else if (pairs > 0) {
    // Behind the first float lies an array of complex numbers.
    constexpr ptrdiff_t first = sizeof(float);
    const auto fourPairs = [](Wide<f32x4, 2> x, Wide<f32x4, 2> y) {
      return toPairs(Op::of(fromPairs(x[0], x[1]), fromPairs(y[0], y[1])));
    };
    mapRow<8>(2 * pairs, fourPairs, RowWriter<float, C1>{dst + first}, RowReader<float>{a + first},
              RowReader<float>{b + first});
  }
}

template <class Op, class L>
kuvStatus multiplyPacked(Source<float, L> a, Source<float, L> b, Target<float, L> dst, Size roi) {
  if (kuvStatus error = firstError(pointers(a.data, b.data, dst.data), steps(a.step, b.step, dst.step), size(roi)))
    return error;
  const PackLayout layout{roi};
  for (ptrdiff_t u = 0; u <= roi.height / 2; ++u) {
    const EdgeCell cell = layout.edgeCell(u);
    for (ptrdiff_t y = cell.row; y <= cell.row + cell.isPair; ++y)
      multiplyInner<Op, L>(a.row(y), b.row(y), dst.row(y), layout.pairsInRow());
    layout.eachEdge([&](ptrdiff_t x, ptrdiff_t) {
      const Values p = loadEdge(a, x, cell), q = loadEdge(b, x, cell);
      // Adding the product of two zeros to a real value's would turn -0 into +0.
      storeEdge(dst, x, cell, cell.isPair ? Op::of(p, q) : fourier::fromReal(p.re * q.re));
    });
  }
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::spectrum

using namespace kuvi;
using namespace kuvi::spectrum;

#define KUVI_MUL_PACK_OF(NAME, OP, LAYOUT)                                                                           \
  kuvStatus kuvi##NAME##_32f_##LAYOUT##R(const float* pSrc1, int32_t src1Step, const float* pSrc2, int32_t src2Step, \
                                         float* pDst, int32_t dstStep, kuviSize roiSize) {                           \
    return multiplyPacked<OP, LAYOUT>({pSrc1, src1Step}, {pSrc2, src2Step}, {pDst, dstStep}, roiSize);               \
  }                                                                                                                  \
  kuvStatus kuvi##NAME##_32f_##LAYOUT##IR(const float* pSrc, int32_t srcStep, float* pSrcDst, int32_t srcDstStep,    \
                                          kuviSize roiSize) {                                                        \
    return kuvi##NAME##_32f_##LAYOUT##R(pSrc, srcStep, pSrcDst, srcDstStep, pSrcDst, srcDstStep, roiSize);           \
  }
#define KUVI_MUL_PACK(LAYOUT)                \
  KUVI_MUL_PACK_OF(MulPack, Product, LAYOUT) \
  KUVI_MUL_PACK_OF(MulPackConj, ConjugateProduct, LAYOUT)
// clang-format off
KUVI_MUL_PACK(C1) KUVI_MUL_PACK(C3) KUVI_MUL_PACK(C4) KUVI_MUL_PACK(AC4)
// clang-format on
#undef KUVI_MUL_PACK
#undef KUVI_MUL_PACK_OF
