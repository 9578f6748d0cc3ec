// A tile without a shift is copied, reduced by a small ratio, or cut into runs of columns. Periods count from the
// image's first column, but which of them are whole, and how they are grouped, depends on the tile.
#include "resize_super/tile.h"

#include "frame/copy.h"
#include "frame/float_control.h"
#include "resize/halve.h"
#include "resize/source_region.h"
#include "resize_super/small_ratios.h"

namespace kuvi::resize {
namespace {

bool isHalved(const ResizeAxisSpec& axis) { return axis.srcLenReduced == 2 && axis.dstLenReduced == 1; }

// Integers halve in integers, where halves go to the even neighbour. 16 bits do so in any rounding mode; bytes follow
// the caller's.
template <class T>
bool isHalved(const ResizeSpec& spec, Size tile) {
  if (!isHalved(spec.axisX) || !isHalved(spec.axisY)) return false;
  return sizeof(T) == 4 ? tile.width >= 4 : sizeof(T) == 2 || roundsToNearest();
}

void halveTile(Source<float> src, Target<float> dst, Size size, int channels) {
  if (channels == 1) halveFloats<1>(src, dst, size);
  else if (channels == 3) halveFloats<3>(src, dst, size);
  else halveFloats<4>(src, dst, size);
}

template <class T>
void halveTile(Source<T> src, Target<T> dst, Size size, int channels) {
  if (channels == 1) halve<T, 1>(src, dst, size);
  else if (channels == 2) halve<T, 2>(src, dst, size);
  else if (channels == 3) halve<T, 3>(src, dst, size);
  else halve<T, 4>(src, dst, size);
}

// Those of `count` positions from `first` on that lie in whole periods. What is before them is a tile's head, what is
// behind them its tail.
struct WholePeriods {
  ptrdiff_t begin, end;
  WholePeriods(ptrdiff_t first, ptrdiff_t count, ptrdiff_t q)
      : begin(std::min(roundedUp(first, q), first + count)), end(std::max((first + count) / q * q, begin)) {}
};

bool hasSmallRatio(const ResizeSpec& spec) {
  const ptrdiff_t p = spec.axisX.srcLenReduced, q = spec.axisX.dstLenReduced;
  return (p == 3 || (p == 4 && q == 1)) && spec.axisY.srcLenReduced == p && spec.axisY.dstLenReduced == q;
}

// Heads, tails and narrow tiles are left to the strips.
template <int C>
void reduceBySmallRatio(const Reduction<uint8_t>& job, Rect tile) {
  const ptrdiff_t p = job.spec.axisX.srcLenReduced, q = job.spec.axisX.dstLenReduced;
  const WholePeriods x(tile.x, tile.width, q), y(tile.y, tile.height, q);
  const Size size{x.end - x.begin, y.end - y.begin};
  if (size.width < blockPixels<C> || size.height == 0) return reduceInStrips(job, tile, {});
  const auto reduce = q == 2 ? reduceToTwoThirds<C> : p == 3 ? reduceByWhole<C, 3> : reduceByWhole<C, 4>;
  reduce({job.src.row(y.begin / q * p) + x.begin / q * p * C, job.src.step},
         {job.dst.row(y.begin) + x.begin * C, job.dst.step}, size);
  reduceInStrips(job, {tile.x, tile.y, tile.width, y.begin - tile.y}, {});
  reduceInStrips(job, {tile.x, y.end, tile.width, tile.y + tile.height - y.end}, {});
  reduceInStrips(job, {tile.x, y.begin, x.begin - tile.x, size.height}, {});
  reduceInStrips(job, {x.end, y.begin, tile.x + tile.width - x.end, size.height}, {});
}

// Hands out the columns of a tile from left to right.
template <class T>
class Runs {
 public:
  Runs(const Reduction<T>& reduction, Rect tile) : job(reduction), rest(tile) {}

  ptrdiff_t next() const { return rest.x; }
  void reduceUpTo(ptrdiff_t end, Method method) {
    reduceInStrips(job, {rest.x, rest.y, end - rest.x, rest.height}, method);
    rest.width -= end - rest.x;
    rest.x = end;
  }
  void reduceRest(Method method) { reduceUpTo(rest.x + rest.width, method); }

 private:
  const Reduction<T>& job;
  Rect rest;
};

template <class T>
void reduceByFormulas(const Reduction<T>& job, Rect tile, const RatioFormulas& ratio) {
  const WholePeriods whole(tile.x, tile.width, ratio.q);
  Runs<T> runs(job, tile);
  runs.reduceUpTo(whole.begin, {ratio.head});
  for (const Formula& formula : ratio.formulas) {
    if (!formula.run) break;
    runs.reduceUpTo(whole.end - (whole.end - runs.next()) % (formula.periods * ratio.q), {.formula = formula});
  }
  runs.reduceUpTo(whole.end, {usualOrder(job)});
  runs.reduceRest({ratio.tail});
}

// 8u and 32f keep no order of additions, only the weights of the formulas.
bool hasLowThirds(ptrdiff_t p, ptrdiff_t q, int channels) {
  return q == 3 && (p == 4 || p == 5 || p == 7 || (p == 8 && channels != 3));
}

template <class T>
void reduceWithLowThirds(const Reduction<T>& job, Rect tile) {
  const WholePeriods whole(tile.x, tile.width, 3);
  Runs<T> runs(job, tile);
  runs.reduceUpTo(whole.begin, {});
  runs.reduceUpTo(whole.end, {.lowThirds = true});
  runs.reduceRest({});
}

}  // namespace

template <class T>
Reduction<T> reductionOf(const ResizeSpec& spec, Source<T> src, Target<T> dst, Rect tile, int channels) {
  const ptrdiff_t pixelBytes = channels * sizeof(T);
  // A shift can put the offset anywhere behind the source; nothing is read then.
  const kuviPointL offset = sourceOffset(spec, kuviPointL{tile.x, tile.y});
  if (offset.x < spec.axisX.srcLen && offset.y < spec.axisY.srcLen)
    src.data = src.row(-offset.y) - offset.x * pixelBytes;
  dst.data = dst.row(-tile.y) - tile.x * pixelBytes;
  return {spec, src, dst, channels, inverseRatio(spec.axisX) * inverseRatio(spec.axisY)};
}

template <class T>
Order usualOrder(const Reduction<T>& job) {
  const bool onlyAcross = !isScaled(job.spec.axisY) && !isShifted(job.spec);
  const bool inEights = sizeof(T) == 2 && job.channels == 1 && (job.spec.axisX.taps >= 5 || onlyAcross);
  return inEights ? Order::eightSums : Order::ascending;
}

template <class T>
void reducePlainTile(const Reduction<T>& job, Rect tile) {
  const ResizeSpec& spec = job.spec;
  const ptrdiff_t p = spec.axisX.srcLenReduced, q = spec.axisX.dstLenReduced, pixelBytes = job.channels * sizeof(T);
  const auto sourceOfTile = [&](ptrdiff_t ratio) { return job.src.row(tile.y * ratio) + tile.x * ratio * pixelBytes; };
  uint8_t* const firstResult = job.dst.row(tile.y) + tile.x * pixelBytes;

  if (!isScaled(spec.axisX) && !isScaled(spec.axisY))
    return copyRegion<T, C1>({sourceOfTile(1), job.src.step}, {firstResult, job.dst.step},
                             {tile.width * job.channels, tile.height});
  if (isHalved<T>(spec, tile.size())) {
    const Source<T> src(sourceOfTile(2), job.src.step);
    return halveTile(src, Target<T>(firstResult, job.dst.step), tile.size(), job.channels);
  }
  if constexpr (sizeof(T) == 1) {
    constexpr std::array byChannels = {reduceBySmallRatio<1>, reduceBySmallRatio<2>, reduceBySmallRatio<3>,
                                       reduceBySmallRatio<4>};
    if (hasSmallRatio(spec) && roundsToNearest()) return byChannels[job.channels - 1](job, tile);
  }
  if (isScaled(spec.axisY)) {
    if constexpr (sizeof(T) == 2) {
      if (const RatioFormulas* ratio = formulasFor(p, q, job.channels)) return reduceByFormulas(job, tile, *ratio);
    } else {
      if (hasLowThirds(p, q, job.channels)) return reduceWithLowThirds(job, tile);
    }
  }
  reduceInStrips(job, tile, {usualOrder(job)});
}

#define KUVI_TILE(T)                                                                     \
  template Reduction<T> reductionOf(const ResizeSpec&, Source<T>, Target<T>, Rect, int); \
  template Order usualOrder(const Reduction<T>&);                                        \
  template void reducePlainTile(const Reduction<T>&, Rect);
// clang-format off
KUVI_TILE(px_8u) KUVI_TILE(px_16u) KUVI_TILE(px_16s) KUVI_TILE(px_32f)
// clang-format on
#undef KUVI_TILE

}  // namespace kuvi::resize
