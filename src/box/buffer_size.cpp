// The size of the work buffer of the box filter and the window sums. The engines cut it up as they need it.
#include "box/call.h"
#include "kuvi/box.h"

namespace kuvi::box {
namespace {

// All that the masks of the four sections along the edges cover, at once and as floats. With a mask of two rows or more
// that is more than four bordered rows.
ByteCount bandBytes(Size covered, Size mask, int channels) {
  const auto lines = [](ptrdiff_t side) { return ByteCount(2 * (side / 2 + side - 1) + (side == 2)); };
  return (lines(mask.height) * covered.width + lines(mask.width) * covered.height) * channels * sizeof(float);
}

// One bordered row of 32-bit column sums, and four pixels more for its alignment.
ByteCount columnBytes(Size covered, int channels) { return ByteCount(covered.width + 4) * (channels == 1 ? 4 : 16); }

// The rows that wait in a call in place, or a bordered copy of a small region; and some bytes to spare.
ByteCount waitingBytes(Size roi, Size covered, Size mask, kuviDataType type, int channels) {
  const int pixel = channels * elementBytes(type);
  const ptrdiff_t heldRows = Reach::of(mask).top + 1, spare = 8 * heldRows;
  const ByteCount held = ByteCount(roi.width) * pixel * heldRows + cacheLine;
  if (isSmall(roi, mask)) return std::max(held, ByteCount(covered.width) * covered.height * pixel) + spare;
  if (type == kuvDataType32f && channels == 1)
    return ByteCount(roundedUp(roi.width, 4)) * pixel * mask.height + cacheLine;
  return held + spare;
}

}  // namespace
}  // namespace kuvi::box

using namespace kuvi;
using namespace kuvi::box;

kuvStatus kuviFilterBoxBorderGetBufferSize(kuviSize roiSize, kuviSize maskSize, kuviDataType dataType,
                                           int32_t numChannels, int32_t* pBufferSize) {
  const Size roi = roiSize, mask = maskSize;
  if (kuvStatus error = firstError(pointers(pBufferSize), size(roi), maskSides(mask),
                                   dataTypeAmong<uint8_t, uint16_t, int16_t, float>(dataType),
                                   channelCount(numChannels)))
    return error;
  const Size covered = {roi.width + mask.width - 1, roi.height + mask.height - 1};
  return report(bandBytes(covered, mask, numChannels) + columnBytes(covered, numChannels) +
                    waitingBytes(roi, covered, mask, dataType, numChannels),
                pBufferSize);
}

kuvStatus kuviSumWindowGetBufferSize(kuviSize roiSize, kuviSize maskSize, kuviDataType dataType, int32_t numChannels,
                                     int32_t* pBufferSize) {
  return kuviFilterBoxBorderGetBufferSize(roiSize, maskSize, dataType, numChannels, pBufferSize);
}
