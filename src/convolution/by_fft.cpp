// The convolution through the FFT, for every type, layout and shape.
#include "convolution/convolution.h"
#include "frame/copy.h"
#include "frame/to_integer.h"

namespace kuvi::convolution {
namespace {

// Along one axis: the pixels that the tile of the results from `first` on takes, and where these results come out.
struct Stretch {
  ptrdiff_t source, length, kept;
};

// A result needs the kernel's side less one of pixels before its own. The first tile of the full shape finds them, as
// zeros, at its other end.
Stretch stretchFor(bool full, ptrdiff_t first, ptrdiff_t blockSide, ptrdiff_t kernelSide) {
  const ptrdiff_t before = full && first == 0 ? 0 : kernelSide - 1;
  return {full ? first - before : first, before + blockSide, before};
}

template <class T>
void writeBlock(Source<float> sums, Target<T> dst, Size elements, float scale) {
  if constexpr (std::is_same_v<T, float>) {
    copyRegion(sums, dst, elements);
  } else {
    const auto scaled = [scale](const auto& block) { return roundedTo<T, Rounding::nearestEven>(block * scale); };
    mapImage(elements, scaled, dst, sums);
  }
}

}  // namespace

template <class T>
kuvStatus convolveByFft(const Convolution& call) {
  Carver buffer(call.buffer);
  Tiles tiles(call.tiling, dataTypeOf<T>, call.channels, buffer);
  if (kuvStatus error = tiles.init()) return error;
  tiles.loadKernel(call.kernel);
  tiles.transformKernel();

  call.tiling.eachBlock(call.dstSize, [&](Rect block) {
    const Stretch across = stretchFor(call.full, block.x, call.tiling.block.width, call.kernel.size.width);
    const Stretch down = stretchFor(call.full, block.y, call.tiling.block.height, call.kernel.size.height);
    tiles.loadImage(call.image, {across.source, down.source, across.length, down.length});
    const Source<float> sums = tiles.applyKernel(Product::convolution,
                                                 {across.kept, down.kept, block.width, block.height});
    const Target<T> dst(call.dst.row(block.y) + block.x * call.channels * sizeof(T), call.dst.step);
    writeBlock(sums, dst, {block.width * call.channels, block.height}, call.divisorScale());
  });
  return kuvStatusOk;
}
template kuvStatus convolveByFft<uint8_t>(const Convolution&);
template kuvStatus convolveByFft<int16_t>(const Convolution&);
template kuvStatus convolveByFft<float>(const Convolution&);

}  // namespace kuvi::convolution
