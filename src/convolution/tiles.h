// Convolution and correlation through the FFT. The image is cut into overlapping tiles whose sides are powers of two.
// The spectrum of each is multiplied by the kernel's and transformed back; of what comes out, the block that the
// transform's wrap-around hasn't reached is kept.
#pragma once

#include "convolution/operand.h"

namespace kuvi::convolution {

// The size of the tiles shows in the rounding of the results and in the size of the work buffer.
struct Tiling {
  int orderX = 0, orderY = 0;
  Size block{0, 0};                                     // the results of one tile
  int32_t specBytes = 0, initBytes = 0, workBytes = 0;  // of the transform

  // The smallest tile that holds `content`.
  static Tiling holding(Size content, Size kernel);
  // The smallest that holds the kernel twice each way. A side below `growsBelow` is doubled once if results are left.
  static Tiling around(Size kernel, Size results, ptrdiff_t growsBelow);

  Size tile() const { return {ptrdiff_t{1} << orderX, ptrdiff_t{1} << orderY}; }
  ByteCount tileBytes(int channels) const { return area(tile()) * (4 * channels); }
  kuvStatus measureTransform();

  // Calls work(block) for the blocks that make up `results`, row by row.
  template <class Work>
  void eachBlock(Size results, Work work) const {
    for (ptrdiff_t y = 0; y < results.height; y += block.height)
      for (ptrdiff_t x = 0; x < results.width; x += block.width)
        work(Rect{x, y, std::min(block.width, results.width - x), std::min(block.height, results.height - y)});
  }
};

enum class Product { convolution, correlation };

// The kernel's tile, the image's tile and their transform, in a work buffer. The order of calls is init, loadKernel,
// transformKernel, and for each block loadImage and applyKernel. What was loaded may be looked at before it is used.
class Tiles {
 public:
  // The pixels of kernel and image have `channels` elements of `type`.
  Tiles(const Tiling& tiling, kuviDataType type, int channels, Carver& buffer);

  kuvStatus init();
  Target<float> loadKernel(const Operand& kernel);
  void transformKernel();
  // `part` lands at the tile's origin. It may reach beyond the image, where it is 0, as is the rest of the tile.
  Source<float> loadImage(const Operand& image, Rect part);
  // Gives the part `kept` of the circular convolution or correlation.
  Source<float> applyKernel(Product product, Rect kept);

  // The transform's work area, free between the calls: on 16 bytes, with room for four rows of a tile of one channel.
  uint8_t* scratch() const { return work; }

 private:
  struct Tile {
    uint8_t* data;
    ptrdiff_t firstRow = 0, rows = 0;  // the others are zeros
  };
  void load(Tile& tile, const Operand& image, Rect part) const;
  void transformForward(const Tile& tile) const;

  const Tiling& tiling;
  const kuviDataType type;
  const int channels;
  const int32_t step;
  Tile kernelTile, imageTile;
  uint8_t *work, *spec, *initMemory;
};

}  // namespace kuvi::convolution
