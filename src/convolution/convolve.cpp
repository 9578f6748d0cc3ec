// The convolution's exports: their checks, and the way from a plan to its method.
#include "convolution/convolution.h"
#include "kuvi/convolution.h"

namespace kuvi::convolution {
namespace {

// With other shapes refused here, `full` can be a bool later, and false means valid.
kuvStatus knownShape(Algorithm algorithm) { return algorithmAmong(algorithm.shape, kuvConvFull, kuvConvValid); }

// The order of the tests matters: the FFT serves all types and goes first, and each later branch
// relies on what those before it took away.
template <class T>
kuvStatus run(const Convolution& call) {
  if (call.method == Method::fft) return convolveByFft<T>(call);
  // Must stay ahead of the filter's branch and be constexpr, as convolveByFilter() isn't
  // instantiated for uint8_t. An 8u plan of filterValid is computed directly.
  if constexpr (std::is_same_v<T, uint8_t>) {
    convolveBytes(call);
  } else if (call.channels == 1 && call.method == Method::filterValid) {
    return convolveByFilter<T>(call);
  } else if constexpr (std::is_same_v<T, int16_t>) {
    // Takes what is left of 16s, including filterValid with several channels.
    convolveShorts(call);
  } else if (call.channels == 1 && call.method == Method::directValid) {
    return convolveByRowFilters(call);
  } else {
    convolveFloats(call);
  }
  // The direct methods return nothing, so once the checks have passed they can't fail.
  return kuvStatusOk;
}

template <class T>
kuvStatus convolve(Operand first, Operand second, Target<uint8_t> dst, int channels, int32_t divisor,
                   Algorithm algorithm, uint8_t* pBuffer) {
  // Refusing a divisor of 0 here keeps divisorScale() from dividing by it. The 32f exports pass 1.
  if (kuvStatus error = firstError(pointers(first.data, second.data, dst.data), size(first.size), size(second.size),
                                   steps(first.step, second.step, dst.step), pointers(pBuffer),
                                   divisor == 0 ? kuvStatusZeroDivisor : kuvStatusOk, knownMethod(algorithm),
                                   knownShape(algorithm)))
    return error;
  Plan plan;
  if (kuvStatus error = makePlan(first.size, second.size, dataTypeOf<T>, channels, algorithm, plan)) return error;
  // The plan already counts with the roles exchanged, so the operands must follow it before the
  // call is put together. Pointer, step and size move as one.
  if (plan.swapped) std::swap(first, second);
  // An aggregate: the values follow the order of the fields in Convolution, with the Plan base
  // first. Reordering those fields means changing this line.
  return run<T>({plan, first, second, dst, channels, algorithm.shape == kuvConvFull, divisor, pBuffer});
}

}  // namespace
}  // namespace kuvi::convolution

using namespace kuvi;
using namespace kuvi::convolution;

kuvStatus kuviConvGetBufferSize(kuviSize src1Size, kuviSize src2Size, kuviDataType dataType, int32_t numChannels,
                                ConvAlgType algType, int32_t* pBufferSize) {
  const Algorithm algorithm(algType);
  // These errors leave `*pBufferSize` untouched, and its pointer has to be checked before the 0 is
  // written. Later errors leave that 0 behind.
  if (kuvStatus error = firstError(pointers(pBufferSize), size(src1Size), size(src2Size), knownMethod(algorithm),
                                   channelCount(numChannels)))
    return error;
  *pBufferSize = 0;
  if (kuvStatus error = firstError(knownShape(algorithm), dataTypeAmong<uint8_t, int16_t, float>(dataType)))
    return error;
  Plan plan;
  if (kuvStatus error = makePlan(src1Size, src2Size, dataType, numChannels, algorithm, plan)) return error;
  *pBufferSize = plan.bufferBytes;
  return kuvStatusOk;
}

// Integers have a divisor among their arguments.
#define KUVI_CONV(T, LAYOUT, DIVISOR, ...)                                                                          \
  kuvStatus kuviConv_##T##_##LAYOUT##R(const px_##T* pSrc1, int32_t src1Step, kuviSize src1Size,                    \
                                       const px_##T* pSrc2, int32_t src2Step, kuviSize src2Size, px_##T* pDst,      \
                                       int32_t dstStep, __VA_ARGS__ __VA_OPT__(, ) ConvAlgType algType,             \
                                       uint8_t* pBuffer) {                                                          \
    return convolve<px_##T>({pSrc1, src1Step, src1Size}, {pSrc2, src2Step, src2Size}, {pDst, dstStep},              \
                            LAYOUT::channels, DIVISOR, Algorithm(algType), pBuffer);                                \
  }
// 32f gives no parameter after DIVISOR, and __VA_OPT__ then drops the comma too. For the integers,
// `divisor` names the parameter declared beside it.
#define KUVI_TYPES(LAYOUT)                         \
  KUVI_CONV(32f, LAYOUT, 1)                        \
  KUVI_CONV(16s, LAYOUT, divisor, int32_t divisor) \
  KUVI_CONV(8u, LAYOUT, divisor, int32_t divisor)
KUVI_TYPES(C1)
KUVI_TYPES(C3)
KUVI_TYPES(C4)
#undef KUVI_TYPES
#undef KUVI_CONV
