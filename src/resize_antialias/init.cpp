// The Inits of the resize with antialiasing. On an axis that shrinks, the filter widens by the same ratio, so each axis
// has a number of taps of its own.
#include "frame/float_control.h"
#include "kuvi/resize_antialias.h"
#include "resize/spec.h"
#include "resize_antialias/filters.h"
#include "resize_antialias/passes.h"

namespace kuvi::resize::antialias {
namespace {

// The arguments that all Inits have. Only the forms with 64-bit sizes are told a data type.
struct Request {
  // Kept in the finished spec. The value specId_L also makes the checks of data type and side
  // length count.
  uint32_t specId;
  Size src, dst;
  ResizeSpec* pSpec;
  const uint8_t* pInitBuf;
  // Only checked, never used to choose the precision of the weights; that is the template argument
  // Real.
  kuviDataType dataType = kuvDataType32f;
};

// Each Init returns a failure from here before build() runs, so a refused request leaves the spec
// unwritten. Lanczos passes its test of the lobes as filterCheck.
kuvStatus check(const Request& r, kuvStatus filterCheck = kuvStatusOk) {
  const kuvStatus wideChecks = firstError(commonDataType(r.dataType), sideLimit(r.src, r.dst));
  return firstError(pointers(r.pSpec, r.pInitBuf), imageSizes(r.src, r.dst), filterCheck,
                    r.specId == specId_L ? wideChecks : kuvStatusOk);
}

// The number of taps is twice halfLen. From 10 pixels to 4 with radius 2, the ratio 2.5 gives
// ceil(5) = 5, so 10 taps. An axis that grows counts as ratio 1 and keeps the plain radius. The
// scope has to cover the ratio and its product: one bit more there could lift ceil to the next
// whole number.
ResizeAxisSpec widenedAxis(ptrdiff_t srcLen, ptrdiff_t dstLen, int radius) {
  const NearestScope scope;
  ResizeAxisSpec axis = reducedAxis(srcLen, dstLen);
  axis.halfLen = static_cast<int32_t>(std::ceil(radius * std::max(axis.ratio(), 1.0)));
  return axis;
}

// Carves the axis its index table, then its weights. Both are recorded as offsets from
// spec.table(0), not as pointers. Both axes must share one Carver, or their tables would overlap.
template <class Real, class Filter>
void fillAxis(ResizeSpec& spec, ResizeAxisSpec& axis, const Filter& filter, Carver& tables) {
  const ptrdiff_t taps = ptrdiff_t{2} * axis.halfLen;
  // In bytes, without padding between positions: 10 taps take 40 bytes as floats and 80 as
  // doubles.
  axis.weightStep = taps * sizeof(Real);
  axis.indexTable = tables.bytes(ptrdiff_t{4} * axis.dstLen) - spec.table(0);
  placeSamplePoints(spec, axis);

  uint8_t* const table = tables.bytes(axis.weightStep * axis.dstLen, 16);
  axis.weights = table - spec.table(0);
  // Turns distances in source pixels into those of the filter. From 10 to 4 it is 0.4: a tent then
  // has 6 taps, at -2 to 3 for a fraction of 0, and the last, at 3 * 0.4 = 1.2, gets weight 0.
  // Enlarging leaves it at 1.
  const double scale = std::min(static_cast<double>(axis.dstLen) / axis.srcLen, 1.0);
  for (ptrdiff_t d = 0; d < axis.dstLen; ++d) {
    const std::span<Real> weights(reinterpret_cast<Real*>(table + d * axis.weightStep), taps);
    weighTaps(filter, scale, samplePoint(axis, d).fraction, weights);
  }
}

// Only absurd parameters of the cubic filter fail here, and whatever isn't a number. Sums of 32 bits have room for 3,
// less what 62 weights gain by rounding.
bool ordinaryWeights(const ResizeSpec& spec, const ResizeAxisSpec& axis) {
  // The weights of a position add up to about 1, so their absolute values exceed that only through
  // negative ones. Reads floats, so it must not be given tables of doubles.
  for (ptrdiff_t d = 0; d < axis.dstLen; ++d) {
    float sum = 0;
    for (ptrdiff_t k = 0; k < 2 * axis.halfLen; ++k)
      sum += std::abs(load<float>(spec.table(axis.weights + d * axis.weightStep + 4 * k)));
    // Negated on purpose: a comparison with NaN is false, so `sum >= 2.99f` would let it pass.
    if (!(sum < 2.99f)) return false;
  }
  return true;
}

// For two taps only. Gathers the second weight of each column, 8 bytes apart in the table, into a
// dense row 4 bytes apart.
void fillSecondWeights(ResizeSpec& spec) {
  const ResizeAxisSpec& axis = spec.axisX;
  for (ptrdiff_t d = 0; d < axis.dstLen; ++d)
    store(spec.table(secondWeights(axis) + 4 * d), load<float>(spec.table(axis.weights + d * axis.weightStep + 4)));
}

template <class Real, class Filter>
void build(const Request& r, kuviInterpolation interpolation, const Filter& filter) {
  ResizeSpec& spec = specIn(r.pSpec);
  // Clears what an earlier Init may have left. With double weights, ordinaryWeights is not set
  // again below.
  spec = {};
  spec.weightType = dataTypeOf<Real>;
  spec.interpolation = interpolation;
  spec.antialiasing = true;
  spec.axisX = widenedAxis(r.src.width, r.dst.width, filter.radius);
  spec.axisY = widenedAxis(r.src.height, r.dst.height, filter.radius);
  // The columns come last, because their second weights follow them.
  Carver tables(spec.table(headerBytes));
  fillAxis<Real>(spec, spec.axisY, filter, tables);
  fillAxis<Real>(spec, spec.axisX, filter, tables);
  if constexpr (std::is_same_v<Real, float>) {
    // Across, halfLen is 1 only for a tent on an axis that doesn't shrink.
    if (spec.axisX.halfLen == 1) fillSecondWeights(spec);
    // Only the rows matter: reduceFor() reads this flag, and its passes add in integers on the way
    // down but in floats across.
    spec.ordinaryWeights = ordinaryWeights(spec, spec.axisY);
  }
  // Set after all tables are filled.
  spec.specId = r.specId;
}

// The scope must be declared before build() and last through it. Cubic and Lanczos weights are
// built without one.
template <class Real>
kuvStatus initLinear(const Request& request) {
  if (kuvStatus error = check(request)) return error;
  const FlushingScope scope;
  build<Real>(request, kuvInterpLinear, Tent{});
  return kuvStatusOk;
}

// b and c are not checked here. Extreme values only clear ordinaryWeights, and reduceFor() then
// declines the spec.
template <class Real>
kuvStatus initCubic(const Request& request, Real b, Real c) {
  if (kuvStatus error = check(request)) return error;
  build<Real>(request, kuvInterpCubic, Cubic{b, c});
  return kuvStatusOk;
}

// It is recorded as cubic: the weights say all that a call needs.
template <class Real>
kuvStatus initLanczos(const Request& request, uint32_t lobes) {
  // The lobes must pass before the cast, since they become the radius and so set the size of the
  // tables.
  if (kuvStatus error = check(request, twoOrThreeLobes(lobes))) return error;
  build<Real>(request, kuvInterpCubic, Lanczos{static_cast<int>(lobes)});
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::resize::antialias

using namespace kuvi::resize;
using namespace kuvi::resize::antialias;

// REAL is both the precision of the weights and the type of valueB and valueC.
#define KUVI_INITS(SUFFIX, REAL)                                                                                    \
  kuvStatus kuviResizeAntialiasingLinearInit##SUFFIX(kuviSize srcSize, kuviSize dstSize, ResizeSpec* pSpec,         \
                                                     uint8_t* pInitBuf) {                                           \
    return initLinear<REAL>({specId, srcSize, dstSize, pSpec, pInitBuf});                                           \
  }                                                                                                                 \
  kuvStatus kuviResizeAntialiasingCubicInit##SUFFIX(kuviSize srcSize, kuviSize dstSize, REAL valueB, REAL valueC,   \
                                                    ResizeSpec* pSpec, uint8_t* pInitBuf) {                         \
    return initCubic<REAL>({specId, srcSize, dstSize, pSpec, pInitBuf}, valueB, valueC);                            \
  }                                                                                                                 \
  kuvStatus kuviResizeAntialiasingLanczosInit##SUFFIX(kuviSize srcSize, kuviSize dstSize, uint32_t numLobes,        \
                                                      ResizeSpec* pSpec, uint8_t* pInitBuf) {                       \
    return initLanczos<REAL>({specId, srcSize, dstSize, pSpec, pInitBuf}, numLobes);                                \
  }
KUVI_INITS(, float)
KUVI_INITS(_64f, double)
#undef KUVI_INITS

kuvStatus kuviResizeAntialiasingLinearInit_L(kuviSizeL srcSize, kuviSizeL dstSize, kuviDataType dataType,
                                             ResizeSpec* pSpec, uint8_t* pInitBuf) {
  // The weights are floats whatever dataType says.
  return initLinear<float>({specId_L, srcSize, dstSize, pSpec, pInitBuf, dataType});
}

kuvStatus kuviResizeAntialiasingCubicInit_L(kuviSizeL srcSize, kuviSizeL dstSize, kuviDataType dataType, float valueB,
                                            float valueC, ResizeSpec* pSpec, uint8_t* pInitBuf) {
  return initCubic<float>({specId_L, srcSize, dstSize, pSpec, pInitBuf, dataType}, valueB, valueC);
}

kuvStatus kuviResizeAntialiasingLanczosInit_L(kuviSizeL srcSize, kuviSizeL dstSize, kuviDataType dataType,
                                              uint32_t numLobes, ResizeSpec* pSpec, uint8_t* pInitBuf) {
  return initLanczos<float>({specId_L, srcSize, dstSize, pSpec, pInitBuf, dataType}, numLobes);
}
