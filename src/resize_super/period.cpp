// Builds the specification of super-sampling: the header, and one period of each axis.
#include "resize_super/period.h"

#include "frame/float_control.h"

namespace kuvi::resize {
namespace {

// Where destination position 0 begins in the source.
double gridStart(const ResizeAxisSpec& axis) { return -axis.shift / (static_cast<double>(axis.dstLen) / axis.srcLen); }

// From there to the next edge of a source pixel: at least 0 and below 1.
double phaseOf(double start) { return std::isfinite(start) ? std::ceil(start) - start : 0; }

// The entries begin with `pixel` and name none from `limit` on. What a position leaves of its last pixel is the next
// one's first share.
void fillPeriod(ResizeSpec& spec, const ResizeAxisSpec& axis, double firstShare, ptrdiff_t pixel, ptrdiff_t limit) {
  ptrdiff_t entry = 0;
  const auto add = [&](double share) {
    store(spec.table(axis.indexTable + 4 * entry), static_cast<int32_t>(pixel));
    store(spec.table(axis.weights + 4 * entry), share > leastShare ? static_cast<float>(share) : 0.0f);
    ++entry;
  };
  for (ptrdiff_t position = 0; position < axis.dstLenReduced; ++position) {
    const ptrdiff_t end = entry + axis.taps;
    add(firstShare);
    double rest = axis.ratio() - firstShare;
    for (; rest >= 1 && entry + 1 < end && pixel + 1 < limit; rest -= 1) {
      ++pixel;
      add(1);
    }
    if (entry < end && pixel + 1 < limit) {
      ++pixel;
      add(rest);
    }
    while (entry < end) add(0);
    firstShare = 1 - rest;
  }
}

// Places the axis's tables at `used`, fills them, and returns the distance of what follows.
ptrdiff_t buildAxis(ResizeSpec& spec, ResizeAxisSpec& axis, ptrdiff_t used) {
  const double start = gridStart(axis), phase = phaseOf(start);
  axis.taps = static_cast<int32_t>(plainTaps(axis.srcLenReduced, axis.dstLenReduced) + (phase > 0));
  const ptrdiff_t tableBytes = ptrdiff_t{4} * axis.taps * axis.dstLenReduced;
  axis.indexTable = used;
  axis.weights = used + tableBytes;
  const bool beginsInside = phase > leastShare;
  // Further away, the shift leaves nothing of the image, and nothing reads the table.
  const bool inReach = std::abs(start) <= axis.srcLen;
  const ptrdiff_t first = inReach ? static_cast<ptrdiff_t>(beginsInside ? std::floor(start) : std::ceil(start)) : 0;
  // A shifted period reaches into the next one.
  fillPeriod(spec, axis, beginsInside ? phase : 1, first, first + (phase > 0 ? axis.srcLen : axis.srcLenReduced));
  return used + 2 * tableBytes;
}

double snapped(double shift) { return std::abs(shift) < nearness ? 0 : shift; }

}  // namespace

void buildSuperSpec(uint32_t id, Size src, Size dst, ResizeSpec* pSpec, Shift shift) {
  const NearestScope scope;
  ResizeSpec& spec = specIn(pSpec);
  spec = {};
  spec.weightType = kuvDataType32f;
  spec.interpolation = kuvInterpSuper;
  spec.mode = kuvResizeModeAccurate;
  spec.axisX = reducedAxis(src.width, dst.width);
  spec.axisY = reducedAxis(src.height, dst.height);
  spec.axisX.shift = snapped(shift.x);
  spec.axisY.shift = snapped(shift.y);
  spec.smoothEdge = shift.smoothEdge;
  buildAxis(spec, spec.axisY, buildAxis(spec, spec.axisX, headerBytes));
  spec.specId = id;
}

}  // namespace kuvi::resize
