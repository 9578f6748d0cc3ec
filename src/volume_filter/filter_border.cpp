// The convolution with a border. Its taps are applied as they are stored.
#include "kuvi/volume_filter.h"
#include "volume_filter/bordered.h"
#include "volume_filter/float_sums.h"
#include "volume_filter/integer_sums.h"
#include "volume_filter/spec.h"

namespace kuvi::volume_filter {
namespace {

// Runs one bordered convolution from its stored specification. filterWithBorder checks the call,
// loads the Spec and lets its kind choose the floating-point or the integer row kernel, which
// reads the taps in place behind the Spec. convolve then feeds that kernel row by row, from the
// caller's memory if that holds all windows, else through a ring in the call's buffer.
template <class T, class Convolution>
void convolve(const BorderedCall& call, Extent kernel, const Convolution& convolution) {
  const auto row = [&](const Windows& windows, ptrdiff_t y, ptrdiff_t z) {
    convolution(windows, call.region.width, call.target.row(y, z));
  };
  if (holdsAllWindows(call.border, kernel)) eachRowInMemory<T>(call.source, call.region, kernel, centred(kernel), row);
  else eachRowInRing<sizeof(T)>(call, kernel, call.buffer, row);
}

// Sums of bytes are multiplied by the divisor's reciprocal, a double. That shows only at ties (147 / 98 gives 1), and
// odd divisors have none; powers of two have an exact reciprocal.
template <class T>
Scaling scalingFor(int64_t divisor, const TapRange& range) {
  // 98 is even and no power of two, so bytes take the reciprocal; 7 and -8 go on to the exact
  // scaling. As an int64_t, even INT32_MIN has an absolute value.
  const bool missesTies = divisor % 2 == 0 && !isPowerOfTwo(std::abs(divisor));
  if (sizeof(T) == 1 && missesTies) return {Scaling::doubleProduct, 1 / static_cast<double>(divisor)};
  return Scaling::exact(static_cast<double>(divisor), range.largestSum<T>());
}

template <class T>
kuvStatus filterWithBorder(const BorderedCall& call) {
  if (kuvStatus error = check(call)) return error;
  const Spec spec = Spec::at(call.pSpec);
  const uint8_t* const firstTap = specAtPointer(call.pSpec) + Spec::bytes;
  const Extent kernel = spec.window;
  const auto run = [&](const auto& convolution) { convolve<T>(call, kernel, convolution); };

  if (spec.kind == convolutionKind(dataTypeOf<T>, FloatConvolution<T>::tapType)) {
    run(FloatConvolution<T>(firstTap));
    return kuvStatusOk;
  }
  if constexpr (std::is_integral_v<T>) {
    if (spec.kind == convolutionKind(dataTypeOf<T>, kuvDataType16s)) {
      const filter::WordTaps taps(firstTap);
      // Bounds the sums that these taps can give. Both the type that holds the sums and the way of
      // dividing are chosen from it.
      const TapRange range = TapRange::of(taps, kernel.width * kernel.height * kernel.depth);
      withIntegerConvolution<T>(taps, range, kernel.width, scalingFor<T>(spec.divisor, range), run);
      return kuvStatusOk;
    }
  }
  // Taken by a median's specification and by one for other voxels, such as one for 8u given to the
  // 16u function.
  return kuvStatusSpecMismatch;
}

}  // namespace
}  // namespace kuvi::volume_filter

using namespace kuvi;
using namespace kuvi::volume_filter;

#define KUVI_FILTER(T, L)                                                                        \
  kuvStatus kuvrFilterBorder_##T##_C1V##L(KUVI_BORDERED_PARAMETERS(T, L, VolFilterBorderSpec)) { \
    return filterWithBorder<px_##T>(KUVI_BORDERED_CALL);                                         \
  }

// clang-format off
KUVI_FILTER(8u, ) KUVI_FILTER(8u, _L)
KUVI_FILTER(16u, ) KUVI_FILTER(16u, _L)
KUVI_FILTER(16s, ) KUVI_FILTER(16s, _L)
KUVI_FILTER(32f, ) KUVI_FILTER(32f, _L)
KUVI_FILTER(64f, ) KUVI_FILTER(64f, _L)
// clang-format on
#undef KUVI_FILTER
