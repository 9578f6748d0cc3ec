// The pass down the lines of the ring, whatever their channels: a block of elements goes through all taps in registers.
// Integers are rounded in the interior and truncated in the zones.
#include "interpolation/passes.h"
#include "resize_antialias/orders.h"
#include "resize_antialias/passes.h"

namespace kuvi::resize::antialias {
namespace {

// K registers of sums, from element i on.
template <class Real, class Order, int K>
[[gnu::always_inline]] inline auto sumsFrom(TapLines window, ptrdiff_t i) {
  using Register = Vec<Real>;
  return Order::sum(window.taps, [&](ptrdiff_t k) {
    const Register weight = splat<Register>(load<Real>(window.weights + k * sizeof(Real)));
    return load<Wide<Register, K>>(window.lines[k] + i * sizeof(Real)) * weight;
  });
}

template <class T, class Order, Rounding R = Rounding::callers>
void anyTaps(const TapLines& tapLines, ptrdiff_t n, uint8_t* dst) {
  using Real = kuvi::Real<T>;
  constexpr ptrdiff_t lanes = 16 / sizeof(Real), block = 4 * lanes;
  const TapLines window = tapLines;  // a copy, which no store into the row can change
  if (n < block) {
    Wide<Vec<Real>, 4> sums{};
    for (int r = 0; r * lanes < n; ++r) sums[r] = sumsFrom<Real, Order, 1>(window, r * lanes)[0];
    const auto elements = roundedTo<T, R>(sums);
    std::memcpy(dst, &elements, n * sizeof(T));
    return;
  }
  for (ptrdiff_t next = 0; next < n; next += block) {
    const ptrdiff_t i = std::min(next, n - block);
    store(dst + i * sizeof(T), roundedTo<T, R>(sumsFrom<Real, Order, 4>(window, i)));
  }
}

// As in the plain resize: two lines are blended by the second weight.
template <class T, int N>
void fewTaps(const TapLines& window, ptrdiff_t n, uint8_t* dst) {
  const uint8_t* const weights = window.weights + (N == 2 ? sizeof(float) : 0);
  down<T, N, interiorDown<N>>(lines<N>([&](int k) { return window.lines[k]; }), weights, n, dst);
}

// The first weight is formed anew from the second.
void twoLinesOfDoubles(const TapLines& window, ptrdiff_t n, uint8_t* dst) {
  const double second = load<double>(window.weights + sizeof(double)), weights[] = {1 - second, second};
  anyTaps<double, OneByOne>({window.lines, reinterpret_cast<const uint8_t*>(weights), 2}, n, dst);
}

}  // namespace

template <class T>
Down downFor(Region region, ptrdiff_t taps) {
  if (region != Region::interior) return anyTaps<T, OneByOne, Rounding::toZero>;
  if constexpr (std::is_same_v<T, double>) {
    return taps == 2 ? twoLinesOfDoubles : anyTaps<T, OneByOne>;
  } else {
    switch (taps) {
      case 2: return fewTaps<T, 2>;
      case 4: return fewTaps<T, 4>;
      case 6: return fewTaps<T, 6>;
      default: return anyTaps<T, std::conditional_t<std::is_integral_v<T>, PairsInTurn, OneByOne>>;
    }
  }
}

template Down downFor<px_8u>(Region, ptrdiff_t);
template Down downFor<px_16u>(Region, ptrdiff_t);
template Down downFor<px_16s>(Region, ptrdiff_t);
template Down downFor<px_32f>(Region, ptrdiff_t);
template Down downFor<px_64f>(Region, ptrdiff_t);

}  // namespace kuvi::resize::antialias
