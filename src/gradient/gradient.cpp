// Gradients: both derivatives of a piece of a row, then its magnitudes and angles while it is in the cache.
#include "kuvi/gradient.h"

#include "fixed_filters/separable.h"
#include "frame/block.h"
#include "gradient/polar.h"

namespace kuvi {
namespace {

// --- The operators.

template <class Smooth, class AcrossForGx, class DownForGy>
struct Operator {
  // Large masks are quicker in two passes; but floats take their differences first, so that a flat area has none.
  static constexpr bool large = Smooth::count == 5;
  // Depends on T because of the order of passes: Sobel5 takes the columns first for integers, but
  // not for floats. Gy has its differences down the columns, so taking columns first suits both
  // and it needs no type.
  template <class T>
  using Gx = std::conditional_t<large && std::is_integral_v<T>, ColumnsFirst<AcrossForGx, Smooth>,
                                Separable<AcrossForGx, Smooth>>;
  using Gy = std::conditional_t<large, ColumnsFirst<Smooth, DownForGy>, Separable<Smooth, DownForGy>>;
};
using Prewitt3 = Operator<FixedTaps<1, 1, 1>, FixedTaps<1, 0, -1>, FixedTaps<-1, 0, 1>>;
using Scharr3 = Operator<FixedTaps<3, 10, 3>, FixedTaps<-1, 0, 1>, FixedTaps<-1, 0, 1>>;
using Sobel3 = Operator<FixedTaps<1, 2, 1>, FixedTaps<1, 0, -1>, FixedTaps<-1, 0, 1>>;
using Sobel5 = Operator<FixedTaps<1, 4, 6, 4, 1>, FixedTaps<1, 2, 0, -2, -1>, FixedTaps<-1, -2, 0, 2, 1>>;

// The type of the derivatives and magnitudes of a source. Those of integers are exact in it.
template <class T>
using DerivativeOf = std::conditional_t<std::is_same_v<T, uint8_t>, int16_t, float>;

// An operator for one kind of source. Each kernel gives one derivative of every channel of `count` pixels.
struct Kernels {
  // How far the mask reaches from its centre: 1 for 3x3, 2 for 5x5. The border around the source
  // is set up from it.
  ptrdiff_t radius;
  // Plain function pointers keep the operator out of computeGradients, which is then instantiated
  // by derivative type and channel count alone.
  void (*gx)(const WindowRows& rows, ptrdiff_t count, uint8_t* dst);
  void (*gy)(const WindowRows& rows, ptrdiff_t count, uint8_t* dst);
};
// One constant table for each operator, source type and layout. It has static storage, so the
// selectors below can return its address.
template <class Op, class T, class L>
constexpr Kernels kernels = {Op::Gy::side / 2, applyToRow<typename Op::template Gx<T>, T, DerivativeOf<T>, L>,
                             applyToRow<typename Op::Gy, T, DerivativeOf<T>, L>};

// The kernels for a mask size; null if the operator has no such mask.
template <class T, class L>
const Kernels* prewitt(kuviMaskSize mask) {
  // A null result isn't an error yet: gradients turns it into kuvStatusBadMaskSize after its other
  // checks.
  return mask == kuvMaskSize3x3 ? &kernels<Prewitt3, T, L> : nullptr;
}
template <class T, class L>
const Kernels* scharr(kuviMaskSize mask) {
  return mask == kuvMaskSize3x3 ? &kernels<Scharr3, T, L> : nullptr;
}
template <class T, class L>
const Kernels* sobel(kuviMaskSize mask) {
  return mask == kuvMaskSize3x3 ? &kernels<Sobel3, T, L> : mask == kuvMaskSize5x5 ? &kernels<Sobel5, T, L> : nullptr;
}

// --- The walk.

// An image that the caller may not want.
template <class E>
struct Output : Target<E> {
  using Target<E>::Target;
  // A null pointer means that the caller doesn't want this output.
  explicit operator bool() const { return this->data != nullptr; }
  // Counts one element per pixel, also for three-channel sources, because only the strongest
  // channel is kept.
  uint8_t* at(ptrdiff_t x, ptrdiff_t y) const { return this->row(y) + x * sizeof(E); }
  // The step of an unwanted output is ignored and may have any value.
  kuvStatus check() const { return *this ? firstError(steps(this->step), stepsAligned<E>(this->step)) : kuvStatusOk; }
};

template <class D>
struct Outputs {
  Output<D> gx, gy, magnitude;
  Output<float> angle;
  kuviNormKind norm;
};

template <class D, int C>
void computeGradients(const BorderedSource& source, const Kernels& op, const Outputs<D>& out, uint8_t* buffer) {
  // For int16_t this is 4096 pixels of one channel, or 170 * 8 = 1360 of three, which take 8160
  // bytes. A whole number of registers matters: keepStrongestChannel reads and writes full
  // registers, and the scratch arrays must have room for the last one.
  constexpr ptrdiff_t longest = 8192 / (C * 16) * (16 / sizeof(D));  // whole registers of pixels in 8 KB
  alignas(64) uint8_t gxScratch[longest * C * sizeof(D)] = {}, gyScratch[sizeof gxScratch] = {};

  const auto piece = [&](const WindowRows& rows, ptrdiff_t x, ptrdiff_t y, ptrdiff_t count) {
    // From here on gx and gy are where the final derivatives will be, in the caller's image or in
    // scratch. Magnitudes and angles need them even if the caller doesn't.
    uint8_t* const gx = out.gx ? out.gx.at(x, y) : gxScratch;
    uint8_t* const gy = out.gy ? out.gy.at(x, y) : gyScratch;
    // Three channels give three derivatives per pixel, too many for a row of the output, so they
    // go to scratch first.
    op.gx(rows, count, C == 1 ? gx : gxScratch);
    op.gy(rows, count, C == 1 ? gy : gyScratch);
    if constexpr (C == 3) {
      keepStrongestChannel<D>(count, gxScratch, gyScratch);
      // Copies exactly count derivatives, so that the full registers written to scratch don't
      // spill past the piece in the caller's image. If the output is unwanted, gx is the scratch
      // array itself and already holds them.
      if (out.gx) std::memcpy(gx, gxScratch, count * sizeof(D));
      if (out.gy) std::memcpy(gy, gyScratch, count * sizeof(D));
    }
    // Has to follow the choice of the channel, since it reads one derivative per pixel.
    if (out.magnitude) magnitudes<D>(count, out.norm, gx, gy, out.magnitude.at(x, y));
    if (out.angle) angles<D>(count, gx, gy, out.angle.at(x, y));
  };
  eachWindowRow(source, buffer, InPlace::no, [&](const WindowRows& rows, ptrdiff_t x, ptrdiff_t y, ptrdiff_t count) {
    eachPiece(count, longest, [&](ptrdiff_t first, ptrdiff_t length) {
      // The source advances by bytes and the outputs by pixels; both must move by the same
      // `first`, or results would land beside their pixels.
      piece(rows.from(first * source.pixelBytes), x + first, y, length);
    });
  });
}

// --- The calls.

kuvStatus normKind(kuviNormKind norm) { return require(norm == kuvNormL1 || norm == kuvNormL2, kuvStatusBadArgument); }

template <class T, class L>
kuvStatus gradients(const Kernels* op, Source<T, L> src, const Outputs<DerivativeOf<T>>& out, Size roiSize,
                    kuviBorderType borderType, const T* pBorderValue, uint8_t* pBuffer) {
  // The order of the checks decides which status a call with several mistakes gets. The norm
  // matters only if magnitudes are wanted, while pBorderValue must be given for every border type.
  if (kuvStatus error = firstError(borderWithMirror(borderType), pointers(src.data), steps(src.step),
                                   stepsAligned<T>(src.step), pointers(pBuffer), out.gx.check(), out.gy.check(),
                                   out.magnitude.check(), out.magnitude ? normKind(out.norm) : kuvStatusOk,
                                   out.angle.check(), size(roiSize), pointers(pBorderValue),
                                   require(op, kuvStatusBadMaskSize)))
    return error;
  // The first use of op, after the check for null.
  const BorderedSource source(src, roiSize, Reach::around(op->radius), borderType, pBorderValue);
  computeGradients<DerivativeOf<T>, L::channels>(source, *op, out, pBuffer);
  return kuvStatusOk;
}

// The magnitude alone, by way of gradients. Unlike there, the destination is required, and the set
// of border types is the one without mirroring.
template <class T, class D>
kuvStatus sobelMagnitude(const T* pSrc, ptrdiff_t srcStep, D* pDst, ptrdiff_t dstStep, Size roiSize, kuviMaskSize mask,
                         kuviNormKind norm, kuviBorderType borderType, T borderValue, uint8_t* pBuffer) {
  // Comes before the checks in gradients, so these statuses take precedence; gradients then tests
  // the source's and destination's steps further.
  if (kuvStatus error = firstError(pointers(pSrc, pDst, pBuffer), size(roiSize), stepsAligned<T>(srcStep),
                                   stepsAligned<D>(dstStep), maskSize3or5(mask), normKind(norm),
                                   borderWithoutMirror(borderType)))
    return error;
  // Null outputs send both derivatives to scratch and skip the angles.
  const Outputs<D> out = {{nullptr, 0}, {nullptr, 0}, {pDst, dstStep}, {nullptr, 0}, norm};
  return gradients(sobel<T, C1>(mask), Source<T>(pSrc, srcStep), out, roiSize, borderType, &borderValue, pBuffer);
}

// The first term holds as many bordered rows as the mask has; callers count on the sum.
ByteCount bufferBytes(Size size, ptrdiff_t radius, kuviDataType type, int32_t channels) {
  const auto [shorter, longer] = std::minmax(size.width, size.height);
  // A side shorter than 4 * radius counts in full with its border: 3 pixels at radius 1 give 5
  // rows, where longer sides give 3.
  const ptrdiff_t rows = shorter < 4 * radius ? shorter + 2 * radius : 3 * radius;
  const ptrdiff_t derivativeBytes = type == kuvDataType8u ? sizeof(int16_t) : sizeof(float);
  // For 640x480 pixels of one 8u channel and radius 1: 642 * 3 * 1 + 2 * 640 * 2 = 4486 bytes. The
  // first term is the same for 480x640, but the second follows the width.
  return channels * (longer + 2 * radius) * rows * elementBytes(type) + 2 * size.width * derivativeBytes;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// The operator isn't an argument, so 5x5 gets a size although prewitt and scharr have no such
// mask.
kuvStatus kuviGradientVectorGetBufferSize(kuviSize roiSize, kuviMaskSize maskSize, kuviDataType dataType,
                                          int32_t numChannels, int32_t* pBufferSize) {
  if (kuvStatus error = firstError(pointers(pBufferSize), size(roiSize), maskSize3or5(maskSize),
                                   dataTypeAmong<uint8_t, uint16_t, int16_t, float>(dataType),
                                   oneOrThreeChannels(numChannels)))
    return error;
  return report(bufferBytes(roiSize, sideOf(maskSize) / 2, dataType, numChannels), pBufferSize);
}

kuvStatus kuviFilterSobelGetBufferSize(kuviSize roiSize, kuviMaskSize maskSize, kuviNormKind normType,
                                       kuviDataType srcDataType, kuviDataType dstDataType, int32_t numChannels,
                                       int32_t* pBufferSize) {
  // Allows the same pairs as DerivativeOf: 8u with 16s, the other sources with 32f.
  const kuvStatus types = srcDataType == kuvDataType8u
                              ? dataTypeAmong<int16_t>(dstDataType)
                              : firstError(dataTypeAmong<uint16_t, int16_t, float>(srcDataType),
                                           dataTypeAmong<float>(dstDataType));
  // The norm is checked but doesn't change the size. The pointer and the size of the region are
  // left to the call below.
  if (kuvStatus error = firstError(maskSize3or5(maskSize), normKind(normType), types, oneChannel(numChannels)))
    return error;
  return kuviGradientVectorGetBufferSize(roiSize, maskSize, srcDataType, 1, pBufferSize);
}

// D must be the DerivativeOf type of T, in which gradients takes its outputs. VALUE declares the
// border parameter and POINTER passes it on.
#define KUVI_GRADIENT(NAME, OPERATOR, T, D, LAYOUT, VALUE, POINTER)                                                   \
  kuvStatus kuviGradientVector##NAME(const px_##T* pSrc, int32_t srcStep, px_##D* pGx, int32_t gxStep, px_##D* pGy,   \
      int32_t gyStep, px_##D* pMag, int32_t magStep, float* pAngle, int32_t angleStep, kuviSize roiSize,              \
      kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType, VALUE, uint8_t* pBuffer) {             \
    return gradients(OPERATOR<px_##T, LAYOUT>(maskSize), Source<px_##T, LAYOUT>(pSrc, srcStep),                       \
        {{pGx, gxStep}, {pGy, gyStep}, {pMag, magStep}, {pAngle, angleStep}, normType}, roiSize, borderType, POINTER, \
        pBuffer);                                                                                                     \
  }
// One channel takes the border value itself and passes its address; three channels take an array,
// which is already a pointer.
#define KUVI_LAYOUTS(NAME, OPERATOR, T, D)                                        \
  KUVI_GRADIENT(NAME##_C1R, OPERATOR, T, D, C1, px_##T borderValue, &borderValue) \
  KUVI_GRADIENT(NAME##_C3C1R, OPERATOR, T, D, C3, const px_##T pBorderValue[3], pBorderValue)
#define KUVI_GRADIENTS(TYPES, T, D)                                                                                  \
  KUVI_LAYOUTS(Prewitt_##TYPES, prewitt, T, D)                                                                       \
  KUVI_LAYOUTS(Scharr_##TYPES, scharr, T, D)                                                                         \
  KUVI_LAYOUTS(Sobel_##TYPES, sobel, T, D)                                                                           \
  kuvStatus kuviFilterSobel_##TYPES##_C1R(const px_##T* pSrc, int32_t srcStep, px_##D* pDst, int32_t dstStep,        \
      kuviSize roiSize, kuviMaskSize maskSize, kuviNormKind normType, kuviBorderType borderType, px_##T borderValue, \
      uint8_t* pBuffer) {                                                                                            \
    return sobelMagnitude(pSrc, srcStep, pDst, dstStep, roiSize, maskSize, normType, borderType, borderValue,        \
                          pBuffer);                                                                                  \
  }
// Each of these lines defines seven functions: three operators in two layouts, and the Sobel
// filter that gives magnitudes only.
KUVI_GRADIENTS(8u16s, 8u, 16s)
KUVI_GRADIENTS(16u32f, 16u, 32f)
KUVI_GRADIENTS(16s32f, 16s, 32f)
KUVI_GRADIENTS(32f, 32f, 32f)
#undef KUVI_GRADIENTS
#undef KUVI_LAYOUTS
#undef KUVI_GRADIENT
