// Products, conversions and magnitudes of spectra beside a copy; phases and the polar conversion beside loops over
// the standard functions; the deconvolutions beside the calls that they can't do without.
#include <cmath>

#include "yardstick.h"

namespace {

// A spectrum of `width` floats a row, packed and complex.
struct Spectra {
  const kuviSize size;
  const Buffer<float> packed, full, result;
  const int64_t floatBytes;

  Spectra(int rows, int channels)
      : size{width / channels, rows},
        packed(size.width, rows, channels),
        full(size.width, rows, 2 * channels),
        result(size.width, rows, channels),
        floatBytes(int64_t{packed.step} * rows) {}
  kuv32fc* complex() const { return reinterpret_cast<kuv32fc*>(full.pixels); }
};

auto product(decltype(&kuviMulPack_32f_C1R) multiply, int channels) {
  return [=](benchmark::State& state, int rows) {
    const Spectra s(rows, channels);
    const int step = s.packed.step;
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
  compareWithCopy(state, 3 * s.floatBytes, [&] {
    kuviPackToCplxExtend_32f32fc_C1R(s.packed.pixels, s.size, s.packed.step, s.complex(), s.full.step);
  });
}

void magnitude(benchmark::State& state, int rows) {
  const Spectra s(rows, 1);
  compareWithCopy(state, 3 * s.floatBytes,
                  [&] { kuviMagnitude_32fc32f_C1R(s.complex(), s.full.step, s.result.pixels, s.result.step, s.size); });
}

void phase(benchmark::State& state) {
  const Spectra s(8, 1);
  compare(state, [&] { kuviPhase_32fc32f_C1R(s.complex(), s.full.step, s.result.pixels, s.result.step, s.size); }, [&] {
    for (int n = 0; n < 8 * width; ++n) s.result.pixels[n] = std::atan2(s.complex()[n].im, s.complex()[n].re);
  });
}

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
  for (uint32_t n = 0, seed = 1; n < 8 * width; ++n) {
    seed = seed * 1664525 + 1013904223;
    s.packed.pixels[n] = static_cast<int32_t>(seed) * 0x1p-31f * 3.14159f;
  }
  const float *const lengths = s.result.pixels, *const phases = s.packed.pixels;
  compare(state, [&] { kuviPolarToCart_32fc_C1R(lengths, phases, s.packed.step, s.size, s.complex(), s.full.step); },
          [&] {
    for (int n = 0; n < 8 * width; ++n) {
      const float length = lengths[n], angle = phases[n];
      s.complex()[n] = {length * std::cos(angle), length * std::sin(angle)};
    }
  });
}

// Beside its two transforms.
void byDivision(benchmark::State& state) {
  const int order = static_cast<int>(state.range(0)), k = static_cast<int>(state.range(1)), side = 1 << order;
  const Buffer<float> src(side, side), dst(side, side), kernel(k, k), plane(side, side, 2);
  int32_t bytes, specBytes, initBytes, bufferBytes;
  kuviDeconvFFTGetSize_32f(1, k, order, &bytes);
  kuviFFTGetSize_C_32fc(order, order, kuvFFTScaleInverse, kuvHintNone, &specBytes, &initBytes, &bufferBytes);
  std::vector<uint8_t> block(bytes), fftBlock(specBytes), buffer(initBytes + bufferBytes);
  auto* const spec = reinterpret_cast<DeconvFFTSpec*>(block.data());
  auto* const fft = reinterpret_cast<FFT2DSpec*>(fftBlock.data());
  auto* const values = reinterpret_cast<kuv32fc*>(plane.pixels);
  kuviDeconvFFTInit_32f_C1R(spec, kernel.pixels, k, order, 1e-3f);
  kuviFFTInit_C_32fc(order, order, kuvFFTScaleInverse, kuvHintNone, fft, buffer.data());
  const kuviSize size{side - k + 1, side - k + 1};
  compare(state, [&] { kuviDeconvFFT_32f_C1R(src.pixels, src.step, dst.pixels, dst.step, size, spec); }, [&] {
    kuviFFTFwd_CToC_32fc_C1IR(values, plane.step, fft, buffer.data());
    kuviFFTInv_CToC_32fc_C1IR(values, plane.step, fft, buffer.data());
  });
}

// Ten iterations beside their twenty filter calls.
void byIteration(benchmark::State& state) {
  constexpr int k = 7, iterations = 10;
  const int side = static_cast<int>(state.range(0));
  const kuviSize room{side + k - 1, side + k - 1};
  const Buffer<float> src(side + 2 * k, side + 2 * k), dst(room.width, room.height);
  const std::vector<float> kernel(k * k, 1.f / (k * k));
  int32_t bytes, specBytes, bufferBytes;
  kuviDeconvLRGetSize_32f(1, k, room, &bytes);
  kuviFilterBorderGetSize({k, k}, room, kuvDataType32f, kuvDataType32f, 1, &specBytes, &bufferBytes);
  std::vector<uint8_t> block(bytes), filterBlock(specBytes), buffer(bufferBytes);
  auto* const spec = reinterpret_cast<DeconvLRSpec*>(block.data());
  auto* const filter = reinterpret_cast<FilterBorderSpec*>(filterBlock.data());
  kuviDeconvLRInit_32f_C1R(spec, kernel.data(), k, room, 1e-3f);
  kuviFilterBorderInit_32f(kernel.data(), {k, k}, kuvDataType32f, 1, kuvRoundNearestEven, filter);
  const float* const inner = src.pixels + k / 2 * (side + 2 * k + 1);
  compare(state, [&] {
    kuviDeconvLR_32f_C1R(src.pixels, src.step, dst.pixels, dst.step, {side, side}, iterations, spec);
  }, [&] {
    for (int n = 0; n < 2 * iterations; ++n)
      kuviFilterBorder_32f_C1R(inner, src.step, dst.pixels, dst.step, room, kuvBorderInMem, nullptr, filter,
                               buffer.data());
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
  benchmark::RegisterBenchmark("Spectrum/DeconvFFT", byDivision)
      ->ArgNames({"order", "kernel"})
      ->ArgsProduct({{6, 7, 9}, {3, 31}});
  benchmark::RegisterBenchmark("Spectrum/DeconvLR", byIteration)->ArgName("side")->Arg(128)->Arg(1024);
  return true;
}();

}  // namespace
