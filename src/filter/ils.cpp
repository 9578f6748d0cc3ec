// The ILS filter (iterative least squares). Each step measures the differences between neighbours of the estimate,
// keeps of them what the penalty lets through, and solves for the next estimate in the Fourier domain, where that
// is one multiplication for each frequency.
#include <cmath>
#include <numbers>

#include "frame/block.h"
#include "frame/to_integer.h"
#include "kuvi/convert.h"
#include "kuvi/core.h"
#include "kuvi/filter.h"
#include "kuvi/fourier.h"
#include "vecmath/vecmath.h"

namespace kuvi::ils {
namespace {

// --- The specification: this header, that of the transforms, and the multipliers, laid out like a packed spectrum.

struct Header {
  kuviILSType type;
  kuviSize size;
  int32_t multipliersAt;
  float halfLambda;
  float curvature;             // of the penalty at 0
  float epsilon, p, exponent;  // kuvILSPower; the exponent is p / 2 - 1
  float decay;                 // kuvILSExponential: -1 / (2 sigma^2)
};

constexpr int transformsAt = 128;
static_assert(sizeof(Header) <= transformsAt);

ptrdiff_t planeStep(ptrdiff_t width) { return roundedUp(width * sizeof(float), cacheLine); }

struct Sizes {
  ByteCount multipliersAt, spec, init, work;
};

// These numbers are part of the interface; the buffers have more planes than are used.
kuvStatus measure(kuviSize size, Sizes& sizes) {
  int32_t spec, init, work;
  if (kuviDFTGetSize_R_32f(size, kuvFFTScaleInverse, kuvHintNone, &spec, &init, &work)) return kuvStatusSizeTooLarge;
  const ByteCount plane = ByteCount(size.height) * planeStep(size.width);
  sizes.multipliersAt = transformsAt + roundedUp(spec, cacheLine);
  sizes.spec = sizes.multipliersAt + ByteCount(size.width) * planeStep(size.height);
  sizes.init = 6 * plane + std::max(init, work);
  sizes.work = ByteCount(size.height) * roundedUp(size.width, cacheLine) + 5 * plane + 512 + work;
  return require(sizes.spec.fits() && sizes.init.fits() && sizes.work.fits(), kuvStatusSizeTooLarge);
}

kuvStatus description(kuviILSType type, kuviSize roiSize, kuviDataType dataType, int channels) {
  if (type != kuvILSPower && type != kuvILSExponential) return kuvStatusBadArgument;
  return firstError(size(roiSize), dataTypeAmong<uint8_t>(dataType), oneOrThreeChannels(channels));
}

// The squared gain of the difference of neighbours, for each frequency along a side: 2 - 2 cos(2 pi k / n).
const double* differenceGains(ptrdiff_t n, Carver& memory) {
  double* const gains = memory.array<double>(n);
  for (ptrdiff_t k = 0; k < n; ++k) gains[k] = 2 * std::numbers::pi * static_cast<double>(k) / static_cast<double>(n);
  vecMath::cos64.accurate(gains, gains, n);
  for (ptrdiff_t k = 0; k < n; ++k) gains[k] = 2 - 2 * gains[k];
  return gains;
}

void writeMultipliers(Size size, float weight, uint8_t* table, Carver memory) {
  const double *const across = differenceGains(size.width, memory), *const down = differenceGains(size.height, memory);
  for (ptrdiff_t y = 0; y < size.height; ++y)
    for (ptrdiff_t x = 0; x < size.width; ++x, table += sizeof(float)) {
      // The columns of the frequencies 0 and width / 2 are real, and packed in their turn.
      const bool real = x == 0 || (x == size.width - 1 && size.width % 2 == 0);
      const double gain = across[(x + 1) / 2] + down[real ? (y + 1) / 2 : y];
      store(table, static_cast<float>(1 / (1 + weight * gain)));
    }
}

// --- What the penalty lets through of n differences d: curvature * d, less the penalty's derivative at d.

// In place. vecMath gives the same bits in every build, as the standard library would not.
void raiseToPower(float* t, ptrdiff_t n, float exponent) {
  if (exponent == 0) return void(std::fill_n(t, n, 1.0f));
  vecMath::ln.plain(t, t, n);
  for (ptrdiff_t i = 0; i < n; ++i) t[i] *= exponent;
  vecMath::exp.plain(t, t, n);
}

void passPower(const Header header, const float* __restrict d, float* __restrict passed, ptrdiff_t n) {
  for (ptrdiff_t i = 0; i < n; ++i) passed[i] = d[i] * d[i] + header.epsilon;
  if (header.epsilon >= 0) raiseToPower(passed, n, header.exponent);
  else  // negative numbers have whole powers, but no logarithm
    for (ptrdiff_t i = 0; i < n; ++i) passed[i] = std::pow(passed[i], header.exponent);
  for (ptrdiff_t i = 0; i < n; ++i) passed[i] = (header.curvature - header.p * passed[i]) * d[i];
}

void passExponential(const Header header, const float* __restrict d, float* __restrict passed, ptrdiff_t n) {
  constexpr float lowest = -87;  // below it, e^x is no normal float
  for (ptrdiff_t i = 0; i < n; ++i) {
    const float x = header.decay * d[i] * d[i];
    passed[i] = x > lowest ? x : lowest;
  }
  vecMath::exp.plain(passed, passed, n);
  for (ptrdiff_t i = 0; i < n; ++i) passed[i] = (header.curvature - 2 * passed[i]) * d[i];
}

// --- A run.

class Smoother {
 public:
  Smoother(const uint8_t* spec, Carver memory)
      : header(load<Header>(spec)),
        size(header.size),
        step(static_cast<int32_t>(planeStep(size.width))),
        transforms(reinterpret_cast<const DFT2DSpec*>(spec + transformsAt)),
        multipliers(spec + header.multipliersAt, size.width * sizeof(float)) {
    const ptrdiff_t rowFloats = step / sizeof(float);
    for (float** plane : {&estimate, &spectrum, &residual})
      *plane = memory.array<float>(size.height * rowFloats, cacheLine);
    for (float** line : {&differences, &passed}) *line = memory.array<float>(rowFloats);
    transformWork = memory.bytes(0);
  }

  void smooth(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep, int iterations) const {
    kuviScaleC_8u32f_C1R(pSrc, srcStep, 1.0 / 255, 0, estimate, step, size, kuvHintAccurate);
    kuviDFTFwd_RToPack_32f_C1R(estimate, step, spectrum, step, transforms, transformWork);
    for (int i = 0; i < iterations; ++i) {
      findResidual();
      kuviDFTFwd_RToPack_32f_C1IR(residual, step, transforms, transformWork);
      // What leaves one pixel enters another, so the residual adds up to 0. No multiplier damps the rounding errors of
      // that sum: with a steep penalty they would make the whole image brighter or darker.
      residual[0] = 0;
      // Each step goes on from the spectrum of the step before, not from the source's.
      mapImage(size, [weight = header.halfLambda](f32x4 r, f32x4 u, f32x4 m) {
        return (r * weight + u) * m;
      }, Target<float>(spectrum, step), Source<float>(residual, step), Source<float>(spectrum, step), multipliers);
      kuviDFTInv_PackToR_32f_C1R(spectrum, step, estimate, step, transforms, transformWork);
    }

    mapImage(size, [](const auto& u) { return roundedTo<uint8_t, Rounding::nearestEven>(u * 255.0f); },
             Target<uint8_t>(pDst, dstStep), Source<float>(estimate, step));
  }

 private:
  float* row(float* plane, ptrdiff_t y) const { return plane + y * (step / ptrdiff_t{sizeof(float)}); }

  void pass() const {
    (header.type == kuvILSPower ? passPower : passExponential)(header, differences, passed, size.width);
  }
  // These two fill `passed` from the differences of row y's pixels to their neighbours. The image wraps around.
  void passDownward(ptrdiff_t y) const {
    const float *const u = row(estimate, y), *const below = row(estimate, (y + 1) % size.height);
    for (ptrdiff_t x = 0; x < size.width; ++x) differences[x] = below[x] - u[x];
    pass();
  }
  void passRightward(ptrdiff_t y) const {
    const float* const u = row(estimate, y);
    for (ptrdiff_t x = 0; x < size.width - 1; ++x) differences[x] = u[x + 1] - u[x];
    differences[size.width - 1] = u[0] - u[size.width - 1];
    pass();
  }

  // For each pixel, what passes to it from above and from the left, less what passes on from it.
  void findResidual() const {
    const ptrdiff_t width = size.width;
    passDownward(size.height - 1);
    std::copy_n(passed, width, residual);
    for (ptrdiff_t y = 0; y < size.height; ++y) {
      float* const r = row(residual, y);
      passDownward(y);
      if (y + 1 < size.height) std::copy_n(passed, width, row(residual, y + 1));
      for (ptrdiff_t x = 0; x < width; ++x) r[x] -= passed[x];
      passRightward(y);
      r[0] += passed[width - 1] - passed[0];
      for (ptrdiff_t x = 1; x < width; ++x) r[x] += passed[x - 1] - passed[x];
    }
  }

  const Header header;
  const kuviSize size;
  const int32_t step;  // of the planes
  const DFT2DSpec* const transforms;
  const Source<float> multipliers;
  float *estimate, *spectrum, *residual;  // planes
  float *differences, *passed;            // rows
  uint8_t* transformWork;
};

kuvStatus run(int channels, const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep, kuviSize roiSize,
              int32_t iterations, const FilterILSSpec* pSpec, uint8_t* pBuffer) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst, pSpec, pBuffer), steps(srcStep, dstStep), size(roiSize)))
    return error;
  if (iterations < 0) return kuvStatusBadArgument;
  const kuviSize expected = load<Header>(specAtPointer(pSpec)).size;
  if (roiSize.width != expected.width || roiSize.height != expected.height) return kuvStatusBadSize;

  Carver memory(pBuffer);
  uint8_t* const channel = memory.bytes(ptrdiff_t{roiSize.width} * roiSize.height);
  const Smoother smoother(specAtPointer(pSpec), memory);
  if (channels == 1) {
    smoother.smooth(pSrc, srcStep, pDst, dstStep, iterations);
    return kuvStatusOk;
  }
  for (int c = 0; c < channels; ++c) {
    kuviCopy_8u_C3C1R(pSrc + c, srcStep, channel, roiSize.width, roiSize);
    smoother.smooth(channel, roiSize.width, channel, roiSize.width, iterations);
    kuviCopy_8u_C1C3R(channel, roiSize.width, pDst + c, dstStep, roiSize);
  }
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::ils

using namespace kuvi;
using namespace kuvi::ils;

kuvStatus kuviFilterILSGetBufferSize(kuviILSType type, kuviSize roiSize, kuviDataType dataType, int32_t nChannels,
                                     int32_t* pSpecSize, int32_t* pInitBufferSize, int32_t* pBufferSize) {
  if (kuvStatus error = firstError(description(type, roiSize, dataType, nChannels),
                                   pointers(pSpecSize, pInitBufferSize, pBufferSize)))
    return error;
  Sizes sizes;
  if (kuvStatus error = measure(roiSize, sizes)) return error;
  return firstError(report(sizes.spec, pSpecSize), report(sizes.init, pInitBufferSize),
                    report(sizes.work, pBufferSize));
}

kuvStatus kuviFilterILSInit(kuviILSType type, kuviSize roiSize, kuviDataType dataType, int32_t nChannels, double lambda,
                            double epsilon, double p, double sigma, FilterILSSpec* pSpec, uint8_t* pInitBuffer) {
  if (kuvStatus error = firstError(description(type, roiSize, dataType, nChannels), pointers(pSpec, pInitBuffer)))
    return error;
  if (type == kuvILSExponential && sigma == 0) return kuvStatusZeroScale;
  Sizes sizes;
  if (kuvStatus error = measure(roiSize, sizes)) return error;

  // The smaller epsilon, the larger the curvature. One beyond all floats would turn the picture black.
  if (p < 2 && std::abs(epsilon) < 1e-30) epsilon = 1e-30;
  const double curvature = type == kuvILSPower ? p * std::pow(epsilon, p / 2 - 1) : 2;
  Header header{};
  header.type = type;
  header.size = roiSize;
  header.multipliersAt = static_cast<int32_t>(sizes.multipliersAt.value());
  header.halfLambda = static_cast<float>(lambda) / 2;
  header.curvature = static_cast<float>(curvature);
  if (type == kuvILSPower) {
    header.epsilon = static_cast<float>(epsilon);
    header.p = static_cast<float>(p);
    header.exponent = static_cast<float>(p / 2 - 1);
  } else {
    header.decay = static_cast<float>(1 / (-2 * sigma * sigma));
  }

  uint8_t* const spec = specAtPointer(pSpec);
  store(spec, header);
  kuviDFTInit_R_32f(roiSize, kuvFFTScaleInverse, kuvHintNone, reinterpret_cast<DFT2DSpec*>(spec + transformsAt),
                    pInitBuffer);
  writeMultipliers(roiSize, static_cast<float>(lambda * curvature / 2), spec + header.multipliersAt,
                   Carver(pInitBuffer));
  return kuvStatusOk;
}

kuvStatus kuviFilterILS_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep, kuviSize roiSize,
                               int32_t iterations, const FilterILSSpec* pSpec, uint8_t* pBuffer) {
  return run(1, pSrc, srcStep, pDst, dstStep, roiSize, iterations, pSpec, pBuffer);
}

kuvStatus kuviFilterILS_8u_C3R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep, kuviSize roiSize,
                               int32_t iterations, const FilterILSSpec* pSpec, uint8_t* pBuffer) {
  return run(3, pSrc, srcStep, pDst, dstStep, roiSize, iterations, pSpec, pBuffer);
}
