// The exports of one interpolation. Its file has a template `kernels<T, C>(spec)`, and ends with KUVI_WARPS(Name).
#pragma once

#include "interpolation/interior.h"
#include "warp/call.h"

namespace kuvi::warp {

// The resizers' passes with N taps, for Kernels::resize.
template <class T, int C, int N>
void resizeInterior(Source<uint8_t> src, Target<uint8_t> dst, Taps columns, Taps rows, uint8_t* buffer) {
  // 64f never gets axis tables.
  if constexpr (!std::is_same_v<T, double>)
    kuvi::resizeInterior<T, C, N>({src.data, src.step}, {dst.data, dst.step}, columns, rows, buffer);
}

// F is deduced from the chooser's return type, so it follows the kernels and not T: the nearest
// warps give float even for 64f pixels. The chooser is handed on uncalled, because its choice
// depends on the spec's header.
template <class T, int C, class F>
Method<F> method(kuviInterpolation interpolation, Kernels<F> (*kernels)(const SpecHeader&)) {
  return {{interpolation, dataTypeOf<T>, C}, kernels};
}

}  // namespace kuvi::warp

// An empty L gives names such as kuviWarpAffineLinear_8u_C3R, and _L gives
// kuviWarpAffineLinear_8u_C3R_L with Int_L and Roi_L. The name `kernels` is looked up where the
// macro expands, so that template and the using directives must come first. The offset goes member
// by member, so either point type fits.
#define KUVI_WARP(KIND, METHOD, T, C, L, POINT, ID)                                                          \
  kuvStatus kuviWarp##KIND##METHOD##_##T##_C##C##R##L(const px_##T* pSrc, Int##L srcStep, px_##T* pDst,      \
                                                      Int##L dstStep, POINT dstRoiOffset, Roi##L dstRoiSize, \
                                                      const WarpSpec* pSpec, uint8_t* pBuffer) {             \
    return warp##KIND(                                                                                       \
        ID, method<px_##T, C>(kuvInterp##METHOD, kernels<px_##T, C>),                                        \
        {{pSrc, srcStep}, {pDst, dstStep}, {dstRoiOffset.x, dstRoiOffset.y}, dstRoiSize, pSpec, pBuffer});   \
  }
#define KUVI_WARP_LAYOUTS(KIND, METHOD, T, L, POINT, ID) \
  KUVI_WARP(KIND, METHOD, T, 1, L, POINT, ID)            \
  KUVI_WARP(KIND, METHOD, T, 3, L, POINT, ID)            \
  KUVI_WARP(KIND, METHOD, T, 4, L, POINT, ID)
// The ID must change together with L and the point type.
#define KUVI_AFFINE_WARPS(METHOD, T) \
  KUVI_WARP_LAYOUTS(Affine, METHOD, T, , kuviPoint, kuvSpecIdWarp) \
  KUVI_WARP_LAYOUTS(Affine, METHOD, T, _L, kuviPointL, kuvSpecIdWarpL)
#define KUVI_ALL_WARPS(METHOD, T) \
  KUVI_AFFINE_WARPS(METHOD, T) \
  KUVI_WARP_LAYOUTS(Perspective, METHOD, T, , kuviPoint, kuvSpecIdWarp)
// Makes 4 * 9 + 6 = 42 functions. 64f has no perspective warps, and the linear `kernels` relies on
// that: it leaves out its perspective branch for double.
#define KUVI_WARPS(METHOD) \
  KUVI_ALL_WARPS(METHOD, 8u) \
  KUVI_ALL_WARPS(METHOD, 16u) \
  KUVI_ALL_WARPS(METHOD, 16s) \
  KUVI_ALL_WARPS(METHOD, 32f) \
  KUVI_AFFINE_WARPS(METHOD, 64f)
