// The exports of cross-correlation and squared distance: their checks, and the plan that queries and runs both make.
#include "convolution/matching.h"
#include "kuvi/convolution.h"

namespace kuvi::convolution {
namespace {

// The template must fit into the image for every shape, even the full one, whose windows reach
// past the image's edges.
kuvStatus sizes(Size src, Size tpl) {
  return firstError(size(src), size(tpl), require(fitsInto(tpl, src), kuvStatusBadSize));
}

// Only the correlation has a coefficient form: with the distance, kuvConvNormCoefficient fails the
// last check, which admits just kuvConvNormNone and kuvConvNorm.
kuvStatus knownAlgorithm(Measure measure, Algorithm algorithm) {
  const bool coefficient = measure == Measure::correlation && algorithm.normalisation == kuvConvNormCoefficient;
  return firstError(knownMethod(algorithm), algorithmAmong(algorithm.shape, kuvConvFull, kuvConvValid, kuvConvSame),
                    coefficient ? kuvStatusOk : algorithmAmong(algorithm.normalisation, kuvConvNormNone, kuvConvNorm));
}

// The correlation takes an image that is not much larger than its template in one tile.
Tiling chooseTiling(Measure measure, int32_t shape, Size src, Size tpl, Size results) {
  // Full windows reach beyond the image, so a single tile has to hold the extent of the results
  // instead.
  const Size content = shape == kuvConvFull ? results : src;
  // For a 100 x 100 image in the valid shape, a 40 x 40 template gives 10000 <= 12800 and thus one
  // tile; a 30 x 30 template gives only 7200, and the tiles are laid around it.
  const bool single = measure == Measure::correlation && shape != kuvConvSame && area(content) <= 8 * area(tpl);
  Tiling tiling = single ? Tiling::holding(content, tpl) : Tiling::around(tpl, results, 128);
  // The wrap-around of one full tile meets only the zeros before the image.
  if (shape == kuvConvFull && fitsInto(results, tiling.tile())) tiling.block = results;
  return tiling;
}

// Query and run must arrive at the same buffer size, so the plan may depend on nothing but these
// arguments. The size of the results comes first, because the tiling is chosen from it.
kuvStatus makePlan(Measure measure, Algorithm algorithm, Size src, Size tpl, MatchPlan& plan) {
  plan.dstSize = resultSize(algorithm.shape, src, tpl);
  Tiling& tiling = plan.tiling = chooseTiling(measure, algorithm.shape, src, tpl, plan.dstSize);
  if (kuvStatus error = tiling.measureTransform()) return error;

  // All but the raw correlation keep a float for each window of a block, and a row or two of running sums.
  ByteCount plane = 0, work = tiling.workBytes;
  if (measure == Measure::distance || algorithm.normalisation != kuvConvNormNone) {
    // matchByFft takes the plane in multiples of 16 floats, and the count here has to follow it:
    // 1000 windows need 4000 bytes and take 4032.
    plane = (4 * area(tiling.block)).roundedUp(cacheLine);
    // Running sums and transforms use the scratch memory in turn, so the larger need counts, not
    // the total.
    work = std::max<ByteCount>(work, (algorithm.normalisation == kuvConvNormCoefficient ? 16 : 8) * tiling.block.width);
  }
  // One tile is for the template and one for the image.
  const ByteCount tilePair = 2 * tiling.tileBytes(1).roundedUp(cacheLine);
  // The last cache line leaves room for aligning a buffer that begins at any address.
  return report(work + tiling.specBytes + tiling.initBytes + plane + tilePair + cacheLine, &plan.bufferBytes);
}

kuvStatus getBufferSize(Measure measure, Size src, Size tpl, Algorithm algorithm, int32_t* pBufferSize) {
  if (kuvStatus error = firstError(pointers(pBufferSize), sizes(src, tpl), knownAlgorithm(measure, algorithm)))
    return error;
  MatchPlan plan;
  // The size is stored even if the plan fails, so callers must go by the status.
  const kuvStatus status = makePlan(measure, algorithm, src, tpl, plan);
  *pBufferSize = plan.bufferBytes;
  return status;
}

// The call is taken by value because makePlan fills in its plan, which both ways of matching read.
kuvStatus match(Match call) {
  if (kuvStatus error = firstError(pointers(call.src.data, call.tpl.data, call.dst.data),
                                   sizes(call.src.size, call.tpl.size),
                                   steps(call.src.step, call.tpl.step, call.dst.step), pointers(call.buffer),
                                   knownAlgorithm(call.measure, call.algorithm)))
    return error;
  if (kuvStatus error = makePlan(call.measure, call.algorithm, call.src.size, call.tpl.size, call)) return error;
  // This needs the plan made above, since the choice depends on the width of the results. The
  // direct way may also keep its column sums in the buffer planned for the FFT.
  if (!isMatchedDirectly(call)) return matchByFft(call);
  matchDirectly(call);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::convolution

using namespace kuvi;
using namespace kuvi::convolution;

// 8u results have a scale factor among their arguments.
#define KUVI_MATCH(NAME, MEASURE, S, D, SCALE, ...)                                                                  \
  kuvStatus NAME(const px_##S* pSrc, int32_t srcStep, kuviSize srcRoiSize, const px_##S* pTpl, int32_t tplStep,      \
                 kuviSize tplRoiSize, px_##D* pDst, int32_t dstStep, __VA_ARGS__ __VA_OPT__(, ) ConvAlgType algType, \
                 uint8_t* pBuffer) {                                                                                 \
    return match({{}, Measure::MEASURE, Algorithm(algType), {pSrc, srcStep, srcRoiSize}, {pTpl, tplStep, tplRoiSize}, \
                  kuvDataType##S, {pDst, dstStep}, kuvDataType##D, SCALE, pBuffer});                                 \
  }
// One size query serves all four pixel types, as the plan depends on none of them. Results in 32f
// pass a scale factor of 0, which multiplies by 1.
#define KUVI_FAMILY(NAME, MEASURE)                                                                                   \
  kuvStatus NAME##GetBufferSize(kuviSize srcRoiSize, kuviSize tplRoiSize, ConvAlgType algType, int32_t* pBufferSize) { \
    return getBufferSize(Measure::MEASURE, srcRoiSize, tplRoiSize, Algorithm(algType), pBufferSize);                 \
  }                                                                                                                  \
  KUVI_MATCH(NAME##_32f_C1R, MEASURE, 32f, 32f, 0)                                                                   \
  KUVI_MATCH(NAME##_16u32f_C1R, MEASURE, 16u, 32f, 0)                                                                \
  KUVI_MATCH(NAME##_8u32f_C1R, MEASURE, 8u, 32f, 0)                                                                  \
  KUVI_MATCH(NAME##_8u_C1RSfs, MEASURE, 8u, 8u, scaleFactor, int32_t scaleFactor)
KUVI_FAMILY(kuviCrossCorrNorm, correlation)
KUVI_FAMILY(kuviSqrDistanceNorm, distance)
#undef KUVI_FAMILY
#undef KUVI_MATCH
