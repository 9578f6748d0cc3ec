// What the files of the HOG descriptor share: the specification, and the votes of a region's pixels.
//
// A call first turns each pixel into a vote (hog.cpp), and then adds the votes up to the blocks of each window
// (hog_blocks.cpp).
#pragma once

#include <span>

#include "frame/block.h"
#include "kuvi/hog.h"

namespace kuvi {

constexpr int hogMostBins = 16, hogLargestCell = 16;

// A specification begins with this, at the caller's pointer. At `weightsPlace` follow blockSize x blockSize floats:
// what each pixel of a block counts in its top left cell. The other cells read them mirrored.
struct HOGHeader {
  static constexpr uint32_t kuvSpecIdHOG = 0x4B61738F;
  static constexpr ptrdiff_t weightsPlace = 72;

  uint32_t id;
  HOGConfig config;

  static HOGHeader of(const HOGSpec* pSpec) { return load<HOGHeader>(specAtPointer(pSpec)); }

  // Two checks for firstError.
  kuvStatus filled() const { return require(id == kuvSpecIdHOG, kuvStatusSpecMismatch); }
  kuvStatus windowFits(Size size) const {
    return require(size.width >= config.winWidth && size.height >= config.winHeight, kuvStatusBadSize);
  }

  // How many blocks lie in a region, a stride apart; and in a window.
  Size blocksIn(Size size) const {
    return {(size.width - config.blockSize) / config.blockStride + 1,
            (size.height - config.blockSize) / config.blockStride + 1};
  }
  Size windowBlocks() const { return blocksIn({config.winWidth, config.winHeight}); }
  ptrdiff_t blockBytes() const { return 4 * config.nbins * sizeof(float); }
};

inline ByteCount hogBufferBytes(Size size) { return ByteCount(size.width) * size.height * 12; }

// Each pixel shares its gradient's magnitude between two neighbouring bins. Rows follow each other without a gap.
struct Votes {
  Size size;
  float* firstShares;
  float* nextShares;
  uint8_t* firstBins;
};

// Writes the descriptors of those windows that lie inside the votes. `spare` is what the votes have left of the buffer.
void describeWindows(const HOGSpec* pSpec, const Votes& votes, std::span<const kuviPoint> locations,
                     std::span<uint8_t> spare, uint8_t* dst);

}  // namespace kuvi
