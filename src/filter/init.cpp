// Specifications of the general filter: filled from a kernel, and tuned afterwards.
#include <cmath>
#include <new>

#include "filter/spec.h"
#include "frame/block.h"

namespace kuvi::filter {
namespace {

// The accurate flag is a bit beside the rounding mode proper. It must be cleared before modes are
// compared or stored.
kuviRoundMode withoutFlag(kuviRoundMode mode) { return mode & ~kuvRoundAccurateFlag; }

// Both bounds are inclusive, and a mode passes with or without the accurate flag.
kuvStatus roundModeBetween(kuviRoundMode lowest, kuviRoundMode highest, kuviRoundMode mode) {
  return require(withoutFlag(mode) >= lowest && withoutFlag(mode) <= highest, kuvStatusBadRoundMode);
}

// What an Init answers that has filled its specification.
kuvStatus verdict(const Spec& spec, kuviRoundMode mode) {
  return (mode & kuvRoundAccurateFlag) && !spec.accurate ? kuvStatusHintIgnored : kuvStatusOk;
}

ptrdiff_t tapCount(Size kernelSize) { return kernelSize.width * kernelSize.height; }

// Element k is found by its byte offset: the third double begins at byte 16.
template <class T>
T tapAt(const T* pKernel, ptrdiff_t k) {
  return load<T>(reinterpret_cast<const uint8_t*>(pKernel) + k * sizeof(T));
}

// Builds a fresh Spec in the caller's memory, at the address where kuviFilterBorderSetMode looks
// for it again. Nothing of an earlier Init survives in its fields, so callers fill in theirs only
// afterwards.
Spec& begin(FilterBorderSpec* pSpec, Kind kind, kuviSize kernelSize, kuviDataType dataType, kuviRoundMode mode) {
  Spec& spec = *new (specOnCacheLine(pSpec)) Spec{};
  spec.kind = kind;
  spec.kernelSize = kernelSize;
  spec.roundMode = withoutFlag(mode);
  // kuviFilterBorderSetMode refuses a nonzero offset for other types.
  spec.mayHaveOffset = dataType == kuvDataType8u || dataType == kuvDataType16u;
  return spec;
}

// tap(k) is the kernel's element k.
template <class Tap>
kuvStatus initFloats(FilterBorderSpec* pSpec, kuviSize kernelSize, kuviDataType dataType, kuviRoundMode mode, Tap tap) {
  Spec& spec = begin(pSpec, Kind::floats, kernelSize, dataType, mode);
  // Each tap fills a register with four equal floats. With a float kernel at the same place, tap 3
  // writes bytes 48 to 63 while elements 0 to 2, still unread, lie in bytes 0 to 11.
  f32x4* const taps = spec.taps<f32x4>();
  const ptrdiff_t count = tapCount(kernelSize);
  // From the end, because the caller's kernel may lie just where the taps go.
  for (ptrdiff_t k = count - 1; k >= 0; --k) taps[k] = splat<f32x4>(tap(k));
  // Summed from the stored taps, since the caller's kernel may be overwritten by now. Taps 0.5 and
  // -0.25 weigh 0.75.
  for (ptrdiff_t k = 0; k < count; ++k) spec.weight += std::abs(taps[k][0]);
  return verdict(spec, mode);
}

}  // namespace
}  // namespace kuvi::filter

using namespace kuvi;
using namespace kuvi::filter;

kuvStatus kuviFilterBorderInit_16s(const int16_t* pKernel, kuviSize kernelSize, int32_t divisor, kuviDataType dataType,
                                   int32_t nChannels, kuviRoundMode roundMode, FilterBorderSpec* pSpec) {
  if (kuvStatus error = firstError(pointers(pKernel, pSpec), size(kernelSize),
                                   dataTypeAmong<uint8_t, uint16_t, int16_t>(dataType), channelsUpTo(4, nChannels),
                                   roundModeBetween(kuvRoundToZero, kuvRoundHalfAway, roundMode)))
    return error;
  // Both ways below divide by it.
  if (divisor == 0) return kuvStatusZeroDivisor;
  // The divisor goes into the taps here: 3 with divisor 4 becomes 0.75. The arithmetic is in
  // double, and only the result is narrowed.
  if (!staysInteger(dataType, kernelSize, nChannels))
    return initFloats(pSpec, kernelSize, dataType, roundMode,
                      [=](ptrdiff_t k) { return static_cast<float>(tapAt(pKernel, k) * (1.0 / divisor)); });

  const bool bytes = dataType == kuvDataType8u;
  Spec& spec = begin(pSpec, bytes ? Kind::integersOn8u : Kind::integersOn16s, kernelSize, dataType, roundMode);
  const ptrdiff_t count = tapCount(kernelSize);
  int16_t* const taps = spec.taps<int16_t>();
  std::memcpy(taps, pKernel, count * sizeof *taps);
  // Taps 1, -2, 1, 0 give positive 2 and negative 2, so sums of 8u lie between -510 and 510.
  spec.range = TapRange::of(taps, count);
  spec.divisor = divisor;
  // Only approximate, so the exact divisor is kept beside it.
  spec.reciprocal = 1 / static_cast<float>(divisor);
  // Kept apart from `accurate`, so that kuviFilterBorderSetMode can switch later without knowing
  // type or channels.
  spec.mayBeAccurate = bytes || nChannels == 1;
  // The flag is read from the argument, as begin() has stripped it from spec.roundMode.
  spec.accurate = spec.mayBeAccurate && (roundMode & kuvRoundAccurateFlag);
  return verdict(spec, roundMode);
}

kuvStatus kuviFilterBorderInit_32f(const float* pKernel, kuviSize kernelSize, kuviDataType dataType, int32_t nChannels,
                                   kuviRoundMode roundMode, FilterBorderSpec* pSpec) {
  if (kuvStatus error = firstError(
          pointers(pKernel, pSpec), size(kernelSize), dataTypeAmong<uint8_t, uint16_t, int16_t, float>(dataType),
          channelsUpTo(4, nChannels), roundModeBetween(kuvRoundToZero, kuvRoundHalfAway, roundMode)))
    return error;
  return initFloats(pSpec, kernelSize, dataType, roundMode, [=](ptrdiff_t k) { return tapAt(pKernel, k); });
}

kuvStatus kuviFilterBorderInit_64f(const double* pKernel, kuviSize kernelSize, kuviDataType dataType, int32_t nChannels,
                                   kuviRoundMode roundMode, FilterBorderSpec* pSpec) {
  // Equal bounds leave one rounding mode.
  if (kuvStatus error = firstError(pointers(pKernel, pSpec), size(kernelSize), dataTypeAmong<double>(dataType),
                                   channelsUpTo(1, nChannels),
                                   roundModeBetween(kuvRoundNearestEven, kuvRoundNearestEven, roundMode)))
    return error;
  double* const taps = begin(pSpec, Kind::doubles, kernelSize, dataType, roundMode).taps<double>();
  const ptrdiff_t count = tapCount(kernelSize);
  // Stored back to front, unlike the other kinds: 1, 2, 3 becomes 3, 2, 1.
  for (ptrdiff_t k = 0; k < count; ++k) taps[k] = tapAt(pKernel, count - 1 - k);
  return kuvStatusOk;
}

// Needs a specification that an Init has filled, and replaces the accuracy chosen there.
kuvStatus kuviFilterBorderSetMode(AccuracyHint hint, int32_t offset, FilterBorderSpec* pSpec) {
  if (kuvStatus error = pointers(pSpec)) return error;
  Spec& spec = *reinterpret_cast<Spec*>(specOnCacheLine(pSpec));
  // Refused before anything is written, so the old settings stay.
  if (offset != 0 && !spec.mayHaveOffset) return kuvStatusBadMode;
  // An accurate hint that cannot be met is dropped, and the answer is still kuvStatusOk.
  spec.accurate = spec.mayBeAccurate && hint == kuvHintAccurate;
  spec.offset = offset;
  return kuvStatusOk;
}
