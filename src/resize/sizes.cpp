// The size queries of the resizers: specification, init buffer, work buffer and border. Callers may have these numbers
// written down, so each is the interface's formula, whatever the code behind it needs.
#include "resize/sizes.h"

#include "frame/float_control.h"

namespace kuvi::resize {
namespace {

// --- The specification and the init buffer, without the cache line that each gets for its alignment.

struct BlockSizes {
  // Both in bytes. getSize adds a cache line to each, so an initBuffer of 0 reaches the caller as
  // cacheLine, not as 0.
  ptrdiff_t spec, initBuffer;
};

// At a ratio of 1; the most that Lanczos can have.
ptrdiff_t tapsOf(kuviInterpolation interpolation) {
  // Whatever is neither linear nor cubic gets 6, so Lanczos with 2 lobes reserves as much as with
  // 3.
  return interpolation == kuvInterpLinear ? 2 : interpolation == kuvInterpCubic ? 4 : 6;
}

BlockSizes antialiasingSizes(Size src, Size dst, kuviInterpolation interpolation, ptrdiff_t weightBytes) {
  // In the caller's rounding mode a product could land just past a whole number, and the ceil
  // below would then count other taps.
  const NearestScope scope;
  const auto weightTable = [&](ptrdiff_t srcLen, ptrdiff_t dstLen) {
    const double ratio = static_cast<double>(srcLen) / static_cast<double>(dstLen);
    const ptrdiff_t least = tapsOf(interpolation);
    // A reduction widens the filter by the ratio. Cubic from 1000 to 400 has a ratio of 2.5, so 2
    // * ceil(4 * 2.5) = 20 taps, and with floats 20 * 4 * 400 = 32000 bytes. Without a reduction
    // the plain count stays.
    const ptrdiff_t taps = ratio > 1 ? 2 * static_cast<ptrdiff_t>(std::ceil(static_cast<double>(least) * ratio))
                                     : least;
    return up32(taps * weightBytes * dstLen);
  };
  // Goes by the width alone: linear that doesn't shrink it gets one more weight for each column,
  // whatever happens to the height.
  const ptrdiff_t fractions = interpolation == kuvInterpLinear && src.width <= dst.width ? up32(weightBytes * dst.width)
                                                                                         : 0;
  const ptrdiff_t weights = weightTable(src.width, dst.width) + weightTable(src.height, dst.height) + fractions;
  return {fixedSpecBytes + 4 * paddedPositions(dst) + weights, 8 * paddedPositions(dst)};
}

// The indices and weights of one period, with a tap to spare for a shift.
ptrdiff_t superSamplingTables(ptrdiff_t srcLen, ptrdiff_t dstLen) {
  const ResizeAxisSpec axis = reducedAxis(srcLen, dstLen);
  const ptrdiff_t p = axis.srcLenReduced, q = axis.dstLenReduced;
  // Reducing 1000 to 400 gives p = 5 and q = 2: plainTaps is 3, the spare makes 4, and the period
  // has 8 entries.
  const ptrdiff_t entries = q * (plainTaps(p, q) + 1);
  // up32 pads a count of floats here, not of bytes: 8 indices and 32 weights make 160 bytes.
  return 4 * (entries + up32(entries));
}

BlockSizes plainSizes(Size src, Size dst, kuviInterpolation interpolation, bool doubles) {
  const ptrdiff_t positions = paddedPositions(dst);
  switch (interpolation) {
    case kuvInterpNearest: return {fixedSpecBytes + 4 * positions, 0};
    // An index of 4 bytes and one weight: 8 bytes a position with floats, 12 with doubles. The
    // constant for doubles is 320, while fixedSpecBytes is 336.
    case kuvInterpLinear: return {doubles ? 320 + 12 * positions : fixedSpecBytes + 8 * positions, 0};
    case kuvInterpSuper:
      return {fixedSpecBytes + superSamplingTables(src.width, dst.width) + superSamplingTables(src.height, dst.height),
              0};
    default:
      const ptrdiff_t taps = tapsOf(interpolation);
      // Counted in floats until the final factor of 4. Cubic with 100 positions: 400 is padded to
      // 416, 32 * 3 = 96 come on top, and 512 floats are 2048 bytes.
      const auto weightTable = [taps](ptrdiff_t dstLen) { return 4 * (up32(taps * dstLen) + 32 * (taps - 1)); };
      return {fixedSpecBytes + 4 * positions + weightTable(dst.width) + weightTable(dst.height), 4 * positions};
  }
}

kuvStatus feasible(Size src, Size dst, kuviInterpolation interpolation, bool antialiasing, bool doubles) {
  // With antialiasing, doubles go with all three filters; without it, with linear alone.
  const bool forDoubles = antialiasing ? isFilter(interpolation) : interpolation == kuvInterpLinear;
  // The code 0 gets through knownInterpolation and is turned away here, as a bad mode rather than
  // a bad interpolation.
  if (interpolation == 0 || (doubles && !forDoubles)) return kuvStatusBadMode;
  if (interpolation == kuvInterpSuper) return noEnlargement(src, dst);
  // Lanczos is held to 4 source pixels a side, like cubic, although 6 taps are reserved for it.
  return isFilter(interpolation) ? sourceHolds(src, interpolation == kuvInterpLinear ? 2 : 4) : kuvStatusOk;
}

// `formCheck` is the outcome of the checks that only the form with 64-bit sizes makes.
template <class Out>
kuvStatus getSize(Size src, Size dst, bool doubles, uint32_t code, bool antialiasing, kuvStatus formCheck,
                  Out* pSpecSize, Out* pInitBufSize) {
  const auto interpolation = static_cast<kuviInterpolation>(code);
  // The order decides which status a caller sees when several things are wrong: pointers, sizes,
  // the code, formCheck, and last the combination of modes.
  if (kuvStatus error = firstError(pointers(pSpecSize, pInitBufSize), imageSizes(src, dst),
                                   knownInterpolation(interpolation), formCheck,
                                   feasible(src, dst, interpolation, antialiasing, doubles)))
    return error;
  // Antialiasing asked of nearest or super-sampling is no error: they get their plain sizes, and
  // the status at the end tells the caller.
  const bool widened = antialiasing && isFilter(interpolation);
  const BlockSizes sizes = widened ? antialiasingSizes(src, dst, interpolation, doubles ? 8 : 4)
                                   : plainSizes(src, dst, interpolation, doubles);
  // Tests the larger number with its cache line before either is written, so on
  // kuvStatusSizeTooLarge both outputs keep what they held.
  if (!fits<Out>(std::max(sizes.spec, sizes.initBuffer) + cacheLine)) return kuvStatusSizeTooLarge;
  *pSpecSize = static_cast<Out>(sizes.spec + cacheLine);
  *pInitBufSize = static_cast<Out>(sizes.initBuffer + cacheLine);
  return antialiasing && !widened ? kuvStatusNoAntialiasing : kuvStatusOk;
}

// --- The work buffer.

// A line more, and room for the taps of the zones.
ptrdiff_t antialiasingBuffer(const ResizeSpec& spec, ptrdiff_t lineBytes) {
  ptrdiff_t bytes = lineBytes + up32(ptrdiff_t{16} * spec.axisY.halfLen + 8);
  // The positions at either end of an axis that have taps outside the source. The four amounts are
  // rounded one by one: 3 positions with a halfLen of 5 take 240 bytes, hence 256.
  for (const ResizeAxisSpec* axis : {&spec.axisX, &spec.axisY})
    for (ptrdiff_t positions : {axis->lowEdgeCount, axis->highEdgeCount}) bytes += up32(16 * positions * axis->halfLen);
  return bytes;
}

// Floats of the source's columns, for each row of a period.
ptrdiff_t superSamplingBuffer(const ResizeSpec& spec, Size tile, ptrdiff_t channels) {
  const NearestScope scope;
  const ResizeAxisSpec& x = spec.axisX;
  // Single precision is part of the formula: with large lengths, doubles could give another number
  // of columns.
  const float span =
      static_cast<float>(x.srcLenReduced) * static_cast<float>(tile.width) / static_cast<float>(x.dstLenReduced) + 3;
  const ptrdiff_t columns = std::min<ptrdiff_t>(static_cast<ptrdiff_t>(span), x.srcLen);
  // At 5 : 2, a tile 100 wide spans 253 columns of a large enough source. With 3 channels a row
  // takes 4 * 3 * 256 + 8 = 3080 bytes. Rows beyond one period add nothing.
  return 64 + (4 * channels * up32(columns + 1) + 8) * std::min<ptrdiff_t>(spec.axisY.dstLenReduced, tile.height);
}

ptrdiff_t bufferBytes(const ResizeSpec& spec, Size tile, ptrdiff_t channels) {
  ptrdiff_t bytes = cacheLine + up32(4 * tile.width) + up32(4 * tile.height);
  if (spec.interpolation == kuvInterpSuper) return bytes + superSamplingBuffer(spec, tile, channels);

  const ptrdiff_t taps = ptrdiff_t{2} * spec.axisY.halfLen;
  // One row of the tile with all its channels. The 16-bit weights of linear in fast mode count 4
  // bytes here, too.
  const ptrdiff_t lineBytes = up32((spec.weightType == kuvDataType64f ? 8 : 4) * channels * tile.width);
  bytes += taps * lineBytes;
  if (spec.antialiasing) bytes += antialiasingBuffer(spec, lineBytes);
  // With a halfLen of 1, linear adds 3 * 8 = 24 bytes, rounded to 32, besides the extra line.
  if (spec.weightType == kuvDataType64f)
    bytes += lineBytes + up32((taps + 1) * (spec.interpolation == kuvInterpLinear ? 8 : 1));
  return bytes;
}

template <class T, class Out>
kuvStatus getBufferSize(uint32_t id, const ResizeSpec* pSpec, Size tile, uint32_t channels, Out* pBufSize) {
  // An empty tile ends the query before the specification is read, so the answer is
  // kuvStatusNothingToDo even if that doesn't match. Negative sides are left to size() below.
  if (kuvStatus error = firstError(pointers(pSpec, pBufSize), notEmpty(tile))) return error;
  const ResizeSpec& spec = specIn(pSpec);
  if (kuvStatus error = firstError(queryFits<T>(spec, id), channelCount(static_cast<int>(channels)), size(tile)))
    return error;
  // Cut as if at the origin, where most of a tile fits, so the number also covers the same tile at
  // any other offset. One larger than the destination counts as the whole destination.
  const ptrdiff_t bytes = bufferBytes(spec, cutTile(spec, kuviPoint{0, 0}, tile).size(), channels);
  if (!fits<Out>(bytes)) return kuvStatusSizeTooLarge;
  *pBufSize = static_cast<Out>(bytes);
  // Takes the uncut tile, since a cut one could never exceed the destination. The size is already
  // written when this warns.
  return trimWarning(spec, tile);
}

// --- The border.

template <class T>
kuvStatus getBorderSize(uint32_t id, const ResizeSpec* pSpec, kuviBorderSize* pBorderSize) {
  if (kuvStatus error = pointers(pSpec, pBorderSize)) return error;
  const ResizeSpec& spec = specIn(pSpec);
  if (kuvStatus error = queryFits<T>(spec, id)) return error;
  // Both sides get the full halfLen: if it is 2 on both axes, the border is 2 pixels wide all
  // round.
  const uint32_t columns = spec.axisX.halfLen, rows = spec.axisY.halfLen;
  *pBorderSize = {columns, rows, columns, rows};
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::resize

using namespace kuvi;
using namespace kuvi::resize;

// The type matters only where it is double. The other four answer alike, and their buffer and
// border queries accept a specification by its id, whatever its weights are.
#define KUVI_SIZES(T)                                                                                                 \
  kuvStatus kuviResizeGetSize_##T(kuviSize srcSize, kuviSize dstSize, uint32_t interpolation, uint32_t antialiasing,  \
                                  int32_t* pSpecSize, int32_t* pInitBufSize) {                                        \
    return getSize(srcSize, dstSize, std::is_same_v<px_##T, double>, interpolation, antialiasing != 0, kuvStatusOk,   \
                   pSpecSize, pInitBufSize);                                                                          \
  }                                                                                                                   \
  kuvStatus kuviResizeGetBufferSize_##T(const ResizeSpec* pSpec, kuviSize dstSize, uint32_t numChannels,              \
                                        int32_t* pBufSize) {                                                          \
    return getBufferSize<px_##T>(specId, pSpec, dstSize, numChannels, pBufSize);                                      \
  }                                                                                                                   \
  kuvStatus kuviResizeGetBorderSize_##T(const ResizeSpec* pSpec, kuviBorderSize* pBorderSize) {                       \
    return getBorderSize<px_##T>(specId, pSpec, pBorderSize);                                                         \
  }
KUVI_SIZES(8u)
KUVI_SIZES(16u)
KUVI_SIZES(16s)
KUVI_SIZES(32f)
KUVI_SIZES(64f)
#undef KUVI_SIZES

kuvStatus kuviResizeGetSize_L(kuviSizeL srcSize, kuviSizeL dstSize, kuviDataType dataType, uint32_t interpolation,
                              int32_t antialiasing, int64_t* pSpecSize, int64_t* pInitBufSize) {
  // 64f with another interpolation doesn't count as doubles, so it falls to commonDataType, which
  // refuses it.
  const bool doubles = dataType == kuvDataType64f && interpolation == kuvInterpLinear;
  const kuvStatus typeCheck = !doubles ? commonDataType(dataType) : antialiasing == 1 ? kuvStatusBadMode : kuvStatusOk;
  return getSize(srcSize, dstSize, doubles, interpolation, antialiasing != 0,
                 firstError(typeCheck, sideLimit(srcSize, dstSize)), pSpecSize, pInitBufSize);
}

kuvStatus kuviResizeGetBufferSize_L(const ResizeSpec* pSpec, kuviSizeL dstSize, uint32_t numChannels,
                                    int64_t* pBufSize) {
  // With void, the type of the weights isn't checked: the id alone decides, and that of a
  // specification with 32-bit sizes doesn't match.
  return getBufferSize<void>(specId_L, pSpec, dstSize, numChannels, pBufSize);
}

kuvStatus kuviResizeGetBorderSize_L(const ResizeSpec* pSpec, kuviBorderSize* pBorderSize) {
  return getBorderSize<void>(specId_L, pSpec, pBorderSize);
}
