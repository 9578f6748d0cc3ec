// The convolution with integer taps: exact sums, and the four ways in which a divisor is applied to them.
#pragma once

#include <cmath>

#include "frame/to_integer.h"
#include "volume/filter/rows.h"
#include "volume/filter/windows.h"

namespace kuvi::volume {

// --- Taps, counted in the order of a window's voxels. `pair(k)` has taps k and k + 1, as 16 bits, in every 32.

struct StoredTaps {
  const uint8_t* first;

  int32_t operator[](ptrdiff_t k) const { return load<int16_t>(first + 2 * k); }
  u32x4 pair(ptrdiff_t k) const { return splat<u32x4>(load<uint32_t>(first + 2 * k)); }
};

// Taps of 32 bits, from the last to the first.
struct MirroredTaps {
  const uint8_t* last;

  int32_t operator[](ptrdiff_t k) const { return load<int32_t>(last - 4 * k); }
  u32x4 pair(ptrdiff_t k) const {
    const u64x2 both{load<uint64_t>(last - 4 * (k + 1)), 0};
    return as<u32x4>(shuffle(as<u8x16>(both), u8x16{4, 5, 0, 1, 4, 5, 0, 1, 4, 5, 0, 1, 4, 5, 0, 1}));
  }
};

struct TapTotals {
  int64_t sum = 0, magnitudes = 0;
  int32_t lowest = 0, highest = 0;

  template <class Taps>
  TapTotals(const Taps& taps, Extent kernel) {
    for (ptrdiff_t k = 0; k < kernel.width * kernel.height * kernel.depth; ++k) {
      sum += taps[k];
      magnitudes += std::abs(int64_t{taps[k]});
      lowest = std::min(lowest, taps[k]);
      highest = std::max(highest, taps[k]);
    }
  }

  // No sum of voxels of type T is further from 0.
  template <class T>
  double largestSum() const {
    return static_cast<double>(magnitudes) * (std::is_signed_v<T> ? 32768 : std::numeric_limits<T>::max());
  }
};

// --- Sums to results, ties to even, saturated.

struct Scaling {
  enum Way { floatProduct, floatQuotient, doubleProduct, doubleQuotient } way;
  double operand;

  // The true quotient, rounded once. One that is no tie lies at least 1 / (2 * divisor) from a tie, and floats tell
  // that for small sums. Odd divisors give no ties, so for sums half as large their rounded reciprocal will do.
  static Scaling exact(double divisor, double largestSum) {
    const bool floatsSuffice = largestSum < 0x1p22;
    int exponent;
    const bool powerOfTwo = std::abs(std::frexp(divisor, &exponent)) == 0.5;
    if (powerOfTwo) return {floatsSuffice ? floatProduct : doubleProduct, 1 / divisor};
    if (std::fmod(divisor, 2) != 0 && largestSum < 0x1p21) return {floatProduct, 1 / divisor};
    return {floatsSuffice ? floatQuotient : doubleQuotient, divisor};
  }

  template <class T, class Sums>
  auto apply(const Sums& sums) const {
    const Round<T, Rounding::nearestEven, Nan::lowest> round;
    const float single = static_cast<float>(operand);
    switch (way) {
      case floatProduct: return round(floats(sums) * single);
      case floatQuotient: return round(floats(sums) / single);
      case doubleProduct: return round(doubles(sums) * operand);
      default: return round(doubles(sums) / operand);
    }
  }
};

// --- The row kernel.

template <class T, class Taps>
class IntegerConvolution {
 public:
  IntegerConvolution(Taps kernel, const TapTotals& totals, Scaling division)
      : taps(kernel),
        scaling(division),
        fitsLanes(totals.lowest >= INT16_MIN && totals.highest <= INT16_MAX && totals.largestSum<T>() <= INT32_MAX),
        start(std::is_same_v<T, uint16_t> ? static_cast<uint32_t>(totals.sum) << 15 : 0) {}

  [[gnu::flatten, gnu::noinline]] void operator()(const Windows& windows, ptrdiff_t count, uint8_t* dst) const {
    const auto finish = [scaling = scaling](const auto& sums) { return scaling.template apply<T>(sums); };
    if (fitsLanes && count >= shortBlock)
      inBlocks<T, 32>(windows, count, dst,
                      [&]<int N>(const Windows& w, ptrdiff_t at) { return finish(sums<N>(w, at)); });
    else sumBySum<T>(count, dst, [&](ptrdiff_t at) { return sum(windows, at); }, finish);
  }

 private:
  // A sum that a double can't hold exactly saturates with every divisor.
  double sum(const Windows& windows, ptrdiff_t at) const {
    __extension__ __int128 total = 0;
    ptrdiff_t k = 0;
    windows.eachVoxel<T>(at, [&](int64_t voxel) { total += voxel * taps[k++]; });
    return static_cast<double>(static_cast<int64_t>(std::clamp<decltype(total)>(total, INT64_MIN, INT64_MAX)));
  }

  // Eight voxels as signed words. Those of 16u are 32768 too low, which `start` makes up for.
  static i16x8 words(const uint8_t* p) {
    if constexpr (sizeof(T) == 1) return (i16x8)_mm_cvtepu8_epi16((__m128i)loadBytes<8>(p));
    else if constexpr (std::is_unsigned_v<T>) return as<i16x8>(load<u16x8>(p) ^ 0x8000);
    else return load<i16x8>(p);
  }

  static u32x4 plusProducts(u32x4 sums, i16x8 voxels, u32x4 twoTaps) {
    sums += as<u32x4>(multiplyPairs(voxels, as<i16x8>(twoTaps)));
    asm("" : "+x"(sums));  // or the compiler puts off the additions of an unrolled row, and runs out of registers
    return sums;
  }

  // The processor multiplies two neighbouring voxels by two taps and adds them. So a register serves the even results
  // with taps 0 and 1, and the odd ones with a zero and tap 0; that from two voxels further right serves them with taps
  // 2 and 3, and 1 and 2. Nothing is shuffled before the sums are complete.
  template <int N>
  Lanes<int32_t, N> sums(const Windows& windows, ptrdiff_t at) const {
    constexpr int eights = N / 8;
    u32x4 even[eights], odd[eights];
    for (int i = 0; i < eights; ++i) even[i] = odd[i] = splat<u32x4>(start);
    const auto add = [&](const uint8_t* p, u32x4 evenTaps, u32x4 oddTaps) {
#pragma GCC unroll 4
      for (int i = 0; i < eights; ++i) {
        const i16x8 voxels = words(p + 8 * i * sizeof(T));
        even[i] = plusProducts(even[i], voxels, evenTaps);
        odd[i] = plusProducts(odd[i], voxels, oddTaps);
      }
    };

    const ptrdiff_t width = windows.size.width;
    ptrdiff_t k = 0;
    windows.eachRow(at, [&](const uint8_t* p) {
      const u32x4 first = width == 1 ? splat<u32x4>(static_cast<uint16_t>(taps[k])) : taps.pair(k);
      add(p, first, first << 16);
      if (width > 1) {
        for (ptrdiff_t x = 2; x + 1 < width; x += 2) add(p + x * sizeof(T), taps.pair(k + x), taps.pair(k + x - 1));
        // The last register ends with the windows. In an even width, it owes only the odd results their last tap.
        const u32x4 last = taps.pair(k + width - 2);
        if (width % 2 == 1) add(p + (width - 1) * sizeof(T), last >> 16, last);
        else add(p + (width - 1) * sizeof(T), u32x4{}, last & 0xFFFF0000);
      }
      k += width;
    });

    Lanes<int32_t, N> inOrder;
    for (int i = 0; i < eights; ++i) {
      inOrder[2 * i] = as<i32x4>(__builtin_shufflevector(even[i], odd[i], 0, 4, 1, 5));
      inOrder[2 * i + 1] = as<i32x4>(__builtin_shufflevector(even[i], odd[i], 2, 6, 3, 7));
    }
    return inOrder;
  }

  Taps taps;
  Scaling scaling;
  bool fitsLanes;  // taps fit 16 bits, and sums 32
  uint32_t start;
};

}  // namespace kuvi::volume
