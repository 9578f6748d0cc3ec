// Products, conversions and magnitudes of spectra beside a copy; phases and the polar conversion beside loops over
// the standard functions.
#include <cmath>

#include "yardstick.h"

namespace {

// A spectrum of `width` floats a row, packed and complex.
struct Spectra {
  // Channels share the row, so more channels mean fewer pixels. The division drops a remainder,
  // and a row is then slightly shorter than width floats.
  const kuviSize size;
  // A complex value takes two floats, so full has rows twice as long as the other two. Size must
  // stay declared first, because the buffers are built from it.
  const Buffer<float> packed, full, result;
  // The bytes of one packed image, the unit of the copy baselines below; full holds two of them.
  const int64_t floatBytes;

  Spectra(int rows, int channels)
      : size{width / channels, rows},
        packed(size.width, rows, channels),
        full(size.width, rows, 2 * channels),
        result(size.width, rows, channels),
        floatBytes(int64_t{packed.step} * rows) {}
  // Views neighbouring floats as the real and imaginary part of one value. The pixels can be
  // written even through a const Spectra, which the conversions to complex rely on.
  kuv32fc* complex() const { return reinterpret_cast<kuv32fc*>(full.pixels); }
};

// Taking the type from one function lets every product with the same signature through.
auto product(decltype(&kuviMulPack_32f_C1R) multiply, int channels) {
  return [=](benchmark::State& state, int rows) {
    const Spectra s(rows, channels);
    const int step = s.packed.step;
    // Two packed sources are read and one result written, hence three units. Here full acts as the
    // second packed source: with the step of packed, just its first half is touched.
    compareWithCopy(state, 3 * s.floatBytes,
                    [&] { multiply(s.packed.pixels, step, s.full.pixels, step, s.result.pixels, step, s.size); });
  };
}

auto packing(decltype(&kuviCplxExtendToPack_32fc32f_C1R) pack, int channels) {
  return [=](benchmark::State& state, int rows) {
    const Spectra s(rows, channels);
    // Only the left half of the source is read.
    compareWithCopy(state, 2 * s.floatBytes,
                    [&] { pack(s.complex(), s.full.step, s.size, s.result.pixels, s.result.step); });
  };
}

void expansion(benchmark::State& state, int rows) {
  const Spectra s(rows, 1);
  // One unit of packed floats is read and two units of complex values are written.
  compareWithCopy(state, 3 * s.floatBytes, [&] {
    kuviPackToCplxExtend_32f32fc_C1R(s.packed.pixels, s.size, s.packed.step, s.complex(), s.full.step);
  });
}

void magnitude(benchmark::State& state, int rows) {
  const Spectra s(rows, 1);
  // The reverse balance: two units read, one written.
  compareWithCopy(state, 3 * s.floatBytes,
                  [&] { kuviMagnitude_32fc32f_C1R(s.complex(), s.full.step, s.result.pixels, s.result.step, s.size); });
}

// Takes no row count, so it is registered directly and not through onImages. The image is fixed at
// 8 rows.
void phase(benchmark::State& state) {
  const Spectra s(8, 1);
  compare(state, [&] { kuviPhase_32fc32f_C1R(s.complex(), s.full.step, s.result.pixels, s.result.step, s.size); }, [&] {
    // Runs over the image as one flat array, which holds because there is one channel and rows
    // have no gaps.
    for (int n = 0; n < 8 * width; ++n) s.result.pixels[n] = std::atan2(s.complex()[n].im, s.complex()[n].re);
  });
}

// Sets a function on packed spectra beside its counterpart on complex ones. Both write the same
// number of results, but the complex one reads twice as many floats.
auto packedBesideComplex(decltype(&kuviPhasePack_32f_C1R) ofPacked, decltype(&kuviPhase_32fc32f_C1R) ofComplex,
                         int channels) {
  return [=](benchmark::State& state, int rows) {
    const Spectra s(rows, channels);
    int32_t bytes;
    kuviMagnitudePackGetBufferSize_32f(channels, s.size, &bytes);
    std::vector<uint8_t> buffer(bytes);
    compare(state, [&] {
      ofPacked(s.packed.pixels, s.packed.step, s.result.pixels, s.result.step, s.size, buffer.data());
    }, [&] { ofComplex(s.complex(), s.full.step, s.result.pixels, s.result.step, s.size); });
  };
}

void polar(benchmark::State& state) {
  const Spectra s(8, 1);
  // A generator with a fixed start gives the same angles on each run. The unsigned product wraps
  // modulo 2^32 by definition, the cast to signed and the scale by 2^-31 give -1 up to 1, and the
  // last factor stretches that to about -pi up to pi. The first seed, 1015568748, gives 0.4729 and
  // then about 1.486.
  for (uint32_t n = 0, seed = 1; n < 8 * width; ++n) {
    seed = seed * 1664525 + 1013904223;
    s.packed.pixels[n] = static_cast<int32_t>(seed) * 0x1p-31f * 3.14159f;
  }
  // The roles turn round here: result supplies the lengths, packed the phases, and full receives
  // the output. Both sources have the same shape, so one step describes them.
  const float *const lengths = s.result.pixels, *const phases = s.packed.pixels;
  compare(state, [&] { kuviPolarToCart_32fc_C1R(lengths, phases, s.packed.step, s.size, s.complex(), s.full.step); },
          [&] {
    for (int n = 0; n < 8 * width; ++n) {
      const float length = lengths[n], angle = phases[n];
      s.complex()[n] = {length * std::cos(angle), length * std::sin(angle)};
    }
  });
}

const bool table = [] {
  onImages("Spectrum/MulPack_C1", product(kuviMulPack_32f_C1R, 1));
  onImages("Spectrum/MulPack_C3", product(kuviMulPack_32f_C3R, 3));
  onImages("Spectrum/MulPackConj_C4", product(kuviMulPackConj_32f_C4R, 4));
  onImages("Spectrum/MulPackConj_AC4", product(kuviMulPackConj_32f_AC4R, 4));
  onImages("Spectrum/CplxExtendToPack_C1", packing(kuviCplxExtendToPack_32fc32f_C1R, 1));
  onImages("Spectrum/CplxExtendToPack_C3", packing(kuviCplxExtendToPack_32fc32f_C3R, 3));
  onImages("Spectrum/PackToCplxExtend", expansion);
  onImages("Spectrum/Magnitude", magnitude);
  onImages("Spectrum/MagnitudePack_C1", packedBesideComplex(kuviMagnitudePack_32f_C1R, kuviMagnitude_32fc32f_C1R, 1));
  onImages("Spectrum/MagnitudePack_C3", packedBesideComplex(kuviMagnitudePack_32f_C3R, kuviMagnitude_32fc32f_C3R, 3));
  onImages("Spectrum/PhasePack_C1", packedBesideComplex(kuviPhasePack_32f_C1R, kuviPhase_32fc32f_C1R, 1));
  onImages("Spectrum/PhasePack_C3", packedBesideComplex(kuviPhasePack_32f_C3R, kuviPhase_32fc32f_C3R, 3));
  benchmark::RegisterBenchmark("Spectrum/Phase", phase);
  benchmark::RegisterBenchmark("Spectrum/PolarToCart", polar);
  return true;
}();

}  // namespace
