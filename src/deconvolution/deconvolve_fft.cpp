// Deconvolution by division: the spectrum of the extended image times the inverse of the kernel's, which Init prepares.
#include "deconvolution/deconvolve.h"
#include "kuvi/deconvolution.h"
#include "kuvi/fourier.h"
#include "vecmath/array.h"

namespace kuvi::deconvolution {
namespace {

// Completes a header that has its channels and kernel size, and gives the size of the block. Callers may have built
// that number into their programs, so it counts three planes a channel, which is more than the zone takes.
kuvStatus measure(int order, DeconvHeader& header, int32_t* pSize) {
  const int k = header.kernelSize;
  if (order < 0 || (order < 31 && k > 1 << order)) return kuvStatusBadSize;
  int32_t initBytes, workBytes;
  if (kuvStatus error = kuviFFTGetSize_C_32fc(order, order, kuvFFTScaleInverse, kuvHintAccurate, &header.specBytes,
                                              &initBytes, &workBytes))
    return error;
  const int side = 1 << order;
  header.room = {side, side};
  header.bufferBytes = std::max(initBytes, workBytes);
  const ByteCount kernel = (ByteCount(k) * k * header.channels * 4).roundedUp(16);
  const ByteCount plane = (ByteCount(side) * side * 8).roundedUp(16);
  return report(128 + kernel + 3 * header.channels * plane + header.specBytes + header.bufferBytes, pSize,
                kuvStatusBadOrder);
}

// The parts of the zone, and the work on its plane of side x side complex numbers.
struct FftZone {
  ptrdiff_t side, points, bytes;
  FFT2DSpec* fft;
  uint8_t* buffer;
  kuv32fc* plane;
  struct {
    kuv32fc* inverse;  // of the kernel's spectrum
    Kernel kernel;
  } channel[3];

  FftZone(uint8_t* memory, const DeconvHeader& header) : side(header.room.width), points(side * side) {
    const ptrdiff_t k = header.kernelSize;
    Carver zone(memory);
    fft = reinterpret_cast<FFT2DSpec*>(zone.bytes(header.specBytes));
    // The transforms and the margins take turns with this memory.
    double* const scratch = zone.array<double>(std::max<ptrdiff_t>(header.bufferBytes / 8, Kernel::scratchCount(k)));
    buffer = reinterpret_cast<uint8_t*>(scratch);
    plane = zone.array<kuv32fc>(points);
    for (int c = 0; c < header.channels; ++c) channel[c].inverse = zone.array<kuv32fc>(points);
    for (int c = 0; c < header.channels; ++c) channel[c].kernel = {k, zone.array<float>(k * k), scratch};
    bytes = zone.used();
  }

  Plane<2> realParts() const { return {reinterpret_cast<float*>(plane), 2 * side}; }
  void clear() const { std::memset(plane, 0, points * sizeof *plane); }
  void forward() const { kuviFFTFwd_CToC_32fc_C1IR(plane, realParts().step(), fft, buffer); }
  void backward() const { kuviFFTInv_CToC_32fc_C1IR(plane, realParts().step(), fft, buffer); }
};

// 1 / z. A frequency that the kernel has wiped out can't be restored, and is left as it is.
kuv32fc guardedInverse(kuv32fc z, float threshold) {
  const float re = std::abs(z.re) < threshold ? 0 : z.re, im = std::abs(z.im) < threshold ? 0 : z.im;
  if (!(std::abs(re) > threshold || std::abs(im) > threshold)) return {1, 0};
  const float norm = re * re + im * im;
  return {re / norm, -im / norm};
}

kuvStatus getSize(int channels, int k, int order, int32_t* pSize) {
  if (kuvStatus error = firstError(pointers(pSize), size({k, k}), oneOrThreeChannels(channels))) return error;
  DeconvHeader header{.channels = channels, .kernelSize = k};
  return measure(order, header, pSize);
}

template <class L>
kuvStatus init(DeconvFFTSpec* pSpec, const float* pKernel, int k, int order, float threshold) {
  if (kuvStatus error = firstError(pointers(pSpec, pKernel), size({k, k}), usableThreshold(threshold))) return error;
  DeconvHeader header{.channels = L::channels, .kernelSize = k, .threshold = threshold};
  if (int32_t bytes; kuvStatus error = measure(order, header, &bytes)) return error;

  const FftZone zone(zoneOf(pSpec), header);
  kuviFFTInit_C_32fc(order, order, kuvFFTScaleInverse, kuvHintAccurate, zone.fft, zone.buffer);
  for (int c = 0; c < L::channels; ++c) {
    const auto [inverse, kernel] = zone.channel[c];
    readKernel<L>(pKernel, c, kernel);
    zone.clear();
    for (int y = 0; y < k; ++y)
      for (int x = 0; x < k; ++x) zone.realParts().at(x, y) = aboveOrZero(kernel.plane().at(x, y), threshold);
    zone.forward();
    for (ptrdiff_t n = 0; n < zone.points; ++n) inverse[n] = guardedInverse(zone.plane[n], threshold);
  }
  writeHeader(pSpec, Method::fft, header, zone.bytes);
  return kuvStatusOk;
}

template <class L>
kuvStatus deconvolve(Source<float, L> src, Target<float, L> dst, Size roi, DeconvFFTSpec* pSpec) {
  if (kuvStatus error = checkRun(Method::fft, src, dst, roi, pSpec)) return error;
  const DeconvHeader header = headerOf(pSpec);
  const FftZone zone(alignZone(pSpec), header);
  for (int c = 0; c < L::channels; ++c) {
    zone.clear();
    readWithMargins(src, c, roi, zone.realParts(), zone.channel[c].kernel, header.threshold);
    zone.forward();
    multiplyArrays(zone.channel[c].inverse, zone.plane, zone.plane, zone.points);
    zone.backward();
    // The kernel lay at the origin and not around it, so the division has also moved the image there.
    writeChannel(zone.realParts(), roi, header.threshold, dst, c);
  }
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::deconvolution

using namespace kuvi;
using namespace kuvi::deconvolution;

kuvStatus kuviDeconvFFTGetSize_32f(int32_t nChannels, int32_t kernelSize, int32_t order, int32_t* pSize) {
  return getSize(nChannels, kernelSize, order, pSize);
}

#define KUVI_DECONV_FFT(LAYOUT)                                                                               \
  kuvStatus kuviDeconvFFTInit_32f_##LAYOUT##R(DeconvFFTSpec* pSpec, const float* pKernel, int32_t kernelSize, \
                                              int32_t order, float threshold) {                               \
    return init<LAYOUT>(pSpec, pKernel, kernelSize, order, threshold);                                        \
  }                                                                                                           \
  kuvStatus kuviDeconvFFT_32f_##LAYOUT##R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,   \
                                          kuviSize roiSize, DeconvFFTSpec* pSpec) {                           \
    return deconvolve<LAYOUT>({pSrc, srcStep}, {pDst, dstStep}, roiSize, pSpec);                              \
  }
// clang-format off
KUVI_DECONV_FFT(C1) KUVI_DECONV_FFT(C3)
// clang-format on
#undef KUVI_DECONV_FFT
