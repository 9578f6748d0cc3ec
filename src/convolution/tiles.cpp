// The sizes of tiles, and the way of one tile through the FFT.
#include "convolution/tiles.h"

#include <bit>

#include "fourier/fourier.h"
#include "kuvi/convert.h"
#include "kuvi/core.h"
#include "kuvi/fourier.h"
#include "kuvi/spectrum.h"

namespace kuvi::convolution {
namespace {

using fourier::Direction;

// Of the smallest side that holds `length` pixels, and two at least.
int orderHolding(ptrdiff_t length) { return std::max<int>(1, std::bit_width(static_cast<uint64_t>(length - 1))); }

// The block is what wrap-around leaves intact: a side of 32 with a kernel side of 11 yields 32 -
// 11 + 1 = 22 results.
Tiling tilingOf(int orderX, int orderY, Size kernel) {
  Tiling tiling{orderX, orderY};
  tiling.block = resultSize(kuvConvValid, tiling.tile(), kernel);
  return tiling;
}

// What depends on the number of channels. The transform is taken in its two passes, so that rows of zeros and rows
// that nobody wants can be skipped.
struct LayoutFunctions {
  decltype(&fourier::transformRealRows<C1>) transformRows;
  decltype(&fourier::transformPackedColumns<C1>) transformColumns;
  // The type is taken from the C1 function, so the variants for three and four channels must have
  // the same signature.
  decltype(&kuviMulPack_32f_C1R) multiply;
};

LayoutFunctions functionsFor(int channels) {
  using fourier::transformPackedColumns, fourier::transformRealRows;
  if (channels == 1) return {transformRealRows<C1>, transformPackedColumns<C1>, kuviMulPack_32f_C1R};
  if (channels == 3) return {transformRealRows<C3>, transformPackedColumns<C3>, kuviMulPack_32f_C3R};
  return {transformRealRows<C4>, transformPackedColumns<C4>, kuviMulPack_32f_C4R};
}

// The width in `elements` counts single channel values, not pixels, which lets the one-channel
// functions serve every layout. T is deduced from the function passed to the lambda.
void copyAsFloats(kuviDataType type, const void* src, int32_t srcStep, float* dst, int32_t dstStep, kuviSize elements) {
  const auto with = [&]<class T>(kuvStatus (*copy)(const T*, int32_t, float*, int32_t, kuviSize)) {
    copy(static_cast<const T*>(src), srcStep, dst, dstStep, elements);
  };
  if (type == kuvDataType8u) with(kuviConvert_8u32f_C1R);
  else if (type == kuvDataType16u) with(kuviConvert_16u32f_C1R);
  else if (type == kuvDataType16s) with(kuviConvert_16s32f_C1R);
  else with(kuviCopy_32f_C1R);
}

}  // namespace

// `content` should be no smaller than the kernel on either side, unless the caller sets its own
// block: the one computed here could otherwise be empty or negative, and eachBlock steps by it.
Tiling Tiling::holding(Size content, Size kernel) {
  return tilingOf(orderHolding(content.width), orderHolding(content.height), kernel);
}

Tiling Tiling::around(Size kernel, Size results, ptrdiff_t growsBelow) {
  const auto order = [growsBelow](ptrdiff_t kernelSide, ptrdiff_t resultSide) {
    // A kernel side of 11 needs 22, so the order is 5 (32). With 100 results 32 is below min(256,
    // 100) and the side becomes 64; with 30 results it stays 32. A kernel side of 128 already
    // gives 256 and isn't doubled.
    const int least = orderHolding(2 * kernelSide);
    return (ptrdiff_t{1} << least) < std::min(growsBelow, resultSide) ? least + 1 : least;
  };
  return tilingOf(order(kernel.width, results.width), order(kernel.height, results.height), kernel);
}

// Fills the byte counts from which the Tiles constructor carves its memory, so it has to run
// first. The flags must agree with those in Tiles::init.
kuvStatus Tiling::measureTransform() {
  return kuviFFTGetSize_R_32f(orderX, orderY, kuvFFTScaleInverse, kuvHintNone, &specBytes, &initBytes, &workBytes);
}

// Only the first part needs to be aligned, for which the size queries allow a cache line.
Tiles::Tiles(const Tiling& sizes, kuviDataType dataType, int channelCount, Carver& buffer)
    : tiling(sizes),
      type(dataType),
      channels(channelCount),
      step(static_cast<int32_t>(4 * channels * tiling.tile().width)),
      kernelTile{buffer.bytes(tiling.tileBytes(channels).value(), cacheLine)},
      imageTile{buffer.bytes(tiling.tileBytes(channels).value())},
      work(buffer.bytes(tiling.workBytes)),
      spec(buffer.bytes(tiling.specBytes)),
      initMemory(buffer.bytes(tiling.initBytes)) {}

// Has to precede every transform, since they all read `spec`. Scaling sits in the inverse, so a
// forward and an inverse pass together keep the magnitude.
kuvStatus Tiles::init() {
  return kuviFFTInit_R_32f(tiling.orderX, tiling.orderY, kuvFFTScaleInverse, kuvHintNone,
                           reinterpret_cast<FFT2DSpec*>(spec), initMemory);
}

// Clips `part` to the image, which it must overlap, and keeps the offset. With part.x = -3, a part
// width of 32 and an image width of 20, the 20 columns land at tile columns 3 to 22 and the others
// are zero.
void Tiles::load(Tile& tile, const Operand& image, Rect part) const {
  const ptrdiff_t left = std::max<ptrdiff_t>(part.x, 0), right = std::min(part.x + part.width, image.size.width);
  const ptrdiff_t top = std::max<ptrdiff_t>(part.y, 0), bottom = std::min(part.y + part.height, image.size.height);
  tile.firstRow = top - part.y;
  tile.rows = bottom - top;
  // The tile still holds the last block's data, as the transforms work in place. Clearing is
  // needed only if the copy doesn't cover the whole tile.
  if (right - left < tiling.tile().width || tile.rows < tiling.tile().height)
    std::memset(tile.data, 0, tiling.tileBytes(channels).value());
  float* const place = reinterpret_cast<float*>(tile.data + tile.firstRow * step) + (left - part.x) * channels;
  copyAsFloats(type, image.row(top) + left * channels * elementBytes(type), static_cast<int32_t>(image.step), place,
               step, asRoi({(right - left) * channels, tile.rows}));
}

void Tiles::transformForward(const Tile& tile) const {
  const LayoutFunctions layout = functionsFor(channels);
  const fourier::FourierSpec& fft = fourier::fourierSpec(spec);
  // The row pass takes only the loaded rows, since zeros transform to zeros. The column pass must
  // follow over the whole tile, because it spreads those rows over the full height.
  uint8_t* const band = tile.data + tile.firstRow * step;
  layout.transformRows(fft, Direction::forward, {band, step, band, step}, tile.rows, work);
  layout.transformColumns(fft, Direction::forward, {tile.data, step, tile.data, step}, work);
}

// The caller may change the floats through the returned target until transformKernel, but only
// within the kernel's rows: the row pass skips the others.
Target<float> Tiles::loadKernel(const Operand& kernel) {
  load(kernelTile, kernel, {0, 0, kernel.size.width, kernel.size.height});
  return {kernelTile.data, step};
}

// Replaces the kernel by its spectrum in place. Once is enough, as applyKernel only reads it.
void Tiles::transformKernel() { transformForward(kernelTile); }

Source<float> Tiles::loadImage(const Operand& image, Rect part) {
  load(imageTile, image, part);
  return {imageTile.data, step};
}

// Overwrites the loaded image, so each call needs a fresh loadImage. For a convolution with an 11
// pixel wide kernel and a 32 pixel wide tile, columns 0 to 9 are wrapped around and `kept` can
// cover columns 10 to 31.
Source<float> Tiles::applyKernel(Product product, Rect kept) {
  const LayoutFunctions layout = functionsFor(channels);
  const fourier::FourierSpec& fft = fourier::fourierSpec(spec);
  transformForward(imageTile);

  float* const tile = reinterpret_cast<float*>(imageTile.data);
  const float* const kernel = reinterpret_cast<const float*>(kernelTile.data);
  const kuviSize roi = asRoi(tiling.tile());
  // The order of the factors matters for the correlation, where one of them is conjugated;
  // exchanging them would mirror the result. That branch multiplies as one channel whatever
  // `channels` says.
  if (product == Product::convolution) layout.multiply(kernel, step, tile, step, tile, step, roi);
  else kuviMulPackConj_32f_C1R(tile, step, kernel, step, tile, step, roi);

  // The inverse undoes the passes in reverse order, columns first. Rows outside `kept` are then
  // left half transformed and mustn't be read.
  uint8_t* const band = imageTile.data + kept.y * step;
  layout.transformColumns(fft, Direction::inverse, {tile, step, tile, step}, work);
  layout.transformRows(fft, Direction::inverse, {band, step, band, step}, kept.height, work);
  return {band + 4 * channels * kept.x, step};
}

}  // namespace kuvi::convolution
