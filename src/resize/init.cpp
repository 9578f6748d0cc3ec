// The Inits of nearest, linear, cubic and Lanczos, and the switch between their modes: checks, and a recipe each.
#include "resize/spec.h"

namespace kuvi::resize {
namespace {

// `typeCheck` is the outcome of the check of a data type, where that is an argument.
kuvStatus limitAndBuild(const Recipe& recipe, kuvStatus typeCheck, ResizeSpec* pSpec) {
  // Only specifications with specId_L are held to sideLimit; for specId the limit counts as
  // passed.
  const kuvStatus limit = recipe.specId == specId_L ? sideLimit(recipe.src, recipe.dst) : kuvStatusOk;
  // The type's outcome goes ahead of the limit's, and nothing is built unless both pass.
  if (kuvStatus error = firstError(typeCheck, limit)) return error;
  buildSpec(recipe, pSpec);
  return kuvStatusOk;
}

kuvStatus initNearest(uint32_t id, Size src, Size dst, kuvStatus typeCheck, ResizeSpec* pSpec) {
  // The caller has already worked out typeCheck, but it is only looked at in limitAndBuild, after
  // pointers and sizes.
  if (kuvStatus error = firstError(pointers(pSpec), imageSizes(src, dst))) return error;
  // The type is checked but not recorded: the recipe names no taps, type or mode, so the defaults
  // of Recipe stand.
  return limitAndBuild({id, kuvInterpNearest, src, dst}, typeCheck, pSpec);
}

kuvStatus initLinear(uint32_t id, Size src, Size dst, kuviDataType type, ResizeMode mode, ResizeSpec* pSpec) {
  // The 2 is the number of taps, twice the 1 in the recipe below. Cubic has 4 and 2, Lanczos 2 *
  // lobes and lobes.
  if (kuvStatus error = firstError(pointers(pSpec), imageSizes(src, dst), sourceHolds(src, 2))) return error;
  const kuvStatus typeCheck = type == kuvDataType64f ? kuvStatusOk : commonDataType(type);
  return limitAndBuild({id, kuvInterpLinear, src, dst, 1, type, mode}, typeCheck, pSpec);
}

// Whatever the type, the specification is that of 8u.
kuvStatus initCubic(uint32_t id, Size src, Size dst, kuviDataType type, ResizeMode mode, float b, float c,
                    ResizeSpec* pSpec, const uint8_t* pInitBuf) {
  // pInitBuf takes part in this check and goes no further: buildSpec is handed just the recipe and
  // pSpec.
  if (kuvStatus error = firstError(pointers(pSpec, pInitBuf), imageSizes(src, dst), sourceHolds(src, 4))) return error;
  // The caller's type is only checked. The 8u in its place is also what kuviResizeSetMode asks
  // for, so the type given here doesn't bar a later change of mode.
  return limitAndBuild({id, kuvInterpCubic, src, dst, 2, kuvDataType8u, mode, b, c}, commonDataType(type), pSpec);
}

kuvStatus initLanczos(uint32_t id, Size src, Size dst, kuviDataType type, ResizeMode mode, uint32_t lobes,
                      ResizeSpec* pSpec, const uint8_t* pInitBuf) {
  // The lobes have to be settled before 2 * lobes is formed below: in 32 bits, 2147483648 lobes
  // would double to 0 and ask nothing of the source.
  if (kuvStatus error = firstError(pointers(pSpec, pInitBuf), imageSizes(src, dst), twoOrThreeLobes(lobes)))
    return error;
  // 2 lobes need a source of 4 pixels, 3 lobes one of 6. The type goes ahead of the source here;
  // linear and cubic test the source first.
  if (kuvStatus error = firstError(commonDataType(type), sourceHolds(src, 2 * lobes))) return error;
  // Unlike cubic, the recipe keeps the caller's type, and kuviResizeSetMode changes the mode of 8u
  // only.
  return limitAndBuild({id, kuvInterpLanczos, src, dst, static_cast<int32_t>(lobes), type, mode}, kuvStatusOk, pSpec);
}

ResizeMode fastIf(bool fast) { return fast ? kuvResizeModeFast : kuvResizeModeAccurate; }

}  // namespace
}  // namespace kuvi::resize

using namespace kuvi;
using namespace kuvi::resize;

// T appears in the names alone, so the bodies are the same for all four types, and cubic and
// Lanczos pass 8u throughout. Linear has a macro of its own, as its type and mode vary.
#define KUVI_INITS(T)                                                                                                \
  kuvStatus kuviResizeNearestInit_##T(kuviSize srcSize, kuviSize dstSize, ResizeSpec* pSpec) {                       \
    return initNearest(specId, srcSize, dstSize, kuvStatusOk, pSpec);                                                \
  }                                                                                                                  \
  kuvStatus kuviResizeCubicInit_##T(kuviSize srcSize, kuviSize dstSize, float valueB, float valueC,                  \
                                    ResizeSpec* pSpec, uint8_t* pInitBuf) {                                          \
    return initCubic(specId, srcSize, dstSize, kuvDataType8u, kuvResizeModeAccurate, valueB, valueC, pSpec,          \
                     pInitBuf);                                                                                      \
  }                                                                                                                  \
  kuvStatus kuviResizeLanczosInit_##T(kuviSize srcSize, kuviSize dstSize, uint32_t numLobes, ResizeSpec* pSpec,      \
                                      uint8_t* pInitBuf) {                                                           \
    return initLanczos(specId, srcSize, dstSize, kuvDataType8u, kuvResizeModeAccurate, numLobes, pSpec, pInitBuf);   \
  }
KUVI_INITS(8u)
KUVI_INITS(16u)
KUVI_INITS(16s)
KUVI_INITS(32f)
#undef KUVI_INITS

#define KUVI_LINEAR_INIT(T, MODE)                                                             \
  kuvStatus kuviResizeLinearInit_##T(kuviSize srcSize, kuviSize dstSize, ResizeSpec* pSpec) { \
    return initLinear(specId, srcSize, dstSize, dataTypeOf<px_##T>, MODE, pSpec);             \
  }
KUVI_LINEAR_INIT(8u, kuvResizeModeFast)
KUVI_LINEAR_INIT(16u, kuvResizeModeAccurate)
KUVI_LINEAR_INIT(16s, kuvResizeModeAccurate)
KUVI_LINEAR_INIT(32f, kuvResizeModeAccurate)
KUVI_LINEAR_INIT(64f, kuvResizeModeAccurate)
#undef KUVI_LINEAR_INIT

kuvStatus kuviResizeNearestInit_L(kuviSizeL srcSize, kuviSizeL dstSize, kuviDataType dataType, ResizeSpec* pSpec) {
  return initNearest(specId_L, srcSize, dstSize, commonDataType(dataType), pSpec);
}

kuvStatus kuviResizeLinearInit_L(kuviSizeL srcSize, kuviSizeL dstSize, kuviDataType dataType, ResizeSpec* pSpec) {
  return initLinear(specId_L, srcSize, dstSize, dataType, fastIf(dataType == kuvDataType8u), pSpec);
}

kuvStatus kuviResizeLinearInit_8u_L(kuviSizeL srcSize, kuviSizeL dstSize, AccuracyHint hint, ResizeSpec* pSpec) {
  // Every hint but kuvHintAccurate means fast, unknown values included. Cubic and Lanczos lean the
  // other way: there only kuvHintFast does.
  return initLinear(specId_L, srcSize, dstSize, kuvDataType8u, fastIf(hint != kuvHintAccurate), pSpec);
}

kuvStatus kuviResizeCubicInit_L(kuviSizeL srcSize, kuviSizeL dstSize, kuviDataType dataType, float valueB, float valueC,
                                ResizeSpec* pSpec, uint8_t* pInitBuf) {
  // Accurate even for 8u, unlike linear. The fast mode takes the 8u_L version with its hint, or
  // kuviResizeSetMode afterwards.
  return initCubic(specId_L, srcSize, dstSize, dataType, kuvResizeModeAccurate, valueB, valueC, pSpec, pInitBuf);
}

kuvStatus kuviResizeCubicInit_8u_L(kuviSizeL srcSize, kuviSizeL dstSize, float valueB, float valueC, AccuracyHint hint,
                                   ResizeSpec* pSpec, uint8_t* pInitBuf) {
  return initCubic(specId_L, srcSize, dstSize, kuvDataType8u, fastIf(hint == kuvHintFast), valueB, valueC, pSpec,
                   pInitBuf);
}

kuvStatus kuviResizeLanczosInit_L(kuviSizeL srcSize, kuviSizeL dstSize, kuviDataType dataType, uint32_t numLobes,
                                  ResizeSpec* pSpec, uint8_t* pInitBuf) {
  return initLanczos(specId_L, srcSize, dstSize, dataType, kuvResizeModeAccurate, numLobes, pSpec, pInitBuf);
}

kuvStatus kuviResizeLanczosInit_8u_L(kuviSizeL srcSize, kuviSizeL dstSize, uint32_t numLobes, AccuracyHint hint,
                                     ResizeSpec* pSpec, uint8_t* pInitBuf) {
  return initLanczos(specId_L, srcSize, dstSize, kuvDataType8u, fastIf(hint == kuvHintFast), numLobes, pSpec, pInitBuf);
}

kuvStatus kuviResizeSetMode(ResizeMode hint, ResizeSpec* pSpec) {
  if (kuvStatus error = pointers(pSpec)) return error;
  if (hint != kuvResizeModeFast && hint != kuvResizeModeAccurate) return kuvStatusBadMode;
  const ResizeSpec& spec = specIn(pSpec);
  // Both kinds of specification are accepted. The id is tested before the other fields are used.
  if (spec.specId != specId && spec.specId != specId_L) return kuvStatusSpecMismatch;
  // This stands ahead of the comparison of modes, so antialiasing is refused even if the mode
  // asked for is already set.
  if (spec.antialiasing) return kuvStatusBadMode;
  // Asking for the present mode succeeds whatever the interpolation and type: a linear 16u
  // specification in accurate mode accepts accurate here, while fast goes on to kuvStatusBadMode.
  if (hint == spec.mode) return kuvStatusOk;
  const bool hasModes = spec.interpolation == kuvInterpLinear || spec.interpolation == kuvInterpCubic ||
                        spec.interpolation == kuvInterpLanczos;
  if (!hasModes || spec.dataType != kuvDataType8u) return kuvStatusBadMode;
  const Size src(spec.axisX.srcLen, spec.axisY.srcLen), dst(spec.axisX.dstLen, spec.axisY.dstLen);
  // The whole specification is built anew, not just its mode field changed. The recipe is complete
  // before buildSpec starts to write through pSpec, where the old values came from. halfLen goes
  // back in as half the number of taps.
  buildSpec({spec.specId, spec.interpolation, src, dst, spec.axisX.halfLen, spec.dataType, hint, spec.cubicB,
             spec.cubicC},
            pSpec);
  return kuvStatusOk;
}
