// Warps that interpolate linearly between 2 x 2 pixels: along the upper row, then down by the difference to the lower.
#include "warp/exports.h"

namespace kuvi::warp {
namespace {

// The three terms of that difference are the lower left tap, the rise along the lower row and the upper value. A
// grouping names the one that comes last; callers see it in the last bit.
enum class Grouping { riseLast, tapLast, upperLast };

template <Grouping G, class V>
V differenceDown(const V& tap, const V& rise, const V& upper) {
  if constexpr (G == Grouping::riseLast) return (tap - upper) + rise;
  else if constexpr (G == Grouping::tapLast) return (rise - upper) + tap;
  else return (rise + tap) - upper;
}

template <class T, int C, Grouping G>
[[gnu::flatten]] void sampleLinear(Source<uint8_t> src, std::span<const FourCells<Real<T>>> cells, uint8_t* dst) {
  interpolate<T, C, 2>(src, cells, dst, [&](const auto& taps, const auto& four) {
    const auto fx = taps.own(four.x.fraction), fy = taps.own(four.y.fraction);
    const auto p = taps.template row<2>(0), q = taps.template row<2>(1);
    const auto upper = byDifference(p[0], p[1], fx);
    return upper + fy * differenceDown<G>(q[0], (q[1] - q[0]) * fx, upper);
  });
}

template <int C>
constexpr Grouping affineGrouping = C == 1 ? Grouping::riseLast : Grouping::tapLast;

template <class T, int C>
constexpr Grouping constantEdgeGrouping = C == 1 || std::is_same_v<T, double> ||
                                                  (C == 3 && (std::is_same_v<T, uint16_t> || std::is_same_v<T, float>))
                                              ? Grouping::riseLast
                                              : Grouping::upperLast;

template <class T, int C>
Kernels<Real<T>> kernels(const SpecHeader& spec) {
  if constexpr (!std::is_same_v<T, double>)
    if (spec.transformKind == kuvWarpPerspective)
      return {sampleLinear<T, C, Grouping::upperLast>, sampleLinear<T, C, Grouping::upperLast>};
  const auto direct = sampleLinear<T, C, affineGrouping<C>>;
  const auto edge = kindOf(spec.borderType) == kuvBorderConstant ? sampleLinear<T, C, constantEdgeGrouping<T, C>>
                                                                 : direct;
  return {direct, edge, edge, resizeInterior<T, C, 2>};
}

}  // namespace
}  // namespace kuvi::warp

using namespace kuvi;
using namespace kuvi::warp;

KUVI_WARPS(Linear)
