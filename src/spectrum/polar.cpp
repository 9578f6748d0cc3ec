// Magnitude and phase of complex images and of packed spectra, and complex images from magnitude and phase. Channels
// are elements like any others.
#include "frame/block.h"
#include "frame/float_control.h"
#include "frame/stream.h"
#include "kuvi/spectrum.h"
#include "spectrum/pack.h"
#include "vecmath/reduced_angle.h"
#include "vecmath/vecmath.h"

namespace kuvi::spectrum {
namespace {

// A complex number as mapImage moves it, and a block of four.
using Pair = Pixel<sizeof(kuv32fc)>;
using FourPairs = Lanes<Pair, 4>;

// The two measures. Each has `row`, which makes n floats of n complex numbers, and `image`, which does so for all rows.

struct Magnitude {
  // fromPairs sorts the four numbers of two registers into one register of real and one of
  // imaginary parts. For 3 + 4i a lane gives sqrt(9 + 16) = 5. The squares are plain floats, so a
  // part above about 1.8e19 gives infinity.
  f32x4 operator()(FourPairs pairs) const {
    const Complex<f32x4> z = fromPairs(as<f32x4>(pairs[0]), as<f32x4>(pairs[1]));
    return sqrt(z.re * z.re + z.im * z.im);
  }

  // ofPacked calls this on an expanded row. n counts the numbers of all channels together, hence
  // C1 in the writer.
  static void row(ptrdiff_t n, const uint8_t* src, uint8_t* dst) {
    mapRow<4>(n, Magnitude{}, RowWriter<float, C1>{dst}, RowReader<Pair>{src});
  }
  static void image(Size elements, Source<Pair> src, Target<float> dst) {
    mapLargeImage(elements, Magnitude{}, dst, src);
  }
};

// There is no operator on registers here: the angle function takes whole arrays, so `image` goes
// through `row` as well.
struct Phase {
  static void row(ptrdiff_t n, const uint8_t* src, uint8_t* dst) {
    // The parts are split into two stack arrays of 1 KB each, whatever n is. 600 numbers go in
    // pieces of 256, 256 and 88.
    constexpr ptrdiff_t piece = 256;
    float re[piece], im[piece];
    for (ptrdiff_t first = 0; first < n; first += piece) {
      const ptrdiff_t count = std::min(piece, n - first);
      for (ptrdiff_t k = 0; k < count; ++k) {
        re[k] = load<float>(src + (first + k) * sizeof(Pair));
        im[k] = load<float>(src + (first + k) * sizeof(Pair) + sizeof(float));
      }
      // The imaginary parts come first, as in atan2(y, x).
      vecMath::angle.plain(im, re, reinterpret_cast<float*>(dst + first * sizeof(float)), count);
    }
  }
  static void image(Size elements, Source<Pair> src, Target<float> dst) { eachRow(elements, row, src, dst); }
};

// Turns a width in pixels into one in numbers: with three channels, 5 becomes 15. The code behind
// it can then ignore channels.
template <class L>
Size elementsOf(Size roi) {
  return {L::elements(roi.width), roi.height};
}

// Expects `elements` from elementsOf, so the size check sees the multiplied width. Nothing is
// written before the checks have passed.
template <class Op>
kuvStatus ofComplex(Source<Pair> src, Target<float> dst, Size elements) {
  if (kuvStatus error = firstError(pointers(src.data, dst.data), size(elements), steps(src.step, dst.step)))
    return error;
  Op::image(elements, src, dst);
  return kuvStatusOk;
}

// roi stays in pixels, since PackLayout finds the edge columns by pixel; only Op::row gets
// elements. src and dst have to be separate images: with 8 rows, row 6 is partly made from packed
// row 2, its mirror, after dst row 2 has been written.
template <class Op, class L>
kuvStatus ofPacked(Source<float, L> src, Target<float, L> dst, Size roi, uint8_t* pBuffer) {
  if (kuvStatus error = firstError(pointers(src.data, dst.data, pBuffer), size(roi), steps(src.step, dst.step)))
    return error;
  // Aligning skips less than one cache line, which packedBufferSize has added for it.
  uint8_t* const complexRow = alignedUp(pBuffer, cacheLine);
  for (ptrdiff_t u = 0; u < roi.height; ++u) {
    expandRow(src, PackLayout{roi}, u, complexRow);
    Op::row(L::elements(roi.width), complexRow, dst.row(u));
  }
  return kuvStatusOk;
}

// The buffer holds a single expanded row, so the height plays no part and the size check gets 1
// for it. 100 pixels of three channels need 100 * 3 * 8 = 2400 bytes and a cache line.
kuvStatus packedBufferSize(int channels, ptrdiff_t width, int32_t* pSize) {
  if (kuvStatus error = firstError(pointers(pSize), size({width, 1}), oneOrThreeChannels(channels))) return error;
  return report(ByteCount(width) * channels * sizeof(Pair) + cacheLine, pSize, kuvStatusBadSize);
}

// As a call of its own, the arithmetic stays between the flag changes of fromPolar.
[[gnu::noinline]] void convertPolar(Size elements, Source<float> magnitudes, Source<float> phases, Target<Pair> dst) {
  // Reduction and polynomial in one chain are too long for the processor to overlap, so each is done for a whole block.
  constexpr int registers = 8, length = 4 * registers;
  // A block is 32 floats from each source, in 8 registers, and 32 complex numbers in 16 registers,
  // two in each.
  const auto toCartesian = [](const Lanes<float, length>& m, const Lanes<float, length>& p) {
    ReducedAngle angles[registers];
    for (int k = 0; k < registers; ++k) angles[k] = ReducedAngle(p[k]);
    Lanes<Pair, length> pairs;
    for (int k = 0; k < registers; ++k) {
      // Magnitude 2 at phase pi / 2 gives about 0 + 2i. toPairs interleaves the parts, so one
      // register fills two: for k = 3, numbers 12 and 13 go to pairs[6], 14 and 15 to pairs[7].
      const Wide<f32x4, 2> four = toPairs({angles[k].cosine() * m[k], angles[k].sine() * m[k]});
      pairs[2 * k] = as<u8x16>(four[0]);
      pairs[2 * k + 1] = as<u8x16>(four[1]);
    }
    return pairs;
  };
  mapImage<length>(elements, toCartesian, dst, magnitudes, phases);
}

kuvStatus fromPolar(Source<float> magnitudes, Source<float> phases, Target<Pair> dst, Size elements) {
  // Both sources share one step, so checking that of the phases covers the magnitudes.
  if (kuvStatus error = firstError(pointers(magnitudes.data, phases.data, dst.data), size(elements),
                                   steps(phases.step, dst.step)))
    return error;
  // Two flags are cleared for good; those that the arithmetic raises are dropped.
  constexpr uint32_t denormalFlag = 0x0002;
  // Both objects live until the return and so span convertPolar; quiet ends first, being declared
  // last. They follow the checks, so a rejected call doesn't reach them.
  const FloatControl cleared(0, denormalFlag | underflowFlag, 0), quiet(0, 0, allFlags);
  convertPolar(elements, magnitudes, phases, dst);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::spectrum

using namespace kuvi;
using namespace kuvi::spectrum;

// The packed function needs a pBuffer as large as the GetBufferSize function of the same OP
// answers for this channel count and width.
#define KUVI_MEASURE_OF(OP, LAYOUT)                                                                            \
  kuvStatus kuvi##OP##_32fc32f_##LAYOUT##R(const kuv32fc* pSrc, int32_t srcStep, float* pDst, int32_t dstStep, \
                                           kuviSize roiSize) {                                                 \
    return ofComplex<OP>({pSrc, srcStep}, {pDst, dstStep}, elementsOf<LAYOUT>(roiSize));                       \
  }                                                                                                            \
  kuvStatus kuvi##OP##Pack_32f_##LAYOUT##R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep,   \
                                           kuviSize roiSize, uint8_t* pBuffer) {                               \
    return ofPacked<OP, LAYOUT>({pSrc, srcStep}, {pDst, dstStep}, roiSize, pBuffer);                           \
  }
// The size function exists once for each measure and takes the channel count at run time.
#define KUVI_MEASURE(OP)                                                                           \
  kuvStatus kuvi##OP##PackGetBufferSize_32f(int32_t nChannels, kuviSize roiSize, int32_t* pSize) { \
    return packedBufferSize(nChannels, roiSize.width, pSize);                                      \
  }                                                                                                \
  KUVI_MEASURE_OF(OP, C1)                                                                          \
  KUVI_MEASURE_OF(OP, C3)
// clang-format off
KUVI_MEASURE(Magnitude) KUVI_MEASURE(Phase)
// clang-format on
#undef KUVI_MEASURE
#undef KUVI_MEASURE_OF

#define KUVI_POLAR(LAYOUT)                                                                                     \
  kuvStatus kuviPolarToCart_32fc_##LAYOUT##R(const float* pSrcMagn, const float* pSrcPhase, int32_t srcStep,   \
                                             kuviSize roiSize, kuv32fc* pDst, int32_t dstStep) {               \
    return fromPolar({pSrcMagn, srcStep}, {pSrcPhase, srcStep}, {pDst, dstStep}, elementsOf<LAYOUT>(roiSize)); \
  }
    // clang-format off
KUVI_POLAR(C1) KUVI_POLAR(C3)
// clang-format on
#undef KUVI_POLAR
