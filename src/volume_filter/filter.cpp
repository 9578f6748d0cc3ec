// The convolution of 16s without a border. Its taps are mirrored on all three axes.
#include "frame/block.h"
#include "kuvi/volume_filter.h"
#include "volume_filter/integer_sums.h"

namespace kuvi::volume_filter {
namespace {

// Taps of 32 bits, from the last to the first, as filter::WordTaps gives those of 16.
struct MirroredTaps {
  const uint8_t* last;

  int32_t operator[](ptrdiff_t k) const { return load<int32_t>(last - 4 * k); }
  // Taps k and k + 1 as 16-bit numbers, four times over, for products that are added in pairs.
  // Only the low halves are kept, so both must fit 16 bits. Tap k + 1 must exist, as the load
  // starts at it.
  i16x8 pair(ptrdiff_t k) const {
    const u8x16 both = loadBytes<8>(last - 4 * (k + 1));
    // In memory tap k + 1 comes first, in bytes 0 to 3, and tap k follows in bytes 4 to 7. The
    // shuffle puts k in front again.
    return as<i16x8>(shuffle(both, u8x16{4, 5, 0, 1, 4, 5, 0, 1, 4, 5, 0, 1, 4, 5, 0, 1}));
  }
};

// The kernel's shape, its taps and the region's width choose how a result is rounded.
enum class Path {
  fast,            // the exact sum as a float, times the reciprocal; powers of two divide exactly
  cubeFallback,    // the exact sums of the kernel's rows added as floats, times the reciprocal
  generalFallback  // the exact sum, divided by the divisor as a float holds it
};

// The width counts, so a region done in strips narrower than 16 may round differently from the
// same region done whole. A 3 x 3 x 3 kernel with ordinary taps is fast at width 20 and a
// cubeFallback at 12; a 3 x 3 x 5 one at 12 is a generalFallback.
Path pathFor(Extent kernel, const TapRange& range, ptrdiff_t width) {
  const auto [thinnest, thickest] = std::minmax({kernel.width, kernel.height, kernel.depth});
  const bool ordinaryTaps = range.lowest > INT16_MIN && range.highest < INT16_MAX && range.sum() <= 3 * INT16_MAX;
  if (ordinaryTaps && width >= 16 && thinnest >= 3) return Path::fast;
  return thinnest == thickest && (thinnest == 3 || thinnest == 5) ? Path::cubeFallback : Path::generalFallback;
}

Scaling scalingFor(Path path, int32_t divisor, const TapRange& range) {
  // Divisors beyond 2^24 may round here: 16777217 becomes 16777216. Zero never arrives, as
  // filterVolume turns it down first.
  const float single = static_cast<float>(divisor);
  const bool exact = path == Path::generalFallback || (path == Path::fast && isPowerOfTwo(divisor));
  return exact ? Scaling::exact(single, range.largestSum<int16_t>()) : Scaling{Scaling::floatProduct, 1 / single};
}

// The row kernel of the cubes' fallback.
struct RowSumsAsFloats {
  MirroredTaps taps;
  Scaling scaling;
  // If false, rows are summed one voxel at a time in 64 bits.
  bool in32Bits;  // the exact sums

  void operator()(const Windows& windows, ptrdiff_t count, uint8_t* dst) const {
    if (in32Bits && count >= shortBlock)
      return inBlocks<int16_t, shortBlock>(windows, count, dst, [this]<int N>(const Windows& w, ptrdiff_t at) {
        return scaling.apply<int16_t>(block<N>(w, at));
      });
    if (in32Bits && inOneBlock<int16_t>(windows, count, dst, *this)) return;
    // Each row is summed exactly and rounded once, then added in window order. Row sums of
    // 16777216, 1 and 1 give 16777216 when rounding to nearest, not the exact 16777218, so neither
    // the order nor the grouping may change.
    const auto sum = [&](ptrdiff_t at) {
      float total = 0;
      ptrdiff_t k = 0;
      windows.eachRow(at, [&](const uint8_t* row) {
        int64_t rowSum = 0;
        for (ptrdiff_t x = 0; x < windows.size.width; ++x) rowSum += int64_t{taps[k++]} * load<int16_t>(row + 2 * x);
        total += static_cast<float>(rowSum);
      });
      return total;
    };
    sumBySum<int16_t>(count, dst, sum, [this](const auto& sums) { return scaling.apply<int16_t>(sums); });
  }

  // N results at once, with the same roundings as the sums one by one: integers within a row,
  // floats between rows.
  template <int N>
  Lanes<float, N> block(const Windows& windows, ptrdiff_t at) const {
    Lanes<float, N> totals{};
    ptrdiff_t k = 0;
    windows.eachRow(at, [&](const uint8_t* row) {
      Lanes<int32_t, N> rowSums{};
      for (ptrdiff_t x = 0; x < windows.size.width; ++x) {
        const auto voxels = splitRegisters([](i16x8 v) { return widen(v); }, load<Lanes<int16_t, N>>(row + 2 * x));
        rowSums = rowSums + voxels * taps[k++];
      }
      totals = totals + floats(rowSums);
    });
    return totals;
  }
};

// Row steps count whole voxels.
ptrdiff_t even(int32_t step) { return step & ~1; }

kuvStatus filterVolume(const SourcePlanes& src, const TargetPlanes& dst, Extent region, const int32_t* pKernel,
                       Extent kernel, VolumePoint anchor, int32_t divisor, const uint8_t* pBuffer) {
  if (kuvStatus error = firstError(volumeSize(region), volumeSize(kernel))) return error;
  if (divisor == 0) return kuvStatusBadSize;

  const ptrdiff_t tapCount = kernel.width * kernel.height * kernel.depth;
  // The sizes must have been checked by now, or this could point outside the kernel. For 27 taps
  // the last one starts 104 bytes in.
  const MirroredTaps taps{reinterpret_cast<const uint8_t*>(pKernel) + (tapCount - 1) * sizeof(int32_t)};
  const TapRange range = TapRange::of(taps, tapCount);
  // The path depends on the taps' values, so the kernel is read before a missing buffer can be
  // reported.
  const Path path = pathFor(kernel, range, region.width);
  // Sums stay in registers, but only this path promises to do without a buffer.
  if (path != Path::generalFallback && !pBuffer) return kuvStatusNullPointer;

  // Where a window starts, relative to its result. At width 3, anchor 1 gives -1, a centred
  // window, and anchor 0 gives -2, so tap 0 meets the result's own voxel and tap 2 the one two
  // before it.
  const Corner corner{anchor.x - (kernel.width - 1), anchor.y - (kernel.height - 1), anchor.z - (kernel.depth - 1)};
  // Generic, so that row kernels of different types share one walk over the region.
  const auto convolve = [&](const auto& convolution) {
    eachRowInMemory<int16_t>(src, region, kernel, corner, [&](const Windows& windows, ptrdiff_t y, ptrdiff_t z) {
      convolution(windows, region.width, dst.row(y, z));
    });
  };
  const Scaling scaling = scalingFor(path, divisor, range);
  if (path == Path::cubeFallback) convolve(RowSumsAsFloats{taps, scaling, range.largestSum<int16_t>() < 0x1p31});
  else withIntegerConvolution<int16_t>(taps, range, kernel.width, scaling, convolve);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::volume_filter

using namespace kuvi;
using namespace kuvi::volume_filter;

kuvStatus kuvrFilterGetBufSize(VolumeSize dstVolume, VolumeSize kernelVolume, int32_t numChannels, int32_t* pSize) {
  if (kuvStatus error = firstError(pointers(pSize), volumeSize(dstVolume), volumeSize(kernelVolume))) return error;
  if (numChannels != 1) return kuvStatusBadChannelCount;
  // For a 3 x 3 x 3 kernel and a width of 100, the taps take 16 * 4 * 3 * 3 = 576 bytes and the
  // row 4 * 112 = 448, before the cache line. filterVolume itself only tests the buffer for null.
  const ByteCount taps = ByteCount(16 * roundedUp(kernelVolume.width, 2)) * kernelVolume.height * kernelVolume.depth;
  return report(taps + 4 * roundedUp(dstVolume.width, 16) + cacheLine, pSize);
}

kuvStatus kuvrFilter_16s_C1V(const int16_t* pSrc, int32_t srcStep, int32_t srcPlaneStep, int16_t* pDst, int32_t dstStep,
                             int32_t dstPlaneStep, VolumeSize dstVolume, const int32_t* pKernel,
                             VolumeSize kernelVolume, VolumePoint anchor, int32_t divisor, uint8_t* pBuffer) {
  if (kuvStatus error = pointers(pSrc, pDst, pKernel)) return error;
  // The export takes the row step before the plane step, but stacked wants them the other way
  // round.
  return filterVolume(SourcePlanes::stacked(pSrc, srcPlaneStep, even(srcStep)),
                      TargetPlanes::stacked(pDst, dstPlaneStep, even(dstStep)), dstVolume, pKernel, kernelVolume,
                      anchor, divisor, pBuffer);
}

kuvStatus kuvrFilter_16s_C1PV(const int16_t* const* pSrc, int32_t srcStep, int16_t* const* pDst, int32_t dstStep,
                              VolumeSize dstVolume, const int32_t* pKernel, VolumeSize kernelVolume, VolumePoint anchor,
                              int32_t divisor, uint8_t* pBuffer) {
  if (kuvStatus error = pointers(pSrc, pDst, pKernel)) return error;
  return filterVolume(SourcePlanes::listed(pSrc, even(srcStep)), TargetPlanes::listed(pDst, even(dstStep)), dstVolume,
                      pKernel, kernelVolume, anchor, divisor, pBuffer);
}
