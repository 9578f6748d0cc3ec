// Warps that interpolate with a cubic filter between 4 x 4 pixels: along each row of taps, then down.
#include "warp/exports.h"

namespace kuvi::warp {
namespace {

// The orders in which four products are added; callers see them in the last bit.
enum class Order {
  plain,   // ((0 + 1) + 2) + 3
  middle,  // ((1 + 2) + 0) + 3
  last,    // ((3 + 0) + 1) + 2
  mixed    // plain in the first channel, middle in the others
};

struct Orders {
  Order topRow, otherRows, down;
};

template <Order O, class V>
V weightedSum(const std::array<V, 4>& v, const std::array<V, 4>& w) {
  if constexpr (O == Order::plain) return ((v[0] * w[0] + v[1] * w[1]) + v[2] * w[2]) + v[3] * w[3];
  else if constexpr (O == Order::middle) return ((v[1] * w[1] + v[2] * w[2]) + v[0] * w[0]) + v[3] * w[3];
  else if constexpr (O == Order::last) return ((v[3] * w[3] + v[0] * w[0]) + v[1] * w[1]) + v[2] * w[2];
  else {
    const V first = weightedSum<Order::plain>(v, w), others = weightedSum<Order::middle>(v, w);
    return V{first[0], others[1], others[2], others[3]};
  }
}

template <class T, int C, Orders O>
[[gnu::flatten]] void sampleCubic(Source<uint8_t> src, std::span<const FourCells<Real<T>>> cells, uint8_t* dst) {
  interpolate<T, C, 4>(src, cells, dst, [&](const auto& taps, const auto& four) {
    const auto own = [&](const auto& w) {
      return std::array{taps.own(w[0]), taps.own(w[1]), taps.own(w[2]), taps.own(w[3])};
    };
    const auto across = own(four.x.weights);
    const auto lower = [&](int m) { return settled(weightedSum<O.otherRows>(taps.template row<4>(m), across)); };
    const std::array rows{settled(weightedSum<O.topRow>(taps.template row<4>(0), across)), lower(1), lower(2),
                          lower(3)};
    const auto value = weightedSum<O.down>(rows, own(four.y.weights));
    // Any B and C are allowed, so a value may be too large to convert. A NaN stays one.
    if constexpr (std::is_integral_v<T>) return min(splat<f32x4>(std::numeric_limits<T>::max()), value);
    else return value;
  });
}

// --- Who adds in which order. Perspective warps and constant edges add plainly throughout.

constexpr Orders plainOrders{Order::plain, Order::plain, Order::plain};

template <int C>
constexpr Orders directOrders{Order::plain, Order::plain, C == 1 ? Order::middle : Order::last};

// Direct runs inside a replicated or constant border.
template <class T, int C>
constexpr Orders extendedOrders = C > 1 && std::is_floating_point_v<T> ? Orders{Order::mixed, Order::plain, Order::last}
                                                                       : directOrders<C>;

template <int C>
constexpr Orders clampedOrders{Order::middle, Order::middle, C == 1 ? Order::middle : Order::plain};

// A replicated border below the inner rows.
template <class T, int C>
constexpr Orders lowerOrders = C == 4 && std::is_same_v<T, float> ? Orders{Order::middle, Order::middle, Order::last}
                                                                  : clampedOrders<C>;

template <class T, int C>
Kernels<Real<T>> kernels(const SpecHeader& spec) {
  const auto plain = sampleCubic<T, C, plainOrders>, clamped = sampleCubic<T, C, clampedOrders<C>>;
  const auto extended = sampleCubic<T, C, extendedOrders<T, C>>;
  const auto resize = resizeInterior<T, C, 4>;
  if (spec.transformKind == kuvWarpPerspective) return {plain, plain};
  if (allInMemory(spec.borderType) || !extendsSource(spec.borderType))
    return {sampleCubic<T, C, directOrders<C>>, clamped, clamped, resize};
  if (kindOf(spec.borderType) == kuvBorderConstant) return {extended, plain, plain, resize};
  return {extended, clamped, sampleCubic<T, C, lowerOrders<T, C>>, resize};
}

}  // namespace
}  // namespace kuvi::warp

using namespace kuvi;
using namespace kuvi::warp;

KUVI_WARPS(Cubic)
