// Fills with constants. Values only move, so a function knows an element by its size E.
#include "frame/fill.h"
#include "frame/map.h"
#include "frame/rearrange.h"
#include "frame/stream.h"
#include "kuvi/core.h"

namespace kuvi {
namespace {

template <int E, class L>
kuvStatus setImage(const void* pValue, void* pDst, ptrdiff_t dstStep, Size roiSize) {
  // The value is checked like the destination, since the forms for several channels receive it as
  // a pointer from the caller.
  if (kuvStatus error = firstError(pointers(pDst, pValue), size(roiSize))) return error;
  const Target<Pixel<E>, L> target(pDst, dstStep);
  constexpr Light same{[](auto value) { return value; }};
  // A function rather than an object, so that the constant is built just on the two paths that use
  // it; the fill by PixelRun reads pValue itself.
  const auto value = [pValue] { return Constant<Pixel<E>, L>(static_cast<const Pixel<E>*>(pValue)); };
  // If the layout writes all its channels, a row is one unbroken run of bytes and can be filled
  // without regard to pixels. Otherwise the channels in between must survive, which mapImage sees
  // to through the layout of the target.
  if constexpr (L::written == L::channels) {
    // P is the size of a pixel in bytes. With three channels of 4 bytes P is 12, so a row counts
    // as long from 43 pixels (516 bytes) on, but not at 42 (504 bytes).
    constexpr int P = E * L::channels;
    // In short rows the two ends cost more than the lines between them gain.
    const bool longRows = roiSize.width * P >= 512 || target.joined(roiSize.width);
    // The size compared is that of the whole image, not of a row.
    if (longRows && exceedsCaches(roiSize.width * roiSize.height * P)) {
      streamImage(roiSize, same, target, value());
      return kuvStatusOk;
    }
    // The run is prepared once, for the byte count of the whole image, and then serves every row.
    const PixelRun<P> run(pValue, roiSize.width * roiSize.height * P);
    eachRow(roiSize, [&](ptrdiff_t width, uint8_t* row) { run.fill(row, width * P); }, target);
  } else {
    mapImage(roiSize, same, target, value());
  }
  return kuvStatusOk;
}

template <int E, class L>
kuvStatus setMasked(const void* pValue, void* pDst, ptrdiff_t dstStep, Size roiSize, const uint8_t* pMask,
                    ptrdiff_t maskStep) {
  if (kuvStatus error = firstError(pointers(pDst, pMask, pValue), size(roiSize))) return error;
  constexpr int P = E * L::channels;
  // Starts as zeros because the copy below may fill just a part of it. Those zeros do not reach
  // the image: the mask leaves the channels outside L::written to the old pixels.
  Pixel<P> pixel{};
  // For AC4 the caller need supply no more than three values; copying P bytes would read a fourth.
  // With elements of 2 bytes, 6 of the 8 bytes are copied.
  std::memcpy(&pixel, pValue, E * L::written);
  // The constant is made from the address of the local pixel, which lives until this call has
  // returned. The destination is read again as the last source, for the old pixels.
  mapImage(roiSize,
           [](u8x16 mask, const auto& value, const auto& old) {
    return select(pixelMask<P, E * L::written>(mask), value, old);
  }, Target<Pixel<P>>(pDst, dstStep), Source<uint8_t>(pMask, maskStep), Constant<Pixel<P>, C1, 16>(&pixel),
           Source<Pixel<P>>(pDst, dstStep));
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// FORM goes into the name and LAYOUT into the template, as they differ for C3C and C4C. A value
// passed directly is handed on by the address of the parameter, which cannot be null.
#define KUVI_SET(T, FORM, LAYOUT, ARGUMENT, VALUE)                                                                \
  kuvStatus kuviSet_##T##_##FORM##R(ARGUMENT, px_##T* pDst, int32_t dstStep, kuviSize roiSize) {                  \
    return setImage<sizeof(px_##T), LAYOUT>(VALUE, pDst, dstStep, roiSize);                                       \
  }
#define KUVI_SET_MASKED(T, LAYOUT, ARGUMENT, VALUE)                                                               \
  kuvStatus kuviSet_##T##_##LAYOUT##MR(ARGUMENT, px_##T* pDst, int32_t dstStep, kuviSize roiSize,                 \
                                       const uint8_t* pMask, int32_t maskStep) {                                  \
    return setMasked<sizeof(px_##T), LAYOUT>(VALUE, pDst, dstStep, roiSize, pMask, maskStep);                     \
  }
#define KUVI_SETS(T)                                                                                              \
  KUVI_SET(T, C1, C1, px_##T value, &value)                                                                       \
  KUVI_SET(T, C3C, ChannelOf<3>, px_##T value, &value)                                                            \
  KUVI_SET(T, C4C, ChannelOf<4>, px_##T value, &value)                                                            \
  KUVI_SET(T, C3, C3, const px_##T* pValue, pValue)                                                               \
  KUVI_SET(T, C4, C4, const px_##T* pValue, pValue)                                                               \
  KUVI_SET(T, AC4, AC4, const px_##T* pValue, pValue)                                                             \
  KUVI_SET_MASKED(T, C1, px_##T value, &value)                                                                    \
  KUVI_SET_MASKED(T, C3, const px_##T* pValue, pValue)                                                            \
  KUVI_SET_MASKED(T, C4, const px_##T* pValue, pValue)                                                            \
  KUVI_SET_MASKED(T, AC4, const px_##T* pValue, pValue)

KUVI_SETS(8u)
KUVI_SETS(16u)
KUVI_SETS(16s)
KUVI_SETS(32s)
KUVI_SETS(32f)
