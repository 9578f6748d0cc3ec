// Cross-correlation and squared distance through the FFT. The tiles give each window's sum of products with the
// template; one pass over the block turns that and the window's spread into a score.
#include "convolution/matching.h"
#include "convolution/window_sums.h"
#include "frame/to_integer.h"
#include "kuvi/stats.h"

namespace kuvi::convolution {
namespace {

// What the scores need to know of the template.
struct TemplateValues {
  double mean;   // what it has lost
  float energy;  // the sum of the squares that are left
  float norm;    // the root of the sum of all squares, epsilon at least
};

// A centred template loses its mean, in doubles: rounded first, the mean of a bright template would leave a remainder
// that outweighs its contrast.
TemplateValues prepareTemplate(Target<float> tile, Size size, bool centred) {
  float* const pixels = reinterpret_cast<float*>(tile.data);
  const auto step = static_cast<int32_t>(tile.step);
  double norm = 0, mean = 0;
  kuviNorm_L2_32f_C1R(pixels, step, asRoi(size), &norm, kuvHintAccurate);
  if (centred) {
    kuviMean_32f_C1R(pixels, step, asRoi(size), &mean, kuvHintAccurate);
    const auto lessMean = [mean](f32x4 v) { return narrow(widen(v)[0] - mean, widen(v)[1] - mean); };
    mapImage(size, lessMean, tile, Source<float>(tile.data, tile.step));
  }
  const auto energy = static_cast<float>(norm * norm - mean * mean * static_cast<double>(size.width * size.height));
  return {mean, energy, static_cast<float>(std::max<double>(norm, epsilon))};
}

template <bool Centred>
void writeSpreads(const Match& call, Source<float> tile, Size block, float* plane, uint8_t* scratch, double origin) {
  const Size covered = resultSize(kuvConvFull, block, call.tpl.size), tileSize = call.tiling.tile();
  const Operand image(tile.data, tile.step,
                      {std::min(covered.width, tileSize.width), std::min(covered.height, tileSize.height)});
  WindowSums<float, Centred> windows(image, call.tpl.size, call.srcType != kuvDataType32f,
                                     reinterpret_cast<double*>(scratch), origin);
  for (ptrdiff_t y = 0; y < block.height; ++y, plane += call.tiling.block.width)
    windows.nextRow(block.width, [plane](ptrdiff_t x, auto, double spread) { plane[x] = static_cast<float>(spread); });
}

// Writes score(products, spreads), four at a time, to a block of the destination.
template <class Score, class... Planes>
void writeScores(const Match& call, Rect block, Score score, Planes... planes) {
  uint8_t* const row = call.dst.row(block.y);
  if (call.dstType == kuvDataType32f)
    return mapImage(block.size(), score, Target<float>(row + 4 * block.x, call.dst.step), planes...);
  const auto rounded = [score](const auto&... values) {
    return roundedTo<uint8_t, Rounding::nearestEven>(eachRegister(score, values...));
  };
  mapImage(block.size(), rounded, Target<uint8_t>(row + block.x, call.dst.step), planes...);
}

f32x4 zeroBelow(float floor, f32x4 v) { return v < floor ? f32x4{} : v; }

// The quotient, or `otherwise` where the denominator is 0. Such lanes divide by 1, which raises no exception.
f32x4 scaledQuotient(f32x4 numerator, f32x4 denominator, PowerOfTwo scale, f32x4 otherwise) {
  const auto none = denominator == 0;
  return none ? otherwise : scale(numerator / (none ? splat<f32x4>(1) : denominator));
}

void writeCorrelations(const Match& call, TemplateValues tpl, Rect block, Source<float> products,
                       Source<float> spreads) {
  const PowerOfTwo scale(call.scaleFactor);
  if (call.algorithm.normalisation == kuvConvNormNone) return writeScores(call, block, scale, products);
  const auto normalised = [=](f32x4 product, f32x4 energy) {
    return scaledQuotient(product, sqrt(zeroBelow(epsilon, energy)) * tpl.norm, scale, f32x4{});
  };
  if (call.algorithm.normalisation == kuvConvNorm) return writeScores(call, block, normalised, products, spreads);

  const ptrdiff_t floors = call.algorithm.shape == kuvConvValid ? 1 : area(call.tpl.size).value();
  const float tplSpread = std::max(tpl.energy, epsilon * epsilon);
  const float floor = static_cast<float>(floors) * (epsilon * epsilon) * tplSpread;
  const auto coefficient = [=](f32x4 product, f32x4 spread) {
    return scaledQuotient(product, sqrt(zeroBelow(floor, spread) * tplSpread), scale, f32x4{});
  };
  writeScores(call, block, coefficient, products, spreads);
}

void writeDistances(const Match& call, TemplateValues tpl, Rect block, Source<float> products, Source<float> energies) {
  const PowerOfTwo scale(call.scaleFactor);
  const auto distance = [=](f32x4 product, f32x4 energy) { return (energy + product * -2) + tpl.energy; };
  const auto raw = [=](f32x4 product, f32x4 energy) { return scale(distance(product, energy)); };
  const auto normalised = [=](f32x4 product, f32x4 energy) {
    const f32x4 d = distance(product, energy);
    return scaledQuotient(d, sqrt(zeroBelow(epsilon, energy)) * tpl.norm, scale, d * (1 / epsilon));
  };
  if (call.algorithm.normalisation == kuvConvNormNone) writeScores(call, block, raw, products, energies);
  else writeScores(call, block, normalised, products, energies);
}

// How far before its result a window begins.
ptrdiff_t windowOffset(int32_t shape, ptrdiff_t side) {
  return shape == kuvConvFull ? side - 1 : shape == kuvConvSame ? side / 2 : 0;
}

}  // namespace

kuvStatus matchByFft(const Match& call) {
  const bool coefficient = call.algorithm.normalisation == kuvConvNormCoefficient;
  const bool plainDistance = call.measure == Measure::distance && call.algorithm.normalisation == kuvConvNormNone;
  const bool hasSpreads = call.measure == Measure::distance || call.algorithm.normalisation != kuvConvNormNone;
  const Size tile = call.tiling.tile();
  const ptrdiff_t left = windowOffset(call.algorithm.shape, call.tpl.size.width);
  const ptrdiff_t up = windowOffset(call.algorithm.shape, call.tpl.size.height);

  Carver buffer(call.buffer);
  // Whole cache lines, so that the tiles behind it need no second alignment.
  float* const plane = buffer.array<float>(hasSpreads ? area(call.tiling.block).roundedUp(16).value() : 0, cacheLine);
  const Source<float> spreads(plane, 4 * call.tiling.block.width);
  Tiles tiles(call.tiling, call.srcType, 1, buffer);
  if (kuvStatus error = tiles.init()) return error;
  const TemplateValues tpl = prepareTemplate(tiles.loadKernel(call.tpl), call.tpl.size, coefficient || plainDistance);
  tiles.transformKernel();

  call.tiling.eachBlock(call.dstSize, [&](Rect block) {
    const Source<float> pixels = tiles.loadImage(call.src, {block.x - left, block.y - up, tile.width, tile.height});
    // A plain distance stays the same when template and window lose the same mean. Otherwise tpl.mean is 0 here.
    if (coefficient) writeSpreads<true>(call, pixels, block.size(), plane, tiles.scratch(), 0);
    else if (hasSpreads) writeSpreads<false>(call, pixels, block.size(), plane, tiles.scratch(), tpl.mean);
    const Source<float> products = tiles.applyKernel(Product::correlation, {0, 0, block.width, block.height});
    (call.measure == Measure::correlation ? writeCorrelations : writeDistances)(call, tpl, block, products, spreads);
  });
  return kuvStatusOk;
}

}  // namespace kuvi::convolution
