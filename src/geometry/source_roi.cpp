// The part of the source that an affine warp reads for a part of the destination.
#include "frame/float_control.h"
#include "geometry/checks.h"
#include "geometry/quad.h"

namespace kuvi {
namespace {

struct Extent {
  int64_t start, length;
};

// Far beyond any image, and safe to add.
int64_t pixels(double whole) { return limited(whole, 0, INT64_C(1) << 60); }

// One axis: the pixels from `low` to `high`, at least as many as lie from `unitLow` to `unitHigh`, moved and cut to
// fit into `side`.
std::optional<Extent> sourceExtent(double low, double high, double unitLow, double unitHigh, int64_t side) {
  constexpr double tolerance = 1e-7;
  const int64_t least = pixels(std::ceil(unitHigh + tolerance) - std::floor(unitLow - tolerance) + 1);
  int64_t start = pixels(std::floor(low - tolerance));
  const double wanted = std::ceil(high + tolerance) - double(start) + 1;
  int64_t length = wanted < double(side - start) ? pixels(wanted) : side - start;

  if (length <= 0) length = least;
  if (start + length > side) start = std::max<int64_t>(side - length, 0);
  if (length <= least) {
    // Grown towards the beginning, unless the end of the source is near enough to lean on.
    const bool atEnd = least <= side && start >= side - least;
    start = atEnd ? side - least : std::max<int64_t>(start - (least - length), 0);
    length = std::min(least, side);
    if (start + length > side) return std::nullopt;
  }
  return Extent{start, std::min(length, side - start)};
}

template <class Result>
kuvStatus getAffineSrcRoi(Size srcSize, const void* coeffs, kuviWarpDirection direction, kuviPointL offset,
                          Size dstSize, Result* srcRoi) {
  const NearestScope scope;
  if (kuvStatus error = firstError(pointers(coeffs), require(offset.x >= 0 && offset.y >= 0, kuvStatusOutOfRange),
                                   size(dstSize), knownDirection(direction)))
    return error;
  const Affine given = load<Affine>(coeffs);
  const std::optional<Affine> inverse = affineInverse(given);
  if (!inverse) return kuvStatusBadCoefficients;
  const Affine& backward = direction == kuvWarpForward ? *inverse : given;

  const double x = double(offset.x), y = double(offset.y);
  const Bounds read = quadBound(rectToQuad(backward, {x, y, x + (dstSize.width - 1), y + (dstSize.height - 1)}));
  const Bounds unit = quadBound(rectToQuad(backward, {0, 0, 1, 1}));
  const auto columns = sourceExtent(read.x0, read.x1, unit.x0, unit.x1, srcSize.width);
  const auto rows = sourceExtent(read.y0, read.y1, unit.y0, unit.y1, srcSize.height);
  if (!columns || !rows) return kuvStatusBadCoefficients;

  using Number = decltype(srcRoi->x);
  *srcRoi = {Number(columns->start), Number(rows->start), Number(columns->length), Number(rows->length)};
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

kuvStatus kuviGetAffineSrcRoi(kuviSize srcSize, const double coeffs[2][3], kuviWarpDirection direction,
                              kuviPoint dstRoiOffset, kuviSize dstRoiSize, kuviRect* srcRoi) {
  if (kuvStatus error = firstError(pointers(srcRoi), sideLimit(dstRoiSize))) return error;
  return getAffineSrcRoi(srcSize, coeffs, direction, {dstRoiOffset.x, dstRoiOffset.y}, dstRoiSize, srcRoi);
}

kuvStatus kuviGetAffineSrcRoi_L(kuviSizeL srcSize, const double coeffs[2][3], kuviWarpDirection direction,
                                kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, kuviRectL* srcRoi) {
  if (kuvStatus error = firstError(sideLimit(dstRoiSize), pointers(srcRoi))) return error;
  return getAffineSrcRoi(srcSize, coeffs, direction, dstRoiOffset, dstRoiSize, srcRoi);
}
