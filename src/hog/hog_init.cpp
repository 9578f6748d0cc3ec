// HOG specifications: the check of a configuration, the weights of a block's pixels, and the sizes.
#include <cmath>

#include "hog/hog.h"

namespace kuvi {
namespace {

// A NaN passes as sigma or as the limit.
kuvStatus checkConfig(const HOGConfig& config) {
  const int32_t cell = config.cellSize, block = config.blockSize, stride = config.blockStride;
  // Two cells a side give the four cells that a register holds in Blocks, whose weights array has
  // room for blocks of up to 32 x 32.
  if (cell < 2 || cell > hogLargestCell || block != 2 * cell) return kuvStatusBadMode;
  if (stride < 1 || stride % cell != 0) return kuvStatusBadMode;
  // Blocks::compute keeps hogMostBins histogram entries on its stack. With two bins or more, a
  // vote's two bins always differ.
  if (config.nbins < 2 || config.nbins > hogMostBins) return kuvStatusBadMode;
  if (config.sigma <= 0 || config.l2Threshold <= 0) return kuvStatusBadMode;
  // Block 16 and stride 8 accept a length of 64, as 48 is six strides, but not 60, which leaves 4.
  // The stride is known to be positive by now.
  const auto wholeStrides = [=](int32_t length) { return length >= block && (length - block) % stride == 0; };
  return require(wholeStrides(config.winWidth) && wholeStrides(config.winHeight), kuvStatusBadSize);
}

// A tent on the centre of the top left cell times a Gaussian on the centre of the block.
float weight(const HOGConfig& config, int row, int column) {
  // From here on the tent would be negative. For cells of 8 this is pixel 12: pixel 11 still gets
  // 1 - |11.5 / 8 - 0.5| = 0.0625.
  const int tentEnd = config.blockSize - config.cellSize / 2;
  if (row >= tentEnd || column >= tentEnd) return 0;
  const auto tent = [&](int i) {
    return 1 - std::abs((static_cast<float>(i) + 0.5f) / static_cast<float>(config.cellSize) - 0.5f);
  };
  // The half puts the centre between the two middle pixels: in a block of 16, pixels 7 and 8 lie
  // at -0.5 and 0.5. So the Gaussian stays the same when Blocks mirrors the table for the other
  // cells.
  const auto squaredDistance = [&](int i) {
    const float distance = static_cast<float>(i - config.blockSize / 2) + 0.5f;
    return distance * distance;
  };
  const float exponent = -(squaredDistance(row) + squaredDistance(column)) * (1 / (config.sigma * config.sigma * 2));
  // Through a double, so that every standard library gives the same float.
  return tent(row) * tent(column) * static_cast<float>(std::exp(double{exponent}));
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

kuvStatus kuviHOGGetSize(const HOGConfig* pConfig, int32_t* pSpecSize) {
  if (kuvStatus error = pointers(pSpecSize, pConfig)) return error;
  if (kuvStatus error = checkConfig(*pConfig)) return error;
  // Cells of 8 need 72 + 16 x 16 x 4 = 1096 bytes.
  return report(HOGHeader::weightsPlace + pConfig->blockSize * pConfig->blockSize * sizeof(float), pSpecSize);
}

kuvStatus kuviHOGInit(const HOGConfig* pConfig, HOGSpec* pSpec) {
  if (kuvStatus error = pointers(pConfig, pSpec)) return error;
  // This copy is both checked and stored, so writing the weights can't alter it.
  const HOGConfig config = *pConfig;
  if (kuvStatus error = checkConfig(config)) return error;
  uint8_t* const weights = specAtPointer(pSpec) + HOGHeader::weightsPlace;
  for (int row = 0; row < config.blockSize; ++row)
    for (int column = 0; column < config.blockSize; ++column)
      store(weights + (row * config.blockSize + column) * sizeof(float), weight(config, row, column));
  store(specAtPointer(pSpec), HOGHeader{HOGHeader::kuvSpecIdHOG, config});
  return kuvStatusOk;
}

kuvStatus kuviHOGGetBufferSize(const HOGSpec* pSpec, kuviSize roiSize, int32_t* pBufferSize) {
  if (kuvStatus error = pointers(pSpec, pBufferSize)) return error;
  const HOGHeader header = HOGHeader::of(pSpec);
  if (kuvStatus error = firstError(header.filled(), header.windowFits(roiSize))) return error;
  // kuviHOG spans its buffer by the same formula, so the two must agree.
  return report(hogBufferBytes(roiSize), pBufferSize);
}

// The size is in bytes and for one window. A 64 x 128 window with blocks of 16, stride 8 and 9
// bins has 7 x 15 blocks of 144 bytes, 15120 in all. describeWindows writes the windows it accepts
// one after another.
kuvStatus kuviHOGGetDescriptorSize(const HOGSpec* pSpec, int32_t* pDescriptorSize) {
  if (kuvStatus error = pointers(pSpec, pDescriptorSize)) return error;
  const HOGHeader header = HOGHeader::of(pSpec);
  if (kuvStatus error = header.filled()) return error;
  const Size blocks = header.windowBlocks();
  return report(ByteCount(blocks.width) * blocks.height * header.blockBytes(), pDescriptorSize);
}
