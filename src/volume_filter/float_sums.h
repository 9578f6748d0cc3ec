// The convolution with floating-point taps. Products are added in the order of the taps, from +0 on.
#pragma once

#include "frame/block.h"
#include "frame/to_integer.h"
#include "volume_filter/rows.h"
#include "volume_filter/windows.h"

namespace kuvi::volume_filter {

// Computes a row of convolution results with floating-point taps. Rows of at least shortBlock
// results go through inBlocks; shorter ones are copied into one block where that pays, or else
// summed one by one. Each route multiplies as Tap, adds as Sum and ends in finish. The taps aren't
// owned, so the specification must outlive the kernel.
template <class T>
class FloatConvolution {
  using Tap = Real<T>;
  // Voxels of 16 bits are multiplied as floats, but added as doubles.
  using Sum = std::conditional_t<sizeof(T) == 2, double, Tap>;
  // 32 floats or 16 doubles. 16 is no more than shortBlock, so with doubles inBlocks takes long
  // blocks only for the widths it unrolls.
  static constexpr int longBlock = 8 * 16 / sizeof(Sum);  // eight registers

 public:
  static constexpr kuviDataType tapType = dataTypeOf<Tap>;

  explicit FloatConvolution(const uint8_t* firstTap) : taps(firstTap) {}

  [[gnu::flatten, gnu::noinline]] void operator()(const Windows& windows, ptrdiff_t count, uint8_t* dst) const {
    // 40 results with float sums take a block of 32 at 0 and one of 16 at 24, which computes 8 of
    // them again.
    if (count >= shortBlock)
      inBlocks<T, longBlock>(windows, count, dst,
                             [&]<int N>(const Windows& w, ptrdiff_t at) { return finish(sums<N>(w, at)); });
    else if (!inOneBlock<T>(windows, count, dst, *this))
      sumBySum<T>(count, dst, [&](ptrdiff_t at) { return sum(windows, at); }, [](auto s) { return finish(s); });
  }

 private:
  Tap tap(ptrdiff_t k) const { return load<Tap>(taps + k * sizeof(Tap)); }

  Sum sum(const Windows& windows, ptrdiff_t at) const {
    Sum total = 0;
    ptrdiff_t k = 0;
    windows.eachElement<T>(at, [&](const uint8_t* voxel) { total += load<T>(voxel) * tap(k++); });
    return total;
  }

  template <int N>
  Lanes<Sum, N> sums(const Windows& windows, ptrdiff_t at) const {
    Lanes<Sum, N> totals{};
    ptrdiff_t k = 0;
    windows.eachElement<T>(at, [&](const uint8_t* voxel) {
      totals = totals + products(load<Lanes<T, N>>(voxel), tap(k++));
    });
    return totals;
  }

  // A 16-bit product is rounded to float before it is widened, as in sum.
  static auto products(const auto& voxels, Tap factor) {
    if constexpr (std::is_same_v<T, Tap>) return voxels * factor;
    else if constexpr (std::is_same_v<Sum, Tap>) return floats(voxels) * factor;
    else return doubles(floats(voxels) * factor);
  }

  // A NaN gives 0.
  static auto finish(const auto& totals) {
    return roundedTo<T, Rounding::nearestEven, (std::is_signed_v<T> ? Nan::given : Nan::lowest)>(totals);
  }

  const uint8_t* taps;
};

}  // namespace kuvi::volume_filter
