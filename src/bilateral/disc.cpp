// The runs of kuviFilterBilateralBorder: weighted means over a disc.
#include "bilateral/disc.h"

#include "bilateral/sums.h"

namespace kuvi::bilateral {
namespace {

// The range weights of floats.
struct ComputedWeights {
  float factor;

  template <size_t C>
  Reals<float> operator()(const Block<float, C>& a, const Block<float, C>& b) const {
    return eachRegister([this](f32x4 distance) {
      const f32x4 exponent = factor * distance * distance;
      return expUnless(as<i32x4>(_mm_cmpngt_ps(exponent, splat<f32x4>(cutOffExponent))), exponent);
    }, distanceL1(a, b));
  }
};

template <class T>
using RangeWeights = std::conditional_t<std::is_same_v<T, float>, ComputedWeights, TabledWeights>;

// --- The discs of radius 1 and 2 are the centre and rings of four pixels. Each format adds them in an order of its
// own, which shows in the last bit.

struct Offset {
  int dx, dy;
};
using Ring = std::array<Offset, 4>;
// Named by their squared distance from the centre.
constexpr Ring ring1 = {{{0, -1}, {-1, 0}, {1, 0}, {0, 1}}};
constexpr Ring ring2 = {{{-1, -1}, {1, -1}, {-1, 1}, {1, 1}}};
constexpr Ring ring4 = {{{0, -2}, {-2, 0}, {2, 0}, {0, 2}}};

template <class F>
class SmallDisc {
 public:
  using T = typename F::Element;
  using Terms = Sums<Reals<T>, F::channels>;

  SmallDisc(const Window<F>& around, RangeWeights<T> weights)
      : window(around), rangeWeights(weights), own(window.at(0, 0)) {}

  Terms ofRadius1(float s1) const {
    if constexpr (floatsC1) return sum(ring1, 1) * s1 + centre();
    else if constexpr (bytesC3) return crossOfBytesC3(1);
    else return add(centre(), ring1, std::is_same_v<T, float> ? s1 : 1);  // a table of bytes has s1 in it
  }

  Terms ofRadius2(float s4, float s2, float s1) const {
    if constexpr (floatsC1) {
      return sum(ring4, 1) * s4 + sum(ring2, 1) * s2 + centre() + sum(ring1, 1) * s1;
    } else if constexpr (bytesC3) {
      // The weights of both outer rings make one running sum; their values are summed ring by ring.
      const Terms outermost = sum(ring4, s4);
      const Terms diagonal = add({outermost.weight, {}}, ring2, s2);
      return crossOfBytesC3(s1) + (diagonal + Terms{{}, outermost.value});
    } else {
      return add(add(sum(ring4, s4), ring2, s2) + centre(), ring1, s1);
    }
  }

 private:
  static constexpr bool floatsC1 = std::is_same_v<F, Format<float, 1>>, bytesC3 = std::is_same_v<F, Format<uint8_t, 3>>;

  Terms centre() const {
    return weighted(own, eachRegister([](f32x4) { return splat<f32x4>(1); }, Reals<T>{}));
  }
  Terms tap(Offset offset, float spatialWeight) const {
    const auto pixels = window.at(offset.dx, offset.dy);
    return weighted(pixels, rangeWeights(pixels, own) * spatialWeight);
  }
  // `sums`, and then one after the other the taps of a ring from `first` on.
  Terms add(Terms sums, const Ring& ring, float spatialWeight, int first = 0) const {
    for (int i = first; i < 4; ++i) sums = sums + tap(ring[i], spatialWeight);
    return sums;
  }
  Terms sum(const Ring& ring, float spatialWeight) const {
    return add(tap(ring[0], spatialWeight), ring, spatialWeight, 1);
  }
  // The centre is the first of the weights, but the third of the values.
  Terms crossOfBytesC3(float s1) const {
    const Terms above = tap(ring1[0], s1), left = tap(ring1[1], s1);
    return add({(centre() + above + left).weight, (above + left + centre()).value}, ring1, s1, 2);
  }

  const Window<F>& window;
  const RangeWeights<T> rangeWeights;
  const typename F::Pixels own;
};

// --- Means.

Channel<uint8_t> asElements(const Reals<uint8_t>& means) {
  return lowBytes(eachRegister([](f32x4 mean) { return truncate(mean + 0.5f); }, means));
}
template <class R>
R asElements(const R& means) {
  return means;
}

template <class R>
auto meansOf(const Sums<R, 1>& sums) {
  return std::array{asElements(sums.value[0] / sums.weight)};
}
// Three channels share one division.
template <class R>
auto meansOf(const Sums<R, 3>& sums) {
  const R inverse = eachRegister([](f32x4 weight) { return 1 / weight; }, sums.weight);
  return arrayOf<3>([&](int c) { return asElements(sums.value[c] * inverse); });
}

// --- The region.

template <class F, class Weights>
void filterLargeDisc(const Call<F>& call, int radius, Weights rangeWeights, const uint8_t* spatialWeights) {
  int16_t halfWidths[largestRadius + 1];
  for (int dy = 0; dy <= radius; ++dy) halfWidths[dy] = static_cast<int16_t>(halfWidthOfDisc(radius, dy));
  const auto halfWidth = [&halfWidths](ptrdiff_t dy) { return halfWidths[std::abs(dy)]; };

  filterRegion(call, radius, [=](const Window<F>& window) {
    return meansOf(sumInRowOrder<Spatial::first>(window, halfWidth, spatialWeights, rangeWeights));
  });
}

// `tables` are the floats behind the specification's header.
template <class F>
void filter(const Call<F>& call, int radius, const uint8_t* tables) {
  using T = typename F::Element;
  RangeWeights<T> range;
  if constexpr (std::is_same_v<T, float>) range = {load<float>(tables)};
  else range = {tables};
  const uint8_t* const spatial = tables + rangeFloats(dataTypeOf<T>, F::channels) * sizeof(float);

  if (radius == 1) {
    filterRegion(call, 1, [range, s1 = load<float>(spatial)](const Window<F>& window) {
      return meansOf(SmallDisc<F>(window, range).ofRadius1(s1));
    });
  } else if (radius == 2) {
    filterRegion(call, 2, [range, s = load<std::array<float, 3>>(spatial)](const Window<F>& window) {
      return meansOf(SmallDisc<F>(window, range).ofRadius2(s[0], s[1], s[2]));
    });
  } else {
    filterLargeDisc(call, radius, range, spatial);
  }
}

template <class F, class Word>
kuvStatus run(const Call<F>& call, const uint8_t* pSpec) {
  if (kuvStatus error = firstError(pointers(call.planes[0].src, call.planes[0].dst, pSpec, call.pBuffer),
                                   size(call.size), borderWithMirror(call.borderType)))
    return error;
  const uint8_t* const start = specBehindDistance(pSpec);
  if (!start) return kuvStatusSpecMismatch;
  const auto spec = load<FilterBilateralBorderSpec<Word>>(start);
  // Read as the other form's, a specification shows a radius of 0 or far too many channels.
  if (spec.id != kuvSpecIdFilterBilateralBorder || spec.filterKind != kuvFilterBilateralGauss ||
      spec.distanceNorm != kuvNormL1 || spec.dataType != dataTypeOf<typename F::Element> ||
      spec.channels != F::channels || spec.radius < 1 || spec.radius > largestRadius)
    return kuvStatusSpecMismatch;

  if (vanishes(spec.rangeSigmaSq) || vanishes(spec.spatialSigmaSq)) copySource(call);
  else filter(call, static_cast<int>(spec.radius), start + sizeof spec);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::bilateral

using namespace kuvi;
using namespace kuvi::bilateral;

#define KUVI_DISC(T, C, L)                                                                                      \
  kuvStatus kuviFilterBilateralBorder_##T##_C##C##R##L(const px_##T* pSrc, Int##L srcStep, px_##T* pDst,        \
      Int##L dstStep, Roi##L roiSize, kuviBorderType borderType, const px_##T pBorderValue[C],                  \
      const uint8_t* pSpec, uint8_t* pBuffer) {                                                                 \
    const Plane plane = {pSrc, srcStep, pDst, dstStep};                                                         \
    return run<Format<px_##T, C>, Int##L>({{plane}, roiSize, borderType, pBorderValue, pBuffer}, pSpec);        \
  }
// clang-format off
KUVI_DISC(8u, 1, )    KUVI_DISC(8u, 3, )    KUVI_DISC(32f, 1, )  KUVI_DISC(32f, 3, )
KUVI_DISC(8u, 1, _L)  KUVI_DISC(8u, 3, _L)
// clang-format on
#undef KUVI_DISC
