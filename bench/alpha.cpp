// Composition by alpha.
#include <cmath>

#include "per_pixel.h"

namespace {

// The same work as a loop over pixels, built with the instructions that the library has.
uint32_t divided(uint32_t x) { return (x + 128 + ((x + 128) >> 8)) >> 8; }

// Weighs the colour of a by alpha1 and that of b by (255 - alpha1) * alpha2 / 255, then divides by
// 255 and rounds; the result is not divided by the new alpha. A 200 at alpha 128 over a 100 at
// alpha 255 gives (25600 + 12700) / 255 = 150.2, stored as 150. The target attribute lets the
// compiler use the SSE4.1 rounding instructions here without raising the level of the whole file.
__attribute__((target("sse4.1"))) void plainOver(const uint8_t* a, const uint8_t* b, uint8_t* dst, int64_t pixels) {
  constexpr float k = 1.0f / 255;
  for (int64_t i = 0; i < 4 * pixels; i += 4) {
    const int alpha1 = a[i + 3], alpha2 = b[i + 3];
    for (int c = 0; c < 3; ++c)
      dst[i + c] = static_cast<uint8_t>(
          std::nearbyint((float(a[i + c] * alpha1) + b[i + c] * k * float(255 - alpha1) * float(alpha2)) * k));
    // The second term is at most 255 - alpha1, so the sum fits a byte without a clamp: 128 over
    // 255 gives 128 + divided(32385) = 128 + 127 = 255.
    dst[i + 3] = static_cast<uint8_t>(alpha1 + divided((255 - alpha1) * alpha2));
  }
}

// Alpha goes through the same formula as the colours. The clamp matters where a colour is larger
// than its own alpha: 200 with alpha 100 over 255 gives 200 + 155 = 355, which a bare cast would
// wrap to 99.
__attribute__((target("sse4.1"))) void plainOverPremul(const uint8_t* a, const uint8_t* b, uint8_t* dst,
                                                       int64_t pixels) {
  for (int64_t i = 0; i < 4 * pixels; i += 4)
    for (int c = 0; c < 4; ++c)
      dst[i + c] = static_cast<uint8_t>(std::min(255u, a[i + c] + divided(b[i + c] * (255 - a[i + 3]))));
}

template <class Loop>
auto besidePlainLoop(kuviAlphaType type, Loop loop) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<uint8_t> a(width, rows, 4), b(width, rows, 4), dst(width, rows, 4);
    compare(state, [&] {
      // The library walks the rows by their steps, while the loop gets one run of width * rows
      // pixels, which holds only for images without padding between rows.
      kuviAlphaComp_8u_AC4R(a.pixels, a.step, b.pixels, b.step, dst.pixels, dst.step, {width, rows}, type);
    }, [&] { loop(a.pixels, b.pixels, dst.pixels, int64_t(width) * rows); });
  };
}

template <class T>
auto compConstant(kuvStatus (*function)(const T*, int32_t, T, const T*, int32_t, T, T*, int32_t, kuviSize,
                                        kuviAlphaType),
                  int channels, kuviAlphaType type) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<T> a(width, rows, channels), b(width, rows, channels), dst(width, rows, channels);
    // Three images of equal size take part, two read and one written, hence the factor 3.
    compareWithCopy(state, int64_t(dst.step) * rows * 3, [&] {
      function(a.pixels, a.step, T(100), b.pixels, b.step, T(77), dst.pixels, dst.step, {width, rows}, type);
    });
  };
}

void replaceKey(benchmark::State& state, int rows) {
  const Buffer<uint8_t> a(width, rows, 3), b(width, rows, 3), dst(width, rows, 3);
  compareWithCopy(state, int64_t(dst.step) * rows * 3, [&] {
    // The first pixel of a doubles as the key, so at least that pixel matches it.
    kuviCompColorKey_8u_C3R(a.pixels, a.step, b.pixels, b.step, dst.pixels, dst.step, {width, rows}, a.pixels);
  });
}

// The lambda is called on the spot, so the entries are made while globals are initialised, before
// main; the bool exists only to have an initialiser.
const bool table = [] {
  onImages("kuviAlphaComp_8u_AC4R Over, beside a plain loop", besidePlainLoop(kuvAlphaOver, plainOver));
  onImages("kuviAlphaComp_8u_AC4R OverPremul, beside a plain loop",
           besidePlainLoop(kuvAlphaOverPremul, plainOverPremul));
  onImages("kuviAlphaComp_8u_AC4R OverPremul", fromTwoImages(kuviAlphaComp_8u_AC4R, 4, kuvAlphaOverPremul));
  onImages("kuviAlphaComp_8u_AC4R PlusPremul", fromTwoImages(kuviAlphaComp_8u_AC4R, 4, kuvAlphaPlusPremul));
  onImages("kuviAlphaComp_16u_AC4R OverPremul", fromTwoImages(kuviAlphaComp_16u_AC4R, 4, kuvAlphaOverPremul));
  onImages("kuviAlphaComp_16s_AC4R Over", fromTwoImages(kuviAlphaComp_16s_AC4R, 4, kuvAlphaOver));
  onImages("kuviAlphaComp_32s_AC4R Over", fromTwoImages(kuviAlphaComp_32s_AC4R, 4, kuvAlphaOver));
  onImages("kuviAlphaComp_32u_AC4R Over", fromTwoImages(kuviAlphaComp_32u_AC4R, 4, kuvAlphaOver));
  onImages("kuviAlphaComp_32u_AC4R OverPremul", fromTwoImages(kuviAlphaComp_32u_AC4R, 4, kuvAlphaOverPremul));
  onImages("kuviAlphaComp_32f_AC4R Over", fromTwoImages(kuviAlphaComp_32f_AC4R, 4, kuvAlphaOver));
  onImages("kuviAlphaCompC_8u_C3R Over", compConstant(kuviAlphaCompC_8u_C3R, 3, kuvAlphaOver));
  onImages("kuviAlphaCompC_8u_C3R OverPremul", compConstant(kuviAlphaCompC_8u_C3R, 3, kuvAlphaOverPremul));
  onImages("kuviAlphaPremul_8u_AC4R", fromImage(kuviAlphaPremul_8u_AC4R, 4, 4));
  onImages("kuviAlphaPremul_16u_AC4R", fromImage(kuviAlphaPremul_16u_AC4R, 4, 4));
  onImages("kuviCompColorKey_8u_C3R", replaceKey);
  return true;
}();

}  // namespace
