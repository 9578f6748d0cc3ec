// Deconvolutions beside the calls that they can't do without.
#include "yardstick.h"

namespace {

// Beside its two transforms.
void byDivision(benchmark::State& state) {
  // The transforms have a side that is a power of two: order 9 gives 1 << 9 = 512.
  const int order = static_cast<int>(state.range(0)), k = static_cast<int>(state.range(1)), side = 1 << order;
  // The two channels of plane hold the real and imaginary parts, which lets it be read as kuv32fc
  // below.
  const Buffer<float> src(side, side), dst(side, side), kernel(k, k), plane(side, side, 2);
  int32_t bytes, specBytes, initBytes, bufferBytes;
  kuviDeconvFFTGetSize_32f(1, k, order, &bytes);
  kuviFFTGetSize_C_32fc(order, order, kuvFFTScaleInverse, kuvHintNone, &specBytes, &initBytes, &bufferBytes);
  // One buffer serves first the initialisation and then the transforms, so its size is the sum of
  // both needs.
  std::vector<uint8_t> block(bytes), fftBlock(specBytes), buffer(initBytes + bufferBytes);
  auto* const spec = reinterpret_cast<DeconvFFTSpec*>(block.data());
  auto* const fft = reinterpret_cast<FFT2DSpec*>(fftBlock.data());
  auto* const values = reinterpret_cast<kuv32fc*>(plane.pixels);
  kuviDeconvFFTInit_32f_C1R(spec, kernel.pixels, k, order, 1e-3f);
  kuviFFTInit_C_32fc(order, order, kuvFFTScaleInverse, kuvHintNone, fft, buffer.data());
  // The largest image whose full convolution with the kernel still fits the transform: for side 64
  // and k 31 it is 34, and 34 + 31 - 1 = 64.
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
  // An image of side pixels blurred by k taps depends on side + k - 1 pixels: 128 + 6 = 134. The
  // filter calls cover this larger area.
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
  // Skips k / 2 rows and as many columns, so that the filter finds its neighbours in memory. With
  // side 128 a row has 142 floats, and 3 * 143 is three rows and three pixels. This counts on rows
  // without padding.
  const float* const inner = src.pixels + k / 2 * (side + 2 * k + 1);
  compare(state, [&] {
    kuviDeconvLR_32f_C1R(src.pixels, src.step, dst.pixels, dst.step, {side, side}, iterations, spec);
  }, [&] {
    // The passes read the same source and overwrite the same result, so they do equal work.
    for (int n = 0; n < 2 * iterations; ++n)
      kuviFilterBorder_32f_C1R(inner, src.step, dst.pixels, dst.step, room, kuvBorderInMem, nullptr, filter,
                               buffer.data());
  });
}

// ArgsProduct pairs three orders with two kernels, six runs in all. A kernel of 31 fits even the
// smallest side, 64.
const bool table = [] {
  benchmark::RegisterBenchmark("DeconvFFT", byDivision)
      ->ArgNames({"order", "kernel"})
      ->ArgsProduct({{6, 7, 9}, {3, 31}});
  benchmark::RegisterBenchmark("DeconvLR", byIteration)->ArgName("side")->Arg(128)->Arg(1024);
  return true;
}();

}  // namespace
