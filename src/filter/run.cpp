// The general filter with a border: the region is cut into bands and an interior, and each part goes to the arithmetic
// for the specification's kind of kernel.
#include "filter/spec.h"
#include "frame/block.h"
#include "frame/parts.h"

namespace kuvi::filter {
namespace {

// Each entry point checks its arguments, picks one function by element type, layout and the kind
// stored in the specification, and calls it once for each band and for the interior. The source of
// a part comes from one BorderedSource, and the results go straight to their place in the
// destination. All parts share the same place in the work buffer, so a part must be finished
// before the block of the next one is asked for.
template <class T>
using Apply = void (*)(const Spec&, const Part<T>&);

// Null if such a kernel doesn't serve such images.
template <class T, class L>
Apply<T> arithmeticFor(Kind kind) {
  // applyDoubles takes taps and a kernel size instead of a Spec, so a lambda without captures
  // adapts it. The plus makes it a plain function pointer, which can share the conditional with
  // nullptr.
  if constexpr (std::is_same_v<T, double>) {
    const auto apply = [](const Spec& spec, const Part<T>& part) {
      applyDoubles(spec.taps<double>(), spec.kernelSize, part);
    };
    return kind == Kind::doubles ? +apply : nullptr;
  } else if constexpr (std::is_same_v<T, float>) {
    return kind == Kind::floats ? applyFloats : nullptr;
  } else {
    // Integer sums exist for 8u in each layout and for 16s with one channel, which agrees with
    // staysInteger(). The two integer kinds aren't interchangeable: a specification made for 8u
    // gives null on a 16s image.
    if constexpr (sizeof(T) == 1 || (std::is_signed_v<T> && L::channels == 1))
      if (kind == (sizeof(T) == 1 ? Kind::integersOn8u : Kind::integersOn16s)) return applyIntegers<T>;
    return kind == Kind::floats ? applyFloatsToIntegers<T> : nullptr;
  }
}

template <class T, class L>
kuvStatus filter(Source<T, L> src, Target<T, L> dst, Size roiSize, kuviBorderType borderType, const T* pBorderValue,
                 const FilterBorderSpec* pSpec, uint8_t* pBuffer) {
  // The destination's step is compared with a row of one channel, whatever the layout.
  const kuvStatus shortStep = dst.step < roiSize.width * ptrdiff_t{sizeof(T)} ? kuvStatusBadStep : kuvStatusOk;
  if (kuvStatus error = firstError(pointers(src.data, dst.data, pSpec, pBuffer), borderValue(borderType, pBorderValue),
                                   size(roiSize), steps(src.step), shortStep, borderWithMirror(borderType)))
    return error;
  // The specification is read only now, after the null checks. Its kind decides whether it fits T
  // and L, and a mismatch is reported before anything is written.
  const Spec& spec = *reinterpret_cast<const Spec*>(specOnCacheLine(pSpec));
  const Apply<T> apply = arithmeticFor<T, L>(spec.kind);
  if (apply == nullptr) return kuvStatusSpecMismatch;

  const BorderedSource source(src, roiSize, Reach::of(spec.kernelSize), borderType, pBorderValue);
  for (const Rect& part : bandsAndInterior(roiSize, source.reach, borderType)) {
    const Source<uint8_t> block = source.blockFor(part, alignedUp(pBuffer, 32));
    uint8_t* const results = dst.row(part.y) + part.x * source.pixelBytes;
    // Rectangles count pixels but a Part counts elements: 10 pixels of C3 become a width of 30,
    // with 3 channels to step from one tap's element to the next.
    apply(spec, {block.data, block.step, results, dst.step, {L::elements(part.width), part.height}, L::channels});
  }
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::filter

using namespace kuvi;

#define KUVI_FILTER(T, LAYOUT)                                                                                        \
  kuvStatus kuviFilterBorder_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, px_##T* pDst, int32_t dstStep,    \
                                               kuviSize roiSize, kuviBorderType borderType,                           \
                                               const px_##T* pBorderValue, const FilterBorderSpec* pSpec,             \
                                               uint8_t* pBuffer) {                                                    \
    return filter::filter<px_##T, LAYOUT>({pSrc, srcStep}, {pDst, dstStep}, roiSize, borderType, pBorderValue,        \
                                           pSpec, pBuffer);                                                           \
  }
#define KUVI_LAYOUTS(T) KUVI_FILTER(T, C1) KUVI_FILTER(T, C3) KUVI_FILTER(T, C4)

// 16u has no integer sums, so its kernels must hold floats.
KUVI_LAYOUTS(8u)
KUVI_LAYOUTS(16u)
KUVI_LAYOUTS(16s)
KUVI_LAYOUTS(32f)
KUVI_FILTER(64f, C1)
