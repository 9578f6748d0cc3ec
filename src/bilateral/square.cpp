// The runs of kuviFilterBilateral: weighted means over a square.
#include "bilateral/square.h"

#include "bilateral/sums.h"

namespace kuvi::bilateral {
namespace {

// --- Range weights: e^(-d^2 / twoVariances), or 0 for an exponent below this one.
constexpr float lowestExponent = -35;

// Serves floats and doubles with either norm, and bytes with the L2 norm. Bytes with the L1 norm
// look their weights up in a table instead.
template <class T, kuviNormKind Norm>
struct ComputedWeights {
  // Twice the range variance, not the variance: filter passes the sum, so that each pixel costs
  // just one division.
  Real<T> twoVariances;

  template <size_t C>
  Reals<T> operator()(const Block<T, C>& a, const Block<T, C>& b) const {
    return eachRegister([this](auto square) {
      // With twoVariances = 2 a squared distance of 70 gives -35, which is not below the limit and
      // keeps its tiny weight; 71 gives -35.5 and weighs 0.
      const auto exponent = square / -twoVariances;
      return expUnless(exponent < lowestExponent, exponent);
    }, squaredDistance(a, b));
  }

 private:
  template <size_t C>
  static Reals<T> squaredDistance(const Block<T, C>& a, const Block<T, C>& b) {
    // The norms differ once several channels do: differences of 1, 2 and 2 give (1 + 2 + 2)^2 = 25
    // here, but 1 + 4 + 4 = 9 below.
    if constexpr (Norm == kuvNormL1) {
      const auto distance = distanceL1(a, b);
      return distance * distance;
    } else {
      const auto square = [&](int c) {
        const Reals<T> d = reals(difference(a[c], b[c]));
        return d * d;
      };
      // Needs three channels; filter instantiates the L2 norm for no other count. The order of the
      // additions can show in the last bit of floats.
      return square(0) + square(1) + square(2);
    }
  }
};

// The weight of every L1 distance that pixels of C bytes can have.
template <int C>
std::array<float, 255 * C + 1> rangeTable(float twoVariances) {
  std::array<float, 255 * C + 1> table;
  // The entries behind the last one computed stay 0, the weight of distances too large to count.
  table.fill(0);
  ptrdiff_t count = 0;
  for (; count < std::ssize(table); ++count) {
    const float exponent = static_cast<float>(count * count) / -twoVariances;
    // The exponents fall as the distance grows, so the first one below the limit ends the table.
    // With twoVariances = 100 distance 59 gives -34.81 and stays, 60 gives -36 and stops the loop
    // at count = 60.
    if (exponent < lowestExponent) break;
    table[count] = exponent;
  }
  // Just the first count entries are exponents. Taking the whole table would turn the zeros behind
  // them into e^0 = 1 and give the most distant pixels full weight.
  vecMath::exp.accurate(table.data(), table.data(), count);
  return table;
}

// --- The kernel.

// A half is added and the sum truncated; where nothing was cut off, the mean was a tie and goes to the even side.
Channel<uint8_t> asElements(const Reals<uint8_t>& means) {
  return lowBytes(eachRegister([](f32x4 mean) {
    const f32x4 lifted = mean + 0.5f;
    const i32x4 whole = truncate(lifted);
    // 2.5 is lifted to 3, nothing is cut off, and clearing the lowest bit gives 2. 3.5 becomes 4,
    // which is even already. 2.4 becomes 2.9 and is cut to 2 without the correction.
    return toFloat(whole) == lifted ? whole & ~1 : whole;
  }, means));
}
template <class R>
R asElements(const R& means) {
  return means;
}

// The range weights are copied into the kernel, but a TabledWeights is a mere pointer, so its
// table has to outlive this call.
template <class F, class RangeWeights>
void filterWith(RangeWeights rangeWeights, const Call<F>& call, ptrdiff_t radius, const uint8_t* spatialWeights) {
  filterRegion(call, radius, [=](const Window<F>& window) {
    // Every row reaches the full radius to both sides, which makes the window a square and lets
    // the spatial weights be read as side * side values in a row.
    const auto wholeRow = [&](ptrdiff_t) { return window.radius; };
    const auto sums = sumInRowOrder<Spatial::last>(window, wholeRow, spatialWeights, rangeWeights);
    // The centre has distance 0 from itself in both senses and so a weight of 1, which for finite
    // pixels keeps the divisor away from 0.
    return arrayOf<F::channels>([&](int c) { return asElements(sums.value[c] / sums.weight); });
  });
}

template <class F>
void filter(const Call<F>& call, const FilterBilateralSpec& spec, const uint8_t* spatialWeights) {
  using T = typename F::Element;
  // The test is made in the type that computes, since a variance such as 1e-60 is a fine double
  // but 0 as a float, and would be divided by.
  const auto variance = static_cast<Real<T>>(spec.rangeSigmaSq);
  // As either variance goes to 0, the centre and pixels equal to it are all that keep weight, so
  // the mean tends to the source pixel.
  if (vanishes(variance) || vanishes(static_cast<Real<T>>(spec.spatialSigmaSq))) return copySource(call);

  const auto with = [&](auto rangeWeights) { filterWith(rangeWeights, call, spec.kernelSize / 2, spatialWeights); };
  // One channel has no use for L2, because the square of a single difference is the same in both
  // norms, and squaredDistance would not find channels 1 and 2.
  if constexpr (F::channels == 3)
    if (spec.distanceNorm != kuvNormL1) return with(ComputedWeights<T, kuvNormL2>{variance + variance});
  if constexpr (std::is_same_v<T, uint8_t>) {
    // The table is made anew for each call, as the specification holds just the variance. It lives
    // on this stack frame until the region is done.
    const auto table = rangeTable<F::channels>(variance + variance);
    with(TabledWeights{reinterpret_cast<const uint8_t*>(table.data())});
  } else {
    with(ComputedWeights<T, kuvNormL1>{variance + variance});
  }
}

// --- The checks.

template <class F>
kuvStatus run(const Call<F>& call, const FilterBilateralSpec* pSpec) {
  // The order of all these checks decides which status a call with several errors gets; the border
  // type comes after the steps.
  for (const Plane& plane : call.planes)
    if (kuvStatus error = pointers(plane.src, plane.dst)) return error;
  if (kuvStatus error = firstError(pointers(pSpec, call.pBuffer), borderValue(call.borderType, call.pBorderValue),
                                   size(call.size)))
    return error;
  // Dividing the step avoids a product that might overflow. With 12 bytes per pixel and a width of
  // 10, a step of 119 gives 9 and fails, while 120 passes.
  for (const Plane& plane : call.planes)
    if (plane.srcStep < 1 || plane.dstStep / F::pixelBytes < call.size.width) return kuvStatusBadStep;
  if (kuvStatus error = borderWithMirror(call.borderType)) return error;

  // The place depends on the address of the block. A specification copied to an address with
  // another remainder modulo 64 would be looked for in the wrong spot.
  const uint8_t* const start = specOnCacheLine(pSpec);
  const auto spec = load<FilterBilateralSpec>(start);
  // Zeros are a valid kind, but no valid size.
  if (spec.kind != spec.kindFor(dataTypeOf<typename F::Element>, F::channels) || spec.kernelSize < 1)
    return kuvStatusSpecMismatch;
  filter(call, spec, start + spec.headerBytes);
  return kuvStatusOk;
}

template <class T, class Step>
kuvStatus runPlanes(const T* const* pSrc, const Step* srcStep, T* const* pDst, const Step* dstStep, Size roiSize,
                    kuviBorderType borderType, const T* pBorderValue, const FilterBilateralSpec* pSpec,
                    uint8_t* pBuffer) {
  // The four arrays are read in the next step, so they are tested first; run then tests the plane
  // pointers taken from them.
  if (kuvStatus error = pointers(pSrc, srcStep, pDst, dstStep)) return error;
  const auto planes = arrayOf<3>([&](int p) { return Plane{pSrc[p], srcStep[p], pDst[p], dstStep[p]}; });
  return run<Format<T, 3, 3>>({planes, roiSize, borderType, pBorderValue, pBuffer}, pSpec);
}

}  // namespace
}  // namespace kuvi::bilateral

using namespace kuvi;
using namespace kuvi::bilateral;

// The _L forms differ in the types of steps and sizes alone. Both share one run and one layout of
// the specification.
#define KUVI_INTERLEAVED(T, C, L)                                                                                   \
  kuvStatus kuviFilterBilateral_##T##_C##C##R##L(const px_##T* pSrc, Int##L srcStep, px_##T* pDst, Int##L dstStep,  \
      Roi##L roiSize, kuviBorderType borderType, const px_##T pBorderValue[C], const FilterBilateralSpec* pSpec,    \
      uint8_t* pBuffer) {                                                                                           \
    const Plane plane = {pSrc, srcStep, pDst, dstStep};                                                             \
    return run<Format<px_##T, C>>({{plane}, roiSize, borderType, pBorderValue, pBuffer}, pSpec);                    \
  }
#define KUVI_PLANAR(T, L)                                                                                           \
  kuvStatus kuviFilterBilateral_##T##_P3R##L(const px_##T* const pSrc[3], const Int##L srcStep[3],                  \
      px_##T* const pDst[3], const Int##L dstStep[3], Roi##L roiSize, kuviBorderType borderType,                    \
      const px_##T pBorderValue[3], const FilterBilateralSpec* pSpec, uint8_t* pBuffer) {                           \
    return runPlanes(pSrc, srcStep, pDst, dstStep, roiSize, borderType, pBorderValue, pSpec, pBuffer);              \
  }
// clang-format off
KUVI_INTERLEAVED(8u, 1, )     KUVI_INTERLEAVED(8u, 3, )     KUVI_PLANAR(8u, )
KUVI_INTERLEAVED(32f, 1, )    KUVI_INTERLEAVED(32f, 3, )    KUVI_PLANAR(32f, )
KUVI_INTERLEAVED(64f, 1, )    KUVI_INTERLEAVED(64f, 3, )    KUVI_PLANAR(64f, )
KUVI_INTERLEAVED(8u, 1, _L)   KUVI_INTERLEAVED(8u, 3, _L)   KUVI_PLANAR(8u, _L)
KUVI_INTERLEAVED(32f, 1, _L)  KUVI_INTERLEAVED(32f, 3, _L)  KUVI_PLANAR(32f, _L)
KUVI_INTERLEAVED(64f, 1, _L)  KUVI_INTERLEAVED(64f, 3, _L)  KUVI_PLANAR(64f, _L)
// clang-format on
#undef KUVI_INTERLEAVED
#undef KUVI_PLANAR
