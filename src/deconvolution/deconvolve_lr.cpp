// The Lucy-Richardson deconvolution. An estimate is blurred and compared with the observed image; their ratio, spread
// back through the kernel, corrects the estimate. Both sums over the kernel are the general filter's.
#include "deconvolution/deconvolve.h"
#include "frame/map.h"
#include "kuvi/deconvolution.h"
#include "kuvi/filter.h"

namespace kuvi::deconvolution {
namespace {

kuvStatus kernelFits(int k, kuviSize room) {
  return k < 1 || k > room.width || k > room.height ? kuvStatusBadSize : kuvStatusOk;
}

// A plane holds the extended image and the zeros that the filters read around it.
ByteCount planeBytes(const DeconvHeader& header) {
  const ByteCount k = header.kernelSize;
  return ((k + header.room.width) * (k + header.room.height) * 4).roundedUp(16);
}

// Completes a header that has its channels, kernel size and room, and gives the size of the block. Callers may have
// built that number into their programs, so it counts more than the zone takes.
kuvStatus measure(DeconvHeader& header, int32_t* pSize) {
  const int k = header.kernelSize, channels = header.channels;
  if (kuviFilterBorderGetSize({k, k}, header.room, kuvDataType32f, kuvDataType32f, 1, &header.specBytes,
                              &header.bufferBytes))
    return kuvStatusBadSize;
  const ByteCount kernels = ByteCount(k) * k * channels * 4, filters = ByteCount(header.specBytes) * 2 * channels;
  const ByteCount planes = (3 + channels) * planeBytes(header);
  return report((channels == 1 ? 192 : 256) + 2 * (kernels.roundedUp(16) + kernels) + planes + filters +
                    header.bufferBytes,
                pSize, kuvStatusBadSize);
}

struct LrZone {
  ptrdiff_t bytes;
  float *observed, *estimate, *ratio, *correction;
  struct Channel {
    Kernel kernel;
    FilterBorderSpec *blur, *spread;
  } channel[3];
  uint8_t* buffer;

  LrZone(uint8_t* memory, const DeconvHeader& header) {
    const ptrdiff_t k = header.kernelSize;
    Carver zone(memory);
    const auto newPlane = [&] { return reinterpret_cast<float*>(zone.bytes(planeBytes(header).value())); };
    const auto newFilter = [&] { return reinterpret_cast<FilterBorderSpec*>(zone.bytes(header.specBytes)); };
    for (float** plane : {&observed, &estimate, &ratio, &correction}) *plane = newPlane();
    double* const scratch = zone.array<double>(Kernel::scratchCount(k));
    for (int c = 0; c < header.channels; ++c)
      channel[c] = {{k, zone.array<float>(k * k), scratch}, newFilter(), newFilter()};
    buffer = zone.bytes(header.bufferBytes);
    bytes = zone.used();
  }
};

// The planes of one run. They are only as large as its region needs, whatever the specification has room for.
class Iteration {
 public:
  Iteration(const LrZone& zone, const DeconvHeader& header, Size roi)
      : k(header.kernelSize),
        extended{static_cast<int32_t>(roi.width + k - 1), static_cast<int32_t>(roi.height + k - 1)},
        threshold(header.threshold),
        buffer(zone.buffer),
        observed{zone.observed, extended.width},
        correction{zone.correction, extended.width},
        estimate(amidZeros(zone.estimate)),
        ratio(amidZeros(zone.ratio)) {}

  template <class L>
  void begin(Source<float, L> src, int channel, Size roi, Kernel kernel) const {
    readWithMargins(src, channel, roi, observed, kernel, threshold);
    for (ptrdiff_t y = 0; y < extended.height; ++y) std::copy_n(&observed.at(0, y), extended.width, &estimate.at(0, y));
  }

  void improve(const LrZone::Channel& channel) const {
    // A mirrored kernel of even size has its anchor one tap further than the filter takes it.
    const ptrdiff_t shift = trailingMargin(k) - leadingMargin(k);
    filter(estimate.from(shift, shift), channel.blur, ratio);
    update(ratio, observed, [limit = threshold](f32x4 blurred, f32x4 seen) {
      return magnitude(blurred) > limit ? seen / blurred : f32x4{};
    });
    filter(ratio, channel.spread, correction);
    update(estimate, correction, [](f32x4 value, f32x4 factor) {
      constexpr float tiny = 1.17549432e-15f;  // keeps products away from the slow subnormal numbers
      return ((magnitude(value) > tiny) & (magnitude(factor) > tiny)) ? value * factor : f32x4{};
    });
  }

  Plane<1> result() const { return estimate.from(leadingMargin(k), leadingMargin(k)); }

 private:
  Plane<1> amidZeros(float* memory) const {
    const ptrdiff_t reach = leadingMargin(k), pitch = extended.width + 2 * reach;
    std::fill_n(memory, pitch * (extended.height + 2 * reach), 0.f);
    return Plane<1>{memory, pitch}.from(reach, reach);
  }

  void filter(Plane<1> from, const FilterBorderSpec* kernel, Plane<1> to) const {
    kuviFilterBorder_32f_C1R(from.origin, from.step(), to.origin, to.step(), extended, kuvBorderInMem, nullptr, kernel,
                             buffer);
  }

  // plane = op(plane, other)
  template <class Op>
  void update(Plane<1> plane, Plane<1> other, Op op) const {
    mapImage(extended, op, Target<float>(plane.origin, plane.step()), Source<float>(plane.origin, plane.step()),
             Source<float>(other.origin, other.step()));
  }

  const ptrdiff_t k;
  const kuviSize extended;
  const float threshold;
  uint8_t* const buffer;
  const Plane<1> observed, correction, estimate, ratio;
};

kuvStatus getSize(int channels, int k, kuviSize room, int32_t* pSize) {
  if (kuvStatus error = firstError(pointers(pSize), kernelFits(k, room), oneOrThreeChannels(channels))) return error;
  DeconvHeader header{.channels = channels, .kernelSize = k, .room = room};
  return measure(header, pSize);
}

template <class L>
kuvStatus init(DeconvLRSpec* pSpec, const float* pKernel, int k, kuviSize room, float threshold) {
  if (kuvStatus error = firstError(pointers(pSpec, pKernel), kernelFits(k, room), usableThreshold(threshold)))
    return error;
  DeconvHeader header{.channels = L::channels, .kernelSize = k, .threshold = threshold, .room = room};
  if (int32_t bytes; kuvStatus error = measure(header, &bytes)) return error;

  const LrZone zone(zoneOf(pSpec), header);
  float* const turned = zone.observed;  // free until a run
  for (int c = 0; c < L::channels; ++c) {
    const auto [kernel, blur, spread] = zone.channel[c];
    readKernel<L>(pKernel, c, kernel);
    // The filter correlates: that is the way back from a blur, and the blur itself needs the kernel turned around.
    kuviFilterBorderInit_32f(kernel.taps, {k, k}, kuvDataType32f, 1, kuvRoundNearestEven, spread);
    std::reverse_copy(kernel.taps, kernel.taps + k * k, turned);
    kuviFilterBorderInit_32f(turned, {k, k}, kuvDataType32f, 1, kuvRoundNearestEven, blur);
  }
  writeHeader(pSpec, Method::lucyRichardson, header, zone.bytes);
  return kuvStatusOk;
}

template <class L>
kuvStatus deconvolve(Source<float, L> src, Target<float, L> dst, Size roi, int iterations, DeconvLRSpec* pSpec) {
  if (kuvStatus error = checkRun(Method::lucyRichardson, src, dst, roi, pSpec)) return error;
  if (iterations < 1) return kuvStatusBadArgument;
  const DeconvHeader header = headerOf(pSpec);
  const LrZone zone(alignZone(pSpec), header);
  const Iteration iteration(zone, header, roi);
  for (int c = 0; c < L::channels; ++c) {
    iteration.begin(src, c, roi, zone.channel[c].kernel);
    for (int n = 0; n < iterations; ++n) iteration.improve(zone.channel[c]);
    writeChannel(iteration.result(), roi, header.threshold, dst, c);
  }
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::deconvolution

using namespace kuvi;
using namespace kuvi::deconvolution;

kuvStatus kuviDeconvLRGetSize_32f(int32_t nChannels, int32_t kernelSize, kuviSize maxRoi, int32_t* pSize) {
  return getSize(nChannels, kernelSize, maxRoi, pSize);
}

#define KUVI_DECONV_LR(LAYOUT)                                                                              \
  kuvStatus kuviDeconvLRInit_32f_##LAYOUT##R(DeconvLRSpec* pSpec, const float* pKernel, int32_t kernelSize, \
                                             kuviSize maxRoi, float threshold) {                            \
    return init<LAYOUT>(pSpec, pKernel, kernelSize, maxRoi, threshold);                                     \
  }                                                                                                         \
  kuvStatus kuviDeconvLR_32f_##LAYOUT##R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,  \
                                         kuviSize roiSize, int32_t numIter, DeconvLRSpec* pSpec) {          \
    return deconvolve<LAYOUT>({pSrc, srcStep}, {pDst, dstStep}, roiSize, numIter, pSpec);                   \
  }
// clang-format off
KUVI_DECONV_LR(C1) KUVI_DECONV_LR(C3)
// clang-format on
#undef KUVI_DECONV_LR
