// The sizes of the general filter's specification and work buffer. Callers may have built these numbers into their
// programs, so they stay as they are, though they are more than the runs need: these only copy bands to the buffer.
#include "filter/spec.h"
#include "frame/block.h"

namespace kuvi::filter {
namespace {

// The largest bordered copy that a run makes: of the whole region if it is no larger than the kernel, else of a band.
ByteCount sourceBytes(Size kernel, Size region, int pixelBytes) {
  // A window reaches kernel - 1 pixels beyond its result. A 5x5 kernel on a region of 100x50 thus
  // reads 104x54 pixels.
  const ByteCount width = region.width + kernel.width - 1, height = region.height + kernel.height - 1;
  // An edge band of length / 2 results needs length - 1 more source lines: for 5 that is 4 + 2 =
  // 6. A length of 1 needs no band, and 2 counts as 3 lines.
  const auto band = [](ptrdiff_t length) { return length == 1 ? 0 : length - 1 + (length == 2 ? 2 : length / 2); };
  const bool whole = kernel.width >= region.width || kernel.height >= region.height;
  const ByteCount pixels = whole ? width * height : std::max(width * band(kernel.height), height * band(kernel.width));
  // The 32 bytes on top pay for moving the start of the buffer up to a multiple of 32. With the
  // 5x5 kernel on 100x50 pixels of 3 bytes, the larger band has 104 * 6 = 624 pixels, or 1872
  // bytes, which become 1888 + 32 = 1920.
  return (pixels * pixelBytes).roundedUp(32) + 32;
}

// The order of the cases matters. Kernels for 16u have been turned to floats before, and those for
// 16s come here with at most two channels, so behind the second test only 8u is left.
ByteCount workForIntegers(Size kernel, ptrdiff_t width, kuviDataType dataType, int channels) {
  const ByteCount taps = ByteCount(kernel.width) * kernel.height;
  if (channels == 2 || dataType == kuvDataType32f) return 0;
  if (dataType == kuvDataType16s) return 4 * (8 * taps + width).roundedUp(4);
  if (kernel.width == 1) return channels * (80 * kernel.height + 8 * roundedUp(width, 4));
  if (channels == 1 && kernel.height > 1)
    return 4 * (ByteCount(8 * roundedUp(kernel.width, 2)) * kernel.height + width).roundedUp(8);
  return 4 * (4 * taps + channels * width).roundedUp(4);
}

// For 32f the size depends on the taps alone. An integer kernel that staysInteger() turns down is
// counted here as well, such as one of a single column on 16s.
ByteCount workForFloats(Size kernel, ptrdiff_t width, kuviDataType dataType, int channels) {
  const ByteCount taps = ByteCount(kernel.width) * kernel.height;
  const ptrdiff_t elements = channels * width;
  if (channels == 2) return 0;
  if (dataType == kuvDataType32f) return (channels == 1 ? 32 : 16) * taps;
  if (channels == 4) return 16 * taps + 16 * elements;
  if (channels == 1 && dataType == kuvDataType16s && kernel.width == 1) return 4 * roundedUp(width + 4, 4);
  return 16 * taps + 4 * roundedUp(2 * elements + 7, 4) + 8 * roundedUp(elements, 4);
}

// The width of the region matters only for a kernel of one column. A 3x3 kernel takes (16 * 4 +
// 12) * 3 + 15 = 243 bytes for any width.
ByteCount workForDoubles(Size kernel, ptrdiff_t width) {
  if (kernel.width == 1) return kernel.height > 2 && width > 15 ? 32 * kernel.height : 0;
  return ByteCount(16 * roundedUp(kernel.width + 1, 2) + 4 * kernel.width) * kernel.height + 15;
}

struct Sizes {
  ByteCount spec, buffer;
};

// Example: a 3x3 integer kernel on 10x10 pixels of 8u C1. The specification takes 64 + 191 + 960 =
// 1215 bytes. The buffer takes 96 + 63 for the source and 448 + 128 for the work, 735 in all.
Sizes sizesFor(Size kernel, Size region, kuviDataType dataType, kuviDataType kernelType, int channels) {
  const ByteCount taps = ByteCount(kernel.width) * kernel.height;
  Sizes sizes{(taps * elementBytes(kernelType)).roundedUp(64) + specHeaderBytes,
              sourceBytes(kernel, region, channels * elementBytes(dataType)) + 63};
  if (kernelType == kuvDataType64f) {
    sizes.buffer += workForDoubles(kernel, region.width) + 63;
    return sizes;
  }
  const bool floats = kernelType == kuvDataType32f;
  const ByteCount work = (floats ? workForFloats : workForIntegers)(kernel, region.width, dataType, channels);
  // Where no work memory is counted, its margin of 128 bytes is left out too.
  if (work > 0) sizes.buffer += (work + 128).roundedUp(64);
  sizes.spec += (ByteCount(80 * roundedUp(kernel.width, 2)) * kernel.height).roundedUp(64);
  if (floats && channels != 2) sizes.spec += (16 * taps).roundedUp(64);
  return sizes;
}

// Doubles go only with doubles, in one channel. The second list has no double, so 64f images with
// another kernel type are refused.
kuvStatus types(kuviDataType dataType, kuviDataType kernelType, int channels) {
  if (kernelType == kuvDataType64f) return firstError(dataTypeAmong<double>(dataType), channelsUpTo(1, channels));
  return firstError(dataTypeAmong<uint8_t, uint16_t, int16_t, float>(dataType),
                    dataTypeAmong<int16_t, float>(kernelType), channelsUpTo(4, channels));
}

}  // namespace
}  // namespace kuvi::filter

using namespace kuvi;
using namespace kuvi::filter;

kuvStatus kuviFilterBorderGetSize(kuviSize kernelSize, kuviSize roiSize, kuviDataType dataType, kuviDataType kernelType,
                                  int32_t nChannels, int32_t* pSpecSize, int32_t* pBufferSize) {
  if (kuvStatus error = firstError(size(kernelSize), size(roiSize), types(dataType, kernelType, nChannels),
                                   pointers(pSpecSize, pBufferSize)))
    return error;
  // This must come before the sizes are formed: the taps then count 4 bytes instead of 2, and the
  // work is that of floats.
  if (kernelType == kuvDataType16s && !staysInteger(dataType, kernelSize, nChannels)) kernelType = kuvDataType32f;
  const Sizes sizes = sizesFor(kernelSize, roiSize, dataType, kernelType, nChannels);
  *pBufferSize = 0;
  return reportBoth(sizes.buffer, pBufferSize, sizes.spec, pSpecSize);
}

kuvStatus kuviFilterGetBufSize_64f_C1R(kuviSize kernelSize, int32_t roiWidth, int32_t* pBufferSize) {
  if (kuvStatus error = firstError(pointers(pBufferSize), size(kernelSize), size({roiWidth, 1}))) return error;
  // This is the bare work size, without the source copy and the margins that sizesFor() adds.
  return report(workForDoubles(kernelSize, roiWidth), pBufferSize);
}
