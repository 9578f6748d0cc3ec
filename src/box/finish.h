// What becomes of the exact sum of a window of integers. A finish has
//   Result       the type of its results
//   Input        what a sum that needs more than 32 bits is converted to, int32_t or float
//   offset       a number that is added to every sum first
//   operator()   a block of sums, as 32-bit integers or as Input, to a block of results
#pragma once

#include "frame/elements.h"
#include "frame/image.h"

namespace kuvi::box {

// The sum itself.
template <class R>
struct Sum {
  using Result = R;
  using Input = R;
  static constexpr int64_t offset = 0;

  template <class V>
  auto operator()(const V& sums) const {
    if constexpr (std::is_same_v<R, float>) return floats(sums);
    else return sums;
  }
};

enum class Fraction { rounded, cut };

// The sum times the reciprocal of the area, in floats; so a mean that ends in one half exactly may go either way.
// Halves are rounded away from zero. With `Lifted`, pixels count from their lowest value for that: halves go upwards.
template <class T, bool Lifted>
class Mean {
 public:
  using Result = T;
  using Input = float;

  const int32_t lift;  // of each pixel
  const int64_t offset;

  Mean(int64_t area, Fraction fraction)
      : lift(Lifted && fraction == Fraction::rounded ? -std::numeric_limits<T>::min() : 0),
        offset(lift * area),
        reciprocal(1.0f / static_cast<float>(area)),
        half(fraction == Fraction::rounded ? 0.5f : 0.0f) {}

  template <class V>
  auto operator()(const V& sums) const {
    return saturated<T>(eachRegister([this](f32x4 sum) { return whole(sum * reciprocal); }, floats(sums)));
  }

 private:
  i32x4 whole(f32x4 mean) const {
    if constexpr (Lifted) return truncate(mean + half) - lift;
    else if constexpr (std::is_unsigned_v<T>) return truncate(mean + half);
    else return truncate(mean + bySign(mean, splat<f32x4>(half), splat<f32x4>(-half)));
  }

  float reciprocal, half;
};

}  // namespace kuvi::box
