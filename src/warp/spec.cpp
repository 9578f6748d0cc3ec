// The steps that all Inits share, and the size of a call's work buffer.
#include "warp/spec.h"

namespace kuvi::warp {

// With only the left side in memory, a source 10 pixels wide gives columns -1 to 9.
Box withSidesInMemory(kuviSize srcSize, kuviBorderType type) {
  const auto beyond = [type](int side) { return type & side ? 1 : 0; };
  const Box image = wholeImage(srcSize);
  return {-beyond(kuvBorderInMemLeft), -beyond(kuvBorderInMemTop), image.x1 + beyond(kuvBorderInMemRight),
          image.y1 + beyond(kuvBorderInMemBottom)};
}

Box cubicWindow(kuviSize srcSize, kuviBorderType type) {
  // Clearing the left and top flags keeps the window's start at 0, while right and bottom still
  // count: a constant border with left and right in memory spans columns 0 to srcSize.width.
  const bool fromZero = extendsSource(type) && !allInMemory(type);
  return withSidesInMemory(srcSize, fromZero ? type & ~(kuvBorderInMemLeft | kuvBorderInMemTop) : type);
}

kuvStatus checkOptions(const Request& request, const Options& options) {
  return firstError(borderValue(request.borderType, options.pBorderValue), channelCount(options.channels),
                    require(!options.smoothEdge || !extendsSource(request.borderType), kuvStatusBadMode),
                    require(request.interpolation != kuvInterpCubic || options.pInitBuf, kuvStatusNullPointer),
                    twoPixels(request.srcSize));
}

SpecHeader describe(const Request& request, const Options& options) {
  // The id, the transform kind, the matrix and the tables keep their defaults here; an Init has to
  // enter them.
  SpecHeader header;
  header.interpolation = request.interpolation;
  header.dataType = request.dataType;
  header.channels = options.channels;
  header.srcSize = asRoi(request.srcSize);
  header.dstSize = asRoi(request.dstSize);
  header.cubicB = options.cubicB;
  header.cubicC = options.cubicC;
  header.borderType = request.borderType;
  // The header has room for four doubles, so the channel count must have been checked before this
  // copy.
  if (kindOf(request.borderType) == kuvBorderConstant && options.pBorderValue)
    std::memcpy(header.borderValue, options.pBorderValue, options.channels * sizeof(double));
  header.smoothEdge = options.smoothEdge;
  return header;
}

void clearSpec(WarpSpec* pSpec) { std::memset(pSpec, 0, specHeaderBytes); }

int64_t writeSpans(WarpSpec* pSpec, SpecHeader& header, Zone inner, const std::optional<Zone>& outer) {
  // Places count from the start of the block, so even a table without rows gets a place other than
  // 0 and exists() holds for it.
  int64_t end = specHeaderBytes;
  const auto append = [&](const Zone& zone) {
    const SpanTable table{zone.rows, end};
    polygonSpans(zone, specAtPointer(pSpec) + end);
    end += zone.rows.count() * int64_t{sizeof(Span)};
    return table;
  };
  // This must come before the append, which takes both the table's rows and its size from the
  // zone. An empty outer zone leaves the inner one uncut.
  if (outer && !outer->empty()) inner.rows = overlap(inner.rows, outer->rows);
  header.inner = append(inner);
  if (outer) header.outer = append(*outer);
  return end;
}

namespace {

// Room for the indices of a tile's columns and rows, and for a row of floats for each tap.
ByteCount tableBufferSize(const SpecHeader& spec, Size tile) {
  const auto fourBytesEach = [](ByteCount count) { return (count * 4).roundedUp(32); };
  // Nearest counts two taps, like linear. A linear tile of 10 x 10 pixels with 3 channels needs 64
  // + 64 + 2 * 128 = 384 bytes.
  const int taps = spec.interpolation == kuvInterpCubic ? 4 : 2;
  return fourBytesEach(tile.height) + fourBytesEach(tile.width) +
         fourBytesEach(ByteCount(tile.width) * spec.channels) * taps;
}

// Only the axis-aligned paths use the buffer; the other sizes are those that callers have come to know.
template <class Out>
kuvStatus getBufferSize(const WarpSpec* pSpec, Size tile, Out* pBufSize, std::array<SpecId, 2> otherWidth) {
  if (kuvStatus error = pointers(pBufSize, pSpec)) return error;
  // The id is the header's first field. Perspective specifications carry none, so they pass in
  // either width.
  if (std::count(otherWidth.begin(), otherWidth.end(), load<uint32_t>(pSpec))) return kuvStatusSpecMismatch;
  if (tile.width < 0 || tile.height < 0) return kuvStatusBadSize;
  // Tested after the negative sizes, so -1 x 0 is a bad size, not an empty tile.
  if (tile.width == 0 || tile.height == 0) {
    *pBufSize = 0;
    return kuvStatusNothingToDo;
  }

  const auto spec = load<SpecHeader>(pSpec);
  ByteCount bytes = 128;
  // A perspective tile 10 columns wide counts 12, which makes 128 + 128 * 12 = 1664 bytes.
  if (spec.transformKind == kuvWarpPerspective)
    bytes += 128 * roundedUp(std::min<ptrdiff_t>(spec.dstSize.width, tile.width), 4);
  else if (spec.transformKind != kuvWarpAffine) return kuvStatusSpecMismatch;
  else if (spec.axisTables) bytes += tableBufferSize(spec, tile);
  // A tile larger than the destination still gets its size, along with the status.
  return firstError(report(bytes, pBufSize),
                    require(tile.width <= spec.dstSize.width && tile.height <= spec.dstSize.height,
                            kuvStatusTileTrimmed));
}

}  // namespace
}  // namespace kuvi::warp

using namespace kuvi::warp;

kuvStatus kuviWarpGetBufferSize(const WarpSpec* pSpec, kuviSize dstRoiSize, int32_t* pBufSize) {
  return getBufferSize(pSpec, dstRoiSize, pBufSize, {kuvSpecIdWarpL, kuvSpecIdWarpQuadL});
}

kuvStatus kuviWarpGetBufferSize_L(const WarpSpec* pSpec, kuviSizeL dstRoiSize, int64_t* pBufSize) {
  return getBufferSize(pSpec, dstRoiSize, pBufSize, {kuvSpecIdWarp, kuvSpecIdWarpQuad});
}
