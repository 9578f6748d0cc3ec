// Box filter of doubles, without a border and without a work buffer.
#include "box/row_sums.h"
#include "kuvi/box.h"

namespace kuvi::box {
namespace {

void meansOfDoubles(const Section& section) {
  const Size mask = section.mask;
  // The area is multiplied as doubles, so large masks can't overflow an integer.
  const RowSums<double> means(section, 1.0 / (static_cast<double>(mask.width) * static_cast<double>(mask.height)));
  // The order matters: a mask of 3 by 1 takes the running sum, not the lanes. Width 4 and those
  // above 5 end in the last case.
  if (mask.width <= 2 || mask.height == 1) means.run(RunningSum<double>{mask.width, leadInEights});
  else if (mask.width == 3) means.runInLanes<ThreeDoubles>();
  else if (mask.width == 5) means.runInLanes<FiveDoubles>();
  else means.runInLanes<Pairs>(mask.width);
}

}  // namespace
}  // namespace kuvi::box

using namespace kuvi;

kuvStatus kuviFilterBox_64f_C1R(const double* pSrc, int32_t srcStep, double* pDst, int32_t dstStep, kuviSize dstRoiSize,
                                kuviSize maskSize, kuviPoint anchor) {
  constexpr ptrdiff_t pixel = sizeof(double);
  const Size roi = dstRoiSize, mask = maskSize;
  if (kuvStatus error = firstError(pointers(pSrc, pDst), size(roi), size(mask))) return error;
  // Without a border, a source row must hold the mask's overhang as well: 10 results under a mask
  // 3 wide read 12 doubles, or 96 bytes.
  if (srcStep < (roi.width + mask.width - 1) * pixel || dstStep < roi.width * pixel) return kuvStatusBadStep;

  // The top left pixel under the first result's mask, anchor.y rows above pSrc and anchor.x pixels
  // to its left.
  const uint8_t* const origin = Source<double>(pSrc, srcStep).row(-ptrdiff_t{anchor.y}) - anchor.x * pixel;
  box::meansOfDoubles({{origin, srcStep}, {pDst, dstStep}, roi, mask});
  return kuvStatusOk;
}
