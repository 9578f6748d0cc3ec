// Which pass goes across each region; and the pass that takes the taps one at a time, for the zones and for 64f.
#include "resize_antialias/orders.h"
#include "resize_antialias/passes.h"

namespace kuvi::resize::antialias {
namespace {

// A number for one channel, a register for more.
template <class T, int C>
auto loadPixel(const uint8_t* p) {
  if constexpr (C == 1) return static_cast<Real<T>>(load<T>(p));
  else return loadFloats<T, C>(p);
}

// Whether the taps of a column lie side by side, or where the border has put them.
enum class TapsLie { sideBySide, mapped };

template <class T, int C, class Order, TapsLie Where = TapsLie::sideBySide>
void tapByTap(const uint8_t* row, const Columns& region, uint8_t* line) {
  using Real = kuvi::Real<T>;
  constexpr ptrdiff_t pixelBytes = C * sizeof(T), sumBytes = C * sizeof(Real);
  const Columns columns = region;  // a copy, which no store into the line can change
  const ptrdiff_t taps = columns.taps;
  for (ptrdiff_t x = 0; x < columns.count; ++x) {
    const ptrdiff_t first = columns.firstTap(x, taps);
    const uint8_t* const weights = columns.weightsOf(x);
    const auto product = [&](ptrdiff_t k) {
      const ptrdiff_t offset = Where == TapsLie::mapped ? columns.tapOffsets[x * taps + k] : (first + k) * pixelBytes;
      return loadPixel<T, C>(row + offset) * load<Real>(weights + k * sizeof(Real));
    };
    storeBytes<sumBytes>(line + x * sumBytes, Order::sum(taps, product));
  }
}

}  // namespace

// Callers compare results bit for bit, so each region keeps its own order, down to the bottom rows of four channels.
template <class T, int C>
Across acrossFor(Region region, ptrdiff_t taps) {
  if (region == Region::side) return tapByTap<T, C, std::conditional_t<C == 1, ByEights, OneByOne>, TapsLie::mapped>;
  if constexpr (std::is_same_v<T, double>) {
    if (region != Region::interior) return tapByTap<T, C, ByEights>;
    return taps < 8 ? tapByTap<T, C, OneByOne> : tapByTap<T, C, EvenPlusOdd>;
  } else {
    if (region == Region::interior || (C == 1 && taps >= 8)) return acrossInterior<T, C>(taps);
    if constexpr (C == 4 && sizeof(T) > 1)
      if (region == Region::bottom) return tapByTap<T, C, EvenPlusOdd>;
    return tapByTap<T, C, OneByOne>;
  }
}

#define KUVI_ACROSS(T)                                \
  template Across acrossFor<T, 1>(Region, ptrdiff_t); \
  template Across acrossFor<T, 3>(Region, ptrdiff_t); \
  template Across acrossFor<T, 4>(Region, ptrdiff_t);
KUVI_ACROSS(px_8u)
KUVI_ACROSS(px_16u)
KUVI_ACROSS(px_16s)
KUVI_ACROSS(px_32f)
#undef KUVI_ACROSS
template Across acrossFor<px_64f, 1>(Region, ptrdiff_t);

}  // namespace kuvi::resize::antialias
