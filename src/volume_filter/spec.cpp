// The size queries and the Init functions of the convolution with border and of the median.
#include "volume_filter/spec.h"

#include "kuvi/volume_filter.h"
#include "volume_filter/bordered.h"

namespace kuvi::volume_filter {
namespace {

// Sizes and writes the specifications of the bordered convolution and of the median. The size
// queries check their arguments and report the bytes of the specification and of the work buffer.
// The Inits check again and store a Spec, behind which a convolution's taps are copied. Sizes stay
// ByteCounts until they are reported or tested for fit. The filters later compare the stored kind
// with their own voxel type.
ByteCount voxelsOf(Extent e) { return ByteCount(e.width) * e.height * e.depth; }

// Room for the bordered region, or for a slab along its rows or columns if that is larger, and for an alignment.
ByteCount borderedBytes(Extent window, Extent region, kuviDataType dataType) {
  // Gives 3 for sides of 2 and 3, 6 for 5 and 9 for 7. The side of 2 stands apart because 2 / 2 -
  // 1 would add nothing. A side of 1 is kept out by the tests below.
  const auto slabSide = [](ptrdiff_t side) { return ByteCount(side) + ((side == 2 ? 2 : side / 2) - 1); };
  const ByteCount width = ByteCount(region.width) + (window.width - 1);
  const ByteCount height = ByteCount(region.height) + (window.height - 1);
  ByteCount voxels = width * height * (ByteCount(region.depth) + (window.depth - 1));
  // The slab wins for small regions: with 1 x 1 x 10 voxels and a window of 5 x 5 x 1, the
  // bordered region has 5 * 5 * 10 = 250 voxels, the slab 5 * 10 * 6 = 300.
  if (window.height > 1) voxels = std::max(voxels, width * region.depth * slabSide(window.height));
  if (window.width > 1) voxels = std::max(voxels, height * region.depth * slabSide(window.width));
  return (voxels * elementBytes(dataType)).roundedUp(cacheLine) + 32;
}

kuvStatus known(Kind kind) { return kind == Kind::none ? kuvStatusBadDataType : kuvStatusOk; }

void write(void* pSpec, Kind kind, Extent window, int32_t divisor = 1) {
  store(specAtPointer(pSpec), Spec{kind, divisor, {window.width, window.height, window.depth}});
}

// --- The convolution.

ByteCount convolutionSpecBytes(Extent kernel, kuviDataType tapType) {
  // 3 x 3 x 3 taps of 16 bits take 27 * 2 + 80 = 134 bytes.
  return voxelsOf(kernel) * elementBytes(tapType) + Spec::bytes;
}

template <class Out>
kuvStatus convolutionSizes(Extent kernel, Extent region, kuviDataType dataType, kuviDataType tapType, int channels,
                           Out* pSpecSize, Out* pBufferSize) {
  // convolutionKind has none for this pair, so the Init returns kuvStatusBadDataType, while the
  // query still gives sizes.
  const bool onlyInitRefuses = dataType == kuvDataType32f && tapType == kuvDataType16s;
  const kuvStatus types = onlyInitRefuses ? kuvStatusOk : known(convolutionKind(dataType, tapType));
  if (kuvStatus error = firstError(pointers(pSpecSize, pBufferSize), volumeSize(kernel), volumeSize(region), types,
                                   oneChannel(channels, kuvStatusBadChannel)))
    return error;
  return reportBoth(convolutionSpecBytes(kernel, tapType), pSpecSize, borderedBytes(kernel, region, dataType),
                    pBufferSize);
}

template <class Tap>
kuvStatus initConvolution(const Tap* pTaps, Extent kernel, int32_t divisor, kuviDataType dataType, int channels,
                          void* pSpec) {
  const Kind kind = convolutionKind(dataType, dataTypeOf<Tap>);
  if (kuvStatus error = firstError(pointers(pTaps, pSpec), volumeSize(kernel), known(kind),
                                   oneChannel(channels, kuvStatusBadChannel)))
    return error;
  // Only the Inits with integer taps can get here with 0; the others pass 1.
  if (divisor == 0) return kuvStatusZeroDivisor;
  const ByteCount bytes = convolutionSpecBytes(kernel, dataTypeOf<Tap>);
  if (!bytes.fits<int64_t>()) return kuvStatusSizeTooLarge;

  // The taps move before the header is written, and by memmove, so pTaps may point into the
  // specification's own block. A header written first could overwrite taps that are still to be
  // read.
  std::memmove(specAtPointer(pSpec) + Spec::bytes, static_cast<const void*>(pTaps), bytes.value() - Spec::bytes);
  write(pSpec, kind, kernel, divisor);
  return kuvStatusOk;
}

// --- The median.

kuvStatus oddSides(Extent mask) { return require(mask.width & mask.height & mask.depth & 1, kuvStatusBadMaskSize); }

}  // namespace
}  // namespace kuvi::volume_filter

using namespace kuvi;
using namespace kuvi::volume_filter;

kuvStatus kuvrFilterMedianGetSize(VolumeSize maskSize, VolumeSize dstRoiVolume, kuviDataType dataType,
                                  int32_t numChannels, int32_t* pSpecSize, int32_t* pBufferSize) {
  // A mask side of 0 meets the parity test first here, but the size test first in the Init.
  if (kuvStatus error = firstError(pointers(pSpecSize, pBufferSize), volumeSize(dstRoiVolume), oddSides(maskSize),
                                   known(medianKind(dataType)), oneChannel(numChannels, kuvStatusBadChannel),
                                   volumeSize(maskSize)))
    return error;
  // filterMedian carves one window of scratch voxels off the front of the buffer and gives the
  // rest to the ring, so both parts are added. A 5 x 5 x 5 mask of floats needs 500 bytes before
  // rounding.
  const ByteCount windowBytes = (voxelsOf(maskSize) * elementBytes(dataType)).roundedUp(cacheLine);
  return reportBoth(Spec::bytes, pSpecSize, windowBytes + borderedBytes(maskSize, dstRoiVolume, dataType), pBufferSize);
}

kuvStatus kuvrFilterMedianInit(VolumeSize maskSize, kuviDataType dataType, int32_t numChannels,
                               VolFilterMedianSpec* pSpec) {
  if (kuvStatus error = firstError(pointers(pSpec), volumeSize(maskSize), oddSides(maskSize),
                                   known(medianKind(dataType)), oneChannel(numChannels, kuvStatusBadChannel)))
    return error;
  // filterMedian folds the mask into one of width by height * depth. This bound keeps that height
  // and the voxel count within 32 bits: a cube of side 1289 passes, one of 1291 doesn't.
  if (!voxelsOf(maskSize).fits<int32_t>()) return kuvStatusSizeTooLarge;
  write(pSpec, medianKind(dataType), maskSize);
  return kuvStatusOk;
}

#define KUVI_REAL_INIT(T, L)                                                                                    \
  kuvStatus kuvrFilterBorderInit_##T##L(const px_##T* pKernel, Roi3D##L kernelVolume, kuviDataType dataType,    \
                                        int32_t numChannels, VolFilterBorderSpec* pSpec) {                      \
    return initConvolution(pKernel, kernelVolume, 1, dataType, numChannels, pSpec);                             \
  }
#define KUVI_SETUP(L)                                                                                           \
  kuvStatus kuvrFilterBorderGetSize##L(Roi3D##L kernelVolume, Roi3D##L dstRoiVolume, kuviDataType dataType,     \
                                       kuviDataType kernelType, int32_t numChannels, Int##L* pSpecSize,         \
                                       Int##L* pBufferSize) {                                                   \
    return convolutionSizes(kernelVolume, dstRoiVolume, dataType, kernelType, numChannels, pSpecSize,           \
                            pBufferSize);                                                                       \
  }                                                                                                             \
  kuvStatus kuvrFilterBorderInit_16s##L(const int16_t* pKernel, Roi3D##L kernelVolume, int32_t divisor,         \
                                        kuviDataType dataType, int32_t numChannels, VolFilterBorderSpec* pSpec) { \
    return initConvolution(pKernel, kernelVolume, divisor, dataType, numChannels, pSpec);                       \
  }                                                                                                             \
  KUVI_REAL_INIT(32f, L) KUVI_REAL_INIT(64f, L)

// clang-format off
KUVI_SETUP() KUVI_SETUP(_L)
// clang-format on
#undef KUVI_SETUP
#undef KUVI_REAL_INIT
