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

enum class MeanRounding {
  halfAway,
  halfUp,  // for 16s: on the scale that begins at the lowest value
  toZero
};

// The sum times the reciprocal of the area, in floats. So a mean that ends in one half exactly may go either way.
template <class T>
class Mean {
 public:
  using Result = T;
  using Input = float;

  const int32_t lift;  // of each pixel
  const int64_t offset;

  Mean(int64_t area, MeanRounding rounding)
      : lift(rounding == MeanRounding::halfUp ? -std::numeric_limits<T>::min() : 0),
        offset(lift * area),
        reciprocal(1.0f / static_cast<float>(area)),
        half(rounding == MeanRounding::toZero ? 0.0f : 0.5f) {}

  template <class V>
  auto operator()(const V& sums) const {
    return saturated<T>(eachRegister([this](f32x4 sum) { return whole(sum * reciprocal); }, floats(sums)));
  }

 private:
  i32x4 whole(f32x4 mean) const {
    if constexpr (std::is_unsigned_v<T>) return truncate(mean + half);
    const u32x4 sign = as<u32x4>(mean) & 0x80000000;
    return truncate(mean + as<f32x4>(as<u32x4>(splat<f32x4>(half)) | sign)) - lift;
  }

  float reciprocal, half;
};

}  // namespace kuvi::box
