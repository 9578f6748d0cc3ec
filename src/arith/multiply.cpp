// Products of two images, and of an image and a constant.
#include "arith/combine.h"
#include "frame/elements.h"

namespace kuvi {
namespace {

struct Mul {
  static constexpr bool isSum = false;
  template <class T> static constexpr int zeroFrom = std::is_signed_v<T> ? 31 : 16 * sizeof(T) + 1;

  static auto exact(auto first, auto second) { return product(first, second); }

  static u8x16 apply(u8x16 first, u8x16 second) { return saturated<uint8_t>(product(first, second)); }
  static i16x8 apply(i16x8 first, i16x8 second) { return saturated<int16_t>(product(first, second)); }
  static u16x8 apply(u16x8 first, u16x8 second) { return first * second | as<u16x8>(multiplyHigh(first, second) != 0); }
  static f32x4 apply(f32x4 first, f32x4 second) { return second * first; }

  // Products of fractions, the usual use of a factor. For bytes the processor rounds halves up; the lower bits of the
  // same product tell of a half above an even number.
  static u8x16 upper(u8x16 first, u8x16 second) {
    return saturated<uint8_t>(eachRegister([](i16x8 a, i16x8 b) {
      return multiplyRounded(a << 7, b) + (as<u16x8>(a << 7) * as<u16x8>(b) == 0x4000);
    }, widen(first), widen(second)));
  }
  static u16x8 upper(u16x8 first, u16x8 second) {
    const u16x8 high = multiplyHigh(first, second);
    return high - as<u16x8>((first * second | (high & 1)) > 0x8000);
  }
};

}  // namespace
}  // namespace kuvi

using namespace kuvi;

KUVI_COMBINE(Mul)
